import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import type { Database, Row, Statement, StatementResult } from '@/device/database/database'
import { tellsOfDamage } from '@/device/database/storageFailures'

export interface SQLiteSelectResult<Found = Row> {
  data: Found[]
  totalrow: number
  message: string
}

/** What a select that failed rejects with. */
export interface SQLiteSelectFailure {
  data: null
  message: string
}

/** What every other operation that failed rejects with. */
export interface SQLiteExecuteFailure {
  isSuccess: false
  result?: null
  message: string
}

/** One statement that runs once for each list of values. */
export interface StatementGroup {
  query: string
  listparams: unknown[][]
}

const noDatabase = 'Db không tồn tại'

/**
 * The one door to the SQL databases. One database is open at a time, and everybody's calls reach it. The records tell
 * success under two spellings; the screens know them so.
 */
export class SQLiteHelperService {
  readonly #app: App
  #open: Database | null = null
  #key = ''
  /** A damaged file is not called missing: the worker would be advised to install the app anew. */
  #whyClosed = noDatabase

  constructor(app: App) {
    this.#app = app
  }

  /** Opens `dbName` in place of what was open before. When that fails, nothing is open. */
  async initDB(key: string, dbName: string): Promise<void> {
    this.#key = key
    this.#open = await this.openDB(dbName).catch((reason) => {
      this.#open = null
      this.#whyClosed = tellsOfDamage(failureText(reason)) ? failureText(reason) : noDatabase
      throw reason
    })
  }

  openDB(dbName: string): Promise<Database> {
    return this.#app.device.databases.open(dbName, this.#key)
  }

  async select<Found = Row>(query: string, params: unknown[]): Promise<SQLiteSelectResult<Found>> {
    try {
      const { rows } = await this.#database().run({ sql: query, values: params })
      return { data: rows as Found[], totalrow: rows.length, message: '' }
    } catch (reason) {
      throw { data: null, message: failureText(reason) } satisfies SQLiteSelectFailure
    }
  }

  async executeSql(
    query: string,
    params: unknown[],
  ): Promise<{ issuccess: true; result: StatementResult; message: string }> {
    try {
      const result = await this.#database().run({ sql: query, values: params })
      return { issuccess: true, result, message: 'execute sql statement success!' }
    } catch (reason) {
      throw { isSuccess: false, result: null, message: failureText(reason) } satisfies SQLiteExecuteFailure
    }
  }

  /** Every statement of every group in one transaction. */
  async executeSqlMultiRow(sqlBaths: StatementGroup[]): Promise<{ isSuccess: true; message: string }> {
    await this.#batch(() => {
      if (!sqlBaths?.length) throw new Error('Dữ liệu không hợp lệ. vui lòng kiểm tra lại params.')
      return sqlBaths.flatMap(({ query, listparams }) => listparams.map((values) => ({ sql: query, values })))
    })
    return { isSuccess: true, message: 'execute multiple table ok' }
  }

  /** Tries the statements without keeping what they do: there is no absolute value of the lowest number, so it all rolls back. */
  wouldSucceed(sqlBaths: StatementGroup[]): Promise<boolean> {
    const rollBack = { query: 'SELECT abs(-9223372036854775808)', listparams: [[]] }
    return this.executeSqlMultiRow([...sqlBaths, rollBack]).then(
      () => true,
      ({ message }: SQLiteExecuteFailure) => message.includes('integer overflow'),
    )
  }

  /** Statements with or without values, in one transaction. */
  async sqlBatch(sqlStatementBatch: (string | [string, unknown[]])[]): Promise<{ issuccess: true; message: string }> {
    await this.#batch(() =>
      sqlStatementBatch.map((one) => (typeof one === 'string' ? { sql: one } : { sql: one[0], values: one[1] })),
    )
    return { issuccess: true, message: 'SQL batch statement success!' }
  }

  async #batch(statements: () => Statement[]): Promise<void> {
    try {
      await this.#database().batch(statements())
    } catch (reason) {
      throw { isSuccess: false, message: failureText(reason) } satisfies SQLiteExecuteFailure
    }
  }

  #database(): Database {
    if (!this.#open) throw new Error(this.#whyClosed)
    return this.#open
  }
}
