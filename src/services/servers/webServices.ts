import type { App } from '@/app/App'
import { FailedRequest } from '@/app/Http'
import { readJson } from '@/lib/readJson'
import { failed, type Failed } from './failed'
import { AuthString } from './handshake/AuthString'

/** What an operation may answer with: a type that would swallow `Failed`, such as `unknown`, isn't one. */
export type Readable = object | string | number | boolean
type IsList<Answer> = [Exclude<Answer, 'timeout'>] extends [readonly unknown[]] ? true : false

/** One operation of the web services, as data. The answer stands in the member `d` of their reply. */
export interface WebServiceOperation<Fields, Answer extends Readable> {
  /** Below `server`. */
  path: string
  /** Mobile web services when absent. */
  server?: 'UrlVersion' | 'UrlMobileService' | 'UrlMobileLocalService'
  /**
   * The body begins with the auth string. Nobody signed in: nothing is sent, and the request has failed.
   * `unchecked`: no key is agreed on first, and the request leaves even when the string is empty.
   */
  auth: boolean | 'unchecked'
  /** Without fields it sends "{}"; absent: no body at all. */
  alwaysBody?: true
  /** Milliseconds; 120000 when absent. */
  timeout?: number
  /**
   * reply: the whole record; text: the whole reply decoded once more; d: its `d`; json: `d` decoded once more;
   * rows: the list in `d`, decoded or not. No list is an empty one, whatever else is empty is null.
   */
  take: IsList<Answer> extends true ? 'rows' : 'reply' | 'text' | 'd' | 'json'
  /** Caption in the error log; absent: a failure isn't recorded. */
  caption?: string
  /** The error log gets the operation's own fields, without the auth pair. */
  logsOwnFields?: true
  /** What the caller gets when the time ran out; absent: a failure like any other. */
  onTimeout?: Answer & 'timeout'
  /** A request that ran out of time isn't recorded. */
  forgetsTimeout?: true
  /** Never set: carries the two types. */
  readonly types?: (fields: Fields) => Answer
}

interface Row extends Omit<WebServiceOperation<never, never>, 'take' | 'onTimeout' | 'types'> {
  take: 'rows' | 'reply' | 'text' | 'd' | 'json'
  onTimeout?: 'timeout'
}
type Calls<Table> = {
  [Name in keyof Table]: Table[Name] extends WebServiceOperation<infer Fields, infer Answer>
    ? (fields: Fields) => Promise<Answer | (IsList<Answer> extends true ? never : null) | Failed>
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
  let body = bodyOf(row, fields)
  try {
    const auth = row.auth ? await app.use(AuthString)[row.auth === true ? 'fields' : 'uncheckedFields']() : {}
    if (!auth) return failed
    body = bodyOf(row, { ...auth, ...fields })
    const url = app.config[row.server ?? 'UrlVersion'] + row.path
    const reply = await app.http.PostDataAjax(url, body, { timeout: row.timeout })
    try {
      return answerIn(reply, row.take)
    } catch {
      throw new FailedRequest(200, JSON.stringify(reply))
    }
  } catch (reason) {
    const { timedOut, responseText } = reason as FailedRequest
    if (row.caption && !(timedOut && row.forgetsTimeout))
      app.errorLog.AddErrorLocal(row.caption, responseText, row.logsOwnFields ? JSON.stringify(fields) : body)
    return (timedOut && row.onTimeout) || failed
  }
}

/** Throws when there is nothing to read. */
function answerIn(reply: unknown, take: Row['take']): unknown {
  const answer = take === 'reply' || take === 'text' ? reply : (reply as { d?: unknown }).d
  // Some services answer with this word when they can't.
  if (answer === undefined || reply === 'error') throw new Error('no answer')
  if (take === 'rows') return rowsIn(answer)
  if (answer === null || answer === '') return null
  return take === 'json' || take === 'text' ? readJson(answer as string) : answer
}

function rowsIn(answer: unknown): unknown[] {
  const rows = (typeof answer === 'string' && answer !== '' ? readJson(answer) : answer) || []
  if (!Array.isArray(rows)) throw new Error('no list')
  return rows
}

function bodyOf({ alwaysBody }: Row, fields: object): string | undefined {
  return alwaysBody || Object.keys(fields).length > 0 ? JSON.stringify(fields) : undefined
}
