import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { isSame } from '@/lib/isSame'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { Id, SuggestionRow } from '@/module/whs/data/replenishment/records'
import { listIn } from '@/services/servers/listIn'
import { putMessage, refillTerms } from '../shared/booking/replenishMessages'
import { WorkRecorder } from '../shared/booking/WorkRecorder'
import { SkipCount } from '../shared/count/SkipCount'
import { countIn, putChecks, refusalOf, type Typed } from '../shared/quantity/quantityChecks'
import { inAreaOrder, inShelfOrder } from '../shared/rows/rowOrder'
import { remainder, type Suggestion } from '../shared/rows/suggestions'
import { workAreas, type AreaOf, type WorkArea } from '../shared/rows/workAreas'
import { SuggestionLoader } from '../shared/start/SuggestionLoader'

/** Saved rows know no floor: they make one without a name. */
const floorOf: AreaOf = (row) => ({ id: row.TOLOCATIONFLOORID ?? '', name: row.TOLOCATIONFLOORSYMBOL ?? '' })

const sameMove = ['PRODUCTID', 'TOLOCATIONID', 'FROMLOCATIONID', 'EXPIREDDATE'] as const

/** What is taken of one row at its reserve shelf. */
export interface LightTake {
  row: Suggestion
  Quantity: Typed
  /** Another one for each, so that it gets cards and buttons of its own. */
  turn: number
}

/** The count is of the take's reserve shelf. */
type Step = { at: 'start' } | { at: 'take' | 'count' | 'put'; take: LightTake }

/** Refills light shelves floor by floor. Nothing is scanned: cards prove the product and the shelf. */
export class AddProductLocationLightController extends Screen {
  step: Step = { at: 'start' }
  readonly loader: SuggestionLoader
  readonly count: SkipCount
  readonly #recorder = new WorkRecorder(this.app)
  #turn = 0

  constructor(app: PageApp) {
    super(app)
    this.count = new SkipCount(app, this.#recorder)
    this.loader = new SuggestionLoader(app, {
      request: async (strStoreIDs, upToDate) => {
        const factory = app.use(AddProductLocationFactory)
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

  /** A floor is walked as soon as it is ticked. */
  toggleSelection(id: Id): Promise<void> {
    const { work } = this.loader
    const rows = work.lstProduct.filter((row) => floorOf(row).id === id)
    work.lstProductSeleted = inShelfOrder(rows, this.root.globals!.STOREINFO!.storeIDField)
    this.loader.ShowData = false
    return this.#goOn()
  }

  /** The arrow, during the walk. */
  leaveFloor(): void {
    this.step = { at: 'start' }
  }

  /** The product is proved. So much of it has to be right for the put too: there it can't be changed any more. */
  RightChoiceLOTID(): void {
    if (this.step.at !== 'take') return
    const { take } = this.step
    const refusal = refusalOf(take.Quantity, take.row, putChecks)
    if (refusal) this.app.alert(refusal)
    else this.step = { at: 'put', take }
  }

  /** "BỎ QUA SẢN PHẨM NÀY": who doesn't take says what lies there. */
  StockCountQuantity(): void {
    if (this.step.at !== 'take') return
    const { take } = this.step
    this.count.begin(take.row)
    this.step = { at: 'count', take }
  }

  /** "BỎ QUA" under the count. */
  leaveCount(): void {
    if (this.step.at === 'count') this.step = { at: 'take', take: this.step.take }
  }

  /** 1 confirms the put, 0 the count. */
  async Accept(type: 0 | 1): Promise<void> {
    const { step } = this
    if (type === 1 && step.at === 'put') await this.#put(step.take)
    if (type === 0 && step.at === 'count') await this.#count(step.take)
  }

  async #put({ row, Quantity }: LightTake): Promise<void> {
    if (await this.#recorder.record([putMessage(row, countIn(Quantity), this.#terms, { additional: '' })]))
      await this.#next(row)
  }

  async #count({ row, Quantity, turn }: LightTake): Promise<void> {
    const taken = countIn(Quantity)
    const stock = await this.count.record({ row, quantity: taken }, this.#terms)
    if (stock === null) return
    if (stock === 0) return this.#next(row)
    // There is something to take after all, but no more than was counted.
    const counted = { ...row, FROMLOCATIONINSTOCKQUANTITY: stock }
    this.step = { at: 'take', take: { row: counted, Quantity: Math.min(taken, stock), turn } }
  }

  /** A row leaves the walk, and with it those that ask for the same move. */
  #next(done: Suggestion): Promise<void> {
    this.loader.work.passed((rows) => rows.filter((row) => !isSame(row, done, sameMove)))
    return this.#goOn()
  }

  async #goOn(): Promise<void> {
    const [row] = this.loader.work.lstProductSeleted
    this.step = row ? { at: 'take', take: { row, Quantity: remainder(row), turn: ++this.#turn } } : { at: 'start' }
    if (!row) await this.#endFloor()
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
