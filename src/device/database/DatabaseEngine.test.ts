/*
 * Checks DatabaseEngine with real SQLite over folders from `memoryFolder`. The setups install a
 * file of data version 1 through `replace` itself, open it and queue messages with `write`; tests
 * then replace that file or run batches on it, and `found` reads back version and queue. The
 * version tells which file is in use, the messages whether the queue came along.
 */
import sqlite3InitModule from '@sqlite.org/sqlite-wasm'
import { beforeEach, describe, expect, test } from 'vitest'
import { deliveryDatabase, offlineDatabase } from '@practice/sync/databases'
import { World } from '@practice/World'
import { memoryFolder } from '@tests/support/memoryDatabases'
import { DatabaseEngine, type DatabaseFolder } from './DatabaseEngine'

const name = 'OfflineApp.db'
const queue = [
  { name: 'OFFLINE_SYNC_MESSAGEPUSH', parts: { name: 'OFFLINE_SYNC_MESSAGEPUSHDETAIL', ownerColumn: 'TRANID' } },
]

async function versioned(dataVersion: number): Promise<Blob> {
  return new Blob([await offlineDatabase(Object.assign(new World(), { dataVersion }))])
}

function write(engine: DatabaseEngine, id: string, count = 0) {
  engine.batch(name, [
    {
      sql: 'INSERT INTO OFFLINE_SYNC_MESSAGEPUSH (ID, ACTION, EXEC_COUNT) VALUES (?, ?, ?)',
      values: [id, 'Lấy hàng lẻ', count],
    },
    {
      sql: 'INSERT INTO OFFLINE_SYNC_MESSAGEPUSHDETAIL (ID, TRANID, PARAM) VALUES (?, ?, ?)',
      values: [id + '-1', id, null],
    },
  ])
}

/** What a restarted app finds. */
function found(engine: DatabaseEngine) {
  engine.open(name, '')
  const read = (sql: string) => engine.run(name, { sql, values: [] }).rows
  // The inner join drops a message whose detail is missing, so comparing this list also shows
  // whether the details were carried over.
  return {
    version: read('SELECT VERSIONNUMBER FROM OFFLINE_SYSTEMDATA')[0]!.VERSIONNUMBER,
    messages: read(
      'SELECT m.ID, EXEC_COUNT, m.ACTION, d.ID AS DETAIL FROM OFFLINE_SYNC_MESSAGEPUSH m JOIN OFFLINE_SYNC_MESSAGEPUSHDETAIL d ON TRANID = m.ID',
    ),
  }
}

describe('replacing a database', () => {
  let folder: DatabaseFolder
  let engine: DatabaseEngine
  const messages = [0, 5, 12].map((count) => ({
    ID: `m${count}`,
    EXEC_COUNT: count,
    ACTION: 'Lấy hàng lẻ',
    DETAIL: `m${count}-1`,
  }))

  beforeEach(async () => {
    folder = await memoryFolder()
    engine = new DatabaseEngine(folder)
    await engine.replace(name, await versioned(1), queue)
    engine.open(name, '')
    for (const { ID, EXEC_COUNT } of messages) write(engine, ID, EXEC_COUNT)
  })

  test('brings the new data, keeps every queued message and leaves one file', async () => {
    expect(await engine.replace(name, await versioned(2), queue)).toBeNull()
    expect(found(engine)).toEqual({ version: 2, messages })
    expect(folder.names()).toHaveLength(1)
  })

  test('takes over what is queued while the new file arrives', async () => {
    // `replace` gets only as far as reading the blob before it hands back its promise. The write
    // below therefore still lands in the old file, and the copy, which starts later, must include
    // it: 3 messages and this one make 4.
    const replacing = engine.replace(name, await versioned(2), queue)
    write(engine, 'late')
    await replacing
    expect(found(engine).messages).toHaveLength(4)
  })

  test('loses nothing when a step fails, or the app dies there', async () => {
    const content = await versioned(2)
    const versions = []
    // Each round breaks a later call on the folder. Rounds 0 to 3 hit adding the new file, opening
    // it, opening the old one and removing the old one; round 4 finds no fifth call, succeeds and
    // ends the loop.
    for (let step = 0; ; step++) {
      let done = 0
      const breaking =
        <Given extends unknown[], Result>(run: (...given: Given) => Result) =>
        (...given: Given) => {
          // Throws before the call is carried out, and just once per round, so the removal that
          // cleans up after a failure still works.
          if (done++ === step) throw new Error('broken here')
          return run(...given)
        }
      const faulty = new DatabaseEngine({
        names: folder.names,
        add: breaking(folder.add),
        remove: breaking(folder.remove),
        open: breaking(folder.open),
      })
      const failure = await faulty.replace(name, content, queue).catch((reason) => reason as Error)
      // A new engine on the same folder stands for the restarted app. After round 3 both files are
      // there; it takes number 1 and removes number 2.
      const after = found(new DatabaseEngine(folder))
      expect(after.messages).toEqual(messages)
      versions.push(after.version)
      if (!(failure instanceof Error)) break
      expect(failure.message).toBe('broken here')
    }
    // Only the last step puts the new file in use.
    expect(versions).toEqual([1, 1, 1, 1, 2])
  })

  test.each([
    ['cut short', async () => (await versioned(2)).slice(0, 40_960)],
    ['empty', async () => new Blob()],
    ['a page of the Wi-Fi portal', async () => new Blob(['<html>Đăng nhập Wi-Fi</html>'.repeat(500)])],
    ['a database without the queue', async () => new Blob([await deliveryDatabase()])],
  ])('refuses what is %s and goes on with the old one', async (_, content) => {
    await expect(engine.replace(name, await content(), queue)).rejects.toThrow()
    // By now `replace` has closed the old file, so this write also relies on the engine opening it
    // again by itself.
    write(engine, 'next')
    expect(found(engine)).toMatchObject({ version: 1, messages: { length: 4 } })
  })

  test('replaces a damaged database and says that its queue was unreadable', async () => {
    // The table of messages is untouched, yet none moves on without its details: the new queue
    // stays empty, and the reason names the missing table.
    engine.run(name, { sql: 'DROP TABLE OFFLINE_SYNC_MESSAGEPUSHDETAIL', values: [] })
    expect(await engine.replace(name, await versioned(2), queue)).toContain('OFFLINE_SYNC_MESSAGEPUSHDETAIL')
    expect(found(engine)).toEqual({ version: 2, messages: [] })
  })
})

