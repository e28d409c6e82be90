import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { ProductProof } from '@/module/whs/shared/productProof/ProductProof'
import { putMessage, refillTerms, type MoveTerms } from '../shared/booking/replenishMessages'
import { WorkRecorder } from '../shared/booking/WorkRecorder'
import { countOf } from '../shared/count/shelfCounts'
import { SkipCount } from '../shared/count/SkipCount'
import { LineChoice } from '../shared/line/LineChoice'
import { provesProduct } from '../shared/proof/shelfScans'
import { putChecks, takeChecks } from '../shared/quantity/quantityChecks'
import { productOf, type Suggestion } from '../shared/rows/suggestions'
import { mayLeaveGoods } from '../shared/take/mayLeaveGoods'
import { ProvedEntry } from '../shared/take/ProvedEntry'
import type { Share, Take } from '../shared/take/takes'
import { LineTrip } from './LineTrip'
import { gone, type ListChanges, type Profile } from './profiles'

/** The product proves the boxes of a take, the pick shelf those of a put. */
type Step =
  | { at: 'start' }
  | { at: 'take' | 'count' | 'put'; trip: LineTrip; entry: ProvedEntry }
  | { at: 'choose'; trip: LineTrip }
  /** The pallet goes back to this shelf. */
  | { at: 'pallet'; trip: LineTrip; shelf: string }

/** Refills a line of shelves: takes one product or several, puts each, and brings its pallet back. */
export class AddProductLocationInventoryController extends Screen {
  step: Step = { at: 'start' }
  readonly lines: LineChoice
  readonly count: SkipCount
  readonly #proof = new ProductProof(this.app)
  readonly #profile: Profile
  readonly #recorder = new WorkRecorder(this.app)

