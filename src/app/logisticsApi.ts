import type { App } from './App'
import { FailedRequest, type RequestOptions } from './Http'

/** One operation of the logistics API, as data. `Fields` go into its body, `Reply` comes back decoded. */
export interface LogisticsOperation<Fields, Reply> {
  /** Below the logistics API; "/api/Appoffline/" and the row's name when absent. */
  path?: string
  /** A get carries its fields in the address, a post as JSON. */
  method?: 'GET' | 'POST'
  /** text: the answer is a JSON text inside a JSON text; record: the answer itself. */
  reply: 'text' | 'record'
  /** Milliseconds; 120000 when absent. */
  timeout?: number
  /** What the error log calls a failure of it, after the service's prefix; the row's name when absent. */
  caption?: string
  /** An answer without content counts as a failure, which is not recorded. */
  emptyFails?: boolean
  /** Also sends the bearer key when the call goes through the gateway. */
  bearerAlways?: boolean
  /** What the caller gets instead of an answer. `failed` is absent when there was an answer that can't be used. */
  failure?: (failed?: FailedRequest) => unknown
  /** Never set: carries the two types. */
  readonly types?: (fields: Fields) => Reply
}

type Row = LogisticsOperation<never, unknown>
type Calls<Table> = {
  [Name in keyof Table]: Table[Name] extends LogisticsOperation<infer Fields, infer Reply> ? (fields: Fields) => Promise<Reply> : never
}

/** Gives a row its types: `operation<{ strUsername: string }, Reply>({ reply: 'text' })`. */
export function operation<Fields, Reply>(row: LogisticsOperation<Fields, Reply>): LogisticsOperation<Fields, Reply> {
  return row
}

interface ServiceDefaults {
  /** Stands before a row's caption in the error log. */
  captionPrefix: string
  /** Failure value of the rows that have none of their own. */
  failure: (failed?: FailedRequest) => unknown
}

/** A service class whose operations are the rows of `table`: `app.use(WHSService).LoadMenuWHS({ strUserName })`. */
export function logisticsService<Table extends Record<string, Row>>(table: Table, defaults: ServiceDefaults) {
  class LogisticsService {
    constructor(readonly app: App) {}
  }
  for (const [name, row] of Object.entries(table)) {
    Object.defineProperty(LogisticsService.prototype, name, {
      value(this: LogisticsService, fields: Record<string, unknown>) {
        return call(this.app, name, row, fields ?? {}, defaults)
      },
    })
  }
  return LogisticsService as new (app: App) => LogisticsService & Calls<Table>
}

async function call(app: App, name: string, row: Row, fields: Record<string, unknown>, defaults: ServiceDefaults) {
  const failure = row.failure ?? defaults.failure
  const url = app.config.UrlLogisticAPI + (row.path ?? '/api/Appoffline/' + name)
  const body = JSON.stringify(fields)
  const options: RequestOptions = {
    timeout: row.timeout,
    beforeSend: row.bearerAlways ? (headers) => headers.set('Authorization', 'Bearer ' + app.config.LogisticAPIAuthenKey) : undefined,
  }
  let answer: unknown
  try {
    answer = row.method === 'GET' ? await app.http.GetDataAjaxAPI(withQuery(url, fields), '', options) : await app.http.PostDataAjaxAPI(url, body, options)
  } catch (reason) {
    const failed = reason instanceof FailedRequest ? reason : new FailedRequest(0, String(reason))
    if (row.emptyFails && failed.status >= 200 && failed.status < 300 && !failed.responseText) throw failure()
    app.errorLog.AddErrorLocal(defaults.captionPrefix + (row.caption ?? name), failed.responseText, row.method === 'GET' ? '{}' : body)
    throw failure(failed)
  }
  if (row.emptyFails && !answer) throw failure()
  if (row.reply === 'record') return answer
  try {
    return JSON.parse(answer as string)
  } catch {
    throw failure()
  }
}

function withQuery(url: string, fields: Record<string, unknown>): string {
  const query = Object.entries(fields)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
    .join('&')
  return query ? `${url}?${query}` : url
}
