import type { App } from '@/app/App'
import { ReactiveState } from '@/app/ReactiveState'
import type { Id } from '@/module/whs/data/replenishment/records'
import type { Suggestion } from '../rows/suggestions'
import { areaOf, workAreas, type WorkArea } from '../rows/workAreas'
import type { SuggestionLoader } from '../start/SuggestionLoader'
import { lineOf, shelfLines } from './shelfLines'

export interface LineRules {
  /** How many lines may be ticked for a trip. */
  lines: 'one' | 'several'
  /** The loader's list in whose order the products of an area are counted. */
  countedIn: 'lstProduct' | 'lsttempProduct'
}

/** Where to work: an area, then lines of shelves in it. `LineTicks.vue` shows both lists. */
export class LineChoice extends ReactiveState {
  selection: Id[] = []
  /** Empty unless the worker is choosing among them. */
  listLocationLine: WorkArea[] = []
  /** They stay chosen during the trip, in the order of their list. */
  selectionLine: Id[] = []
  /** The area's rows still to do. The screen keeps it up to date; when it is empty, the area is done. */
  lstProductSeletedForLine: Suggestion[] = []
  readonly #app: App
  readonly #loader: SuggestionLoader
  readonly #rules: LineRules

  constructor(app: App, loader: SuggestionLoader, rules: LineRules) {
    super()
    this.#app = app
    this.#loader = loader
    this.#rules = rules
  }

  get listSelectLocation(): WorkArea[] {
    return workAreas(this.#loader.lstProduct, this.#loader[this.#rules.countedIn], areaOf)
  }

  get showsLines(): boolean {
    return this.listLocationLine.length > 0
  }

  get #storeId(): number {
    return this.#app.root.globals!.STOREINFO!.storeIDField
  }

  /** For every load of suggestions. */
  clear(): void {
    this.selection = []
    this.listLocationLine = []
  }

  /** The arrow above the lines: back to the areas, loaded anew. */
  leaveLines(): Promise<void> {
    this.clear()
    return this.#loader.initialise()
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
    if (this.selection.length === 0) return this.#app.alert('Vui lòng chọn khu vực đi châm hàng!')
    const rows = this.#loader.lstProduct.filter((row) => this.selection.includes(row.PARENTLOCATIONID))
    this.lstProductSeletedForLine = rows
    this.listLocationLine = shelfLines(rows, this.#storeId)
    this.selectionLine = []
    if (!this.showsLines) this.#app.alert('Không tạo được danh sách dãy theo khu vực vừa chọn')
  }

  /** Starts a trip: the rows of the ticked lines, in whichever area. Null, and a text for the worker, without any. */
  takeLines(): Suggestion[] | null {
    const lines = this.listLocationLine.filter(({ id }) => this.selectionLine.includes(id))
    const rows = lines.flatMap(({ id }) => this.#loader.lstProduct.filter((row) => lineOf(row, this.#storeId) === id))
    if (rows.length === 0) {
      this.#app.alert(lines.length === 0 ? 'Vui lòng chọn dãy để đi châm hàng!' : 'Không có sản phẩm cần châm hàng!')
      return null
    }
    this.selectionLine = lines.map(({ id }) => id)
    this.listLocationLine = []
    this.#loader.ShowData = false
    return rows
  }

  /** The trip has no row left: on to the area's other lines, or to a new load when the area is done too. Both may be named. */
  async linesDone(lines = 'vừa chọn', area = 'vừa chọn'): Promise<void> {
    if (this.lstProductSeletedForLine.length === 0) {
      this.#app.alert('Không còn sản phẩm cần châm tại khu ' + area, 'notice')
      return this.#loader.reload()
    }
    this.#app.alert('Không còn sản phẩm cần châm tại dãy ' + lines, 'notice')
    this.#loader.ShowData = true
    this.CreateLocationLine()
  }
}
