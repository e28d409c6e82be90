/*
 * Checks the queue of waiting messages and the applying of published changes against a database
 * opened anew before each test. `queued` builds messages with a chosen age and number of refusals,
 * which go in through `InsertMessagePushMulti` and are read back through the queue's own methods.
 * The later tests feed changes in through `pull` and look at the position, the data and the log
 * through `pulled`. Plain SQL is used where the queue has no method that would show the rows.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { openDatabase } from '@tests/support/openDatabase'
import { testApp } from '@tests/support/testApp'
import type { LocalDatabase } from '../database/LocalDatabase'
import type { PulledRow } from '../OfflineBusinessApi'
import { OfflineAppService, type QueuedMessage } from './OfflineAppService'
import { queueRows } from './queuedMessage'

const hour = 3_600_000

/** A message as a screen queues it, some hours ago. */
function queued(ID: string, { hoursAgo = 0, details = 1, refused = 0 } = {}): QueuedMessage {
  const detail = (index: number) => ({
    ID: `${ID}-${index}`,
    ACTION: `bước ${index}`,
    STORENAME: 'WHS.TEST',
    PARAM: '[]',
    PARAM_OUT: '',
    EXEC_TYPE: 1,
    EXEC_MESSAGE: '',
  })
  const rows = queueRows(
    {
      message: { ID, ACTION: 'Lấy hàng', MODULE: 'WHS' },
      messagedetail: Array.from({ length: details }, (_, index) => detail(index + 1)),
    },
    '1001',
  )
  // Counted back from the date that `queueRows` gave, not from the clock, so the seven hours that
  // CREATEDATE runs ahead stay in it: 8 hours ago is stored as 1 hour before now.
  const time = new Date(rows.messagepush.CREATEDATE.getTime() - hoursAgo * hour)
  Object.assign(rows.messagepush, { EXEC_COUNT: refused, EXEC_DATE: time, CREATEDATE: time })
  return rows
}

