import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { Id } from '@/module/whs/data/replenishment/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { listIn } from '@/services/servers/listIn'
import { inShelfOrder } from '../rows/rowOrder'
import { areaOf, workAreas, type WorkArea } from '../rows/workAreas'
import { noAreaTicked } from '../start/AreaSelection'
import type { ListChange, RemainingWork } from '../start/RemainingWork'
import { nothingToRefill, SuggestionLoader, type LoadRules } from '../start/SuggestionLoader'
import { lineOf, shelfLines } from './shelfLines'

export interface LineRules extends Pick<LoadRules, 'helpers' | 'unreadable'> {
  request: (factory: AddProductLocationFactory, strStoreIDs: string, upToDate: UpToDate) => Promise<object>
  /** How many lines may be ticked for a trip. */
  lines: 'one' | 'several'
  /** The loader's list in whose order the products of an area are counted. */
  countedIn: 'lstProduct' | 'lsttempProduct'
}

/** What a screen changes only where it differs. */
export const usualLines: LineRules = {
  request: (factory, strStoreIDs, upToDate) => factory.SuggestAddProduct({ strStoreIDs }, upToDate),
  helpers: 'subGroup',
  lines: 'one',
  countedIn: 'lstProduct',
}

/** Loads the suggestions and asks where to work: an area, then lines of shelves in it. `LineFrame.vue` shows it. */
export class LineChoice extends Part {
  selection: Id[] = []
  /** Empty unless the worker is choosing among them. */
  listLocationLine: WorkArea[] = []
  /** They stay chosen during the trip, in the order of their list. */
  selectionLine: Id[] = []
  readonly loader: SuggestionLoader
  readonly #rules: LineRules

  constructor(app: App, rules: LineRules) {
    super(app)
    this.#rules = rules
    this.loader = new SuggestionLoader(app, {
      request: async (strStoreIDs, upToDate) =>
        listIn(await rules.request(app.use(AddProductLocationFactory), strStoreIDs, upToDate)),
      order: (rows) => inShelfOrder(rows, this.#storeId),
      offline: 'saved',
      helpers: rules.helpers,
      loaded: this.clear,
      unreadable: rules.unreadable,
    })
  }

  get work(): RemainingWork {
    return this.loader.work
  }

  get listSelectLocation(): WorkArea[] {
    return workAreas(this.loader.lstProduct, this.loader[this.#rules.countedIn], areaOf)
  }

  get showsLines(): boolean {
    return this.listLocationLine.length > 0
  }

  get #storeId(): number {
    return this.app.root.globals!.STOREINFO!.storeIDField
  }

  clear(): void {
    this.selection = []
    this.listLocationLine = []
  }

  /** The arrow above the lines: back to the areas, loaded anew. */
  leaveLines(): Promise<void> {
    this.clear()
    return this.loader.initialise()
  }

  toggleSelection(id: Id): void {
    this.selection = [id]
  }

  toggleSelectionLine(line: Id): void {
    const chosen = this.selectionLine
    if (this.#rules.lines === 'one') this.selectionLine = [line]
    else this.selectionLine = chosen.includes(line) ? chosen.filter((one) => one !== line) : [...chosen, line]
  }

  /** "ĐI CHÂM HÀNG" under the areas. */
  CreateLocationLine(): void {
    if (this.selection.length === 0) return this.app.alert(noAreaTicked)
    const rows = this.loader.lstProduct.filter((row) => this.selection.includes(row.PARENTLOCATIONID))
    this.work.lstProductSeletedForLine = rows
    this.listLocationLine = shelfLines(rows, this.#storeId)
    this.selectionLine = []
    if (!this.showsLines) this.app.alert('Không tạo được danh sách dãy theo khu vực vừa chọn')
  }

  /**
   * Starts a trip: the rows of the ticked lines, in whichever area, as `walked` gives them. False, and a text for the worker,
   * without any.
   */
  takeLines(walked: ListChange = (rows) => rows): boolean {
    const lines = this.listLocationLine.filter(({ id }) => this.selectionLine.includes(id))
    const rows = lines.flatMap(({ id }) => this.loader.lstProduct.filter((row) => lineOf(row, this.#storeId) === id))
    if (rows.length === 0) {
      this.app.alert(lines.length === 0 ? 'Vui lòng chọn dãy để đi châm hàng!' : nothingToRefill)
      return false
    }
    this.work.lstProductSeleted = walked(rows)
    this.selectionLine = lines.map(({ id }) => id)
    this.listLocationLine = []
    this.loader.ShowData = false
    return true
  }

  /** Back from a trip to the lines of its area. */
  backToLines(): void {
    this.loader.ShowData = true
    this.CreateLocationLine()
  }

  /** The trip has no row left: on to the area's other lines, or to a new load when the area is done too. Both may be named. */
  async linesDone(lines = 'vừa chọn', area = 'vừa chọn'): Promise<void> {
    if (this.work.lstProductSeletedForLine.length === 0) {
      this.clear()
      this.app.alert('Không còn sản phẩm cần châm tại khu ' + area, 'notice')
      return this.loader.reload()
    }
    this.app.alert('Không còn sản phẩm cần châm tại dãy ' + lines, 'notice')
    this.backToLines()
  }
}
