/*
 * Sends steps through a Gate whose server is scripted: `phone` sets up the app, fills the queue
 * and answers pushes and counts as each test asks. Steps enter by `come`, which records how they
 * went without blocking the test, or by `isOpen`, which yields a plain yes or no. Time moves when
 * a test calls `pass` or `seconds`, so the expected moments follow from the gate's one second
 * between tries and its three seconds before the dialog. What reached the server is read from
 * `pushed` and `counted`, what the worker saw from the device's alerts and questions.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { SentMessage } from '@/module/offlineapp/OfflineBusinessApi'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { queueRows } from '@/module/offlineapp/queue/queuedMessage'
import { SentUsers } from '@/module/offlineapp/queue/SentUsers'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import { detail, message, param } from '@/module/whs/data/pushMessages'
import { answer, isShown } from '@tests/support/dialogs'
import type { MemoryDevice } from '@tests/support/memoryDevice'
import { openDatabase, spoil } from '@tests/support/openDatabase'
import { pass, settled } from '@tests/support/pass'
import { testApp } from '@tests/support/testApp'
import { serverLog } from '../serverLog/serverLog'
import { Gate, type Manner } from './Gate'
import LostWorkDialog from './LostWorkDialog.vue'
import type { ServerCount } from './ServerQueue'
import SyncDialog from './SyncDialog.vue'
import { syncDone } from './syncTexts'

// Date stays real, so the age of a message is measured against today. That is why the tests below
// store dates in 2099 for work that must not be too old, and in 2026 for work that is.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(() => void vi.useRealTimers())

/**
 * Stands for a request that never gets an answer, unlike null, which fails at once with a 504.
 */
const silent = 'silent'

interface Options {
  /** How many messages wait: 1001 has queued them. */
  queued?: number
  /** What the server answers to a count, by user, one after the other and the last one for ever. */
  counts?: Record<string, (number | ServerCount | null | typeof silent | (() => Promise<number | ServerCount>))[]>
  /** The server's result for a pushed message; null: no answer. */
  takes?: (id: string) => number | null | Promise<number>
  device?: MemoryDevice
}

/**
 * The scripted lists in `counts` are used up by shifting, so a list must not be shared between two
 * phones. With [2, 0] the first count gives 2 and the later ones 0, because the last entry is
 * never removed.
 */
async function phone({ queued = 0, counts = {}, takes = () => 0, device }: Options = {}) {
  const pushed: string[] = []
  const counted: string[] = []
  const made = testApp({
    device,
    async servers(url, { body }) {
      if (url.endsWith('/PushData')) {
        const { ID } = (body as SentMessage).messagePush
        // Noted before the answer is made, so `pushed` also holds messages that got none.
        pushed.push(ID)
        const result = await takes(ID)
        return result === null ? new Response('', { status: 504 }) : { result }
      }
      // Without an answer here an entry of the server's log ends up in the phone's queue, which
      // the test of such entries waits for.
      if (url.endsWith('/WriteLogMessageAppoffline')) return new Response('', { status: 504 })
      // Whatever is neither a push nor a log entry is taken for a count, and is answered by the
      // user in its body.
      const { strUsername } = body as { strUsername: string }
      counted.push(strUsername)
      const answers = counts[strUsername] ?? [0]
      const given = answers.length > 1 ? answers.shift()! : answers[0]!
      const next = typeof given === 'function' ? await given() : given
      if (next === silent) return new Promise(() => {})
      if (next === null) return new Response('', { status: 504 })
      return JSON.stringify(typeof next === 'number' ? { IsError: false, Result: next } : next)
    },
  })
  const { app } = made
  app.root.IsOnline = true
  const signIn = (UserName: string) =>
    void (app.root.globals = { currentUser: { UserName }, STOREINFO: {} } as unknown as typeof app.root.globals)
  signIn('1001')
  const sql = await openDatabase(app)
  // The id serves as the message's ID and as part of its text, so a test can recognise it in
  // `pushed` and in a question. The sender stays 1001, whoever is signed in.
  const queue = async (id: number) => {
    const moved = [param('V_QUANTITY', 5, ''), param('V_PRODUCTID', '1010000001', '')]
    const steps = [detail('WHS.WHS_PAPRODUCT_CHANGELOCATION', `Lấy sản phẩm ${id}`, moved)]
    await app.use(OfflineAppService).InsertMessagePushMulti([queueRows(message('Lấy hàng lẻ', steps, `${id}`), '1001')])
  }
  for (let id = 1; id <= queued; id++) await queue(id)
  const unreadable = vi.fn()
  const gate = new Gate(app, { unreadable })
  /** A step comes to the gate; tells how it went, so far. */
  function come(opened: Manner | Promise<unknown> = {}) {
    const step = { went: 'waits' }
    const decided = opened instanceof Promise ? opened : gate.open(opened)
    void decided.then((isOpen) => (step.went = isOpen ? 'on' : 'nowhere'))
    return step
  }
  return {
    ...made,
    sql,
    gate,
    come,
    queue,
    pushed,
    counted,
    unreadable,
    signIn,
    // False may mean that the step has ended or that it still waits: behind a server that counts 3
    // for ever, this returns although the gate never opens.
    isOpen: async () => (await settled(gate.open())) !== undefined,
    // Without an id the pattern '%' matches all messages of the queue.
    set: (columns: string, id = '%') =>
      sql.executeSql(`UPDATE OFFLINE_SYNC_MESSAGEPUSH SET ${columns} WHERE ID LIKE ?`, [id]),
    isHeld: () => isShown(app, SyncDialog),
  }
}

