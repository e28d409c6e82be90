import type { App } from '@/app/App'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import { deliveryDatabase, offlineDatabase } from '@practice/sync/databases'
import { World } from '@practice/World'

/** Gives the phone a fresh database, as the servers hand it out, and opens it. */
export async function openDatabase(
  app: App,
  name: 'OfflineApp.db' | 'DeliveryApp.db' = 'OfflineApp.db',
  world = new World(),
): Promise<SQLiteHelperService> {
  const content = await (name === 'OfflineApp.db' ? offlineDatabase(world) : deliveryDatabase())
  await app.device.databases.replace(name, new Blob([content]), [])
  const sql = app.use(SQLiteHelperService)
  await sql.initDB('', name)
  return sql
}

/** Overwrites the first page of a table or an index. */
export async function spoil(sql: SQLiteHelperService, name: string): Promise<void> {
  await sql.executeSql(
    'UPDATE sqlite_dbpage SET data = zeroblob(length(data)) WHERE pgno = (SELECT rootpage FROM sqlite_schema WHERE name = ?)',
    [name],
  )
  // SQLite forgets what it knew of the page.
  await sql.executeSql('PRAGMA shrink_memory', [])
}
