import sqlite3InitModule, { type Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import { databasesThrough, type Databases } from '@/device/database/database'
import { DatabaseEngine, type DatabaseFolder } from '@/device/database/DatabaseEngine'
import { withQuotedTexts } from '@/device/database/withQuotedTexts'

let sqlite: Promise<Sqlite3Static> | undefined
let folders = 0
/** How each file and connection made so far is given back. */
const toFree: (() => void)[] = []

/** Files in SQLite's own memory, lost with the process. */
export async function memoryFolder(): Promise<DatabaseFolder> {
  const { capi, config, oo1, wasm } = await (sqlite ??= sqlite3InitModule())
  // Tests let statements fail on purpose; each would be told on the console.
  config.warn = () => {}
  const files = new Set<string>()
  const prefix = `/${++folders}-`
  const folder: DatabaseFolder = {
    names: () => [...files],
    add(name, content) {
      capi.sqlite3_js_posix_create_file(prefix + name, content)
      files.add(name)
    },
    remove(name) {
      for (const file of [`${prefix}${name}-journal`, prefix + name]) {
        wasm.scopedAllocCall(() => wasm.exports.sqlite3__wasm_vfs_unlink(0, wasm.scopedAllocCString(file, false)))
      }
      files.delete(name)
    },
    open(name) {
      const connection = withQuotedTexts({ capi }, new oo1.DB(prefix + name, 'w'))
      toFree.push(() => connection.close())
      return connection
    },
  }
  toFree.push(() => files.forEach(folder.remove))
  return folder
}

/** For a test that goes through thousands of phones: SQLite in memory can have only some 4,000 files open. */
export function freeMemoryDatabases(): void {
  for (const free of toFree.splice(0).reverse()) free()
}

/** The engine of the phone's databases, over files in memory. */
export function memoryDatabases(): Databases {
  let engine: Promise<DatabaseEngine> | undefined
  return databasesThrough(
    async (operation, ...given) => {
      const ready = await (engine ??= memoryFolder().then((folder) => new DatabaseEngine(folder)))
      return (ready[operation] as (...given: unknown[]) => unknown)(...given)
    },
    () => {},
  )
}
