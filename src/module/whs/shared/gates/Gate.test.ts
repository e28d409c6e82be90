import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { SentMessage } from '@/module/offlineapp/OfflineBusinessApi'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { queueRows } from '@/module/offlineapp/queue/queuedMessage'
import { QueuePush } from '@/module/offlineapp/queue/QueuePush'
import { SentUsers } from '@/module/offlineapp/queue/SentUsers'
import { detail, message, param } from '@/module/whs/data/pushMessages'
import { answer, isShown } from '@tests/support/dialogs'
import type { MemoryDevice } from '@tests/support/memoryDevice'
import { openDatabase, spoil } from '@tests/support/openDatabase'
import { pass } from '@tests/support/pass'
import { testApp } from '@tests/support/testApp'
import { Gate, type GateRules } from './Gate'
import LostWorkDialog from './LostWorkDialog.vue'
import PendingMessagesDialog from './PendingMessagesDialog.vue'
import type { PendingRules } from './PhoneQueue'
import PushingDialog from './PushingDialog.vue'
import type { ServerCount } from './ServerQueue'
import { syncDone } from './syncTexts'
import UnexecutedDialog from './UnexecutedDialog.vue'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(() => void vi.useRealTimers())

const inDialog: PendingRules['push'] = { until: 'empty', next: 'step' }
const wifi = 'Không có kết nối wifi. Vui lòng kiểm tra lại kết nối wifi.'

interface Options {
  /** How many messages wait: 1001 has queued them. */
  queued?: number
  push?: PendingRules['push']
  rules?: Partial<GateRules>
  /** What the server answers to a count, by user, one after the other and the last one for ever; null: nothing. */
  counts?: Record<string, (number | ServerCount | null)[]>
  /** The server's result for a pushed message; null: no answer. */
  takes?: (id: string) => number | null
  device?: MemoryDevice
}

