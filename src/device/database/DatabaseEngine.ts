import type { Database as Connection } from '@sqlite.org/sqlite-wasm'
import type { KeptTable, Statement, StatementResult } from './database'
import { isDamage, keptRows, tableNames, type KeptRows } from './keptRows'
import { OpenFile } from './OpenFile'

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

  batchIf(name: string, condition: Statement, statements: Statement[]): boolean {
    return this.#opened(name).batchIf(condition, statements)
  }

  tryBatch(name: string, statements: Statement[]): void {
    this.#opened(name).tryBatch(statements)
  }

  async replace(name: string, content: Blob, keep: readonly KeptTable[]): Promise<string | null> {
    const bytes = new Uint8Array(await content.arrayBuffer())
    // From here on nothing else can run, so no statement comes between the copy and the swap.
    this.#open.get(name)?.close()
    this.#open.delete(name)
    return this.#swap(name, bytes, keep)
  }

  #swap(name: string, content: Uint8Array, keep: readonly KeptTable[]): string | null {
    const current = this.#current(name)
    const next = `${name}.${current ? numberOf(current) + 1 : 1}`
    this.#folder.add(next, content)
    let lost: string | null = null
    try {
      const file = new OpenFile(this.#folder.open(next))
      try {
        file.check(tableNames(keep))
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

  /** Copies the kept rows. Gives the reason when the old file is too damaged to give all of them. */
  #carry(from: string, to: OpenFile, keep: readonly KeptTable[]): string | null {
    let old: OpenFile
    try {
      old = new OpenFile(this.#folder.open(from))
    } catch (reason) {
      if (isDamage(reason)) return reason.message
      throw reason
    }
    let kept: KeptRows[]
    try {
      // Reading around damage takes many statements. Outside a transaction each would ask the disk anew.
      old.run({ sql: 'BEGIN' })
      kept = keep.flatMap((table) => keptRows(old, table))
    } finally {
      old.close()
    }
    to.batch(kept.flatMap(({ table, rows }) => to.inserts(table, rows)))
    return kept.find(({ damage }) => damage)?.damage ?? null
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

function numberOf(file: string): number {
  return Number(file.slice(file.lastIndexOf('.') + 1))
}
