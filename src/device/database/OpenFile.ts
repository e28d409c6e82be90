import type { Database as Connection, PreparedStatement, SqlValue } from '@sqlite.org/sqlite-wasm'
import type { Row, Statement, StatementResult } from './database'

/** Statements are prepared once; of the texts that come with values there are few. */
const preparedAtMost = 100

/** One database file in use. */
export class OpenFile {
  readonly #connection: Connection
  readonly #prepared = new Map<string, PreparedStatement>()

  constructor(connection: Connection) {
    this.#connection = connection
    try {
      // Nobody else opens the file. Unaware of that, every read would first ask the disk whether somebody has written.
      connection.exec('PRAGMA locking_mode = EXCLUSIVE')
      // Making and deleting a journal for every transaction would double its time.
      connection.exec('PRAGMA journal_mode = PERSIST')
      // Opening reads nothing yet: this finds out whether it is a database at all.
      connection.selectValue('SELECT COUNT(*) FROM sqlite_schema')
    } catch (reason) {
      connection.close()
      throw reason
    }
  }

  run({ sql, values }: Statement): StatementResult {
    if (!values) {
      this.#connection.exec(sql)
      return { rows: [], rowsAffected: this.#connection.changes() }
    }
    const statement = this.#prepare(sql)
    try {
      if (values.length > 0) statement.bind(values as SqlValue[])
      const rows: Row[] = []
      let names: string[] | undefined
      while (statement.step()) {
        names ??= statement.getColumnNames()
        const row: Row = {}
        for (let index = 0; index < names.length; index++) row[names[index]!] = statement.get(index)
        rows.push(row)
      }
      return { rows, rowsAffected: this.#connection.changes() }
    } finally {
      statement.resetNoThrow(true)
    }
  }

  batch(statements: Statement[]): void {
    this.#connection.transaction('IMMEDIATE', () => {
      for (const statement of statements) this.run(statement)
    })
  }

  batchIf(condition: Statement, statements: Statement[]): boolean {
    return this.#connection.transaction('IMMEDIATE', () => {
      const isMet = this.run(condition).rows.length > 0
      if (isMet) for (const statement of statements) this.run(statement)
      return isMet
    })
  }

  tryBatch(statements: Statement[]): void {
    const done = new Error('undo it all')
    try {
      this.#connection.transaction('IMMEDIATE', () => {
        for (const statement of statements) this.run(statement)
        throw done
      })
    } catch (reason) {
      if (reason !== done) throw reason
    }
  }

  check(tables: readonly string[]): void {
    // All that it finds: a page that nothing uses does no harm, but many of them would hide damage.
    const { rows } = this.run({ sql: 'PRAGMA quick_check(2147483647)', values: [] })
    const found = rows.flatMap(({ quick_check }) => String(quick_check).split('\n'))
    const damage = found.find((line) => !/^(ok|\*+ in database main \*+|Page \d+: never used)$/.test(line))
    if (damage !== undefined) throw new Error(`damaged database: ${damage}`)
    for (const table of tables) this.run({ sql: `SELECT 1 FROM ${table} LIMIT 1`, values: [] })
  }

  /** Statements that put rows of an older file into `table`, by the columns that both have. */
  inserts(table: string, rows: Row[]): Statement[] {
    const known = this.run({ sql: 'SELECT lower(name) AS name FROM pragma_table_info(?)', values: [table] }).rows.map(
      ({ name }) => name,
    )
    const columns = Object.keys(rows[0] ?? {}).filter((column) => known.includes(column.toLowerCase()))
    const sql = `INSERT OR REPLACE INTO ${table} (${columns.map((column) => `"${column}"`).join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`
    return rows.map((row) => ({ sql, values: columns.map((column) => row[column]) }))
  }

  close(): void {
    for (const statement of this.#prepared.values()) statement.finalize()
    this.#connection.close()
  }

  #prepare(sql: string): PreparedStatement {
    const known = this.#prepared.get(sql)
    if (known) return known
    if (this.#prepared.size >= preparedAtMost) {
      for (const statement of this.#prepared.values()) statement.finalize()
      this.#prepared.clear()
    }
    const statement = this.#connection.prepare(sql)
    this.#prepared.set(sql, statement)
    return statement
  }
}
