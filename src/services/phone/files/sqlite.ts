import type { App } from '@/app/App'
import type { Row } from '@/device/database/database'
import { IData } from './IData'

type CachedValue = string | number | boolean | Date

/** Values kept under text keys until they are removed. A failure is false or null, never a rejection. */
export class sqlite {
  readonly #data: IData

  constructor(app: App) {
    this.#data = new IData(app)
  }

  /** The table is there. */
  async InitCache(): Promise<boolean> {
    const made = await this.#data.ExecStoreNonQuery(
      'CREATE TABLE IF NOT EXISTS DataCache (id INTEGER PRIMARY KEY, key TEXT, data a)',
    )
    return made !== null
  }

  /** Keeps one value for each key: the latest. */
  async AddCache(keyName: string, data: CachedValue): Promise<boolean> {
    const value = data instanceof Date ? data.toISOString() : data
    const sql =
      'INSERT OR REPLACE INTO DataCache (id, key, data) VALUES ((SELECT id FROM DataCache WHERE key = ?), ?, ?)'
    return Boolean(await this.#data.ExecStoreNonQuery(sql, [keyName, keyName, value]))
  }

  async GetCache(keyName: string): Promise<{ data: unknown; count: number } | null> {
    const rows = await this.#data.ExecStoreToObject('SELECT data FROM DataCache WHERE key = ?', [keyName])
    return rows?.[0] ? { data: rows[0].data, count: rows.length } : null
  }

  async GetAllCache(): Promise<Row[] | null> {
    const rows = await this.#data.ExecStoreToObject('SELECT * FROM DataCache')
    return rows?.length ? rows : null
  }

  async RemoveCache(keyName: string): Promise<boolean> {
    return Boolean(await this.#data.ExecStoreNonQuery('DELETE FROM DataCache WHERE key = ?', [keyName]))
  }

  async RemoveAllCaches(): Promise<boolean> {
    return (await this.#data.ExecStoreNonQuery('DROP TABLE IF EXISTS DataCache')) !== null && this.InitCache()
  }
}
