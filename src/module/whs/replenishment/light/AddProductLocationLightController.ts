import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { listIn } from '@/module/whs/data/replenishment/listIn'
import type { Id, SuggestionRow } from '@/module/whs/data/replenishment/records'
import { putMessage, refillTerms } from '../shared/booking/replenishMessages'
import { WorkRecorder } from '../shared/booking/WorkRecorder'
import { SkipCount } from '../shared/count/SkipCount'
import { countIn, putChecks, refusalOf, type Typed } from '../shared/quantity/quantityChecks'
import { inAreaOrder, inShelfOrder } from '../shared/rows/rowOrder'
import { isSame, remainder, type Suggestion } from '../shared/rows/suggestions'
import { workAreas, type AreaOf, type WorkArea } from '../shared/rows/workAreas'
import { SuggestionLoader } from '../shared/start/SuggestionLoader'

/** Saved rows know no floor: they make one without a name. */
const floorOf: AreaOf = (row) => ({ id: row.TOLOCATIONFLOORID ?? '', name: row.TOLOCATIONFLOORSYMBOL ?? '' })

const sameMove = ['PRODUCTID', 'TOLOCATIONID', 'FROMLOCATIONID', 'EXPIREDDATE'] as const

/** Refills light shelves floor by floor. Nothing is scanned: cards prove the product and the shelf. */
export class AddProductLocationLightController extends Screen {
  /** 1: load and floors; 2: the take; 3: a count of the reserve shelf; 4: the put. */
  step: 1 | 2 | 3 | 4 = 1
  /** The floor's rows in the order of the walk, the current one first. */
  lstProductSeleted: Suggestion[] = []
  /** How much is taken. */
  Quantity: Typed = 0
  /** Counts the rows, so that each gets cards and buttons of its own. */
  turn = 0
  readonly loader: SuggestionLoader
  readonly count: SkipCount
  readonly #recorder: WorkRecorder

  constructor(app: App, engine: OfflineAppController) {
    super(app)
    this.#recorder = new WorkRecorder(this.app, engine)
    this.count = new SkipCount(this.app, this.#recorder)
    this.loader = new SuggestionLoader(this.app, engine, {
      request: async (strStoreIDs, upToDate) => {
        const factory = this.app.use(AddProductLocationFactory)
        const reply = await factory.SuggestAddProductExtendLocation({ strStoreIDs }, upToDate)
        return listIn<SuggestionRow>(reply).filter(({ QUANTITY }) => QUANTITY > 0)
      },
      order: inAreaOrder,
      offline: 'saved',
      helpers: 'anyone',
    })
  }

  get listSelectLocation(): WorkArea[] {
    return workAreas(this.loader.lstProduct, this.loader.lsttempProduct, floorOf)
  }

  get infoProductLocation(): Suggestion {
    return this.lstProductSeleted[0]!
  }

  /** What the take box holds; 0 when that is no quantity. */
  get taken(): number {
    return countIn(this.Quantity)
  }

  /** A floor is walked as soon as it is ticked. */
  toggleSelection(id: Id): Promise<void> {
    const rows = this.loader.lstProduct.filter((row) => floorOf(row).id === id)
    this.loader.ShowData = false
    return this.#goOn(inShelfOrder(rows, this.root.globals!.STOREINFO!.storeIDField))
  }

  /** The product is proved. So much of it has to be right for the put too: there it can't be changed any more. */
  RightChoiceLOTID(): void {
    const refusal = refusalOf(this.Quantity, this.infoProductLocation, putChecks)
    if (refusal) this.app.alert(refusal)
    else this.step = 4
  }

  /** "BỎ QUA SẢN PHẨM NÀY": who doesn't take says what lies there. */
  StockCountQuantity(): void {
    this.count.begin(this.infoProductLocation.LSTEXCHANGEQUANTITY)
    this.step = 3
  }

  /** 1 confirms the put, 0 the count. */
  async Accept(type: 0 | 1): Promise<void> {
    if (this.step === (type === 1 ? 4 : 3)) await (type === 1 ? this.#put() : this.#count())
  }

  async #put(): Promise<void> {
    const row = this.infoProductLocation
    if (await this.#recorder.record([putMessage(row, this.taken, this.#terms, { additional: '' })]))
      await this.NextProduct()
  }

  async #count(): Promise<void> {
    const stock = await this.count.record({ row: this.infoProductLocation, quantity: this.taken }, this.#terms)
    if (stock === null) return
    if (stock === 0) return this.NextProduct()
    // There is something to take after all, but no more than was counted.
    if (this.taken > stock) this.Quantity = stock
    this.step = 2
  }

  /** The current row leaves the walk, and with it those that ask for the same move. */
  NextProduct(): Promise<void> {
    const done = this.infoProductLocation
    return this.#goOn(this.lstProductSeleted.filter((row) => !isSame(row, done, sameMove)))
  }

  async #goOn(rows: Suggestion[]): Promise<void> {
    const [row] = rows
    this.lstProductSeleted = rows
    this.step = row ? 2 : 1
    this.turn++
    if (row) this.Quantity = remainder(row)
    else await this.#endFloor()
  }

  async #endFloor(): Promise<void> {
    // While the worker reads, the last move mostly reaches the server, and the load needn't wait for it.
    await this.app.tell('Không còn sản phẩm cần châm tại khu vừa chọn', 'success')
    await this.loader.reload()
  }

  get #terms() {
    return refillTerms(this.app, this.loader.helpers)
  }
}
