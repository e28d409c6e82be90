/*
 * Leads a worker through refill rows, one current row at a time. The loader holds all suggestions
 * and the rows left of the trip, the scans prove the shelves and the product, and the take holds
 * the quantity and any count. Accepting queues a move, lowers the saved list and then the lists in
 * memory, and begins the next row. A skip goes on the same way without a move, and a trip without
 * rows ends in a new load.
 */
import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { isSame } from '@/lib/isSame'
import { joined } from '@/lib/joined'
import { param } from '@/module/whs/data/pushMessages'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { listOrNone } from '@/services/servers/listIn'
import { countBesideMove, putMessage, refillTerms } from '../shared/booking/replenishMessages'
import { WorkRecorder } from '../shared/booking/WorkRecorder'
import { CountedTake } from '../shared/count/CountedTake'
import { isCountExempt } from '../shared/count/shelfCounts'
import { ScanSteps } from '../shared/proof/ScanSteps'
import { isLabelOf } from '../shared/proof/shelfScans'
import { keepingRest } from '../shared/rows/afterPut'
import { inAreaOrder } from '../shared/rows/rowOrder'
import { remainder, type Suggestion } from '../shared/rows/suggestions'
import { AreaSelection } from '../shared/start/AreaSelection'
import { SavedSuggestions } from '../shared/start/SavedSuggestions'
import { SuggestionLoader } from '../shared/start/SuggestionLoader'
import { mayLeaveGoods } from '../shared/take/mayLeaveGoods'

/** Refills pick shelves row by row: reserve shelf, product, pick shelf. It goes on without a network. */
export class AddProductLocationController extends Screen {
  /** 1: load and areas; 2: the current row. */
  step: 1 | 2 = 1
  readonly loader: SuggestionLoader
  readonly areas = new AreaSelection(this.app)
  readonly scans = new ScanSteps(this.app)
  readonly taken = new CountedTake(this.app)
  readonly #saved = this.app.use(SavedSuggestions)
  readonly #recorder = new WorkRecorder(this.app)

  constructor(app: PageApp) {
    super(app)
    this.loader = new SuggestionLoader(app, {
      request: async (strStoreIDs, upToDate) =>
        listOrNone(await app.use(AddProductLocationFactory).CheckMinStock({ strStoreIDs }, upToDate), 'ListObj'),
      order: inAreaOrder,
      offline: 'saved',
      helpers: 'subGroup',
      // The chosen areas belong to the list before, so they go with it. A load that fails or
      // brings no rows leaves the saved list as it was.
      loaded: () => {
        this.areas.clear()
        this.#saved.write(this.loader.lstProduct)
      },
    })
  }

  get #mustCount(): boolean {
    return !isCountExempt(this.app) && !this.#isExemptBrand
  }

  get #isExemptBrand(): boolean {
    // The comparison in includes is strict, so an id that comes as text has to become a number
    // first.
    return this.app.settings.countExempt.brands.includes(Number(this.root.globals!.STOREINFO!.BrandID))
  }

  /** "ĐI CHÂM HÀNG" */
  GetProductSelectedLocation(): void {
    // Without rows the screen stays at step 1. The trip has to be set before #goOn, which takes
    // its first row.
    const rows = this.areas.rowsOf(this.loader.lstProduct)
    if (!rows) return
    this.loader.ShowData = false
    this.step = 2
    this.loader.work.lstProductSeleted = rows
    void this.#goOn()
  }

  /** Some stores have a place that takes any goods. */
  async scan(code: string): Promise<void> {
    const storeId = Number(this.root.globals!.STOREINFO!.storeIDField)
    const override = this.app.settings.putOverrides.find(
      ({ store, symbol }) => store === storeId && isLabelOf(code, symbol),
    )
    // The target has to change before the scan is checked, or the label would be compared with the
    // suggested shelf. While another scan is awaited, the label gets no special treatment.
    if (override && this.scans.awaited === 'to')
      this.scans.redirect({ TOLOCATIONID: override.locationId, TOLOCATIONSYMBOL: override.symbol })
    await this.scans.scan(code)
  }

  /** "Xác nhận" */
  readonly Accept = joined(async () => {
    const { work } = this.loader
    const [row] = work.lstProductSeleted
    // Each stage can give nothing: scans that aren't done, a quantity or count that is refused, or
    // a closed question about the rest. Accept then ends with nothing recorded.
    const entered = this.scans.isConfirmQuantity && this.taken.confirmed()
    const taken = entered && (await this.taken.withRest(entered))
    if (!row || !taken) return
    const { quantity, count } = taken
    // A take counts against every suggestion for its product and reserve shelf.
    const rests = (rows: Suggestion[]) => keepingRest(rows, row, quantity, ['PRODUCTID', 'FROMLOCATIONID'])
    // This runs during the recording, while work.lstProduct is still without the take. Run after
    // work.recorded, it would count the take twice.
    const save = () => this.#saved.write(rests(work.lstProduct))
    // The trip then loses all rows for this product and pick shelf, the current one included, even
    // if less was put than suggested. With 4 of 10 put, the saved list keeps the row with 4
    // picked, but the trip moves on.
    if (!(await this.#recorder.record([this.#move(quantity, count)], save, []))) return
    // One for another shelf that this take has covered is still walked to, as it was suggested.
    work.recorded(
      (trip) =>
        trip
          .filter((other) => !isSame(other, row, ['PRODUCTID', 'TOLOCATIONID']))
          .map((other) => rests([other])[0] ?? other),
      rests,
    )
    await this.#goOn()
  })

  #move(quantity: number, count: number) {
    // The row comes from the scans, not from the trip, because a redirect to the store's own place
    // is made there.
    const row = this.scans.infoProductLocation!
    const terms = refillTerms(this.app, this.loader.helpers)
    return putMessage(row, quantity, terms, {
      after: [param('V_BATCHNO', row.BATCHNO || null, 'số lô ')],
      additional: this.#isExemptBrand ? undefined : countBesideMove(row, count, terms),
    })
  }

  /** "Bỏ qua": the row stays in the saved list. */
  NextProduct(): Promise<void> {
    this.loader.work.passed((trip) => trip.slice(1))
    return this.#goOn()
  }

  /** The arrow, during a trip. */
  async leaveTrip(): Promise<void> {
    if (await this.mayLeave()) this.#endTrip()
  }

  /** Whichever way the trip is left, it asks before it gives up goods that were scanned. */
  async mayLeave(): Promise<boolean> {
    // The proof belongs to the current row, so the question falls away as soon as the next one
    // begins.
    return !this.scans.proved.includes('product') || mayLeaveGoods(this.app)
  }

  #endTrip(): void {
    // This also forgets the scanned product, so that leaving the page afterwards asks nothing.
    this.scans.end()
    this.step = 1
  }

  async #goOn(): Promise<void> {
    const [row] = this.loader.work.lstProductSeleted
    if (!row) {
      this.#endTrip()
      return this.loader.reload()
    }
    this.scans.begin(row, ['from', 'product', 'to'])
    // The box starts with what is left of the suggestion, and the counts start empty. Without a
    // row as second argument no count is asked for.
    this.taken.begin(remainder(row), this.#mustCount ? row : undefined)
  }
}
