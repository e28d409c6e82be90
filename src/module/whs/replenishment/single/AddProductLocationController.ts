import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { param } from '@/module/whs/data/pushMessages'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { listIn } from '@/module/whs/data/replenishment/listIn'
import { countBesideMove, putMessage, refillTerms } from '../shared/booking/replenishMessages'
import { WorkRecorder } from '../shared/booking/WorkRecorder'
import { CountedTake } from '../shared/count/CountedTake'
import { isCountExempt } from '../shared/count/shelfCounts'
import { ScanSteps } from '../shared/proof/ScanSteps'
import { isLabelOf } from '../shared/proof/shelfScans'
import { keepingRest } from '../shared/rows/afterPut'
import { inAreaOrder } from '../shared/rows/rowOrder'
import { isSame, remainder, type Suggestion } from '../shared/rows/suggestions'
import { AreaSelection } from '../shared/start/AreaSelection'
import { SavedSuggestions } from '../shared/start/SavedSuggestions'
import { SuggestionLoader } from '../shared/start/SuggestionLoader'

/** What is left of each row. A take counts against every suggestion for its product and reserve shelf. */
function restsAfter(rows: Suggestion[], taken: Suggestion, quantity: number): Map<Suggestion, Suggestion | undefined> {
  return new Map(rows.map((row) => [row, keepingRest([row], taken, quantity, ['PRODUCTID', 'FROMLOCATIONID'])[0]]))
}

/** Refills pick shelves row by row: reserve shelf, product, pick shelf. It goes on without a network. */
export class AddProductLocationController extends Screen {
  /** 1: load and areas; 2: the current row. */
  step: 1 | 2 = 1
  /** The trip, the current row first. */
  lstProductSeleted: Suggestion[] = []
  readonly loader: SuggestionLoader
  readonly areas = new AreaSelection(this.app)
  readonly scans = new ScanSteps(this.app)
  readonly taken = new CountedTake(this.app)
  readonly #saved = this.app.use(SavedSuggestions)
  readonly #recorder: WorkRecorder

  constructor(app: App, engine: OfflineAppController) {
    super(app)
    this.#recorder = new WorkRecorder(this.app, engine)
    this.loader = new SuggestionLoader(this.app, engine, {
      request: async (strStoreIDs, upToDate) =>
        listIn(await this.app.use(AddProductLocationFactory).CheckMinStock({ strStoreIDs }, upToDate), 'ListObj'),
      order: inAreaOrder,
      offline: 'saved',
      helpers: 'subGroup',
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
    return this.app.settings.countExempt.brands.includes(Number(this.root.globals!.STOREINFO!.BrandID))
  }

  /** "ĐI CHÂM HÀNG" */
  GetProductSelectedLocation(): void {
    const rows = this.areas.rowsOf(this.loader.lstProduct)
    if (!rows) return
    this.loader.ShowData = false
    this.step = 2
    void this.#goOn(rows)
  }

  /** Some stores have a place that takes any goods. */
  async scan(code: string): Promise<void> {
    const storeId = Number(this.root.globals!.STOREINFO!.storeIDField)
    const override = this.app.settings.putOverrides.find(
      ({ store, symbol }) => store === storeId && isLabelOf(code, symbol),
    )
    if (override && this.scans.awaited === 'to')
      this.scans.redirect({ TOLOCATIONID: override.locationId, TOLOCATIONSYMBOL: override.symbol })
    await this.scans.scan(code)
  }

  /** "Xác nhận" */
  async Accept(): Promise<void> {
    const [row, ...later] = this.lstProductSeleted
    const taken = this.scans.isConfirmQuantity && this.taken.confirmed()
    if (!row || !taken) return
    const { quantity, count } = taken
    const rests = restsAfter(this.loader.lstProduct, row, quantity)
    const left = [...rests.values()].filter((rest) => rest !== undefined)
    if (!(await this.#recorder.record([this.#move(quantity, count)], () => this.#saved.write(left)))) return
    this.loader.lstProduct = left
    const forOtherShelves = later.filter((other) => !isSame(other, row, ['PRODUCTID', 'TOLOCATIONID']))
    // One that this take has covered is still walked to, as it was suggested.
    await this.#goOn(forOtherShelves.map((other) => rests.get(other) ?? other))
  }

  #move(quantity: number, count: number) {
    const row = this.scans.infoProductLocation!
    const terms = refillTerms(this.app, this.loader.helpers)
    return putMessage(row, quantity, terms, {
      after: [param('V_BATCHNO', row.BATCHNO || null, 'số lô ')],
      additional: this.#isExemptBrand ? undefined : countBesideMove(row, count, terms),
    })
  }

  /** "Bỏ qua": the row stays in the saved list. */
  NextProduct(): Promise<void> {
    return this.#goOn(this.lstProductSeleted.slice(1))
  }

  /** The arrow, during a trip. */
  leaveTrip(): void {
    this.scans.end()
    this.step = 1
  }

  async #goOn(trip: Suggestion[]): Promise<void> {
    this.lstProductSeleted = trip
    const [row] = this.lstProductSeleted
    if (!row) {
      this.leaveTrip()
      return this.loader.reload()
    }
    this.scans.begin(row, ['from', 'product', 'to'])
    this.taken.begin(remainder(row), this.#mustCount ? row.LSTEXCHANGEQUANTITY : undefined)
  }
}
