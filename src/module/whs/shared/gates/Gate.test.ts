import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { SentMessage } from '@/module/offlineapp/OfflineBusinessApi'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { queueRows } from '@/module/offlineapp/queue/queuedMessage'
import { SentUsers } from '@/module/offlineapp/queue/SentUsers'
import { detail, message, param } from '@/module/whs/data/pushMessages'
import { answer, isShown } from '@tests/support/dialogs'
import type { MemoryDevice } from '@tests/support/memoryDevice'
import { openDatabase, spoil } from '@tests/support/openDatabase'
import { pass } from '@tests/support/pass'
import { testApp } from '@tests/support/testApp'
import { Gate } from './Gate'
import LostWorkDialog from './LostWorkDialog.vue'
import type { ServerCount } from './ServerQueue'
import SyncDialog from './SyncDialog.vue'
import { syncDone } from './syncTexts'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(() => void vi.useRealTimers())

const silent = 'silent'

interface Options {
  /** How many messages wait: 1001 has queued them. */
  queued?: number
  /** What the server answers to a count, by user, one after the other and the last one for ever. */
  counts?: Record<string, (number | ServerCount | null | typeof silent)[]>
  /** The server's result for a pushed message; null: no answer. */
  takes?: (id: string) => number | null
  device?: MemoryDevice
}

async function phone({ queued = 0, counts = {}, takes = () => 0, device }: Options = {}) {
  const pushed: string[] = []
  const counted: string[] = []
  const made = testApp({
    device,
    servers(url, { body }) {
      if (url.endsWith('/PushData')) {
        const { ID } = (body as SentMessage).messagePush
        pushed.push(ID)
        const result = takes(ID)
        return result === null ? new Response('', { status: 504 }) : { result }
      }
      const { strUsername } = body as { strUsername: string }
      counted.push(strUsername)
      const answers = counts[strUsername] ?? [0]
      const next = answers.length > 1 ? answers.shift()! : answers[0]!
      if (next === silent) return new Promise(() => {})
      if (next === null) return new Response('', { status: 504 })
      return JSON.stringify(typeof next === 'number' ? { IsError: false, Result: next } : next)
    },
  })
  const { app } = made
  app.root.IsOnline = true
  const signIn = (UserName: string) =>
    void (app.root.globals = { currentUser: { UserName } } as unknown as typeof app.root.globals)
  signIn('1001')
  const sql = await openDatabase(app)
  const queue = async (id: number) => {
    const moved = [param('V_QUANTITY', 5, ''), param('V_PRODUCTID', '1010000001', '')]
    const steps = [detail('WHS.WHS_PAPRODUCT_CHANGELOCATION', `Lấy sản phẩm ${id}`, moved)]
    await app.use(OfflineAppService).InsertMessagePushMulti([queueRows(message('Lấy hàng lẻ', steps, `${id}`), '1001')])
  }
  for (let id = 1; id <= queued; id++) await queue(id)
  const unreadable = vi.fn()
  const gate = new Gate(app, { unreadable })
  const step = vi.fn()
  return {
    ...made,
    sql,
    gate,
    step,
    queue,
    pushed,
    counted,
    unreadable,
    signIn,
    isOpen: () => outcome(gate.open(step)),
    set: (columns: string, id = '%') =>
      sql.executeSql(`UPDATE OFFLINE_SYNC_MESSAGEPUSH SET ${columns} WHERE ID LIKE ?`, [id]),
    isHeld: () => isShown(app, SyncDialog),
  }
}

/** As soon as the gate has decided, which takes it three seconds at most. */
async function outcome(opened: Promise<unknown>): Promise<boolean> {
  let isOpen: boolean | undefined
  void opened.then((upToDate) => (isOpen = Boolean(upToDate)))
  for (let tenths = 0; isOpen === undefined && tenths <= 30; tenths++) await pass(tenths && 100)
  if (isOpen === undefined) throw new Error('the page is still covered')
  return isOpen
}

/** The seconds between the tries behind the dialog. */
async function seconds(count: number): Promise<void> {
  for (; count > 0; count--) await pass(1_000)
}

