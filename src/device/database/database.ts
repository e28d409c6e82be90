import type { Reply, Request } from './databaseWorker'
import { tellsOfClosedFiles } from './storageFailures'

/** One SQL statement with the values of its question marks. A text without values may hold several statements. */
export interface Statement {
  sql: string
  values?: readonly unknown[]
}

export type Row = Record<string, unknown>

export interface StatementResult {
  /** Rows that a select gives, in its order; of columns with the same name the last one counts. */
  rows: Row[]
  /** Rows that the last insert, update or delete touched. */
  rowsAffected: number
}

/** An open database. It stays usable when its file is replaced. Failures are errors with the database's own text. */
export interface Database {
  run(statement: Statement): Promise<StatementResult>
  /** Runs the statements in order, in one transaction: all of them take effect, or none. */
  batch(statements: Statement[]): Promise<void>
  /** The same if `condition`, a select in that transaction, gives a row. Else it does nothing and resolves with false. */
  batchIf(condition: Statement, statements: Statement[]): Promise<boolean>
  /** Fails as `batch` would now, but changes nothing. */
  tryBatch(statements: Statement[]): Promise<void>
}

/** A table whose rows outlive the replacement of their file. */
export interface KeptTable {
  name: string
  /** The table of its rows' parts, which are stored one after another and name their row's `ID` in `ownerColumn`. */
  parts?: { name: string; ownerColumn: string }
}

/** The phone's SQL databases, by name. The app's statements need SQLite 3.44 or later. */
export interface Databases {
  exists(name: string): Promise<boolean>
  /** Opens a database that is there; none is ever made. `key` is empty for one that isn't encrypted. */
  open(name: string, key: string): Promise<Database>
  /**
   * Puts a downloaded database in the place of `name`. The tables in `keep` must be in it, and take over every row that
   * they hold at this moment. When it fails, or the app dies on the way, the old database is still there and unchanged.
   * Of a damaged one they take over what can be read; it resolves with the reason then, with null otherwise.
   */
  replace(name: string, content: Blob, keep: readonly KeptTable[]): Promise<string | null>
  /**
   * Only one window of the app can have the databases. `tell` gets true when this one has to wait for another, and
   * false when the other has closed and the calls that waited go on.
   */
  whenTaken(tell: (taken: boolean) => void): void
}

export type Operation = 'exists' | 'open' | keyof Database | 'replace'

/** The databases behind `call`, which carries each operation to the engine. */
export function databasesThrough(
  call: (operation: Operation, ...given: unknown[]) => Promise<unknown>,
  whenTaken: Databases['whenTaken'],
): Databases {
  return {
    exists: (name) => call('exists', name) as Promise<boolean>,
    async open(name, key) {
      await call('open', name, key)
      return {
        run: (statement) => call('run', name, plain(statement)) as Promise<StatementResult>,
        batch: (statements) => call('batch', name, statements.map(plain)) as Promise<void>,
        batchIf: (condition, statements) =>
          call('batchIf', name, plain(condition), statements.map(plain)) as Promise<boolean>,
        tryBatch: (statements) => call('tryBatch', name, statements.map(plain)) as Promise<void>,
      }
    },
    replace: (name, content, keep) => call('replace', name, content, keep) as Promise<string | null>,
    whenTaken,
  }
}

/** Without the wrappers of reactive lists, which can't travel. */
function plain({ sql, values }: Statement): Statement {
  return { sql, values: values?.map((value) => value ?? null) }
}

/** Databases in the browser's private file system. Nothing is loaded before the first call. */
export function browserDatabases(): Databases {
  const waiting = new Map<number, { resolve(value: unknown): void; reject(reason: Error): void }>()
  let worker: Worker | undefined
  let calls = 0
  let tell = (_taken: boolean) => {}

  function start(): Worker {
    // Keeps the browser from clearing the databases when the device runs short of space.
    void navigator.storage?.persist?.()
    // A phone may close them while the app sleeps. Only a new worker opens them again, for the next call.
    let areFilesClosed = false
    const started = new Worker(new URL('./databaseWorker.ts', import.meta.url), { type: 'module' })
    started.onmessage = ({ data }: MessageEvent<Reply>) => {
      if ('taken' in data) return tell(data.taken)
      const call = waiting.get(data.id)
      waiting.delete(data.id)
      areFilesClosed ||= tellsOfClosedFiles(data.failure)
      if (areFilesClosed && waiting.size === 0) end()
      if (data.failure === undefined) call?.resolve(data.value)
      else call?.reject(new Error(data.failure))
    }
    // It could not be loaded, or broke. The next call starts another, which needs what this one may still hold.
    started.onerror = ({ message }) => {
      end()
      tell(false)
      for (const { reject } of waiting.values()) reject(new Error(message || 'the database worker does not start'))
      waiting.clear()
    }
    return started
  }

  function end(): void {
    worker?.terminate()
    worker = undefined
  }

  // Browsers keep a page that was left. In Safari its worker would go on holding the files. No other takes its place: what
  // the page still asks stays without an answer.
  window.addEventListener('pagehide', () => worker?.terminate())
  // What it offers when it is shown again may be done by now.
  window.addEventListener('pageshow', ({ persisted }) => persisted && location.reload())

  return databasesThrough(
    (operation, ...given) =>
      new Promise((resolve, reject) => {
        const request: Request = { id: ++calls, operation, given }
        ;(worker ??= start()).postMessage(request)
        waiting.set(request.id, { resolve, reject })
      }),
    (handler) => void (tell = handler),
  )
}
