import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { listIn } from '@/module/whs/data/replenishment/listIn'
import type { CountUnit } from '@/module/whs/data/replenishment/records'
import { ProductProof, wrongProduct } from '@/module/whs/shared/productProof/ProductProof'
import { framed } from '@/module/whs/shared/support/SupportUsers'
import { countMessage, putMessage, refillTerms, type MoveTerms } from '../shared/booking/replenishMessages'
import { WorkRecorder } from '../shared/booking/WorkRecorder'
import { LineChoice } from '../shared/line/LineChoice'
import { isOwnCode } from '../shared/proof/shelfScans'
import { aboveZero, atMostFifthMore, takeChecks, withinStock } from '../shared/quantity/quantityChecks'
import { countOf, isCountExempt, reserveCountMissing } from '../shared/quantity/shelfCount'
import { inShelfOrder } from '../shared/rows/rowOrder'
import { productOf, type Suggestion } from '../shared/rows/suggestions'
import { SuggestionLoader } from '../shared/start/SuggestionLoader'
import { PutEntry } from '../shared/take/PutEntry'
import type { Share, Take } from '../shared/take/takes'
import { LineTrip } from './LineTrip'
import type { Profile } from './profiles'

/** Refills a line of shelves: takes one product or several, puts each, and brings its pallet back. */
export class AddProductLocationInventoryController extends Screen {
  step: 'start' | 'take' | 'count' | 'choose' | 'put' | 'pallet' = 'start'
  /** Both are there from the first take on. The boxes are those of the take, then those of the put. */
  trip!: LineTrip
  entry!: PutEntry
  /** The scan of the step was right: the product at the take, the pick shelf at the put. */
  isProved = false
  /** The boxes of a count. */
  countUnits: CountUnit[] = []
  /** Counts takes and puts, so that each gets boxes and buttons of its own. */
  turn = 0
  readonly loader: SuggestionLoader
  readonly lines: LineChoice
  readonly proof = new ProductProof(this.app, this.app.alert)
  readonly #profile: Profile
  readonly #recorder: WorkRecorder

  constructor(app: App, engine: OfflineAppController, profile: Profile) {
    super(app)
    this.#profile = profile
    this.#recorder = new WorkRecorder(this.app, engine, failureText)
    this.loader = new SuggestionLoader(this.app, engine, {
      request: async (stores) => listIn(await profile.request(this.app.use(AddProductLocationFactory), stores)),
      order: (rows) => inShelfOrder(rows, this.#storeId, 'QUANTITYINDEX'),
      offline: 'saved',
      helpers: profile.helpers,
      loaded: () => this.lines.clear(),
    })
    this.lines = new LineChoice(this.app, this.loader, { lines: 'one', countedIn: 'lstProduct' })
  }

  get #storeId(): number {
    return this.root.globals!.STOREINFO!.storeIDField
  }

