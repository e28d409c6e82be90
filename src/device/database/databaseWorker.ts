import '@/lib/newerArrays'
import sqlite3InitModule, { type SAHPoolUtil, type Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import { kept } from '@/lib/kept'
import type { Operation } from './database'
import { DatabaseEngine, type DatabaseFolder } from './DatabaseEngine'
import { diskIsFull } from './storageFailures'
import { withQuotedTexts } from './withQuotedTexts'

/** What the window sends: one operation of the engine. */
export interface Request {
  id: number
  operation: Operation
  given: unknown[]
}

/** What it gets back: an outcome, or whether another window has the databases. */
export type Reply = { id: number; value?: unknown; failure?: string } | { taken: boolean }

/** Milliseconds after which a wait for another window is worth a word. A page that was just left needs a moment to end. */
const patience = 1_000

/** The pool of files: of each database the one in use, its next one and their journals. */
const files = 8

const alone = kept(untilAlone)
const sqlite = kept(loadSqlite)
const engine = kept(start)
const refusedWrites = countRefusedWrites()

self.onmessage = async ({ data: { id, operation, given } }: MessageEvent<Request>) => {
  const refusedBefore = refusedWrites()
  try {
    const ready = await engine()
    const run = ready[operation] as (...given: unknown[]) => unknown
    reply({ id, value: await run.apply(ready, given) })
  } catch (reason) {
    // Of a failure of the browser the name tells most.
    const failure = reason instanceof Error && !(reason instanceof DOMException) ? reason.message : String(reason)
    reply({ id, failure: isForWantOfRoom(reason) || refusedWrites() > refusedBefore ? diskIsFull : failure })
  }
}

function reply(message: Reply): void {
  self.postMessage(message)
}

/** SQLite calls every write that fails an "I/O error": only the browser's own answer shows that room was lacking. */
function countRefusedWrites(): () => number {
  type Handle = { write(bytes: ArrayBufferView, options: unknown): number }
  const { FileSystemSyncAccessHandle } = globalThis as { FileSystemSyncAccessHandle?: { prototype: Handle } }
  let count = 0
  if (FileSystemSyncAccessHandle) {
    const { write } = FileSystemSyncAccessHandle.prototype
    FileSystemSyncAccessHandle.prototype.write = function (bytes, options) {
      try {
        const written = write.call(this, bytes, options)
        if (written !== bytes.byteLength) count++
        return written
      } catch (error) {
        if (isForWantOfRoom(error)) count++
        throw error
      }
    }
  }
  return () => count
}

function isForWantOfRoom(error: unknown): boolean {
  return error instanceof DOMException && error.name === 'QuotaExceededError'
}

function loadSqlite(): Promise<Sqlite3Static> {
  // Only the pool is used; the other ways to reach the file system would each start something of their own.
  Object.assign(globalThis, {
    sqlite3ApiConfig: { disable: { vfs: { kvvfs: true, opfs: true, 'opfs-vfs': true, 'opfs-wl': true } } },
  })
  return sqlite3InitModule()
}

async function start(): Promise<DatabaseEngine> {
  await alone()
  const sqlite3 = await sqlite()
  for (let attempt = 1; ; attempt++) {
    try {
      // By default a failed start would delete every file of the pool.
      const safe = { preserveOnInitFailure: true, forceReinitIfPreviouslyFailed: true }
      const pool = await sqlite3.installOpfsSAHPoolVfs({ name: 'kaltu', initialCapacity: files, ...safe })
      // A start that found no room may have made only some of them.
      await pool.reserveMinimumCapacity(files)
      return new DatabaseEngine(folderOf(pool, sqlite3))
    } catch (reason) {
      // The files of a window that has just closed are set free a little later than its lock.
      if (attempt === 20 || isForWantOfRoom(reason)) throw reason
      await new Promise((resolve) => setTimeout(resolve, 100))
    }
  }
}

/** Waits until no other window has the databases, and keeps them as long as this worker lives. */
async function untilAlone(): Promise<void> {
  let told = false
  const timer = setTimeout(() => {
    told = true
    reply({ taken: true })
  }, patience)
  try {
    await new Promise<void>((alone, failed) => {
      navigator.locks
        .request('kaltu-databases', () => {
          alone()
          return new Promise(() => {})
        })
        .catch(failed)
    })
  } finally {
    clearTimeout(timer)
    if (told) reply({ taken: false })
  }
}

function folderOf(pool: SAHPoolUtil, sqlite3: Sqlite3Static): DatabaseFolder {
  return {
    names: () => pool.getFileNames().map((path) => path.slice(1)),
    /** Done when it returns, in spite of its type: only a source of pieces makes it wait. */
    add: (name, content) => void pool.importDb('/' + name, content),
    remove(name) {
      pool.unlink(`/${name}-journal`)
      pool.unlink('/' + name)
    },
    open: (name) => withQuotedTexts(sqlite3, new pool.OpfsSAHPoolDb('/' + name)),
  }
}
