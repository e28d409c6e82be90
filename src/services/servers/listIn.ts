import { asRefusal, unreadableText } from '@/app/failures'
import type { LogisticApiResponse } from './logisticsApi'

/** A reply, also one that refuses. No reply is thrown as one that can't be read. */
export function answered<Reply extends object>(reply: Reply | null | undefined): Reply {
  if (!reply || typeof reply !== 'object') throw asRefusal(unreadableText)
  return reply
}

/** A reply that lets the work go on. One that refuses is thrown like none: `failureText` reads both. */
export function accepted<Reply extends object>(given: Reply | null | undefined): Reply {
  const reply = answered(given)
  if ((reply as LogisticApiResponse).IsError) throw reply
  return reply
}

/** The rows that an accepted reply is, or has under `member`. */
export function listIn<Row>(reply: object | null | undefined, member?: string): Row[] {
  const answer = accepted(reply)
  return readList(member ? Reflect.get(answer, member) : answer)
}

/** Records from a list or its JSON text. Anything else is thrown as unreadable. */
export function readList<Row>(list: unknown): Row[] {
  try {
    const rows: unknown = typeof list === 'string' ? JSON.parse(list) : list
    if (Array.isArray(rows) && rows.every((row) => row && typeof row === 'object')) return rows
  } catch {
    // The same as a text that holds no list.
  }
  throw asRefusal(unreadableText)
}