  /** "ĐI CHÂM HÀNG" under the lines. */
  GetProductSelectedLocationLine(): void {
    const rows = this.lines.takeLines()
    if (!rows) return
    const { lineRows, bufferAreas } = this.#profile
    this.trip = new LineTrip(lineRows(rows, this.#storeId), bufferAreas(this.app.settings.bufferAreas))
    this.#beginTake(this.trip.infoProductLocation)
  }

  async scanProduct(code: string): Promise<void> {
    const { turn } = this
    const row = this.entry.take.total
    if (this.#profile.productCodes === 'lookedUp') {
      // The worker may have gone on while the code was looked up.
      if ((await this.proof.scanProduct(code, productOf(row))) && turn === this.turn) this.isProved = true
    } else if (isOwnCode(code, row)) this.isProved = true
    else this.app.alert(wrongProduct(productOf(row)))
  }

  /** "CHÂM HÀNG" */
  BeginAddProduct(): void {
    if (this.#take()) this.#toPut()
  }

  /** "LẤY THÊM SẢN PHẨM" takes the current group first; from the choice there is none to take. */
  PickupMoreProduct(): void {
    if (!this.trip.CheckExistProductNext || (this.step !== 'choose' && !this.#take())) return
    this.#beginTake(this.trip.NextProductPickMore!)
  }

  /** "BỎ QUA SẢN PHẨM NÀY": with goods in hand those are put first, and the product comes again. */
  skip(): void {
    if (this.trip.lstPickedProduct.length > 0) this.#toPut()
    else this.step = 'count'
  }

  /** "XÁC NHẬN KIỂM KỆ": one count for the group, under its first line. */
  async StockCountQuantity(): Promise<void> {
    if (this.step !== 'count') return
    const count = countOf(this.countUnits)
    if (count === undefined && !isCountExempt(this.app)) return this.app.alert(reserveCountMissing)
    const { entry } = this
    const shares = entry.lines.map((line) => ({
      row: line.row,
      quantity: entry.hasDates ? Math.max(0, entry.quantityOf(line)) : 0,
    }))
    const { row, quantity } = shares[0]!
    if (!(await this.#recorder.record([countMessage(row, quantity, count, this.#terms(row))]))) return
    this.trip.dropCurrent()
    this.#recorded(shares)
  }

  /** "ĐÃ CHỌN XONG" */
  ChoicePickedProduct(index: number): void {
    this.#open('put', this.trip.lstPickedProduct[index]!)
  }

  /** "XÁC NHẬN CHÂM HÀNG" */
  async Accept(): Promise<void> {
    const put = this.step === 'put' && this.isProved && this.entry.confirmed()
    if (!put) return
    const moves = put.shares.map(({ row, quantity }) => putMessage(row, quantity, this.#terms(row), { additional: '' }))
    if (!(await this.#recorder.record(moves))) return
    this.trip.put(put)
    this.#recorded(put.shares)
  }

  /** "ĐÃ XONG": the pallet is back. */
  async NextAddProduct(): Promise<void> {
    if (this.step !== 'pallet') return
    if (this.trip.lstPickedProduct.length > 0) return this.#toPut()
    const [next] = this.trip.lstProductSeleted
    if (next) return this.#beginTake(next)
    this.step = 'start'
    await this.lines.linesDone()
  }

  #beginTake(head: Suggestion): void {
    this.countUnits = head.LSTEXCHANGEQUANTITY.map((unit: CountUnit) => ({ ...unit }))
    this.#open('take', this.trip.FindSameProductForAdd(head))
  }

  #take(): boolean {
    const take = this.step === 'take' && this.isProved && this.entry.confirmed()
    if (take) this.trip.take(take)
    return Boolean(take)
  }

  #toPut(): void {
    if (this.trip.lstPickedProduct.length > 1) this.step = 'choose'
    else this.ChoicePickedProduct(0)
  }

  #open(step: 'take' | 'put', take: Take): void {
    this.entry = new PutEntry(this.app, take, {
      cap: this.#profile.cap,
      ...(step === 'take'
        ? { work: 'lấy', checks: takeChecks }
        : { work: 'châm', checks: [aboveZero, withinStock, atMostFifthMore] }),
    })
    this.step = step
    this.isProved = false
    this.turn++
  }

  #terms({ INVENTORYSTATUSID: status }: Suggestion): MoveTerms {
    return { ...refillTerms(this.root.globals!.currentUser!.UserName, framed(this.loader.helpers.listUser)), status }
  }

  #recorded(shares: Share[]): void {
    const { loader, lines, trip } = this
    const { loadedAfter, chosenAfter } = this.#profile
    loader.lstProduct = shares.reduce(loadedAfter, loader.lstProduct)
    lines.lstProductSeletedForLine = shares.reduce(chosenAfter, lines.lstProductSeletedForLine)
    trip.lstProductSeleted = shares.reduce(chosenAfter, trip.lstProductSeleted)
    this.step = 'pallet'
  }
}
