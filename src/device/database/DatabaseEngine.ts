import type { Database as Connection, PreparedStatement, SqlValue } from '@sqlite.org/sqlite-wasm'
import type { Row, Statement, StatementResult } from './database'

/** Where the database files lie. */
export interface DatabaseFolder {
  names(): string[]
  /** Writes a whole file under a new name. It appears complete or not at all. */
  add(name: string, content: Uint8Array): void
  /** Deletes a file; first its journal, which must never meet a later file of the same name. */
  remove(name: string): void
  /** Opens a file that is there. */
  open(name: string): Connection
}

/**
 * SQLite over a folder of files. A database "X.db" lies in the file "X.db.1". A replacement is prepared as "X.db.2" and
 * counts from the moment when file 1 is removed: of several files the lowest number is the one in use. So at every
 * moment there is exactly one valid file, whatever dies when.
 */
export class DatabaseEngine {
  readonly #folder: DatabaseFolder
  readonly #open = new Map<string, OpenFile>()

  constructor(folder: DatabaseFolder) {
    this.#folder = folder
  }

  exists(name: string): boolean {
    return this.#files(name).length > 0
  }

  open(name: string, key: string): void {
    if (key) throw new Error('databases with a key are not supported here')
    if (this.#open.has(name)) return
    const file = this.#current(name)
    if (!file) throw new Error(`no database ${name}`)
    this.#open.set(name, new OpenFile(this.#folder.open(file)))
  }

  run(name: string, statement: Statement): StatementResult {
    return this.#opened(name).run(statement)
  }

  batch(name: string, statements: Statement[]): void {
    this.#opened(name).batch(statements)
  }

  async replace(name: string, content: Blob, keep: readonly string[]): Promise<string | null> {
    const bytes = new Uint8Array(await content.arrayBuffer())
    // From here on nothing else can run, so no statement comes between the copy and the swap.
    this.#open.get(name)?.close()
    this.#open.delete(name)
    return this.#swap(name, bytes, keep)
  }

  #swap(name: string, content: Uint8Array, keep: readonly string[]): string | null {
    const current = this.#current(name)
    const next = `${name}.${current ? numberOf(current) + 1 : 1}`
    this.#folder.add(next, content)
    let lost: string | null = null
    try {
      const file = new OpenFile(this.#folder.open(next))
      try {
        file.check(keep)
        if (current) lost = this.#carry(current, file, keep)
      } finally {
        file.close()
      }
    } catch (reason) {
      this.#folder.remove(next)
      throw reason
    }
    if (current) this.#folder.remove(current)
    return lost
  }

  /** Copies the kept rows. Gives the reason when the old file is too damaged for it, and copies nothing then. */
  #carry(from: string, to: OpenFile, tables: readonly string[]): string | null {
    let rows: Row[][]
    try {
      const old = new OpenFile(this.#folder.open(from))
      try {
        rows = tables.map((table) => old.run({ sql: `SELECT * FROM ${table}`, values: [] }).rows)
      } finally {
        old.close()
      }
    } catch (reason) {
      if (isDamage(reason)) return reason.message
      throw reason
    }
    to.batch(tables.flatMap((table, index) => to.inserts(table, rows[index]!)))
    return null
  }

  /** Whoever opened a database may use it after its file was replaced, or the engine started anew. */
  #opened(name: string): OpenFile {
    this.open(name, '')
    return this.#open.get(name)!
  }

  /** The file in use. What an interrupted replacement left beside it goes away. */
  #current(name: string): string | undefined {
    const [current, ...unfinished] = this.#files(name)
    for (const file of unfinished) this.#folder.remove(file)
    return current
  }

  /** Files of a database, the one in use first. */
  #files(name: string): string[] {
    return this.#folder
      .names()
      .filter((file) => file.startsWith(name + '.') && /^\d+$/.test(file.slice(name.length + 1)))
      .sort((one, other) => numberOf(one) - numberOf(other))
  }
}

/** The file itself is at fault: a table is missing, pages are spoilt, or it is no database. Anything else may pass. */
function isDamage(reason: unknown): reason is Error {
  return reason instanceof Error && 'resultCode' in reason && [1, 11, 26].includes(Number(reason.resultCode) & 0xff)
}

function numberOf(file: string): number {
  return Number(file.slice(file.lastIndexOf('.') + 1))
}

/** Statements are prepared once; of the texts that come with values there are few. */
const preparedAtMost = 100

class OpenFile {
  readonly #connection: Connection
  readonly #prepared = new Map<string, PreparedStatement>()

  constructor(connection: Connection) {
    this.#connection = connection
    try {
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

  check(tables: readonly string[]): void {
    const [first] = this.run({ sql: 'PRAGMA quick_check(1)', values: [] }).rows
    if (first?.quick_check !== 'ok') throw new Error(`damaged database: ${String(first?.quick_check)}`)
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
