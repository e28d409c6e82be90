import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { CountUnit, SuggestionRow } from '@/module/whs/data/replenishment/records'
import { countMessage, type MoveTerms } from '../booking/replenishMessages'
import type { WorkRecorder } from '../booking/WorkRecorder'
import type { Share } from '../take/takes'
import { countOf, emptyBoxes, emptyShelfQuestion, isCountExempt } from './shelfCounts'

/** Who doesn't take a product says what lies on its reserve shelf. The count is queued; `CountStep.vue` shows it. */
export class SkipCount extends Part {
  units: CountUnit[] = []
  #isAsking = false
  readonly #recorder: WorkRecorder

  constructor(app: App, recorder: WorkRecorder) {
    super(app)
    this.#recorder = recorder
  }

  begin(units: CountUnit[]): void {
    this.units = emptyBoxes(units)
  }

  /**
   * "XÁC NHẬN KIỂM KỆ": gives what the shelf holds, which is 0 where the boxes may be left empty. Null when nothing was
   * stored. The message names the share's quantity, but moves nothing.
   */
  async record({ row, quantity }: Share, terms: MoveTerms): Promise<number | null> {
    const count = countOf(this.units)
    if (count === undefined && !isCountExempt(this.app)) {
      this.app.alert('Vui lòng nhập số lượng kiểm kê kệ châm!')
      return null
    }
    if (count === 0 && !(await this.#isEmpty(row))) return null
    return (await this.#recorder.record([countMessage(row, quantity, count, terms)])) ? (count ?? 0) : null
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
