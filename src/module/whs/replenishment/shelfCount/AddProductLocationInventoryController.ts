import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { ProductProof } from '@/module/whs/shared/productProof/ProductProof'
import { putMessage, refillTerms, type MoveTerms } from '../shared/booking/replenishMessages'
import { WorkRecorder } from '../shared/booking/WorkRecorder'
import { SkipCount } from '../shared/count/SkipCount'
import { LineChoice } from '../shared/line/LineChoice'
import { provesProduct } from '../shared/proof/shelfScans'
import { putChecks, takeChecks } from '../shared/quantity/quantityChecks'
import { productOf, type Suggestion } from '../shared/rows/suggestions'
import { ProvedEntry } from '../shared/take/ProvedEntry'
import type { Share } from '../shared/take/takes'
import { LineTrip } from './LineTrip'
import type { Profile } from './profiles'

/** Refills a line of shelves: takes one product or several, puts each, and brings its pallet back. */
export class AddProductLocationInventoryController extends Screen {
  step: 'start' | 'take' | 'count' | 'choose' | 'put' | 'pallet' = 'start'
  /** Both are there from the first take on. The product proves the boxes of a take, the pick shelf those of a put. */
  trip!: LineTrip
  entry!: ProvedEntry
  readonly lines: LineChoice
  readonly count: SkipCount
  readonly #proof = new ProductProof(this.app, this.app.alert)
  readonly #profile: Profile
  readonly #recorder: WorkRecorder

  constructor(app: App, engine: OfflineAppController, profile: Profile) {
    super(app)
    this.#profile = profile
    this.#recorder = new WorkRecorder(this.app, engine)
    this.lines = new LineChoice(this.app, engine, profile.start)
    this.count = new SkipCount(this.app, this.#recorder)
  }

  /** "ĐI CHÂM HÀNG" under the lines. */
  GetProductSelectedLocationLine(): void {
    const { lineRows, bufferAreas } = this.#profile
    const storeId = this.root.globals!.STOREINFO!.storeIDField
    if (!this.lines.takeLines((rows) => lineRows(rows, storeId))) return
    this.trip = new LineTrip(this.lines.work, bufferAreas(this.app.settings.bufferAreas))
    this.#beginTake(this.trip.infoProductLocation)
  }

  async scanProduct(code: string): Promise<void> {
    // The worker may go on to other boxes while the code is looked up.
    const { entry } = this
    const isRight =
      this.#profile.productCodes === 'lookedUp'
        ? await this.#proof.scanProduct(code, productOf(entry.take.total))
        : provesProduct(this.app, code, entry.take.total)
    if (isRight) entry.prove()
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
    const shares = this.entry.skippedShares
    const first = shares[0]!
    if ((await this.count.record(first, this.#terms(first.row))) === null) return
    this.trip.dropCurrent()
    this.#recorded(shares)
  }

  /** "ĐÃ CHỌN XONG" */
  ChoicePickedProduct(index: number): void {
    const take = this.trip.lstPickedProduct[index]!
    this.entry = new ProvedEntry(this.app, take, { work: 'châm', cap: this.#profile.cap, checks: putChecks })
    this.step = 'put'
  }

  /** "XÁC NHẬN CHÂM HÀNG" */
  async Accept(): Promise<void> {
    const put = this.step === 'put' && this.entry.confirmed()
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
    const [next] = this.lines.work.lstProductSeleted
    if (next) return this.#beginTake(next)
    this.step = 'start'
    await this.lines.linesDone()
  }

  #beginTake(head: Suggestion): void {
    this.count.begin(head.LSTEXCHANGEQUANTITY)
    const take = this.trip.FindSameProductForAdd(head)
    this.entry = new ProvedEntry(this.app, take, { work: 'lấy', cap: this.#profile.cap, checks: takeChecks })
    this.step = 'take'
  }

  #take(): boolean {
    const take = this.step === 'take' && this.entry.confirmed()
    if (take) this.trip.take(take)
    return Boolean(take)
  }

  #toPut(): void {
    if (this.trip.lstPickedProduct.length > 1) this.step = 'choose'
    else this.ChoicePickedProduct(0)
  }

  #terms({ INVENTORYSTATUSID: status }: Suggestion): MoveTerms {
    return { ...refillTerms(this.app, this.lines.loader.helpers), status }
  }

  #recorded(shares: Share[]): void {
    const { loadedAfter, chosenAfter } = this.#profile
    this.lines.work.recorded(
      (rows) => shares.reduce(chosenAfter, rows),
      (rows) => shares.reduce(loadedAfter, rows),
    )
    this.step = 'pallet'
  }
}