/** The seconds between the tries. */
async function seconds(count: number): Promise<void> {
  for (; count > 0; count--) await pass(1_000)
}

describe('a step', () => {
  test('goes on when the phone has sent all, message after message, and the server has executed it', async () => {
    const { come, pushed, isHeld } = await phone({ queued: 3, counts: { 1001: [2, 0] } })
    const step = come()
    await pass()
    expect([pushed, step.went]).toEqual([['1', '2', '3'], 'waits'])
    await seconds(1)
    expect([step.went, isHeld()]).toEqual(['on', false])
  })

  // A server that counts 0, but takes `s` seconds to say so.
  const slow = (s: number) => () => new Promise<number>((answered) => setTimeout(answered, s * 1_000, 0))

  // Answers after 4 and 9 seconds arrive while the first try still listens. The longer times fit a
  // request that began at second 22: 22 + 25 = 47 and 22 + 100 = 122. At second 22 the test of a
  // network that swallows everything sees two requests go out.
  test.each([
    [4, 4],
    [9, 9],
    [25, 47],
    [100, 122],
  ])('goes on by itself behind the dialog where a server needs %d s for each count, after %d s', async (s, after) => {
    const { app, come, isHeld } = await phone({ counts: { 1001: [slow(s)] } })
    // The second step goes on although it is marked as repeated: the server was slow, but never
    // told of work, so `hadToWait` stays unset and nothing has to be announced.
    const steps = [come(), come({ repeated: true })]
    await pass(2_999)
    expect(isHeld()).toBe(false)
    await pass(1)
    expect([isHeld(), ...steps.map(({ went }) => went)]).toEqual([true, 'waits', 'waits'])
    // Three seconds have passed already, so this stops one second short of the expected moment.
    await seconds(after - 4)
    expect(steps.map(({ went }) => went)).toEqual(['waits', 'waits'])
    // "Ngừng chờ" is the one button of the dialog, and must not begin the wait anew.
    app.http.slow.end()
    await seconds(1)
    expect([isHeld(), ...steps.map(({ went }) => went)]).toEqual([false, 'on', 'on'])
  })

  test('goes on with an answer that comes between two tries, but not with one for a step that was left', async () => {
    // The first answer comes at 10.5 s, when its step has been left at 10 s. The new step starts
    // at 11 s, is told 2, and asks again at 12 s. That answer comes at 22.5 s, after its try has
    // stopped listening, and opens the gate all the same by second 23.
    const { come, gate } = await phone({ counts: { 1001: [slow(10.5), 2, slow(10.5)] } })
    come()
    await seconds(10)
    gate.dismiss()
    await seconds(1)
    const step = come()
    await pass()
    expect(step.went).toBe('waits')
    await seconds(12)
    expect(step.went).toBe('on')
  })

  test('waits out a network that swallows requests, and a dead one', async () => {
    const { app, gate, come, counted, isHeld } = await phone({ counts: { 1001: [silent, silent, 0] } })
    const [swallowed] = [come(), come(), come()]
    await seconds(11)
    expect([gate.server.trouble, swallowed.went]).toEqual([expect.stringContaining('Chưa liên lạc được'), 'waits'])
    // Three steps, but two requests in eleven seconds: steps that wait together share the count.
    expect(counted).toHaveLength(2)
    await seconds(12)
    expect([isHeld(), swallowed.went]).toEqual([false, 'on'])
    app.root.IsOnline = false
    const dead = come()
    await pass()
    // Without a network the dialog opens at the first try, not after three seconds.
    expect([isHeld(), dead.went]).toEqual([true, 'waits'])
    await seconds(5)
    app.root.IsOnline = true
    await seconds(1)
    expect([isHeld(), dead.went]).toEqual([false, 'on'])
  })

  test('has the server asked again every eleven seconds while a network swallows all, and keeps few requests open', async () => {
    const { app, come, counted } = await phone({ counts: { 1001: [silent] } })
    let open = 0
    let most = 0
    const { fetch } = app
    const counting: typeof fetch = (...given) => {
      most = Math.max(most, ++open)
      return fetch(...given).finally(() => open--)
    }
    Object.assign(app, { fetch: counting })
    come()
    const asked: number[] = []
    for (let second = 0; second <= 60; second++) {
      // Second 0 passes no time, and merely lets the first request go out.
      await pass(second && 1_000)
      // Empties `counted`, so that each request is noted with the second in which it was sent.
      asked.push(...counted.splice(0).map(() => second))
    }
    // The rhythm of eleven seconds holds the one second between tries. At second 22 an extra
    // request goes out, and even so no more than three are ever open together.
    expect([asked, most]).toEqual([[0, 11, 22, 22, 33, 44, 55], 3])
  })

  test('can be left at any time, and then nothing follows and nothing is said', async () => {
    // This answer comes at second 4, one second after the step was left. It would be worded by
    // `refusal` if the gate didn't look at `isDropped` first.
    const late = () => new Promise<ServerCount>((answered) => setTimeout(answered, 4_000, { IsError: true }))
    for (const count of [2, late]) {
      const { app, come, gate, device, isHeld } = await phone({ counts: { 1001: [count] } })
      const step = come({ refusal: () => 'Bị lỗi' })
      await seconds(3)
      expect([isHeld(), app.working.count]).toEqual([true, 1])
      gate.dismiss()
      await seconds(5)
      expect([step.went, app.working.count, device.alerts]).toEqual(['nowhere', 0, []])
    }
  })

  test('that the worker repeats is announced when it had to wait behind the dialog', async () => {
    // The first five counts belong to the first step: it is told 0 at second 4, when the dialog
    // has been open for a second. The last two belong to the second step, which is through after
    // one second and so never sees the dialog.
    const { come, device } = await phone({ counts: { 1001: [1, 1, 1, 1, 0, 1, 0] } })
    const step = come({ repeated: true })
    await seconds(3)
    expect(device.alerts).toEqual([])
    await seconds(2)
    expect([step.went, device.alerts]).toEqual(['nowhere', [syncDone]])
    const short = come({ repeated: true })
    await seconds(1)
    expect([short.went, device.alerts]).toEqual(['on', [syncDone]])
  })

  test('that needs no server passes in a dead zone, unless work waits', async () => {
    const { app, gate, come, counted, queue, isHeld } = await phone()
    app.root.IsOnline = false
    // `openIfOnline` gives undefined here without opening a dialog, since its caller can do
    // without the server.
    expect([await gate.queueEmpty(), await gate.openIfOnline()]).toEqual([true, undefined])
    await queue(1)
    const step = come(gate.queueEmpty())
    await pass()
    expect([step.went, isHeld()]).toEqual(['waits', true])
    app.root.IsOnline = true
    await seconds(1)
    // The message was sent, but no count was asked for: `queueEmpty` ends as soon as the phone's
    // queue is through.
    expect([counted, isHeld()]).toEqual([[], false])
  })
})

