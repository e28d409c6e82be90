import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import { checkLetter } from '@/lib/locationCode'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { message } from '@/module/whs/data/pushMessages'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { listIn } from '@/module/whs/data/replenishment/listIn'
import { queueFailure } from '@/module/whs/shared/gates/SyncGate'
import { wrongProduct } from '@/module/whs/shared/productProof/ProductProof'
import { serverLog } from '@/module/whs/shared/serverLog/serverLog'
import { framed } from '@/module/whs/shared/support/SupportUsers'
import { notQueued } from '@/module/whs/shared/withRestartAdvice'
import { refillTerms, type MoveTerms } from '../shared/booking/replenishMessages'
import { unitMoves } from '../shared/booking/unitMoves'
import { notRecorded, WorkRecorder } from '../shared/booking/WorkRecorder'
import { bufferAlias } from '../shared/line/bufferAlias'
import { LineChoice } from '../shared/line/LineChoice'
import { afterCount } from '../shared/pallet/afterCount'
import { Pallet } from '../shared/pallet/Pallet'
import { ReserveCount } from '../shared/pallet/ReserveCount'
import { isOwnCode } from '../shared/proof/shelfScans'
import { aboveZero, takeChecks, withinStock } from '../shared/quantity/quantityChecks'
import { loweringStock } from '../shared/rows/afterPut'
import { groupOf } from '../shared/rows/groupOf'
import { inShelfOrder, reserveKeys } from '../shared/rows/rowOrder'
import { productOf, type Suggestion } from '../shared/rows/suggestions'
import { SuggestionLoader } from '../shared/start/SuggestionLoader'
import { PutEntry } from '../shared/take/PutEntry'
import { groupKey, rowKey, takeOf, withinCount, type Take } from '../shared/take/takes'
import { mergeMessage, mergeTarget, type MergeTarget } from './palletMerge'

/** Refills a line of shelves pallet by pallet. Each shelf is proved by its check letter. */
export class AddProductLocationInventory_AlphabetController extends Screen {
  step: 'start' | 'take' | 'count' | 'choose' | 'put' | 'pallet' = 'start'
  /** The line's rows that come after the current pallet's. */
  lstProductSeleted: Suggestion[] = []
  /** What the worker came to this pallet for; it can't be changed before the put. There from the first take on. */
  take!: Take
  /** The boxes of the put. */
  entry!: PutEntry
  /** The shelf of the take or put is proved. */
  isAtShelf = false
  hasProduct = false
  /** Where the rest of the pallet goes; undefined: back to its own shelf. */
  target?: MergeTarget
  readonly loader: SuggestionLoader
  readonly lines: LineChoice
  readonly pallet = new Pallet(this.app)
  readonly count = new ReserveCount(this.app, {
    processes: () => null,
    counted: (stock) => this.#AcceptAfterStartStockCount(stock),
  })
  /** The take as it was suggested, which each count is held against. */
  #suggested!: Take
  readonly #recorder: WorkRecorder