test('a new file may have many pages that nothing uses, but no damage beside them', async () => {
  const { capi, oo1 } = await sqlite3InitModule()
  const file = (sql: string) => {
    const database = new oo1.DB()
    database.exec('CREATE TABLE M (ID); INSERT INTO M VALUES (NULL); PRAGMA writable_schema = ON')
    // Every table takes a page of its own, which is reported as never used once its schema row is
    // deleted. 150 such lines exceed SQLite's default limit of 100 findings, which would hide the
    // NULL that the second file must be refused for.
    for (let page = 0; page < 150; page++) database.exec(`CREATE TABLE UNUSED${page} (ID)`)
    database.exec(`DELETE FROM sqlite_schema WHERE name LIKE 'UNUSED%'; ${sql}`)
    return new Blob([new Uint8Array(capi.sqlite3_js_db_export(database))])
  }
  const engine = new DatabaseEngine(await memoryFolder())
  expect(await engine.replace(name, file(''), [{ name: 'M' }])).toBeNull()
  // The row stored earlier holds NULL, which the rewritten definition forbids.
  const damaged = file("UPDATE sqlite_schema SET sql = 'CREATE TABLE M (ID NOT NULL)'")
  await expect(engine.replace(name, damaged, [{ name: 'M' }])).rejects.toThrow('damaged database: NULL value in M.ID')
})

describe('a batch', () => {
  let engine: DatabaseEngine
  const setVersion = { sql: 'UPDATE OFFLINE_SYSTEMDATA SET VERSIONNUMBER = 7; DELETE FROM OFFLINE_SYNC_MESSAGEPUSH' }
  // `write` has already stored the detail m1-1, so this breaks a constraint. In the lists it
  // follows `setVersion`, when version and queue have already changed, and thus shows whether they
  // are rolled back.
  const fails = { sql: 'INSERT INTO OFFLINE_SYNC_MESSAGEPUSHDETAIL (ID) VALUES (?)', values: ['m1-1'] }
  const hasVersion = (version: number) => ({
    sql: 'SELECT 1 FROM OFFLINE_SYSTEMDATA WHERE VERSIONNUMBER = ?',
    values: [version],
  })

  beforeEach(async () => {
    engine = new DatabaseEngine(await memoryFolder())
    await engine.replace(name, await versioned(1), queue)
    engine.open(name, '')
    write(engine, 'm1')
  })

  test('takes effect whole or not at all', () => {
    expect(() => engine.batch(name, [setVersion, fails])).toThrow('constraint')
    expect(() => engine.batchIf(name, hasVersion(1), [setVersion, fails])).toThrow('constraint')
    expect(found(engine)).toMatchObject({ version: 1, messages: [{ ID: 'm1' }] })
  })

  test('under a condition does nothing when that isn’t met', () => {
    expect(engine.batchIf(name, hasVersion(2), [setVersion])).toBe(false)
    expect(found(engine).version).toBe(1)
    expect(engine.batchIf(name, hasVersion(1), [setVersion])).toBe(true)
    expect(found(engine).version).toBe(7)
  })

  test('on trial fails as it would, and changes nothing', () => {
    // Must return quietly: `tryBatch` undoes the work by throwing an error of its own and swallows
    // that one alone.
    engine.tryBatch(name, [setVersion])
    expect(() => engine.tryBatch(name, [setVersion, fails])).toThrow('constraint')
    expect(found(engine)).toMatchObject({ version: 1, messages: [{ ID: 'm1' }] })
  })
})
