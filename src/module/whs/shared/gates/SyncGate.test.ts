/*
 * Runs `SyncGate` against a real queue in a test database, with the clock faked and the push
 * replaced by a function that deletes rows. `phone` queues three messages and returns the gate
 * with its recorders; most tests then call `queueEmpty`, start `SyncData`, move the clock and
 * compare `state()`. The nested group adds a server that answers message by message, for those
 * whose `EXEC_COUNT` shows earlier refusals. The last tests damage the database itself.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import type { SentMessage } from '@/module/offlineapp/OfflineBusinessApi'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { queueRows } from '@/module/offlineapp/queue/queuedMessage'
import { detail, message } from '@/module/whs/data/pushMessages'
import { isShown } from '@tests/support/dialogs'
import { openDatabase, spoil } from '@tests/support/openDatabase'
import { testApp, type Servers } from '@tests/support/testApp'
import PendingMessagesDialog from './PendingMessagesDialog.vue'
import { SyncGate, type SyncGateRules } from './SyncGate'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

describe('the gate before the phone’s queue', () => {
  /** A phone with three steps in its queue, of which each push gets `perPush` to the server. */
  async function phone(afterPush: SyncGateRules['afterPush'], perPush = 1, servers?: Servers) {
    const { app, device } = testApp({ servers })
    app.root.IsOnline = true
    const sql = await openDatabase(app)
    const steps = ['1', '2', '3'].map((id) =>
      queueRows(message('Lấy hàng lẻ', [detail('WHS.WHS_PACKAGE_ADD', 'Kiện', [])], id), '1001'),
    )
    await app.use(OfflineAppService).InsertMessagePushMulti(steps)
    const resume = vi.fn()
    const unreadable = vi.fn()
    // Stands for a push that gets `perPush` messages through. With 0 it deletes nothing, so the
    // queue never moves. The limit sits in a subquery because SQLite takes `LIMIT` on a `DELETE`
    // only when built for it.
    const pushes = vi.fn(
      () =>
        void sql.executeSql(
          'DELETE FROM OFFLINE_SYNC_MESSAGEPUSH WHERE rowid IN (SELECT rowid FROM OFFLINE_SYNC_MESSAGEPUSH LIMIT ?)',
          [perPush],
        ),
    )
    const gate = new SyncGate(app, { SyncPushData: pushes } as unknown as OfflineAppController, {
      afterPush,
      resume,
      unreadable,
    })
    // In this order: dialog open, push running, steps listed, times resumed.
    const state = () => [
      isShown(app, PendingMessagesDialog),
      gate.Syncing,
      gate.lstWarningSyncData.length,
      resume.mock.calls.length,
    ]
    return { app, device, sql, gate, pushes, resume, unreadable, state }
  }

  test('holds a step, then pushes until nothing waits', async () => {
    const { gate, state, pushes } = await phone('recount')
    expect(await gate.queueEmpty()).toBe(false)
    expect(state()).toEqual([true, false, 3, 0])
    // Not awaited, since the push needs the faked clock, which moves only in the next line.
    void gate.SyncData()
    await vi.advanceTimersByTimeAsync(2_000)
    expect(state()).toEqual([false, true, 1, 0])
    await vi.advanceTimersByTimeAsync(1_000)
    expect(state()).toEqual([false, false, 0, 1])
    expect([await gate.queueEmpty(), pushes.mock.calls.length]).toEqual([true, 3])
  })

  test('shows in its dialog how far the push is, and gives the button back when nothing moves', async () => {
    const { gate, state } = await phone('recountInDialog', 0)
    await gate.queueEmpty()
    void gate.SyncData()
    // Nothing leaves the queue, so the push is given up at 30 s: the button is back, the three
    // steps are still listed and nothing has resumed.
    await vi.advanceTimersByTimeAsync(29_000)
    expect(state()).toEqual([true, true, 3, 0])
    await vi.advanceTimersByTimeAsync(1_000)
    expect(state()).toEqual([true, false, 3, 0])
  })

  test('gives the push ten seconds where the screen starts over', async () => {
    const { gate, state } = await phone('pause')
    await gate.queueEmpty()
    void gate.SyncData()
    await vi.advanceTimersByTimeAsync(9_999)
    expect(state()).toEqual([false, true, 3, 0])
    // Here the time alone ends the push. `resume` runs although the list still has its three
    // steps.
    await vi.advanceTimersByTimeAsync(1)
    expect(state()).toEqual([false, false, 3, 1])
  })

  test('ends the push when the network goes, and leaves the dialog open when it was never there', async () => {
    const { app, device, gate, state } = await phone('recount')
    await gate.queueEmpty()
    app.root.IsOnline = false
    await gate.SyncData()
    expect(state()).toEqual([true, false, 3, 0])
    app.root.IsOnline = true
    void gate.SyncData()
    await vi.advanceTimersByTimeAsync(500)
    app.root.IsOnline = false
    // One of the three got through before the network went, so two are left. The dialog had closed
    // when this push began and stays closed, and the held step isn't resumed.
    await vi.advanceTimersByTimeAsync(500)
    expect(state()).toEqual([false, false, 2, 0])
    expect(device.alerts).toEqual(Array(2).fill('Không có kết nối wifi. Vui lòng kiểm tra lại kết nối wifi.'))
  })

  describe('with messages that the server refused three times', () => {
    const question = (count: number) =>
      `Có ${count} thao tác chưa được máy chủ ghi nhận. Không lấy lại hàng đã lấy. Vẫn tiếp tục?`

    /** The server goes on refusing all but message 1. */
    async function refused() {
      // `phone` gets 0 for `perPush`, so the replaced push moves nothing. What lands in `sent` are
      // the gate's own tries, in order.
      const sent: string[] = []
      const given = await phone('recount', 0, (_, { body }) => {
        const { ID } = (body as SentMessage).messagePush
        sent.push(ID)
        return { result: ID === '1' ? 0 : 2 }
      })
      const set = (columns: string, id = '%') =>
        given.sql.executeSql(`UPDATE OFFLINE_SYNC_MESSAGEPUSH SET ${columns} WHERE ID LIKE ?`, [id])
      return { ...given, sent, set }
    }

    test('tries each once more without counting it, and asks until the worker has agreed to those that stay', async () => {
      const { gate, device, sql, sent, set } = await refused()
      await set('EXEC_COUNT = 3')
      // Must follow the update of all rows, which would set message 3 back to 3.
      await set('EXEC_COUNT = 10', '3')
      device.answers.push(2, 1)
      // The first call sends 1, which is taken, and 2, which is refused; answer 2 to the question
      // keeps the step back. The second sends 2 again, and answer 1 lets the step through. The
      // third still sends 2 but no longer asks. Message 3, at 10, is neither sent nor counted in
      // the question.
      expect([await gate.queueEmpty(), await gate.queueEmpty(), await gate.queueEmpty()]).toEqual([false, true, true])
      expect([sent, device.questions]).toEqual([
        ['1', '2', '2', '2'],
        [question(1), question(1)],
      ])
      expect((await sql.select('SELECT ID, EXEC_COUNT FROM OFFLINE_SYNC_MESSAGEPUSH', [])).data).toEqual([
        { ID: '2', EXEC_COUNT: 3 },
        { ID: '3', EXEC_COUNT: 10 },
      ])
      // Below 10 message 3 counts again. The worker's consent covered only message 2, so the
      // question returns, now for both.
      await set('EXEC_COUNT = 9', '3')
      await gate.queueEmpty()
      expect(device.questions.slice(2)).toEqual([question(2)])
    })

    test('asks also without a network, but not about what is too old to come back', async () => {
      const { app, gate, device, sent, set } = await refused()
      await set('EXEC_COUNT = 3')
      await set("CREATEDATE = '2020-01-01T00:00:00.000Z'", '3')
      // Message 1 can't be sent now, so it is asked about together with 2. Message 3 is left out
      // for its date.
      app.root.IsOnline = false
      await gate.queueEmpty()
      expect([sent, device.questions]).toEqual([[], [question(2)]])
    })

    test('lets the step through when the server has taken one that a full disk keeps on the phone', async () => {
      const { gate, sql, unreadable, set } = await refused()
      await set('EXEC_COUNT = 10')
      await set('EXEC_COUNT = 3', '1')
      // Makes each delete fail, so the row of message 1 stays after the server has accepted it.
      // The gate must go by the answer, not by the row.
      await sql.sqlBatch([
        "CREATE TRIGGER FULL_DISK BEFORE DELETE ON OFFLINE_SYNC_MESSAGEPUSH BEGIN SELECT RAISE(ABORT, 'full'); END",
      ])
      expect([await gate.queueEmpty(), unreadable.mock.calls]).toEqual([true, []])
    })

    test('asks before it resumes after a push that only put them to rest', async () => {
      const { gate, device, resume, set } = await refused()
      await gate.queueEmpty()
      device.answers.push(2)
      const pushed = gate.SyncData()
      // Changed while the push is under way, so that its next look finds only refused messages.
      // The server takes 1, the question names the other two, and answer 2 keeps `resume` from
      // running.
      await set('EXEC_COUNT = 3')
      await vi.advanceTimersByTimeAsync(1_000)
      await pushed
      expect([device.questions, resume.mock.calls]).toEqual([[question(2)], []])
    })
  })

  test.each([
    'OFFLINE_SYNC_MESSAGEPUSH',
    'OFFLINE_SYNC_MESSAGEPUSHDETAIL',
    'sqlite_autoindex_OFFLINE_SYNC_MESSAGEPUSHDETAIL_1',
  ])('offers a new database when %s is spoilt, although nothing waits', async (name) => {
    const { sql, gate, device } = await phone('recount')
    // With no rows left, only the damage can make `queueEmpty` give false.
    await sql.sqlBatch(['DELETE FROM OFFLINE_SYNC_MESSAGEPUSH', 'DELETE FROM OFFLINE_SYNC_MESSAGEPUSHDETAIL'])
    await spoil(sql, name)
    device.answers.push(2)
    expect([await gate.queueEmpty(), device.questions]).toEqual([false, [expect.stringContaining('khởi động lại')]])
  })

  test('lets no step through when the queue can’t be read', async () => {
    const { sql, gate, unreadable, state } = await phone('recount')
    await sql.executeSql('DROP TABLE OFFLINE_SYNC_MESSAGEPUSHDETAIL', [])
    expect(await gate.queueEmpty()).toBe(false)
    void gate.SyncData()
    await vi.advanceTimersByTimeAsync(1_000)
    // The second argument tells whether the read failed for a step or during a push. The list is
    // empty in both cases, so an empty list alone is no proof of an empty queue.
    expect(unreadable.mock.calls.map(([, during]) => during)).toEqual(['step', 'push'])
    expect(state()).toEqual([false, false, 0, 0])
  })
})