  constructor(app: App, engine: OfflineAppController) {
    super(app)
    const log = serverLog(this.app, engine, 'AddProductLocationInventory_AlphabetController')
    this.#recorder = new WorkRecorder(this.app, engine, (reason) => {
      log(notQueued, reason, 'PushMessage')
      return notRecorded
    })
    this.loader = new SuggestionLoader(this.app, engine, {
      request: async (strStoreIDs) =>
        listIn(await this.app.use(AddProductLocationFactory).SuggestAddProduct({ strStoreIDs })),
      order: (rows) => inShelfOrder(rows, this.#storeId, 'QUANTITYINDEX'),
      offline: 'saved',
      helpers: 'subGroup',
      loaded: () => this.lines.clear(),
      unreadable: (reason) => log(queueFailure, reason, 'CheckExistMessagePush'),
    })
    this.lines = new LineChoice(this.app, this.loader, { lines: 'one', countedIn: 'lstProduct' })
  }

  get #storeId(): number {
    return this.root.globals!.STOREINFO!.storeIDField
  }

  get #terms(): MoveTerms {
    return refillTerms(this.root.globals!.currentUser!.UserName, framed(this.loader.helpers.listUser))
  }

  /** "ĐI CHÂM HÀNG" under the lines. */
  GetProductSelectedLocationLine(): void {
    const rows = this.lines.takeLines()
    if (!rows) return
    this.lstProductSeleted = rows
    void this.#NextProduct()
  }

  /** The shelf of the take or the put was proved. */
  CheckCharacter(): void {
    this.isAtShelf = true
  }

  scanProduct(code: string): void {
    if (isOwnCode(code, this.take.total)) this.hasProduct = true
    else this.app.alert(wrongProduct(productOf(this.take.total)))
  }

  /** "CHÂM HÀNG". Nothing is taken until the pallet is read, so a further press only asks again. */
  async BeginAddProduct(): Promise<void> {
    const fixed = new PutEntry(this.app, this.take, { work: 'lấy', cap: 'onConfirming', checks: takeChecks })
    const { total } = this.take
    if (!fixed.confirmed() || !(await this.pallet.load(total, 'WHSPutAwayProductByLocationID'))) return
    this.#beginPut({ ...this.take, alias: bufferAlias(this.app.settings.bufferAreas, total) })
  }

  /** "BỎ QUA SẢN PHẨM NÀY" */
  async IgnoreProduct(): Promise<void> {
    this.step = 'count'
    this.pallet.clear()
    const { total } = this.take
    if (await this.count.load(total)) await this.pallet.load(total, 'WHSPutawayProductSearch')
  }

  async #AcceptAfterStartStockCount(stock: number): Promise<void> {
    this.#changeLists((rows) => afterCount(rows, this.#suggested))
    if (stock > 0) {
      this.take = withinCount(this.#suggested, stock)
      this.step = 'take'
      return
    }
    this.pallet.drop(this.take.total)
    await this.TakeReturnPallet()
  }

  /** "ĐÃ CHỌN XONG" */
  ChoicePickedProduct(index: number): void {
    if (this.step === 'choose') this.#beginPut(this.pallet.choose(index))
  }

  /** "QUAY LẠI": what was to be put is left for a later trip. */
  backToChoice(): void {
    this.step = 'choose'
  }

  /** "XÁC NHẬN CHÂM HÀNG" */
  async Accept(): Promise<void> {
    const put = this.step === 'put' && this.isAtShelf && this.entry.confirmed()
    if (!put) return
    const messages = put.shares.map((share) =>
      message('Châm hàng Alphabet', unitMoves(share, { ...this.#terms, status: share.row.INVENTORYSTATUSID })),
    )
    if (!(await this.#recorder.record(messages))) return
    // The put must not be confirmed again while the server is asked about the pallet.
    this.step = 'choose'
    for (const share of put.shares) {
      this.#changeLists((rows) => loweringStock(rows, share.row, share.quantity, rowKey))
      this.pallet.lower(share)
    }
    if (this.pallet.ListProductInPallet.length === 0) await this.TakeReturnPallet()
  }

  /** Ends the work on the pallet; also "BỎ QUA" under its other products. An empty one has nowhere to go. */
  async TakeReturnPallet(): Promise<void> {
    const stock = this.pallet.ListPutawayProductSearch
    if (stock.length === 0) return this.#NextProduct()
    this.target = await mergeTarget(this.app, stock, this.take.total.FROMLOCATIONID)
    this.step = 'pallet'
  }

  /** The right letter, or "ĐÃ XONG", where the pallet went. Only a merge moves stock. */
  async NextAddProduct(): Promise<void> {
    if (this.step !== 'pallet') return
    const merge = this.target && mergeMessage(this.pallet.ListPutawayProductSearch, this.target, this.#terms)
    if (!merge || (await this.#recorder.record([merge]))) await this.#NextProduct()
  }

  async #NextProduct(): Promise<void> {
    const [head] = this.lstProductSeleted
    if (!head) {
      this.step = 'start'
      return this.lines.linesDone()
    }
    const group = groupOf(head, this.lstProductSeleted, groupKey)
    this.lstProductSeleted = group.others
    this.take = this.#suggested = takeOf(group)
    this.isAtShelf = checkLetter(reserveKeys(head)) === null
    this.hasProduct = false
    this.step = 'take'
  }

  #beginPut(take: Take): void {
    const checks = [aboveZero, withinStock]
    this.entry = new PutEntry(this.app, take, { work: 'châm', cap: 'onConfirming', checks, byUnit: true })
    this.isAtShelf = false
    this.step = 'put'
  }

  #changeLists(change: (rows: Suggestion[]) => Suggestion[]): void {
    this.loader.lstProduct = change(this.loader.lstProduct)
    this.lines.lstProductSeletedForLine = change(this.lines.lstProductSeletedForLine)
    this.lstProductSeleted = change(this.lstProductSeleted)
  }
}