/** A phone whose own push only counts; `send` takes so many messages out of its queue. */
async function phone({ queued = 0, push = inDialog, rules, counts = {}, takes, device }: Options = {}) {
  const pushed: string[] = []
  const counted: string[] = []
  const made = testApp({
    device,
    servers(url, { body }) {
      if (url.endsWith('/PushData')) {
        const { ID } = (body as SentMessage).messagePush
        pushed.push(ID)
        const result = takes!(ID)
        return result === null ? new Response('', { status: 504 }) : { result }
      }
      const { strUsername } = body as { strUsername: string }
      counted.push(strUsername)
      const answers = counts[strUsername] ?? [0]
      const next = answers.length > 1 ? answers.shift()! : answers[0]!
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
  const moved = [param('V_QUANTITY', 5, ''), param('V_PRODUCTID', '1010000001', '')]
  for (let id = 1; id <= queued; id++) {
    const steps = [detail('WHS.WHS_PAPRODUCT_CHANGELOCATION', `Lấy sản phẩm ${id}`, moved)]
    await app.use(OfflineAppService).InsertMessagePushMulti([queueRows(message('Lấy hàng lẻ', steps, `${id}`), '1001')])
  }
  const pushes = vi.fn(async () => {})
  if (!takes) Object.assign(app.use(QueuePush), { SyncPushData: pushes })
  const unreadable = vi.fn()
  const gate = new Gate(app, {
    pending: { form: 'list', push },
    every: 1_000,
    endless: true,
    unreadable,
    ...rules,
  })
  const step = vi.fn()
  return {
    ...made,
    sql,
    gate,
    step,
    pushes,
    pushed,
    counted,
    unreadable,
    signIn,
    isOpen: async () => (await gate.open(step)) !== undefined,
    send: (count = 100) =>
      sql.executeSql(
        'DELETE FROM OFFLINE_SYNC_MESSAGEPUSH WHERE rowid IN (SELECT rowid FROM OFFLINE_SYNC_MESSAGEPUSH LIMIT ?)',
        [count],
      ),
    set: (columns: string, id = '%') =>
      sql.executeSql(`UPDATE OFFLINE_SYNC_MESSAGEPUSH SET ${columns} WHERE ID LIKE ?`, [id]),
    shown: () =>
      [PendingMessagesDialog, PushingDialog, UnexecutedDialog].map((dialog) => Number(isShown(app, dialog))).join(''),
  }
}

describe('work that waits on the phone', () => {
  test('holds a step until it is sent and executed; the dialog shows how far it is', async () => {
    const { isOpen, gate, shown, send, step } = await phone({ queued: 2, counts: { 1001: [1, 0] } })
    expect([await isOpen(), shown()]).toEqual([false, '100'])
    void gate.phone.SyncData()
    await send(1)
    await pass(1_000)
    expect([gate.phone.countMessageNotSync, gate.phone.lstWarningSyncData.length, shown()]).toEqual([2, 1, '100'])
    await send()
    await pass(1_000)
    expect([shown(), step.mock.calls.length]).toEqual(['000', 1])
    expect([await isOpen(), shown()]).toEqual([false, '001'])
    await pass(0)
    expect([shown(), step.mock.calls.length]).toEqual(['000', 2])
  })

  test.each<[PendingRules['push'], number, number]>([
    [{ until: 'empty', next: 'worker', text: 'Đang gửi' }, 1_000, 0],
    [{ until: 'tenSeconds', next: 'worker', text: 'Đang gửi' }, 10_000, 0],
    [{ until: 'tenSeconds', next: 'step', text: 'Đang gửi' }, 10_000, 1],
  ])('makes room for a text while %j', async (push, ms, steps) => {
    const { isOpen, gate, shown, send, step } = await phone({ queued: 1, push })
    await isOpen()
    void gate.phone.SyncData()
    await send()
    await pass(ms - 1)
    expect(shown()).toBe('010')
    await pass(1)
    expect([shown(), step.mock.calls.length]).toEqual(['000', steps])
  })

  test('can be left at any time, and then starts nothing', async () => {
    const { app, device, isOpen, gate, shown, send, step, counted } = await phone({ queued: 1 })
    app.root.IsOnline = false
    await isOpen()
    await gate.phone.SyncData()
    expect([device.alerts, shown()]).toEqual([[wifi], '100'])
    app.root.IsOnline = true
    void gate.phone.SyncData()
    gate.phone.dismiss()
    await send()
    await pass(40_000)
    expect([gate.phone.Syncing, step.mock.calls, counted]).toEqual([false, [], []])
    expect(await isOpen()).toBe(true)
  })

  test('gives the button back when nothing moves, and when the network goes', async () => {
    const { app, isOpen, gate, shown, step } = await phone({ queued: 1 })
    await isOpen()
    for (const [online, ms] of [
      [true, 30_000],
      [false, 1_000],
    ] as const) {
      void gate.phone.SyncData()
      app.root.IsOnline = online
      await pass(ms - 1)
      expect(gate.phone.Syncing).toBe(true)
      await pass(1)
      expect([gate.phone.Syncing, shown(), step.mock.calls]).toEqual([false, '100', []])
    }
  })

  test('is sent unasked amid other work, and the worker is asked about what stays', async () => {
    const { gate, shown, pushed, step } = await phone({ queued: 2, takes: (id) => (id === '1' ? 0 : null) })
    expect(await gate.open(step, { sendsFirst: true })).toBeUndefined()
    expect([pushed, shown()]).toEqual([['1', '2', '2', '2'], '100'])
    expect([await gate.openAtOnce(), shown()]).toEqual([undefined, '100'])
  })

  test('is told in a text where the screen has no dialog', async () => {
    const { gate, device, counted } = await phone({
      queued: 1,
      rules: { pending: 'Chưa gửi' },
      counts: { 1001: [2, 0] },
    })
    await gate.open(null)
    expect([device.alerts.splice(0), counted]).toEqual([['Chưa gửi'], []])
    gate.notExecuted(null)
    await pass(5_000)
    expect(device.alerts).toEqual(['Chưa gửi'])
  })
})

describe('work that the server has still to execute', () => {
  test('is awaited for everyone who has sent some from here, also after a restart, until there was none', async () => {
    const counts = { 1001: [3, 3, 0], 1002: [0] }
    const first = await phone({ queued: 1, counts, takes: () => 0 })
    await first.gate.open(first.step, { sendsFirst: true })
    const { isOpen, signIn, shown, step, counted } = await phone({ device: first.device, counts })
    signIn('1002')
    expect([await isOpen(), shown(), counted]).toEqual([false, '001', ['1002', '1001']])
    await pass(0)
    expect([shown(), step.mock.calls.length]).toEqual(['000', 1])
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

  test.each([[{ IsError: true }], [null], [{ IsError: false }]])('isn’t done when it answers %j', async (unknown) => {
    const { gate, device, shown, step } = await phone({ counts: { 1001: [unknown, unknown, 0] } })
    expect(await gate.open(step, { refusal: () => 'Bị lỗi' })).toBeUndefined()
    expect([device.alerts, shown()]).toEqual([['Bị lỗi'], '000'])
    await gate.open(step)
    expect([shown(), gate.server.CountNonExc]).toEqual(['001', 1])
    await pass(0)
    expect(step).toHaveBeenCalledOnce()
  })

  test('can be left at any time, and then starts nothing', async () => {
    const { isOpen, gate, shown, step, counted } = await phone({ counts: { 1001: [2, 0] } })
    await isOpen()
    gate.server.dismiss()
    await pass(5_000)
    expect([step.mock.calls, counted.length, gate.server.Syncing, shown()]).toEqual([[], 1, false, '000'])
  })

  test.each([
    [true, 62],
    [false, 31],
  ])('gives the button back after thirty answers; counts on without it: %s', async (endless, asked) => {
    const { isOpen, gate, counted } = await phone({ counts: { 1001: [2] }, rules: { endless } })
    await isOpen()
    gate.server.Clicked = true
    await pass(0)
    for (let second = 0; second < 28; second++) await pass(1_000)
    expect(gate.server.Clicked).toBe(true)
    await pass(1_000)
    expect(gate.server.Clicked).toBe(false)
    for (let second = 0; second < 31; second++) await pass(1_000)
    expect(counted).toHaveLength(asked)
  })

  test('tells a worker who repeats the step that it is done', async () => {
    const { gate, device } = await phone({ counts: { 1001: [1, 0] } })
    await gate.open(null)
    await pass(0)
    expect(device.alerts).toEqual([syncDone])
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

  test('stay untried after the first that a silent server leaves without an answer, or without a network', async () => {
    const { app, isOpen, device, pushed, set } = await phone({ queued: 3, takes: (id) => (id === '1' ? 5 : null) })
    await set('EXEC_COUNT = 10')
    device.answers.push(2)
    await isOpen()
    app.root.IsOnline = false
    await isOpen()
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
    expect([await gate.open(step, { sendsFirst: true }), await gate.openAtOnce()]).toEqual([undefined, undefined])
    expect(device.questions).toEqual(Array(2).fill(expect.stringContaining('khởi động lại')))
  })

  test('lets no step through, before it or while it is pushed', async () => {
    const { sql, isOpen, gate, unreadable, step, shown } = await phone({ queued: 1 })
    await isOpen()
    await sql.executeSql('DROP TABLE OFFLINE_SYNC_MESSAGEPUSHDETAIL', [])
    void gate.phone.SyncData()
    await pass(1_000)
    expect([await isOpen(), gate.phone.Syncing, shown(), step.mock.calls]).toEqual([false, false, '100', []])
    expect(unreadable.mock.calls.map(([, during]) => during)).toEqual(['push', 'step'])
  })
})
