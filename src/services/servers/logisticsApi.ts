import type { App } from '@/app/App'
import { asRefusal, unreadableText } from '@/app/failures'
import { FailedRequest, type RequestOptions } from '@/app/Http'
import { readJson } from '@/lib/readJson'
import { withLists } from './listIn'
import { isOnce } from './UnansweredWrites'

/** What the answers of the logistics API have in common. */
export interface LogisticApiResponse {
  /** The server refused. The call has succeeded all the same. */
  IsError: boolean
  /** Why, in words for the worker. "NONEXEC": the server still has work of the user to execute. */
  Message?: string
  MessageDetail?: string
}

/**
 * One operation of the logistics API, as data. `Fields` go into its body, `Reply` comes back decoded. `Proof` is what a
 * caller has to show beside the fields, if anything: it isn't sent. A write that does harm when it runs twice takes `Once`.
 */
export interface LogisticsOperation<Fields, Reply, Proof = void> {
  /** Below the logistics API; "/api/Appoffline/" and the row's name when absent. */
  path?: string
  /** Makes it a get: these fields go into the address, in this order. A post carries all of them as JSON. */
  query?: readonly (keyof Fields & string)[]
  /** For a post whose server reads these values from the address. */
  postQuery?: (fields: Fields) => Record<string, unknown>
  /** Values of fields that the caller leaves out or empty. */
  defaults?: Record<string, unknown>
  /**
   * text: the server packs its answer as a JSON text inside the JSON. Anything else is refused, such as a gateway's own
   * error with status 200. Absent: either form is read.
   */
  reply?: 'text'
  /** Members of the answer that are lists, also where the server writes their text, or nothing for none. */
  lists?: readonly (keyof Reply & string)[]
  /** What the caller gets of the decoded answer; all of it when absent. */
  take?: (answer: never, fields: Fields) => Reply
  /** Milliseconds; 120000 when absent. */
  timeout?: number
  /** Nobody waits for it alone, so the worker can't end it. */
  inBackground?: boolean
  /** What the error log calls a failure of it, after the service's prefix; the row's name when absent. */
  caption?: string
  /** In place of the service's prefix. */
  captionPrefix?: string
  /** What an answer without content counts as, if it isn't one: as a failed request that isn't recorded, or as unreadable. */
  empty?: 'failed' | 'unreadable'
  /** Also sends the bearer key when the call goes through the gateway. */
  bearerAlways?: boolean
  /** What the caller gets instead of an answer. `failed` is absent when the answer had no content. */
  failure?: (failed: FailedRequest | undefined, fields: Fields) => unknown
  /** Never set: carries the types. */
  readonly types?: (fields: Fields, proof: Proof) => Reply
}

type Row = Omit<LogisticsOperation<never, unknown, never>, 'lists'> & { lists?: readonly string[] }
type Calls<Table> = {
  [Name in keyof Table]: Table[Name] extends LogisticsOperation<infer Fields, infer Reply, infer Proof>
    ? (fields: Fields, proof: Proof) => Promise<Reply>
    : never
}

/** Gives a row its types: `operation<{ strUsername: string }, Reply>({ reply: 'text' })`. */
export function operation<Fields, Reply, Proof = void>(
  row: LogisticsOperation<Fields, Reply, Proof> = {},
): LogisticsOperation<Fields, Reply, Proof> {
  return row
}

interface ServiceDefaults {
  /** Stands before a row's caption in the error log. */
  captionPrefix: string
  /** Failure value of the rows that have none of their own. */
  failure: (failed?: FailedRequest) => unknown
  /** For the rows that don't say it. */
  empty?: Row['empty']
}

/** A service class whose operations are the rows of `table`: `app.use(WHSService).LoadMenuWHS({ strUserName })`. */
export function logisticsService<Table extends Record<string, Row>>(table: Table, defaults: ServiceDefaults) {
  class LogisticsService {
    constructor(readonly app: App) {}
  }
  for (const [name, row] of Object.entries(table)) {
    Object.defineProperty(LogisticsService.prototype, name, {
      async value(this: LogisticsService, fields: Record<string, unknown>, proof: unknown) {
        const attempt = isOnce(proof) ? proof : undefined
        attempt?.leaves()
        const answer = await call(this.app, name, row, fields ?? {}, defaults)
        attempt?.ends(!(answer as LogisticApiResponse | null)?.IsError)
        return answer
      },
    })
  }
  return LogisticsService as new (app: App) => LogisticsService & Calls<Table>
}

async function call(app: App, name: string, row: Row, given: Record<string, unknown>, service: ServiceDefaults) {
  const failure = (failed?: FailedRequest) => (row.failure ?? service.failure)(failed, given as never)
  const path = app.config.UrlLogisticAPI + (row.path ?? '/api/Appoffline/' + name)
  const inAddress = row.postQuery?.(given as never)
  const url = inAddress ? withQuery(path, Object.keys(inAddress), inAddress) : path
  const body = row.query ? '{}' : JSON.stringify(row.defaults ? withDefaults(given, row.defaults) : given)
  const options: RequestOptions = {
    timeout: row.timeout,
    inBackground: row.inBackground,
    beforeSend: row.bearerAlways
      ? (headers) => headers.set('Authorization', 'Bearer ' + app.config.LogisticAPIAuthenKey)
      : undefined,
  }
  const empty = row.empty ?? service.empty
  const record = (content?: string) =>
    app.errorLog.AddErrorLocal((row.captionPrefix ?? service.captionPrefix) + (row.caption ?? name), content, body)
  function unreadable(content?: string): unknown {
    if (!content && empty === 'failed') return failure()
    record(content)
    return asRefusal(unreadableText)
  }
  let answer: unknown
  try {
    answer = row.query
      ? await app.http.GetDataAjaxAPI(withQuery(url, row.query, given), '', options)
      : await app.http.PostDataAjaxAPI(url, body, options)
  } catch (reason) {
    const failed = reason instanceof FailedRequest ? reason : new FailedRequest(0, String(reason))
    if (failed.status >= 200 && failed.status < 300) throw unreadable(failed.responseText)
    record(failed.responseText)
    throw failure(failed)
  }
  try {
    const decoded: unknown = row.reply === 'text' || typeof answer === 'string' ? readJson(answer as string) : answer
    const reply = row.lists && decoded ? withLists(decoded as Record<string, unknown>, ...row.lists) : decoded
    if (reply || !empty) return row.take ? row.take(reply as never, given as never) : reply
  } catch {
    throw unreadable(answer ? JSON.stringify(answer) : '')
  }
  throw unreadable()
}

function withDefaults(fields: Record<string, unknown>, defaults: Record<string, unknown>): Record<string, unknown> {
  const missing = Object.entries(defaults).filter(([name]) => !fields[name])
  return { ...fields, ...Object.fromEntries(missing) }
}

function withQuery(url: string, names: readonly string[], fields: Record<string, unknown>): string {
  const given = names.filter((name) => fields[name] !== undefined)
  return url + '?' + given.map((name) => `${name}=${encodeURIComponent(String(fields[name]))}`).join('&')
}
