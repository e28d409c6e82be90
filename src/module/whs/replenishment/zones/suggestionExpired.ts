import { readDate } from '@/lib/dates'
import type { ProcessRow } from '@/module/whs/data/replenishment/records'

const validity = 30 * 60_000

/** The server keeps a suggestion for 30 minutes. A clock that is as far behind can't be trusted either. */
export function suggestionExpired({ CREATEDDATE }: Pick<ProcessRow, 'CREATEDDATE'>, now: number): boolean {
  // A day without a time says nothing about minutes.
  const created = /^[\d/-]+$/.test(CREATEDDATE ?? '') ? null : readDate(CREATEDDATE)
  return created !== null && Math.abs(now - created.getTime()) > validity
}