describe('the message queue', () => {
  let queue: OfflineAppService
  let sql: LocalDatabase

  beforeEach(async () => {
    const { app } = testApp()
    sql = await openDatabase(app)
    queue = app.use(OfflineAppService)
  })

  // Take seven hours off each age to get what the query sees. 7 becomes 0 minutes, less than the
  // rest of five; 7.2 becomes 12 minutes. 54 becomes 47 hours, within two days; 56 becomes 49,
  // past them. Below three refusals age doesn't count, and at ten no age helps.
  test.each([
    ['never refused, a week old', 0, 168, true],
    ['refused twice, a week old', 2, 168, true],
    ['refused three times, resting', 3, 7, false],
    ['refused three times, rested', 3, 7.2, true],
    ['refused nine times, in its last hour', 9, 54, true],
    ['refused nine times, too old', 9, 56, false],
    ['refused ten times', 10, 8, false],
  ])('%s', async (_, refused, hoursAgo, waits) => {
    await queue.InsertMessagePushMulti([queued('m', { refused, hoursAgo })])
    const found = [
      await queue.CheckPushData(),
      (await queue.CheckExistMessagePush()).length,
      (await queue.GetPushData()) !== null,
      (await queue.GetListPushData()) !== null,
    ]
    expect(found).toEqual(waits ? [1, 1, true, true] : [0, 0, false, false])
  })

  test('gives the ten oldest messages, whole and as they were queued, although the clock was set back meanwhile', async () => {
    // The first four carry the newest dates, while m4 to m11 are 16 down to 9 hours old. Sorting
    // by date would begin with m4; the order of insertion begins with m0, and the limit of ten
    // cuts off m10 and m11.
    const messages = Array.from({ length: 12 }, (_, turn) =>
      queued(`m${turn}`, { hoursAgo: turn < 4 ? 0 : 20 - turn, details: 3 }),
    )
    await queue.InsertMessagePushMulti(messages)
    const list = (await queue.GetListPushData())!.ListPushDataModel
    expect(list.map(({ messagePush }) => messagePush.ID)).toEqual([
      'm0',
      'm1',
      'm2',
      'm3',
      'm4',
      'm5',
      'm6',
      'm7',
      'm8',
      'm9',
    ])
    const oldest = messages[0]!
    expect(list[0]).toEqual({ messagePush: oldest.messagepush, messagePushDetails: oldest.listmessagepushdetail })
    expect(await queue.GetPushData()).toEqual({ master: oldest.messagepush, details: oldest.listmessagepushdetail })
  })

  test('shows a waiting message by its steps, and sends none without steps', async () => {
    await queue.InsertMessagePushMulti([queued('empty', { hoursAgo: 2, details: 0 }), queued('m', { details: 2 })])
    // The count looks at headers alone, so the message without steps is in it; the rows below come
    // from a join with the details, where it has none.
    expect(await queue.CheckPushData()).toBe(2)
    expect((await queue.CheckExistMessagePush()).map(({ ID, ACTION, EXEC_BY }) => [ID, ACTION, EXEC_BY])).toEqual([
      ['m-1', 'bước 1', '1001'],
      ['m-2', 'bước 2', '1001'],
    ])
    // "empty" is the older one and would take the single place if the query itself didn't ask for
    // details.
    expect((await queue.GetPushData())!.master.ID).toBe('m')
    expect((await queue.GetListPushData())!.ListPushDataModel).toHaveLength(1)
  })

  test('stores all messages of an action or none, and counts and deletes one whole', async () => {
    await queue.InsertMessagePushMulti([queued('m1', { details: 2 })])
    // m2 is new and comes first, but the ID of m1 is already taken. The count of 1 afterwards
    // shows that m2 was undone too.
    await expect(queue.InsertMessagePushMulti([queued('m2'), queued('m1')])).rejects.toMatchObject({ isSuccess: false })
    expect(await queue.CheckPushData()).toBe(1)
    await queue.UpdatePushData('m1')
    expect((await queue.GetPushData('m1'))!.master.EXEC_COUNT).toBe(1)
    await queue.DeletePushData('m1')
    // Read straight from the table: the queue finds details only by way of their header, so any
    // left behind would not show.
    expect((await sql.select('SELECT ID FROM OFFLINE_SYNC_MESSAGEPUSHDETAIL', [])).data).toEqual([])
  })

  const change = (PULLDETAILID: number, SQLSTATEMENT: string) => ({
    PULLDETAILID,
    PULLID: 1,
    CREATEDDATE: '2026-01-05T08:00:00',
    SQLSTATEMENT,
  })
  // `name` goes into the statement as an SQL expression, so callers bring their own quotes or a
  // calculation on the column.
  const rename = (name: string) => `UPDATE WHS_LOCATION SET LOCATIONSYMBOL = ${name} WHERE LOCATIONID = 1001`
  // The position is read first because a change is applied only while the data still stands at the
  // number given.
  const pull = async (...rows: PulledRow[]) => queue.ExcPullData(rows, await queue.GetClientLastPublisherDetailId())
  const pulled = async () => [
    await queue.GetClientLastPublisherDetailId(),
    (await sql.select('SELECT LOCATIONSYMBOL FROM WHS_LOCATION WHERE LOCATIONID = 1001', [])).data[0]!.LOCATIONSYMBOL,
    (await sql.select('SELECT PUBLISHERDETAILID, SQL FROM SYNC_PUBLISHERDETAIL', [])).data,
  ]

  test('passes over a published change that fails, and keeps a record of it', async () => {
    const broken = 'UPDATE NOWHERE SET X = 1'
    // Logging change 6 also moves the position to 6, which is where change 7 must find it.
    await pull(change(5, rename("'A1'")), change(6, broken), change(7, rename("'A2'")))
    expect(await pulled()).toEqual([7, 'A2', [{ PUBLISHERDETAILID: 6, SQL: broken }]])
  })

  test('takes a text in "…" for one, in a published change and in a trigger that runs with each message', async () => {
    const trigger = `CREATE TRIGGER QUEUED AFTER INSERT ON OFFLINE_SYNC_MESSAGEPUSH BEGIN ${rename('"A2"')}; END`
    const index = 'CREATE INDEX PICKS ON OFFLINE_SYNC_MESSAGEPUSH (ID) WHERE ACTION = "Lấy hàng"'
    // Creating the trigger doesn't run it, so the symbol is still A1 until a message is inserted.
    // The empty log shows that none of the three was passed over.
    await pull(change(5, rename('"A1"')), change(6, trigger), change(7, index))
    expect(await pulled()).toEqual([7, 'A1', []])
    await queue.InsertMessagePushMulti([queued('m1')])
    expect(await pulled()).toEqual([7, 'A2', []])
  })

  test('makes a published change after all when the phone has closed the files under it', async () => {
    const message = 'SQLITE_IOERR: sqlite3 result code 10: disk I/O error'
    // Only the first call fails, so change 5 succeeds on its second try. Had it been logged
    // instead, the symbol would lack the A1 that change 6 adds its "+" to.
    vi.spyOn(sql, 'sqlBatchIf').mockRejectedValueOnce({ isSuccess: false, message })
    await pull(change(5, rename("'A1'")), change(6, rename("LOCATIONSYMBOL || '+'")))
    expect(await pulled()).toEqual([6, 'A1+', []])
  })
})
