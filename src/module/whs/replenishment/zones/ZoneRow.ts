import type { ProcessRow } from '@/module/whs/data/replenishment/records'
import type { Suggestion } from '../shared/rows/suggestions'

/** A row of the user's request process, or another product of its pallet: those have no `CREATEDDATE`. */
export type ZoneRow = Suggestion<ProcessRow>

/** What a `PRIORITY` is as the tint of a list or card. */
export function urgencyOf({ PRIORITY }: { PRIORITY?: number }): number | undefined {
  return typeof PRIORITY === 'number' ? Math.max(1, PRIORITY) : undefined
}
