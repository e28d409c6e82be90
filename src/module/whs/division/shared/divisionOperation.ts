import { asRefusal, wifiText } from '@/app/failures'
import { failed, type Failed } from '@/services/servers/failed'
import { withLists } from '@/services/servers/listIn'
import type { Readable, WebServiceOperation } from '@/services/servers/webServices'

export interface DivisionReply<Result = never> {
  IsError?: boolean
  Message?: string
  Result?: Result
}

/** A row of the web services that know the division of goods. They want no auth string. */
export function divisionOperation<Fields, Answer extends Readable>(
  server: 'UrlMobileService' | 'UrlMobileLocalService',
  path: string,
  caption: string,
) {
  const row = { server, path, caption, auth: false, alwaysBody: true, take: 'json' } as const
  return row as WebServiceOperation<Fields, Answer>
}

/** The answer. A failed request rejects, like the warehouse's other operations. */
export async function answered<Answer>(request: Promise<Answer | Failed>): Promise<Answer> {
  const answer = await request
  if (answer === failed) throw asRefusal(wifiText)
  const hasRows = (reply: unknown): reply is { Result: unknown } => Boolean((reply as DivisionReply | null)?.Result)
  return hasRows(answer) ? withLists(answer, 'Result') : answer
}