describe('the dialog', () => {
  test('follows the queue, whoever sends it', async () => {
    const { app, device, gate, come, pushed } = await phone({ queued: 3, takes: (id) => (id === '2' ? null : 0) })
    app.root.IsOnline = false
    come()
    await pass()
    gate.SyncData()
    expect(device.alerts).toEqual(['Không có kết nối wifi. Vui lòng kiểm tra lại kết nối wifi.'])
    await app.use(OfflineAppService).DeletePushData('3')
    await seconds(1)
    // `countMessageNotSync` keeps the number from when the dialog opened, while `left` follows the
    // deletion that the gate had no part in.
    expect([gate.phone.countMessageNotSync, gate.phone.left]).toEqual([3, 2])
    app.root.IsOnline = true
    await seconds(1)
    expect([gate.phone.left, gate.phone.Syncing]).toEqual([1, false])
    const before = pushed.length
    gate.SyncData()
    await pass()
    // The button ends the pause at once, so message 2 is tried again although the clock hasn't
    // moved.
    expect(pushed.length).toBe(before + 1)
  })

  test('counts what is left after each message, and reads the rows of a long queue only now and then', async () => {
    const slow = () => new Promise<number>((answered) => setTimeout(answered, 500, 0))
    const { app, gate, come, pushed } = await phone({ queued: 10, takes: slow })
    const read = vi.spyOn(app.use(OfflineAppService), 'CheckExistMessagePush')
    const step = come()
    await pass(1_600)
    // At 500 ms each, three of ten messages are taken after 1.6 s, which leaves 7. The rows shown
    // are still the ten that were read before.
    expect([gate.phone.left, gate.phone.lstWarningSyncData.length]).toEqual([7, 10])
    await seconds(6)
    expect([step.went, pushed.length]).toEqual(['on', 10])
    expect(read.mock.calls.length).toBeLessThan(5)
  })

  test('offers to hurry the server again after thirty counts', async () => {
    const { come, gate } = await phone({ counts: { 1001: [2] } })
    come()
    await seconds(3)
    await gate.server.SyncMessageNonExecByUser()
    await seconds(25)
    // With a count every second, second 28 is still short of thirty counts and second 30 is past
    // them.
    expect([gate.server.Clicked, gate.server.CountNonExc]).toEqual([true, 2])
    await seconds(2)
    expect(gate.server.Clicked).toBe(false)
  })

  test('opens at once for a step that the server has refused, which is run again', async () => {
    const { gate, isHeld } = await phone()
    const again = vi.fn()
    gate.notExecuted(again)
    expect(isHeld()).toBe(true)
    await seconds(1)
    expect([isHeld(), again.mock.calls.length]).toEqual([false, 1])
    gate.notExecuted(again)
    // Leaving the step marks it as dropped before its timer runs out. The timer still fires, but
    // `#settle` then returns without a try, and `again` isn't called a second time.
    gate.dismiss()
    await seconds(2)
    expect(again).toHaveBeenCalledOnce()
  })
})

