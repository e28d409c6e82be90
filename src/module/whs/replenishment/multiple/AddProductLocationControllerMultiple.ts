import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { exact } from '@/lib/exact'
import { joined } from '@/lib/joined'
import { param } from '@/module/whs/data/pushMessages'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { listOrNone } from '@/services/servers/listIn'
import { putMessage, refillTerms, storesOf } from '../shared/booking/replenishMessages'
import { WorkRecorder } from '../shared/booking/WorkRecorder'
import { inAreaOrder } from '../shared/rows/rowOrder'
import { AreaSelection } from '../shared/start/AreaSelection'
import { SuggestionLoader } from '../shared/start/SuggestionLoader'
import { returnList, toReturn } from './returns'
import { SavedTrip } from './SavedTrip'
import { ShelfStop } from './ShelfStop'
import { Trip } from './Trip'

/** Refills many pick shelves in one trip: first every take from the reserve, then every put. */
export class AddProductLocationControllerMultiple extends Screen {
  /** 1: load and areas; 2: taking; 3: what is in hand; 4: putting. */
  step: 1 | 2 | 3 | 4 = 1
  /** Where suggestions come from. "1": shelves below their minimum; 2: the best-selling products. */
  model: { type: '1' | 2 } = { type: '1' }
  /** Goods of an earlier trip are still in hand. */
  IsRevert = false
  readonly loader: SuggestionLoader
  readonly areas = new AreaSelection(this.app)
  readonly trip = new Trip()
  readonly stop = new ShelfStop(this.app)
  readonly #saved = this.app.use(SavedTrip)
  readonly #recorder = new WorkRecorder(this.app)

  constructor(app: PageApp) {
    super(app)
    this.loader = new SuggestionLoader(app, {
      request: async (strStoreIDs, upToDate) =>
        listOrNone(
          await app.use(AddProductLocationFactory).CheckMinStock({ strStoreIDs }, upToDate, this.model.type),
          'ListObj',
        ),
      order: inAreaOrder,
      offline: 'refuse',
      helpers: 'subGroup',
      loaded: this.areas.clear,
    })
    this.RevertData()
  }

  RevertData(): void {
    const saved = oneWorkStore(this.app) && this.#saved.read()
    if (saved) this.trip.resume(saved.rows, saved.takes)
    this.IsRevert = Boolean(saved)
    if (!saved) void this.tellReturns()
  }

  /** Names the goods that pick shelves didn't take, which no list of the trip has: after a pass, or before the page is left. */
  readonly tellReturns = joined(async (): Promise<void> => {
    const goods = toReturn(this.#saved.rests)
    const list = returnList('Hàng dư sau khi châm, vui lòng trả về kệ:', goods)
    if (list) await this.app.tell(list, 'notice')
    const told = goods.map(({ line, share }) => ({ line, share: -share }))
    // With nothing in hand the account ends: what was put beyond the taken quantities is no matter of the next trip.
    this.#saved.writeRests(this.trip.lstAddProduct.length > 0 ? [...this.#saved.rests, ...told] : [])
  })

  /** 1 goes on with what is in hand; anything else forgets it. */
  async AddProductContinues(choice: number): Promise<void> {
    if (choice === 1) {
      this.#saved.endTaking(this.trip.lstAddProduct)
      this.step = 3
    } else {
      const goods = toReturn([...this.trip.lstAddProduct, ...this.#saved.rests])
      const question = 'Bạn có chắc muốn xóa đi dữ liệu lấy hàng trước đó?'
      if (!(await this.app.confirm(question + returnList(' Nhớ trả hàng về kệ:', goods)))) return
      this.#saved.forget()
      this.trip.begin([])
    }
    this.IsRevert = false
  }

  /** "ĐI CHÂM HÀNG" */
  GetProductSelectedLocation(): void {
    const rows = this.areas.rowsOf(this.loader.lstProduct)
    if (!rows) return
    this.trip.begin(rows)
    void this.#nextGroup()
  }

  /** Takes the group and goes on to the next one. */
  async ConfirmProductPick(): Promise<void> {
    if (this.#take(false)) await this.#nextGroup()
  }

  /** Takes the group as the last one. */
  async ProductPickFinal(): Promise<void> {
    if (this.#take(true)) await this.#endPicking()
  }

  CancelProductPick(): Promise<void> {
    this.trip.skip()
    return this.#nextGroup()
  }

  /** The group is still there when the worker comes back to picking. */
  CancelAndProductPickFinal(): Promise<void> {
    return this.#endPicking()
  }

  /** Back to picking, from wherever the worker has walked to meanwhile. */
  AddPickProduct(): void {
    this.stop.forget('from')
    void this.#nextGroup()
  }

  #take(evenEmpty: boolean): boolean {
    const quantity = this.step === 2 ? this.stop.confirmed() : null
    if (quantity === null) return false
    this.trip.take(quantity, evenEmpty)
    this.#saved.writeTaken(this.trip.lstProductSeleted, this.trip.lstAddProduct)
    return true
  }

  async #nextGroup(): Promise<void> {
    const total = this.trip.group?.total
    if (!total) return this.#endPicking()
    this.step = 2
    this.stop.begin('from', total)
  }

  async #endPicking(): Promise<void> {
    this.stop.scans.end()
    if (this.trip.lstAddProduct.length > 0) this.step = 3
    else await this.BackStartAddProduct()
  }

  /** Begins a pass along the pick shelves, whose first one is always scanned. */
  async StartAddProduct(): Promise<void> {
    this.#saved.endTaking(this.trip.lstAddProduct)
    this.trip.beginPass()
    this.stop.forget('to')
    this.step = 4
    await this.#nextPut()
  }

  /** "Xác nhận" at a pick shelf. */
  async Accept(): Promise<void> {
    const [take] = this.trip.lsttempAddProduct
    const quantity = take ? this.stop.confirmed() : null
    if (!take || quantity === null) return
    const { line: row, share } = take
    const terms = refillTerms(this.app, this.loader.helpers)
    const move = putMessage(row, quantity, terms, {
      before: [param('V_VOUCHERCONCERN', '', 'Mã đơn hàng')],
      additional: storesOf(row),
    })
    const keep = () => {
      this.#saved.writeToPut(this.trip.takesAfter(row))
      if (quantity !== share)
        this.#saved.writeRests([...this.#saved.rests, { line: row, share: exact(share - quantity) }])
    }
    if (!(await this.#recorder.record([move], keep))) return
    this.trip.putAway(row)
    await this.NextProduct()
  }

  /** Also "Bỏ qua". */
  NextProduct(): Promise<void> {
    this.trip.passOn()
    return this.#nextPut()
  }

  async #nextPut(): Promise<void> {
    const [take] = this.trip.lsttempAddProduct
    if (take) return this.stop.begin('to', take.line, take.share)
    this.stop.scans.end()
    void this.tellReturns()
    if (this.trip.lstAddProduct.length > 0) this.step = 3
    else if (this.trip.lstProductSeleted.length > 0) this.trip.pickAgain()
    else await this.BackStartAddProduct()
  }

  BackStartAddProduct(): Promise<void> {
    this.step = 1
    return this.loader.reload()
  }
}
