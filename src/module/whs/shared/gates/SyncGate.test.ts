import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { queueRows } from '@/module/offlineapp/queue/queuedMessage'
import { detail, message } from '@/module/whs/data/pushMessages'
import { openDatabase } from '@tests/support/openDatabase'
import { testApp } from '@tests/support/testApp'
import { SyncGate, type SyncGateRules } from './SyncGate'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

describe('the gate before the phone’s queue', () => {
  /** A phone with three steps in its queue, of which each push gets `perPush` to the server. */
  async function phone(afterPush: SyncGateRules['afterPush'], perPush = 1) {
    const { app, device } = testApp()
    app.root.IsOnline = true
    const sql = await openDatabase(app)
    const steps = ['1', '2', '3'].map((id) =>
      queueRows(message('Lấy hàng lẻ', [detail('WHS.WHS_PACKAGE_ADD', 'Kiện', [])], id), '1001'),
    )
    await app.use(OfflineAppService).InsertMessagePushMulti(steps)
    const resume = vi.fn()
    const unreadable = vi.fn()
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
    const state = () => [
      app.popups.isOn('modalWarningSyncData'),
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
    await vi.advanceTimersByTimeAsync(500)
    expect(state()).toEqual([false, false, 2, 0])
    expect(device.alerts).toEqual(Array(2).fill('Không có kết nối wifi. Vui lòng kiểm tra lại kết nối wifi.'))
  })

  test('lets no step through when the queue can’t be read', async () => {
    const { sql, gate, unreadable, state } = await phone('recount')
    await sql.executeSql('DROP TABLE OFFLINE_SYNC_MESSAGEPUSHDETAIL', [])
    expect(await gate.queueEmpty()).toBe(false)
    void gate.SyncData()
    await vi.advanceTimersByTimeAsync(1_000)
    expect(unreadable.mock.calls.map(([, during]) => during)).toEqual(['step', 'push'])
    expect(state()).toEqual([false, false, 0, 0])
  })
})
