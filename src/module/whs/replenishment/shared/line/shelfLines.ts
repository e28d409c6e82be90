import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import { workAreas, type WorkArea } from '../rows/workAreas'

/** The line of a row's pick shelf: "A05" for "A05-02-03", also when the session's store stands before it. */
export function lineOf({ TOLOCATIONSYMBOL }: SuggestionRow, storeId: number): string {
  return (TOLOCATIONSYMBOL ?? '').replace(`${storeId}-`, '').split('-')[0]!
}

/** The lines of these rows by their number, whatever their letters; one without digits comes last. */
export function shelfLines(rows: SuggestionRow[], storeId: number): WorkArea[] {
  const index = ({ name }: WorkArea) => Number(name.replace(/\D/g, '') || Number.MAX_VALUE)
  return workAreas(rows, rows, (row) => {
    const name = lineOf(row, storeId)
    return { id: name, name }
  }).sort((one, other) => index(one) - index(other))
}
