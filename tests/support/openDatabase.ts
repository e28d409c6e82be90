import type { App } from '@/app/App'
import type { DatabaseName } from '@/app/RootState'
import type { LocalDatabase } from '@/module/offlineapp/database/LocalDatabase'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import { deliveryDatabase, offlineDatabase } from '@practice/sync/databases'
import { World } from '@practice/World'

/** Gives the phone a fresh database, as the servers hand it out. */
export async function openDatabase(
  app: App,
  name: DatabaseName = 'OfflineApp.db',
  world = new World(),
): Promise<LocalDatabase> {
  const content = await (name === 'OfflineApp.db' ? offlineDatabase(world) : deliveryDatabase())
  await app.device.databases.replace(name, new Blob([content]), [])
  return app.use(SQLiteHelperService).named(name)
}

/** Overwrites the first page of a table or an index. */
export function spoil(sql: LocalDatabase, name: string): Promise<void> {
  return spoilPages(sql, `pgno = (SELECT rootpage FROM sqlite_schema WHERE name = '${name}')`)
}

/** Overwrites the pages for which this holds: `pgno` is a page's number, `data` its content. */
export async function spoilPages(sql: LocalDatabase, where: string): Promise<void> {
  await sql.executeSql(`UPDATE sqlite_dbpage SET data = zeroblob(length(data)) WHERE ${where}`, [])
  // SQLite forgets what it knew of the page.
  await sql.executeSql('PRAGMA shrink_memory', [])
}