describe('a step', () => {
  test('goes on when the phone has sent all, message after message, and the server has executed it', async () => {
    const { gate, step, pushed, isHeld } = await phone({ queued: 3, counts: { 1001: [2, 0] } })
    const opened = gate.open(step)
    await pass()
    expect(pushed).toEqual(['1', '2', '3'])
    expect([await outcome(opened), isHeld(), step.mock.calls]).toEqual([true, false, []])
  })

  test('is held after three seconds, and taken up once: a slow server isn’t asked about it again', async () => {
    const slowly = vi.fn(() => new Promise((answered) => setTimeout(answered, 4_000, '{"IsError":false,"Result":0}')))
    const { app, gate, step, isHeld, isOpen, queue, counted } = await phone({ counts: { 1001: [silent] } })
    app.http.PostDataAjaxAPI = slowly as never
    const opened = gate.open(step)
    await pass(2_999)
    expect([app.working.count, isHeld()]).toEqual([1, false])
    await pass(1)
    expect([await opened, app.working.count, isHeld(), gate.isHolding]).toEqual([undefined, 0, true, true])
    await pass(1_000)
    await pass(1)
    expect([isHeld(), step.mock.calls.length]).toEqual([false, 1])
    expect([await isOpen(), slowly.mock.calls.length, counted]).toEqual([true, 1, []])
    await outcome(gate.open(null))
    await seconds(2)
    await queue(1)
    expect([await isOpen(), isHeld()]).toEqual([false, true])
  })

  test('waits out a network that swallows requests, and a dead one', async () => {
    const { app, gate, step, isOpen, isHeld } = await phone({ counts: { 1001: [silent, 0] } })
    expect([await isOpen(), isHeld()]).toEqual([false, true])
    await seconds(2)
    expect(gate.server.isUnreachable).toBe(true)
    await seconds(1)
    await pass(1)
    expect([isHeld(), step.mock.calls.length]).toEqual([false, 1])
    app.root.IsOnline = false
    await gate.open(step)
    const dead = gate.open(step)
    await pass()
    expect([await dead, isHeld(), gate.server.isUnreachable]).toEqual([undefined, true, true])
    await seconds(5)
    app.root.IsOnline = true
    await seconds(1)
    await pass(1)
    expect([isHeld(), step.mock.calls.length]).toEqual([false, 2])
  })

  test('can be given up at any time', async () => {
    const { isOpen, gate, step, counted } = await phone({ counts: { 1001: [2] } })
    await isOpen()
    gate.dismiss()
    const asked = counted.length
    await seconds(5)
    expect([step.mock.calls, counted.length, gate.isHolding]).toEqual([[], asked, false])
  })

  test('that the worker repeats is announced', async () => {
    const { gate, device } = await phone({ counts: { 1001: [1, 1, 1, 1, 0] } })
    await outcome(gate.open(null))
    expect(device.alerts).toEqual([])
    await seconds(2)
    expect(device.alerts).toEqual([syncDone])
  })

  test('that can do without an answer waits for a slow server, but for no network, and for no worker', async () => {
    const { app, gate, isHeld } = await phone({ counts: { 1001: [1, 1, 1, 1, 0, 1] } })
    const passed = vi.fn()
    const goOn = async () => passed((await gate.openIfPossible()) !== undefined)
    void goOn()
    await seconds(6)
    expect(passed.mock.calls).toEqual([[true]])
    void goOn()
    await seconds(4)
    expect([isHeld(), passed.mock.calls.length]).toEqual([true, 1])
    gate.dismiss()
    await pass()
    app.root.IsOnline = false
    await goOn()
    expect(passed.mock.calls).toEqual([[true], [false], [false]])
  })

  test('that needs no server passes in a dead zone, unless work waits', async () => {
    const { app, gate, counted, queue, isHeld, device } = await phone()
    app.root.IsOnline = false
    expect(await outcome(gate.queueEmpty())).toBe(true)
    await queue(1)
    expect([await outcome(gate.queueEmpty()), isHeld()]).toEqual([false, true])
    app.root.IsOnline = true
    await seconds(1)
    expect([counted, isHeld(), device.alerts]).toEqual([[], false, [syncDone]])
  })
})

