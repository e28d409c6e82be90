import { Part } from '@/app/Part'
import type { Id } from '@/module/whs/data/replenishment/records'
import type { Suggestion } from '../rows/suggestions'

export const noAreaTicked = 'Vui lòng chọn khu vực đi châm hàng!'

/** The areas that are ticked for a trip, where several may be. `AreaTicks.vue` shows them. */
export class AreaSelection extends Part {
  /** In the order of ticking. */
  selection: Id[] = []

  toggleSelection(id: Id): void {
    this.selection = this.selection.includes(id) ? this.selection.filter((one) => one !== id) : [...this.selection, id]
  }

  clear(): void {
    this.selection = []
  }

  /** The rows of the ticked areas, area by area. Null, and a text for the worker, when none is ticked. */
  rowsOf(rows: Suggestion[]): Suggestion[] | null {
    if (this.selection.length > 0)
      return this.selection.flatMap((id) => rows.filter((row) => row.PARENTLOCATIONID === id))
    this.app.alert(noAreaTicked)
    return null
  }
}
