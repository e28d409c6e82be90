/*
 * Measures what the message queue costs on top of SQLite by doing the same work twice, through the
 * service and by plain statements on a second database. Both start from the same practice data and
 * get messages of the same shape, one header with three details. The rows for the reading part are
 * stored while the suites are set up, outside the measured time.
 */
import sqlite3InitModule, { type Database } from '@sqlite.org/sqlite-wasm'
import { bench, describe } from 'vitest'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { queueRows } from '@/module/offlineapp/queue/queuedMessage'
import { offlineDatabase } from '@practice/sync/databases'
import { World } from '@practice/World'
import { openDatabase } from '@tests/support/openDatabase'
import { testApp } from '@tests/support/testApp'

// What the queue adds to the database's own work: the same rows, once through it and once by plain SQL. The summary
// should stay below 2x for storing and below 3x for reading.

let last = 0

/** A pick of three lines. */
function message() {
  // Each message takes the next number, so no ID repeats in either database. The first is 35 zeros
  // and a 1, and its details add their own index to that.
  const id = `${++last}`.padStart(36, '0')
  const param = JSON.stringify(
    Array.from({ length: 13 }, (_, index) => ({ name: `V_PARAMETER${index}`, value: '1010000001', notes: '' })),
  )
  const detail = (index: number) => ({
    ID: id + index,
    ACTION: 'Lấy hàng lẻ',
    STORENAME: 'WHS.WHS_PAPRODUCT_CHANGELOCATION',
    PARAM: param,
    PARAM_OUT: '',
    EXEC_TYPE: 1,
    EXEC_MESSAGE: '',
  })
  return queueRows(
    { message: { ID: id, ACTION: 'Lấy hàng lẻ', MODULE: 'WHS' }, messagedetail: [1, 2, 3].map(detail) },
    '1001',
  )
}

async function plainDatabase(): Promise<Database> {
  const { capi, oo1 } = await sqlite3InitModule()
  // The bytes become a file in SQLite's own virtual file system. The mode "w" then opens it for
  // writing without creating one, so a wrong name fails instead of giving an empty database.
  capi.sqlite3_js_posix_create_file('/plain.db', await offlineDatabase(new World()))
  return new oo1.DB('/plain.db', 'w')
}

const header = 'INSERT INTO OFFLINE_SYNC_MESSAGEPUSH VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)'
/**
 * Both tables take twelve values, so one text serves for both with just the table name changed.
 */
const detail = header.replace('PUSH', 'PUSHDETAIL')
const headers = 'SELECT * FROM OFFLINE_SYNC_MESSAGEPUSH WHERE EXEC_COUNT < 3 ORDER BY rowid LIMIT 10'
const details = 'SELECT * FROM OFFLINE_SYNC_MESSAGEPUSHDETAIL WHERE TRANID = ? ORDER BY ORDERINDEX'

const queue = testApp().app
await openDatabase(queue)
const service = queue.use(OfflineAppService)
const plain = await plainDatabase()
const insertHeader = plain.prepare(header)
const insertDetail = plain.prepare(detail)

function insertPlain(): void {
  const { messagepush: m, listmessagepushdetail } = message()
  // Header and details share one transaction, so a message costs one commit and not four.
  plain.transaction(() => {
    const time = m.CREATEDATE.toISOString()
    insertHeader
      .bind([
        m.ID,
        m.ACTION,
        m.MODULE,
        m.EXEC_COUNT,
        m.EXEC_BY,
        time,
        m.CREATEBY,
        time,
        m.MODIFYBY,
        m.MODIFYDATE,
        m.STATUS,
        m.MESSAGE,
      ])
      .stepReset()
    for (const d of listmessagepushdetail) {
      const values = [
        d.ID,
        d.TRANID,
        d.ACTION,
        d.STORENAME,
        d.PARAM,
        d.PARAM_OUT,
        d.EXEC_TYPE,
        d.ORDERINDEX,
        d.MESSAGE,
        d.EXEC_MESSAGE,
        d.EXCEPTION_MESSAGE,
      ]
      insertDetail.bind([...values, d.ADDITIONALPARAM ?? null]).stepReset()
    }
  })
}

describe('storing a message with three details', () => {
  bench('plain SQL', insertPlain)
  bench('through the queue', async () => {
    const { messagepush, listmessagepushdetail } = message()
    await service.InsertMessagePush(messagepush, listmessagepushdetail)
  })
})

describe('the ten oldest of 5,000 messages', async () => {
  await service.InsertMessagePushMulti(Array.from({ length: 5_000 }, message))
  for (let count = 0; count < 5_000; count++) insertPlain()
  // Eleven queries for ten messages: one for the headers and one per header for its details.
  bench('plain SQL', () => void plain.selectObjects(headers).map(({ ID }) => plain.selectObjects(details, [ID!])))
  bench('through the queue', async () => void (await service.GetListPushData()))
})
