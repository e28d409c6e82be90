import sqlite3InitModule, { type SAHPoolUtil } from '@sqlite.org/sqlite-wasm'
import type { Operation } from './database'
import { DatabaseEngine, type DatabaseFolder } from './DatabaseEngine'
import { diskIsFull } from './storageFailures'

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

const engine = start()
const refusedWrites = countRefusedWrites()

self.onmessage = async ({ data: { id, operation, given } }: MessageEvent<Request>) => {
  const refusedBefore = refusedWrites()
  try {
    const run = (await engine)[operation] as (...given: unknown[]) => unknown
    reply({ id, value: await run.apply(await engine, given) })
  } catch (reason) {
    const failure = reason instanceof Error ? reason.message : String(reason)
    reply({ id, failure: refusedWrites() > refusedBefore ? diskIsFull : failure })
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
        if (error instanceof DOMException && error.name === 'QuotaExceededError') count++
        throw error
      }
    }
  }
  return () => count
}

async function start(): Promise<DatabaseEngine> {
  await untilAlone()
  // Only the pool is used; the other ways to reach the file system would each start something of their own.
  Object.assign(globalThis, {
    sqlite3ApiConfig: { disable: { vfs: { kvvfs: true, opfs: true, 'opfs-vfs': true, 'opfs-wl': true } } },
  })
  const sqlite = await sqlite3InitModule()
  for (let attempt = 1; ; attempt++) {
    try {
      // By default a failed start would delete every file of the pool.
      const safe = { preserveOnInitFailure: true, forceReinitIfPreviouslyFailed: true }
      return new DatabaseEngine(
        folderOf(await sqlite.installOpfsSAHPoolVfs({ name: 'kaltu', initialCapacity: 8, ...safe })),
      )
    } catch (reason) {
      // The files of a window that has just closed are set free a little later than its lock.
      if (attempt === 20) throw reason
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

function folderOf(pool: SAHPoolUtil): DatabaseFolder {
  return {
    names: () => pool.getFileNames().map((path) => path.slice(1)),
    /** Done when it returns, in spite of its type: only a source of pieces makes it wait. */
    add: (name, content) => void pool.importDb('/' + name, content),
    remove(name) {
      pool.unlink(`/${name}-journal`)
      pool.unlink('/' + name)
    },
    open: (name) => new pool.OpfsSAHPoolDb('/' + name),
  }
}
