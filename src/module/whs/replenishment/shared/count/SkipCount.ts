import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { CountUnit, SuggestionRow } from '@/module/whs/data/replenishment/records'
import { countMessage, type MoveTerms } from '../booking/replenishMessages'
import type { WorkRecorder } from '../booking/WorkRecorder'
import type { Suggestion } from '../rows/suggestions'
import { SavedSuggestions } from '../start/SavedSuggestions'
import type { Share } from '../take/takes'
import { countOf, emptyBoxes, emptyShelfQuestion, isCountExempt, type Countable } from './shelfCounts'

/** Goods of one product on one reserve shelf, of whatever status: most tools treat all as new. */
export const sameGoods = ['PRODUCTID', 'FROMLOCATIONID'] as const

/** Who doesn't take a product says what lies on its reserve shelf. The count is queued; `CountStep.vue` shows it. */
export class SkipCount extends Part {
  units: CountUnit[] = []
  #isAsking = false
  readonly #recorder: WorkRecorder

  constructor(app: App, recorder: WorkRecorder) {
    super(app)
    this.#recorder = recorder
  }

  begin(goods: Countable): void {
    this.units = emptyBoxes(goods)
  }

  /**
   * "XÁC NHẬN KIỂM KỆ": gives what the shelf holds, which is 0 where the boxes may be left empty. Null when nothing was
   * stored. The message names the share's quantity, but moves nothing. `emptied`: a count of 0 is also of the rows that agree
   * with the share's in these; without a network none of them is offered again.
   */
  async record(
    { row, quantity }: Share,
    terms: MoveTerms,
    emptied: readonly (keyof Suggestion)[] = sameGoods,
  ): Promise<number | null> {
    const count = countOf(this.units)
    if (count === undefined && !isCountExempt(this.app)) {
      this.app.alert('Vui lòng nhập số lượng kiểm kê kệ châm!')
      return null
    }
    if (count === 0 && !(await this.#isEmpty(row))) return null
    const keep = () => void (count === 0 && this.app.use(SavedSuggestions).drop(row, emptied))
    return (await this.#recorder.record([countMessage(row, quantity, count, terms)], keep)) ? (count ?? 0) : null
  }

  /** False for a second tap too. */
  async #isEmpty({ PRODUCTNAME, FROMLOCATIONSYMBOL }: SuggestionRow): Promise<boolean> {
    if (this.#isAsking) return false
    this.#isAsking = true
    const isEmpty = await this.app.confirm(emptyShelfQuestion(PRODUCTNAME, FROMLOCATIONSYMBOL))
    this.#isAsking = false
    return isEmpty
  }
}
