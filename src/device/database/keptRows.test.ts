/*
 * Spoils one page at a time of a queue file and lets `replace` move what is still readable into an
 * empty one. In every round a message must arrive with all its steps or not at all, and a reason
 * must come back exactly when messages are lost.
 */
import sqlite3InitModule from '@sqlite.org/sqlite-wasm'
import { expect, test } from 'vitest'
import { memoryFolder } from '@tests/support/memoryDatabases'
import { DatabaseEngine } from './DatabaseEngine'

const pageSize = 4096
const messages = 12
const steps = 3

/** A queue whose steps fill several pages, some messages lying on two of them. */
async function queueFile(index: string, count: number): Promise<Uint8Array<ArrayBuffer>> {
  const { capi, oo1 } = await sqlite3InitModule()
  const database = new oo1.DB()
  database.exec(`PRAGMA page_size = ${pageSize}; CREATE TABLE M (ID); CREATE TABLE STEP (OWNER, PARAM); ${index}`)
  for (let id = 0; id < count; id++) {
    database.exec(`INSERT INTO M VALUES (${id})`)
    // Each value has 900 characters, so four rows fit on a page: the first holds message 0 and one
    // step of message 1, which goes on to the second.
    for (let step = 0; step < steps; step++) database.exec(`INSERT INTO STEP VALUES (${id}, hex(zeroblob(450)))`)
  }
  return new Uint8Array(capi.sqlite3_js_db_export(database))
}

test.each([
  ['with an index', 'CREATE INDEX OWNERS ON STEP (OWNER)', 2],
  ['without one', '', 3],
])(
  'whichever page of a queue %s is spoilt, only whole messages move on, and a loss is told',
  async (_, index, most) => {
    const whole = await queueFile(index, messages)
    const fresh = new Blob([await queueFile(index, 0)])
    const losses: number[] = []
    for (let at = 0; at < whole.length; at += pageSize) {
      const folder = await memoryFolder()
      // Works on a copy, so that each round has just one spoilt page; the name makes it the file
      // in use.
      folder.add('X.db.1', whole.slice().fill(0xab, at, at + pageSize))
      const engine = new DatabaseEngine(folder)
      const told = await engine.replace('X.db', fresh, [{ name: 'M', parts: { name: 'STEP', ownerColumn: 'OWNER' } }])
      const column = (sql: string) => engine.run('X.db', { sql, values: [] }).rows.map(({ ID }) => ID)
      const kept = column('SELECT ID FROM M')
      // Kept messages 0 and 3 would need the owners 0, 0, 0, 3, 3, 3; a step without its message
      // fails here too.
      expect(column('SELECT OWNER AS ID FROM STEP')).toEqual(kept.flatMap((id) => Array(steps).fill(id)))
      expect(told !== null).toBe(kept.length < messages)
      losses.push(messages - kept.length)
    }
    // The file's head, the one page of the messages and the root of the steps take everything with them; no other does.
    expect(losses.slice(0, 3)).toEqual([messages, messages, messages])
    expect(Math.max(...losses.slice(3))).toBe(most)
  },
)