describe('work that the server has still to execute', () => {
  test('is awaited for everyone who has sent some from here, also after a restart, until there was none', async () => {
    const first = await phone({ queued: 1, counts: { 1001: [3] } })
    await first.isOpen()
    const { isOpen, signIn, counted } = await phone({ device: first.device, counts: { 1001: [3, 0] } })
    signIn('1002')
    // Both users are counted in each of the two rounds: 1001 still has 3 in the first and none in
    // the second. After that 1001 is forgotten, and the next step counts 1002 alone.
    expect([await isOpen(), counted]).toEqual([true, ['1002', '1001', '1002', '1001']])
    await isOpen()
    expect(counted.slice(4)).toEqual(['1002'])
  })

  const refusal = { IsError: true, Message: 'Không có nhân viên này' }
  test.each<[string, Options['counts'], number]>([
    ['a count and a lost answer', { 1001: [...Array<ServerCount>(20).fill(refusal), 2, null, refusal] }, 52],
    ['trouble with every count', { 1001: [refusal], 1002: [...Array<number>(20).fill(0), refusal, 0] }, 50],
  ])('is given up for a former user after thirty refusals in a row: not with %s between', async (_, counts, after) => {
    const { app, come, signIn, device, counted } = await phone({ counts })
    // Notes 1001 as someone who has sent work, without a message in the queue.
    await app.use(SentUsers).send(['1001'], () => Promise.resolve())
    signIn('1002')
    const step = come({ refusal: () => 'Bị lỗi' })
    await seconds(after - 2)
    expect([step.went, device.alerts]).toEqual(['waits', []])
    await seconds(2)
    expect(step.went).toBe('on')
    counted.length = 0
    come()
    await pass()
    expect(counted).toEqual(['1002'])
  })

  test('is counted again when more was sent meanwhile', async () => {
    const { app } = await phone()
    const users = app.use(SentUsers)
    const counted: string[] = []
    const count = async (name: string) => {
      // During the first count 1001 sends something, so its result is out of date when it arrives.
      // The second round has to include 1001.
      if (counted.push(name) === 1) void users.send(['1001'], () => Promise.resolve())
      return 0
    }
    expect(await users.unexecuted('1002', count)).toBe(0)
    expect([counted, users.with('1002')]).toEqual([['1002', '1002', '1001'], ['1002']])
  })

  test('isn’t done when the server can’t tell, which refuses some steps that haven’t waited yet', async () => {
    const refusal = () => 'Bị lỗi'
    for (const unknown of [{ IsError: true }, { IsError: false }]) {
      // The first unknown answer refuses the first step. The second one makes `isOpen` wait, as
      // that step has no `refusal`, until 0 lets it on. The last step is told 2, so it has waited
      // for work, and the unknown answer after that no longer refuses it.
      const { gate, device, isHeld, isOpen } = await phone({ counts: { 1001: [unknown, unknown, 0, 2, unknown, 0] } })
      const refused = await gate.open({ refusal })
      expect([refused, isHeld(), device.alerts]).toEqual([undefined, false, ['Bị lỗi']])
      expect(await isOpen()).toBe(true)
      expect(await settled(gate.open({ refusal }))).toBeDefined()
    }
  })
})

