import { asRefusal, unreadableText } from '@/app/failures'
import { readJson } from '@/lib/readJson'
import type { LogisticApiResponse } from './logisticsApi'

/** A reply, also one that refuses. No reply is thrown as one that can't be read. */
export function answered<Reply extends object>(reply: Reply | null | undefined): Reply {
  return reply && typeof reply === 'object' ? reply : unreadable()
}

/** A reply that lets the work go on. One that refuses is thrown like none: `failureText` reads both. */
export function accepted<Reply extends object>(given: Reply | null | undefined): Reply {
  const reply = answered(given)
  if ((reply as LogisticApiResponse).IsError) throw reply
  return reply
}

/** The rows that an accepted reply is, or has under `member`. Without a list the call has failed. */
export function listIn<Row>(reply: object | null | undefined, member?: string): Row[] {
  const answer = accepted(reply)
  return rowsOf<Row>(member ? Reflect.get(answer, member) : answer) ?? unreadable()
}

/** The rows that an accepted reply has under `member`, which may be null for none. Without the member the call has failed. */
export function listOrNone<Row>(reply: object | null | undefined, member: string): Row[] {
  const list: unknown = Reflect.get(accepted(reply), member)
  return list === undefined ? unreadable() : readList(list)
}

/** The rows of a list that may be missing. A server leaves it out then, or writes null, nothing or "null". */
export function readList<Row>(list: unknown): Row[] {
  const rows = rowsOf<Row>(list)
  return rows === undefined ? unreadable() : (rows ?? [])
}

/** A record of a server in which these members are such lists. In a refusal anything else is none: its reason counts. */
export function withLists<Record extends object>(record: Record, ...members: (keyof Record)[]): Record {
  const { IsError, NONEXEC } = record as { IsError?: boolean; NONEXEC?: boolean }
  const read = (list: unknown) => (IsError || NONEXEC ? (rowsOf(list) ?? []) : readList(list))
  return { ...record, ...Object.fromEntries(members.map((member) => [member, read(record[member])])) }
}

/** The same as `listed`, but a list with a missing row is none that can be read. */
function rowsOf<Row>(list: unknown): Row[] | null | undefined {
  const rows = listed<Row>(list)
  return rows?.includes(null) ? undefined : (rows as Row[] | null | undefined)
}

/** From a list or its JSON text; null for none, and undefined for anything else. */
export function listed<Row>(list: unknown): (Row | null)[] | null | undefined {
  try {
    const rows = typeof list === 'string' ? readJson(list || 'null') : (list ?? null)
    if (rows === null || Array.isArray(rows)) return rows
  } catch {
    // The same as a text that holds no list.
  }
}

function unreadable(): never {
  throw asRefusal(unreadableText)
}
