import { failureText } from '@/app/failures'
import type { DatabaseName } from '@/app/RootState'
import type { Database, Row, Statement, StatementResult } from '@/device/database/database'
import type { Device } from '@/device/Device'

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

/** A text, which may hold several statements, or a statement with its values. */
export type BatchStatement = string | [string, unknown[]]

/** What a shell's own databases may lack. A batch that can't be undone or bound to a condition would spoil the data. */
const operations = ['run', 'batch', 'batchIf', 'tryBatch'] as const

/**
 * One of the app's databases, which opens when it is first used. The records tell success under two spellings; the screens
 * know them so.
 */
export class LocalDatabase {
  readonly #device: Device
  readonly #name: DatabaseName
  #opened: Promise<Database> | undefined

  constructor(device: Device, name: DatabaseName) {
    this.#device = device
    this.#name = name
  }

  /** Rejects with the device's own reason, or as a missing database does. Statements that come meanwhile keep their order. */
  open(key = ''): Promise<Database> {
    const opening = this.#open(key)
    this.#opened = opening
    opening.catch(() => {
      if (this.#opened === opening) this.#opened = undefined
    })
    return opening
  }

  async #open(key: string): Promise<Database> {
    const { databases } = this.#device
    const database = await databases.open(this.#name, key).catch(async (reason) => {
      throw (await databases.exists(this.#name)) ? reason : new Error('Db không tồn tại')
    })
    const missing = operations.find((operation) => typeof database[operation] !== 'function')
    if (missing) throw new Error(`the databases of this shell lack "${missing}"`)
    return database
  }

  async select<Found = Row>(query: string, params: unknown[]): Promise<SQLiteSelectResult<Found>> {
    try {
      const { rows } = await (await this.#database()).run({ sql: query, values: params })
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
      const result = await (await this.#database()).run({ sql: query, values: params })
      return { issuccess: true, result, message: 'execute sql statement success!' }
    } catch (reason) {
      throw { isSuccess: false, result: null, message: failureText(reason) } satisfies SQLiteExecuteFailure
    }
  }

  /** Every statement of every group in one transaction. */
  async executeSqlMultiRow(sqlBaths: StatementGroup[]): Promise<{ isSuccess: true; message: string }> {
    await this.#write((database) => {
      if (!sqlBaths?.length) throw new Error('Dữ liệu không hợp lệ. vui lòng kiểm tra lại params.')
      return database.batch(ungrouped(sqlBaths))
    })
    return { isSuccess: true, message: 'execute multiple table ok' }
  }

  /** Whether `executeSqlMultiRow` would succeed now. It changes nothing. */
  wouldSucceed(sqlBaths: StatementGroup[]): Promise<boolean> {
    return this.#write((database) => database.tryBatch(ungrouped(sqlBaths))).then(
      () => true,
      () => false,
    )
  }

  /** Statements with or without values, in one transaction. */
  async sqlBatch(sqlStatementBatch: BatchStatement[]): Promise<{ issuccess: true; message: string }> {
    await this.#write((database) => database.batch(sqlStatementBatch.map(asStatement)))
    return { issuccess: true, message: 'SQL batch statement success!' }
  }

  /** The same, but only if `condition` gives a row in that transaction; else it resolves with false. */
  sqlBatchIf(condition: BatchStatement, sqlStatementBatch: BatchStatement[]): Promise<boolean> {
    return this.#write((database) => database.batchIf(asStatement(condition), sqlStatementBatch.map(asStatement)))
  }

  /** Rejects as a read of a spoilt file does when any page of these tables or of their indexes is spoilt. */
  async check(tables: readonly string[]): Promise<void> {
    const checks = tables.map((table) => this.select<{ quick_check: string }>(`PRAGMA quick_check(${table})`, []))
    for (const { data } of await Promise.all(checks)) {
      const message = `SQLITE_CORRUPT: ${data[0]?.quick_check}`
      if (data[0]?.quick_check !== 'ok') throw { data: null, message } satisfies SQLiteSelectFailure
    }
  }

  async #write<Outcome>(write: (database: Database) => Promise<Outcome>): Promise<Outcome> {
    try {
      return await write(await this.#database())
    } catch (reason) {
      throw { isSuccess: false, message: failureText(reason) } satisfies SQLiteExecuteFailure
    }
  }

  #database(): Promise<Database> {
    return this.#opened ?? this.open()
  }
}

function ungrouped(groups: StatementGroup[]): Statement[] {
  return groups.flatMap(({ query, listparams }) => listparams.map((values) => ({ sql: query, values })))
}

function asStatement(one: BatchStatement): Statement {
  return typeof one === 'string' ? { sql: one } : { sql: one[0], values: one[1] }
}
