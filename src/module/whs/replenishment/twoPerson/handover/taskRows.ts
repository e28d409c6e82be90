import { isSame } from '@/lib/isSame'
import { newGoods, type Suggestion } from '../../shared/rows/suggestions'
import type { Task } from './payloads'

/** Both screens treat all goods as new ones of the session's store, whatever a row says. */
function asNew(row: Suggestion, storeId: number): Suggestion {
  return { ...row, ...newGoods, FROMSTOREID: storeId, TOSTOREID: storeId }
}

/** A scanned task as a suggestion. The code names no area, so it has no buffer shelf. */
export function taskRow(task: Task, storeId: number): Suggestion {
  const row = { ...task, PICKEDQUANTITY: 0, LSTEXCHANGEQUANTITY: task.LSTEXCHANGEQUANTITY ?? [] }
  return asNew(row as Suggestion, storeId)
}

/** The same date by date. */
export function taskLines(task: Task, storeId: number): Suggestion[] {
  const row = taskRow(task, storeId)
  const dates = task.lstinfoProductLocation?.length ? task.lstinfoProductLocation : [task]
  return dates.map(({ EXPIREDDATE, QUANTITY }) => ({ ...row, EXPIREDDATE, QUANTITY }))
}

const oneLine = ['PRODUCTID', 'TOLOCATIONID', 'EXPIREDDATE'] as const

/** The same of any row of the task's pallet: only the task stands there for several dates. */
export function datesOf(row: Suggestion, task: Task, storeId: number): Suggestion[] {
  const lines = taskLines(task, storeId)
  return isSame(row, lines[0]!, oneLine) ? lines : [row]
}

/** What the server suggests for the task's pallet, without what the task itself asks for. */
export function besideTask(suggested: Suggestion[], task: Task, storeId: number): Suggestion[] {
  const lines = taskLines(task, storeId)
  return suggested.filter((row) => !lines.some((line) => isSame(row, line, oneLine))).map((row) => asNew(row, storeId))
}