describe('the dialog', () => {
  test('follows the queue, whoever sends it', async () => {
    const { app, device, gate, isOpen, pushed } = await phone({ queued: 3, takes: (id) => (id === '2' ? null : 0) })
    app.root.IsOnline = false
    await isOpen()
    gate.SyncData()
    expect(device.alerts).toEqual(['Không có kết nối wifi. Vui lòng kiểm tra lại kết nối wifi.'])
    await app.use(OfflineAppService).DeletePushData('3')
    await seconds(1)
    expect([gate.phone.countMessageNotSync, gate.phone.lstWarningSyncData.length]).toEqual([3, 2])
    app.root.IsOnline = true
    await seconds(1)
    expect([gate.phone.lstWarningSyncData.length, gate.phone.Syncing]).toEqual([1, false])
    const before = pushed.length
    gate.SyncData()
    await pass()
    expect(pushed.length).toBe(before + 1)
  })

  test('offers to hurry the server again after thirty counts', async () => {
    const { isOpen, gate } = await phone({ counts: { 1001: [2] } })
    await isOpen()
    await gate.server.SyncMessageNonExecByUser()
    await seconds(25)
    expect([gate.server.Clicked, gate.server.CountNonExc]).toEqual([true, 2])
    await seconds(2)
    expect(gate.server.Clicked).toBe(false)
  })

  test('opens at once for a step that the server has refused', async () => {
    const { gate, step, isHeld } = await phone()
    gate.notExecuted(step)
    expect(isHeld()).toBe(true)
    await seconds(1)
    await pass(1)
    expect([isHeld(), step.mock.calls.length]).toEqual([false, 1])
  })
})

describe('work that the server has still to execute', () => {
  test('is awaited for everyone who has sent some from here, also after a restart, until there was none', async () => {
    const first = await phone({ queued: 1, counts: { 1001: [3] } })
    await first.isOpen()
    const { isOpen, signIn, counted } = await phone({ device: first.device, counts: { 1001: [3, 0] } })
    signIn('1002')
    expect([await isOpen(), counted]).toEqual([true, ['1002', '1001', '1002', '1001']])
    await isOpen()
    expect(counted.slice(4)).toEqual(['1002'])
  })

  test('is awaited again when more was sent while the server counted', async () => {
    const { app } = await phone()
    const users = app.use(SentUsers)
    users.add('1001')
    await users.unexecuted('1002', async (name) => (name === '1001' && users.add('1001'), 0))
    expect(users.with('1002')).toEqual(['1002', '1001'])
    await users.unexecuted('1002', async () => 0)
    expect(users.with('1002')).toEqual(['1002'])
  })

  test('isn’t done when the server can’t tell, which refuses some steps', async () => {
    for (const unknown of [{ IsError: true }, { IsError: false }]) {
      const { gate, device, step, isHeld, isOpen } = await phone({ counts: { 1001: [unknown, unknown, 0] } })
      const refusal = () => 'Bị lỗi'
      expect([await outcome(gate.open(step, { refusal })), isHeld(), device.alerts]).toEqual([false, false, ['Bị lỗi']])
      expect(await isOpen()).toBe(true)
    }
  })
})

