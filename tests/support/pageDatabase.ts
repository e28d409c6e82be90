import type { Row, StatementResult } from '@/device/database/database'
import type { Reply, Request } from '@/device/database/databaseWorker'

/** A road's way into the phone's databases, through the app's own worker. */
export interface PageDatabase {
  /** One operation of the worker. */
  ask(operation: Request['operation'], ...given: unknown[]): Promise<unknown>
  /** Reads the database that the app opened last. */
  select(sql: string): Promise<Row[]>
  /** Name of that database; absent before the first. */
  opened?: string
  /** The next write whose statements or values match fails with this text, and stores nothing. */
  fault?: { pattern: RegExp; failure: string }
}

declare global {
  var pageDatabase: PageDatabase
}

/** Runs in the page, before the app. The road's own calls have numbers below 0, which the app passes over. */
export function installPageDatabase(): void {
  const workers: Worker[] = []
  let calls = 0

  window.Worker = class extends Worker {
    override postMessage(request: Request): void {
      const { id, operation, given } = request
      const { fault } = pageDatabase
      if (operation === 'open') {
        workers.push(this)
        pageDatabase.opened = String(given[0])
      }
      const text = fault ? JSON.stringify(given) : ''
      if (!fault?.pattern.test(text) || !/\b(INSERT|UPDATE|DELETE)\b/i.test(text)) return super.postMessage(request)
      delete pageDatabase.fault
      const data: Reply = { id, failure: fault.failure }
      queueMicrotask(() => this.dispatchEvent(new MessageEvent('message', { data })))
    }
  }

  window.pageDatabase = {
    ask: (operation, ...given) =>
      new Promise((resolve, reject) => {
        const worker = workers.at(-1)!
        const id = --calls
        worker.addEventListener('message', function hear({ data }) {
          if (data.id !== id) return
          worker.removeEventListener('message', hear)
          if (data.failure === undefined) resolve(data.value)
          else reject(new Error(data.failure))
        })
        worker.postMessage({ id, operation, given })
      }),
    select: async (sql) =>
      ((await pageDatabase.ask('run', pageDatabase.opened, { sql, values: [] })) as StatementResult).rows,
  }
}
