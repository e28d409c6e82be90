import type { Id, SuggestionRow } from '@/module/whs/data/replenishment/records'
import { productOf } from './suggestions'

/** An area, floor or line that the worker can choose. */
export interface WorkArea {
  id: Id
  name: string
  CountProduct: number
  /** That of its first row. */
  WarningLevel?: number
}

/** Where a row belongs. */
export type AreaOf = (row: SuggestionRow) => Pick<WorkArea, 'id' | 'name'>

export const areaOf: AreaOf = (row) => ({ id: row.PARENTLOCATIONID, name: row.PARENTLOCATIONNAME })

/** The areas of `rows` as they first occur. Their products are counted in `counted`: the same rows in some order. */
export function workAreas(rows: SuggestionRow[], counted: SuggestionRow[], placeOf: AreaOf): WorkArea[] {
  const areas = new Map<Id, WorkArea>()
  for (const row of rows) {
    const { id, name } = placeOf(row)
    if (!areas.has(id)) areas.set(id, { id, name, CountProduct: 0, WarningLevel: row.WarningLevel })
  }
  // A product counts again when another one of its area stands between its rows.
  const last = new Map<Id, string>()
  for (const row of counted) {
    const { id } = placeOf(row)
    const area = areas.get(id)
    if (area && last.get(id) !== productOf(row)) area.CountProduct++
    last.set(id, productOf(row))
  }
  return [...areas.values()]
}
