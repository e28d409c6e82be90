import type { App } from '@/app/App'
import type { Database, Row, StatementResult } from '@/device/database/database'

/** Runs single SQL statements on a database of its own, which is made when it is missing. Nothing here rejects. */
export class IData {
  readonly #app: App
  #database: Promise<Database> | null = null

  constructor(app: App) {
    this.#app = app
  }

  Connect(): void {
    this.ConnectTo('SqlLiteTemplateV1')
  }

  /** The first database connected to stays in use. */
  ConnectTo(databaseName: string): void {
    this.#database ??= this.#open(databaseName)
    this.#database.catch(() => (this.#database = null))
  }

  /** The rows; null when the statement failed. */
  async ExecStoreToObject(sql: string, values: readonly unknown[] = []): Promise<Row[] | null> {
    return (await this.#run(sql, values))?.rows ?? null
  }

  /** The number of rows changed; null when the statement failed. */
  async ExecStoreNonQuery(sql: string, values: readonly unknown[] = []): Promise<number | null> {
    return (await this.#run(sql, values))?.rowsAffected ?? null
  }

  async #run(sql: string, values: readonly unknown[]): Promise<StatementResult | null> {
    this.Connect()
    try {
      return await (await this.#database!).run({ sql, values })
    } catch (error) {
      console.warn(`ERROR Transaction ${sql}: ${error}`)
      return null
    }
  }

  async #open(name: string): Promise<Database> {
    const { databases } = this.#app.device
    if (!(await databases.exists(name))) await databases.replace(name, emptyDatabase(), [])
    return databases.open(name, '')
  }
}

/** The smallest SQLite file: one page of 512 bytes without a table. */
function emptyDatabase(): Blob {
  const page = new Uint8Array(512)
  page.set(new TextEncoder().encode('SQLite format 3\0'))
  page.set([2, 0, 1, 1, 0, 64, 32, 32], 16)
  // Pages, form of the schema, UTF-8, and a table tree without rows that ends with the page.
  for (const [place, value] of [
    [31, 1],
    [47, 4],
    [59, 1],
    [100, 13],
    [105, 2],
  ] as const)
    page[place] = value
  return new Blob([page])
}
