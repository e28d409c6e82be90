import type { DivisionLine } from './DivideProductFreshFactory'

/** A line as the phone keeps it. Earlier versions didn't store since when. */
export type StoredLine = DivisionLine & { storedAt?: number }

const longestShift = 12 * 3_600_000

/** The day wouldn't tell: a night shift has two. */
export function isOfEarlierShift({ storedAt = 0 }: StoredLine): boolean {
  return Date.now() - storedAt > longestShift
}