describe('messages that the server refused three times', () => {
  // Builds the whole question as the worker reads it: the number of messages, then a line for each
  // with its goods, sender and time.
  const question = (...ids: number[]) =>
    [
      `Có ${ids.length} thao tác chưa được máy chủ ghi nhận. Ứng dụng sẽ tự gửi lại. Không lấy lại hàng đã lấy. Vẫn tiếp tục?`,
      ...ids.map((id) => `- Lấy sản phẩm ${id}: 5 Mì ăn liền tôm chua cay 75 g (1001, 08:15 05/01/2099)`),
    ].join('\n')
  const countOf = (goods: string) => `STORENAME = 'WHS.NONEEXCUTEPROCEDURE', ACTION = 'Châm sản phẩm ${goods}'`
  const refused = "EXEC_COUNT = 3, CREATEDATE = '2099-01-05T08:15:30.250Z'"

  test('are tried once more without being counted, and asked about until the worker has agreed to those that stay', async () => {
    const { isOpen, device, sql, pushed, set } = await phone({ queued: 3, takes: (id) => (id === '1' ? 0 : 2) })
    await set(refused)
    await set('EXEC_COUNT = 10', '3')
    // 2 declines and 1 agrees. The third step isn't asked, because the worker has agreed to the
    // same two messages before.
    device.answers.push(2, 1)
    expect([await isOpen(), await isOpen(), await isOpen()]).toEqual([false, true, true])
    // Message 1 is taken at the first try and gone; 2 and 3 are sent again for each of the three
    // steps. Their EXEC_COUNT stays at 3 and 10 nevertheless.
    expect([pushed.join(''), device.questions]).toEqual(['1232323', [question(2, 3), question(2, 3)]])
    expect((await sql.select('SELECT ID, EXEC_COUNT FROM OFFLINE_SYNC_MESSAGEPUSH', [])).data).toEqual([
      { ID: '2', EXEC_COUNT: 3 },
      { ID: '3', EXEC_COUNT: 10 },
    ])
  })

  test('are tried when the network is back, and nobody is asked about those that it swallowed before', async () => {
    let isDead = true
    const { isOpen, device, pushed, set } = await phone({
      queued: 1,
      takes: () => (isDead ? null : 0),
      counts: { 1001: [null, 0] },
    })
    await set('EXEC_COUNT = 3')
    const opened = isOpen()
    // The message is tried only after a count of 0. The first count is lost, so the message isn't
    // spent on the dead network.
    isDead = false
    expect([await opened, pushed, device.questions]).toEqual([true, ['1'], []])
  })

  test('hold the next step too when one is still on its way for a step that was left', async () => {
    const after = (ms: number, given: () => number) =>
      new Promise<number>((answered) => setTimeout(() => answered(given()), ms))
    let unexecuted = 0
    // The number is fixed when the server is asked, not when it answers 1.5 s later, so an answer
    // can be out of date on arrival.
    const slowCount = (counted: number) => after(1_500, () => counted)
    const { gate, come, set } = await phone({
      queued: 1,
      // The server takes the message after 4 s, and from then on has one more to execute.
      takes: () => after(4_000, () => (unexecuted++, 0)),
      counts: { 1001: [0, () => slowCount(unexecuted)] },
    })
    await set('EXEC_COUNT = 3')
    come()
    await seconds(3)
    gate.dismiss()
    // This step is told 0 at 4.5 s by a count begun at 3 s, but the message of the left step was
    // taken at 4 s. `isAllExecuted` makes the gate count again, which gives 1. Without that check
    // the step would go on too early.
    const next = come()
    await seconds(4)
    expect(next.went).toBe('waits')
    unexecuted = 0
    await seconds(4)
    expect(next.went).toBe('on')
  })

  test('are asked about before the worker reads that a step can be repeated', async () => {
    const { come, device, set } = await phone({
      queued: 1,
      takes: () => 2,
      counts: { 1001: [1, 1, 1, 1, 0, 0, 1, 1, 1, 1, 0] },
    })
    await set('EXEC_COUNT = 3')
    device.answers.push(2, 1)
    // The worker declines first, and then nothing is announced. After the second step they agree,
    // and `syncDone` follows the question.
    for (const alerts of [[], [syncDone]]) {
      come({ repeated: true })
      await seconds(5)
      expect(device.alerts).toEqual(alerts)
    }
  })

  test('stay untried after the first that a silent server leaves without an answer, or without a network', async () => {
    const { app, gate, isOpen, device, pushed, set } = await phone({
      queued: 3,
      takes: (id) => (id === '1' ? 5 : null),
    })
    await set(refused)
    device.answers.push(2)
    await isOpen()
    app.root.IsOnline = false
    await gate.queueEmpty()
    // Message 2 gets no answer, so 3 isn't tried. Offline nothing is tried at all, yet the
    // question still names all three.
    expect([pushed, device.questions]).toEqual([
      ['1', '2'],
      [question(1, 2, 3), question(1, 2, 3)],
    ])
  })

  test('are work, but for entries of the server’s log, which are only tried again', async () => {
    const { app, isOpen, device, pushed, queue, set } = await phone({ takes: () => 2 })
    serverLog(app, 'SomeController')('Lỗi ghi', '', 'PushMessage')
    await vi.waitUntil(() => app.use(OfflineAppService).CheckPushData())
    await set(refused)
    expect([await isOpen(), pushed.length, device.questions]).toEqual([true, 1, []])
    await queue(1)
    await set(refused)
    expect([await isOpen(), pushed.length, device.questions]).toEqual([true, 3, [question(1)]])
    await app.use(OfflineAppService).DeletePushData('1')
    await set("CREATEDATE = '2026-01-05T08:15:30.250Z'")
    // The log entry is too old to be sent now. Lost work would open a dialog that nobody answers
    // here, so the open gate shows that such entries aren't named.
    expect(await isOpen()).toBe(true)
  })

  test.each([
    ['without its goods when it is spoilt', "PARAM = 'null'", 'Lấy sản phẩm 1'],
    [
      'as a count when a shelf was only counted',
      countOf('Muối hột 500 g(1010180001)'),
      'Kiểm tồn kệ Muối hột 500 g(1010180001)',
    ],
  ])('are named: one %s', async (_, columns, work) => {
    const { isOpen, device, sql, set } = await phone({ queued: 1, takes: () => 2 })
    await set(refused)
    await sql.executeSql(`UPDATE OFFLINE_SYNC_MESSAGEPUSHDETAIL SET ${columns}`, [])
    expect(await isOpen()).toBe(true)
    // The sender follows directly after the work, so no goods can stand between them.
    expect(device.questions).toEqual([expect.stringContaining(`\n- ${work} (1001, `)])
  })

  test('keep the page covered while their goods are looked up, or a scan that waits would go on before the question', async () => {
    const { app, gate, device, set } = await phone({ queued: 2, takes: () => 2 })
    await set(refused)
    await set("CREATEDATE = '2026-01-05T08:15:30.250Z'", '1')
    const covers: number[] = []
    const tables = app.use(PickingTables)
    const lots = await tables.ExChangeLOT('1010000001')
    // Takes a moment over the lookup, so that the cover is measured while the gate is really
    // waiting for it.
    tables.ExChangeLOT = async () => {
      await pass()
      covers.push(app.working.count)
      return lots
    }
    const opened = gate.open()
    await answer(app, LostWorkDialog, true)
    // Message 1 is old and appears in the dialog for lost work, message 2 in the question. Each
    // needs one lookup, and both find the page covered.
    expect([await opened, device.questions, covers]).toEqual([{}, [question(2)], [1, 1]])
    expect(app.working.count).toBe(0)
  })

  test('let the step through when the server has taken one that a full disk keeps on the phone', async () => {
    const { isOpen, sql, unreadable, set } = await phone({ queued: 1 })
    await set('EXEC_COUNT = 3')
    await sql.sqlBatch([
      "CREATE TRIGGER FULL_DISK BEFORE DELETE ON OFFLINE_SYNC_MESSAGEPUSH BEGIN SELECT RAISE(ABORT, 'full'); END",
    ])
    expect([await isOpen(), unreadable.mock.calls]).toEqual([true, []])
  })

  test('more than two days ago are named until the group lead has seen them, also after a restart, and never sent', async () => {
    const { app, device, gate, pushed, set } = await phone({ queued: 2 })
    await set("EXEC_COUNT = 3, CREATEDATE = '2026-01-05T08:15:30.250Z'", '1')
    await app.use(OfflineAppService).DeletePushData('2')
    const closed = gate.open()
    // Closes the dialog without confirming. The step goes on, but the same work is named again at
    // the next one.
    await answer(app, LostWorkDialog)
    expect(await closed).toBeDefined()
    const first = gate.open()
    expect(await answer(app, LostWorkDialog, true)).toEqual({
      lost: [{ work: 'Lấy sản phẩm 1: 5 Mì ăn liền tôm chua cay 75 g', when: '08:15 05/01/2026', user: '1001' }],
    })
    expect(await first).toBeDefined()
    const again = await phone({ queued: 2, device })
    await again.set("EXEC_COUNT = 10, CREATEDATE = '2026-01-06T08:15:30.250Z'")
    const second = again.gate.open()
    // Message 2 alone is named now: the device remembers across the restart that message 1 has
    // been seen.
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
    const { sql, gate, device } = await phone()
    await spoil(sql, name)
    // Declines both times, so the second step meets the same damage and has to offer the new
    // database again.
    device.answers.push(2, 2)
    expect([await gate.open(), await gate.openIfOnline()]).toEqual([undefined, undefined])
    expect(device.questions).toEqual(Array(2).fill(expect.stringContaining('khởi động lại')))
  })

  test('lets no step through, before it or behind the dialog', async () => {
    const { app, sql, isOpen, unreadable, isHeld } = await phone({ queued: 1 })
    app.root.IsOnline = false
    // Offline the step stays behind the dialog, and this returns while it still waits there.
    await isOpen()
    await sql.executeSql('DROP TABLE OFFLINE_SYNC_MESSAGEPUSHDETAIL', [])
    await seconds(1)
    expect([await isOpen(), isHeld()]).toEqual([false, false])
    // A missing table doesn't count as damage, so `unreadable` is told and no new database is
    // offered. 'push' comes from the step behind the dialog, 'step' from the one that failed
    // before any dialog was open.
    expect(unreadable.mock.calls.map(([, during]) => during)).toEqual(['push', 'step'])
  })
})