describe('messages that the server refused three times', () => {
  const question = (count: number) =>
    `Có ${count} thao tác chưa được máy chủ ghi nhận. Không lấy lại hàng đã lấy. Vẫn tiếp tục?`

  test('are tried once more without being counted, and asked about until the worker has agreed to those that stay', async () => {
    const { isOpen, device, sql, pushed, set } = await phone({ queued: 3, takes: (id) => (id === '1' ? 0 : 2) })
    await set('EXEC_COUNT = 3')
    await set('EXEC_COUNT = 10', '3')
    device.answers.push(2, 1)
    expect([await isOpen(), await isOpen(), await isOpen()]).toEqual([false, true, true])
    expect([pushed.join(''), device.questions]).toEqual(['1232323', [question(2), question(2)]])
    expect((await sql.select('SELECT ID, EXEC_COUNT FROM OFFLINE_SYNC_MESSAGEPUSH', [])).data).toEqual([
      { ID: '2', EXEC_COUNT: 3 },
      { ID: '3', EXEC_COUNT: 10 },
    ])
  })

  test('are tried when the network is back, and nobody is asked about those that it swallowed before', async () => {
    let isDead = true
    const { isOpen, device, pushed, set, step } = await phone({
      queued: 1,
      takes: () => (isDead ? null : 0),
      counts: { 1001: [null, 0] },
    })
    await set('EXEC_COUNT = 3')
    const opened = isOpen()
    isDead = false
    expect([await opened, pushed, device.questions, step.mock.calls]).toEqual([true, ['1'], [], []])
  })

  test('stay untried after the first that a silent server leaves without an answer, or without a network', async () => {
    const { app, gate, isOpen, device, pushed, set } = await phone({
      queued: 3,
      takes: (id) => (id === '1' ? 5 : null),
    })
    await set('EXEC_COUNT = 10')
    device.answers.push(2)
    await isOpen()
    app.root.IsOnline = false
    await outcome(gate.queueEmpty())
    expect([pushed, device.questions]).toEqual([
      ['1', '2'],
      [question(3), question(3)],
    ])
  })

  test('let the step through when the server has taken one that a full disk keeps on the phone', async () => {
    const { isOpen, sql, unreadable, set } = await phone({ queued: 1 })
    await set('EXEC_COUNT = 3')
    await sql.sqlBatch([
      "CREATE TRIGGER FULL_DISK BEFORE DELETE ON OFFLINE_SYNC_MESSAGEPUSH BEGIN SELECT RAISE(ABORT, 'full'); END",
    ])
    expect([await isOpen(), unreadable.mock.calls]).toEqual([true, []])
  })

  test('more than two days ago are named until the worker has understood, also after a restart, and never sent', async () => {
    const { app, device, gate, pushed, set, step } = await phone({ queued: 2 })
    await set("EXEC_COUNT = 3, CREATEDATE = '2026-01-05T08:15:30.250Z'", '1')
    await app.use(OfflineAppService).DeletePushData('2')
    const closed = gate.open(step)
    await answer(app, LostWorkDialog)
    expect(await closed).toBeDefined()
    const first = gate.open(step)
    expect(await answer(app, LostWorkDialog, true)).toEqual({
      lost: [{ work: 'Lấy sản phẩm 1: 5 Mì ăn liền tôm chua cay 75 g', when: '08:15 05/01/2026', user: '1001' }],
    })
    expect(await first).toBeDefined()
    const again = await phone({ queued: 2, device })
    await again.set("EXEC_COUNT = 10, CREATEDATE = '2026-01-06T08:15:30.250Z'")
    const second = again.gate.open(step)
    expect(await answer(again.app, LostWorkDialog, true)).toMatchObject({
      lost: [{ work: expect.stringContaining('Lấy sản phẩm 2') }],
    })
    expect(await second).toBeDefined()
    expect([pushed, again.pushed, device.questions]).toEqual([[], [], []])
  })
})

describe('a queue that can’t be read', () => {
  test.each([
    'OFFLINE_SYNC_MESSAGEPUSH',
    'OFFLINE_SYNC_MESSAGEPUSHDETAIL',
    'sqlite_autoindex_OFFLINE_SYNC_MESSAGEPUSHDETAIL_1',
  ])('because %s is spoilt offers a new database, although nothing waits', async (name) => {
    const { sql, gate, device, step } = await phone()
    await spoil(sql, name)
    device.answers.push(2, 2)
    expect([await gate.open(step), await gate.openIfPossible()]).toEqual([undefined, undefined])
    expect(device.questions).toEqual(Array(2).fill(expect.stringContaining('khởi động lại')))
  })

  test('lets no step through, before it or behind the dialog', async () => {
    const { app, sql, isOpen, unreadable, step, isHeld } = await phone({ queued: 1 })
    app.root.IsOnline = false
    await isOpen()
    await sql.executeSql('DROP TABLE OFFLINE_SYNC_MESSAGEPUSHDETAIL', [])
    await seconds(1)
    expect([await isOpen(), isHeld(), step.mock.calls]).toEqual([false, false, []])
    expect(unreadable.mock.calls.map(([, during]) => during)).toEqual(['push', 'step'])
  })
})
