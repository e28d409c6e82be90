import type { App } from '@/app/App'
import { FailedRequest } from '@/app/Http'
import { AuthString } from './handshake/AuthString'

/** Stands in for an answer that didn't come. `silent` is undefined: the caller has nothing to do. */
type Instead<Answer> = 'null' | 'silent' | { answer: Answer } | { rejectWith: unknown }

/** One operation of the web services, as data. The answer stands in the member `d` of their reply. */
export interface WebServiceOperation<Fields, Answer> {
  /** Below `server`. */
  path: string
  /** Mobile web services when absent. */
  server?: 'UrlVersion' | 'UrlMobileService' | 'UrlMobileLocalService'
  /**
   * The body begins with the auth string. Nobody signed in: nothing is sent and the caller gets undefined.
   * `unchecked`: no key is agreed on first, and the request leaves even when the string is empty.
   */
  auth: boolean | 'unchecked'
  /** Without fields it sends "{}"; absent: no body at all. */
  alwaysBody?: true
  /** Milliseconds; 120000 when absent. */
  timeout?: number
  /** reply: the whole record; text: the whole reply decoded once more; d: its `d`; json: `d` decoded once more. */
  take: 'reply' | 'text' | 'd' | 'json'
  /** Caption in the error log; absent: a failure isn't recorded. */
  caption?: string
  /** The error log gets the operation's own fields, without the auth pair. */
  logsOwnFields?: true
  /** What the caller gets for a reply without `d`, or whose `d` can't be decoded. */
  onEmpty: Instead<Answer>
  /** A `d` of 0 or false counts as none, too. */
  falsyIsEmpty?: true
  /** What the caller gets for a failed request; `reject`: the failure itself. */
  onFailure: Instead<Answer> | 'reject'
  /** What the caller gets when the time ran out, which then isn't recorded; absent: a failure like any other. */
  onTimeout?: Instead<Answer>
  /** Never set: carries the two types. */
  readonly types?: (fields: Fields) => Answer
}

type Row = WebServiceOperation<never, unknown>
type Calls<Table> = {
  [Name in keyof Table]: Table[Name] extends WebServiceOperation<infer Fields, infer Answer>
    ? (fields: Fields) => Promise<Answer | null | undefined>
    : never
}

/** A service class whose operations are the rows of `table`; `operationsAt` words them. */
export function webService<Table extends Record<string, Row>>(table: Table) {
  class WebService {
    constructor(readonly app: App) {}
  }
  for (const [name, row] of Object.entries(table)) {
    Object.defineProperty(WebService.prototype, name, {
      value(this: WebService, fields: Record<string, unknown>) {
        return call(this.app, row, fields ?? {})
      },
    })
  }
  return WebService as new (app: App) => WebService & Calls<Table>
}

async function call(app: App, row: Row, fields: Record<string, unknown>): Promise<unknown> {
  let reply: { d?: unknown } | null
  let body = bodyOf(row, fields)
  try {
    const auth = row.auth ? await app.use(AuthString)[row.auth === true ? 'fields' : 'uncheckedFields']() : {}
    if (!auth) return undefined
    body = bodyOf(row, { ...auth, ...fields })
    const url = app.config[row.server ?? 'UrlVersion'] + row.path
    reply = (await app.http.PostDataAjax(url, body, { timeout: row.timeout })) as { d?: unknown } | null
  } catch (reason) {
    const failed = reason as FailedRequest
    if (failed.timedOut && row.onTimeout) return instead(row.onTimeout)
    if (row.caption)
      app.errorLog.AddErrorLocal(row.caption, failed.responseText, row.logsOwnFields ? JSON.stringify(fields) : body)
    if (row.onFailure === 'reject') throw failed
    return instead(row.onFailure)
  }
  // Some services answer with this word when they can't.
  if ((reply as unknown) === 'error') return instead(row.onEmpty)
  if (row.take === 'reply') return reply ?? instead(row.onEmpty)
  const answer = row.take === 'text' ? reply : reply?.d
  if (row.falsyIsEmpty ? !answer : (answer ?? '') === '') return instead(row.onEmpty)
  if (row.take === 'd') return answer
  try {
    return JSON.parse(answer as string)
  } catch {
    return instead(row.onEmpty)
  }
}

/** A copy: the caller may change what it gets. */
function instead(rule: Instead<unknown>): unknown {
  if (rule === 'silent') return undefined
  if (rule === 'null') return null
  if ('rejectWith' in rule) throw structuredClone(rule.rejectWith)
  return structuredClone(rule.answer)
}

function bodyOf({ alwaysBody }: Row, fields: object): string | undefined {
  return alwaysBody || Object.keys(fields).length > 0 ? JSON.stringify(fields) : undefined
}