  constructor(app: PageApp, profile: Profile) {
    super(app)
    this.#profile = profile
    this.lines = new LineChoice(app, profile.start)
    this.count = new SkipCount(app, this.#recorder)
  }

  /** "ĐI CHÂM HÀNG" under the lines. */
  GetProductSelectedLocationLine(): void {
    const { lineRows, bufferAreas } = this.#profile
    const storeId = this.root.globals!.STOREINFO!.storeIDField
    if (!this.lines.takeLines((rows) => lineRows(rows, storeId))) return
    const trip = new LineTrip(this.lines.work, bufferAreas(this.app.settings.bufferAreas))
    this.#beginTake(trip, trip.infoProductLocation)
  }

  /** The arrow, during a trip. */
  async leaveTrip(): Promise<void> {
    if (await this.mayLeave()) this.step = { at: 'start' }
  }

  /** Whichever way the trip is left, it asks before it gives up goods in hand. */
  async mayLeave(): Promise<boolean> {
    const hasGoods = this.step.at !== 'start' && this.step.trip.lstPickedProduct.length > 0
    return !hasGoods || mayLeaveGoods(this.app)
  }

  async scanProduct(code: string): Promise<void> {
    if (this.step.at !== 'take') return
    // The worker may go on to other boxes while the code is looked up.
    const { entry } = this.step
    const isRight =
      this.#profile.productCodes === 'lookedUp'
        ? await this.#proof.scanProduct(code, productOf(entry.take.total))
        : provesProduct(this.app, code, entry.take.total)
    if (isRight) entry.prove()
  }

  /** "CHÂM HÀNG" */
  BeginAddProduct(): void {
    const trip = this.#taken()
    if (trip) this.#toPut(trip)
  }

  /** "LẤY THÊM SẢN PHẨM" takes the current group first; from the choice there is none to take. */
  PickupMoreProduct(): void {
    if (this.step.at === 'start' || !this.step.trip.CheckExistProductNext) return
    const trip = this.step.at === 'choose' ? this.step.trip : this.#taken()
    if (trip) this.#beginTake(trip, trip.NextProductPickMore!)
  }

  /** "BỎ QUA SẢN PHẨM NÀY": with goods in hand those are put first, and the product comes again. */
  skip(): void {
    if (this.step.at !== 'take') return
    const { trip, entry } = this.step
    if (trip.lstPickedProduct.length > 0) this.#toPut(trip)
    else this.step = { at: 'count', trip, entry }
  }

  /** "BỎ QUA" under the count. */
  leaveCount(): void {
    if (this.step.at === 'count') this.step = { ...this.step, at: 'take' }
  }

  /** "XÁC NHẬN KIỂM KỆ": one count for the group, under its first line. */
  async StockCountQuantity(): Promise<void> {
    if (this.step.at !== 'count') return
    const { trip, entry } = this.step
    const shares = entry.skippedShares
    const first = shares[0]!
    // Boxes that were left empty are no count.
    const isEmptyShelf = countOf(this.count.units) === 0
    const { afterCount, emptied } = this.#profile
    if ((await this.count.record(first, this.#terms(first.row), emptied)) === null) return
    trip.dropCurrent()
    this.#recorded(trip, entry.take, shares, isEmptyShelf ? gone(emptied) : afterCount)
  }

  /** "ĐÃ CHỌN XONG" */
  ChoicePickedProduct(index: number): void {
    if (this.step.at === 'choose') this.#beginPut(this.step.trip, index)
  }

  /** "QUAY LẠI" */
  backToChoice(): void {
    if (this.step.at === 'put') this.step = { at: 'choose', trip: this.step.trip }
  }

  /** "XÁC NHẬN CHÂM HÀNG" */
  async Accept(): Promise<void> {
    if (this.step.at !== 'put') return
    const { trip, entry } = this.step
    const put = entry.confirmed()
    if (!put) return
    const moves = put.shares.map(({ row, quantity }) => putMessage(row, quantity, this.#terms(row), { additional: '' }))
    if (!(await this.#recorder.record(moves))) return
    trip.put(put)
    this.#recorded(trip, put, put.shares, this.#profile.afterPut)
  }

  /** "ĐÃ XONG": the pallet is back. */
  async NextAddProduct(): Promise<void> {
    if (this.step.at !== 'pallet') return
    const { trip } = this.step
    if (trip.lstPickedProduct.length > 0) return this.#toPut(trip)
    const [next] = this.lines.work.lstProductSeleted
    if (next) return this.#beginTake(trip, next)
    this.step = { at: 'start' }
    await this.lines.linesDone()
  }

  #beginTake(trip: LineTrip, head: Suggestion): void {
    this.count.begin(head)
    const take = trip.FindSameProductForAdd(head)
    const entry = new ProvedEntry(this.app, take, { work: 'lấy', cap: this.#profile.cap, checks: takeChecks })
    this.step = { at: 'take', trip, entry }
  }

  /** The trip with the current group in the worker's hands. Undefined, and a text, when the take is refused. */
  #taken(): LineTrip | undefined {
    if (this.step.at !== 'take') return undefined
    const { trip, entry } = this.step
    const take = entry.confirmed()
    if (!take) return undefined
    trip.take(take)
    return trip
  }

  #toPut(trip: LineTrip): void {
    if (trip.lstPickedProduct.length > 1) this.step = { at: 'choose', trip }
    else this.#beginPut(trip, 0)
  }

  #beginPut(trip: LineTrip, index: number): void {
    const take = trip.lstPickedProduct[index]!
    const entry = new ProvedEntry(this.app, take, { work: 'châm', cap: this.#profile.cap, checks: putChecks })
    this.step = { at: 'put', trip, entry }
  }

  #terms({ INVENTORYSTATUSID: status }: Suggestion): MoveTerms {
    return { ...refillTerms(this.app, this.lines.loader.helpers), status }
  }

  #recorded(trip: LineTrip, { total }: Take, shares: Share[], { chosen, loaded }: ListChanges): void {
    this.lines.work.recorded(
      (rows) => shares.reduce(chosen, rows),
      (rows) => shares.reduce(loaded, rows),
    )
    this.step = { at: 'pallet', trip, shelf: total.FROMLOCATIONSYMBOL }
  }
}
