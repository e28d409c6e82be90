/*
 * Checks how the task screen keeps the phone and the server in step when answers are late, lost or
 * refused. Tasks are given out by the server and held in the phone's storage; Accept(1) reports
 * one as put and Accept(0) as skipped, and a move is queued only for goods that were put. Many
 * tests hold back an answer, leave the page and open a second screen on the same app, which finds
 * the same storage. What counts in the end is the tasks still held, the moves queued and the
 * statuses on the practice server's board, where 2 is put, 3 skipped and 0 handed back.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { wifiText } from '@/app/failures'
import { readDate } from '@/lib/dates'
import { TaskBoard } from '@practice/replenishment/TaskBoard'
import { pass } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import { serverStock } from '@tests/support/serverStock'
import { workingApp } from '@tests/support/workingApp'
import { AddProductLocationNewController } from './AddProductLocationNewController'
import type { Task } from './HeldTasks'

/** Has started an area, with as many tasks as the server gave. */
async function inArea(area: number, user = '1001') {
  // These are switches that a test may turn at any time. A request waits for the promise it finds
  // on arrival, so putting in a new one later doesn't release or delay it.
  const server = { isDown: false, losesOutcomes: false, tasksCome: Promise.resolve(), outcomesCome: Promise.resolve() }
  const made = await workingApp({
    user,
    // The wait comes before the practice server acts. A refusal or a lease that is set while a
    // request is held therefore still applies to it. With undefined the practice server answers by
    // itself.
    instead: async (url) => {
      if (server.isDown) return new Response('', { status: 502 })
      if (url.endsWith('/GetAddProductByUser')) await server.tasksCome
      if (url.endsWith('/UpdateAddProduct')) await server.outcomesCome
      return server.losesOutcomes && url.endsWith('/UpdateAddProduct') ? lostAnswer : undefined
    },
  })
  // Each call makes a new screen on the same app, as when the page is opened again: what the phone
  // has stored stays.
  const open = () => new AddProductLocationNewController(made.app.forPage())
  const screen = open()
  await screen.initialise()
  screen.areas.toggleSelection(area)
  await fetched(screen.GetProductSelectedLocation())
  const stored = () => made.app.$localstorage.getTwice<Task[]>('lstProductSeleted') ?? []
  return { ...made, screen, open, server, stored, board: made.world.use(TaskBoard) }
}

/**
 * The step is already running when it is passed in. Time has to go by first for its fetch to come
 * back, and then its end is awaited.
 */
async function fetched(step: Promise<void>): Promise<void> {
  await pass(500)
  await step
}

test('two tasks are held; the next is fetched while the current one is worked', async () => {
  const { screen, stored, requests } = await inArea(130)
  await screen.Accept(1)
  await fetched(screen.NextProduct())
  const asked = requests.filter(({ url }) => url.endsWith('/GetAddProductByUser')).map(({ body }) => body)
  // The first request is the screen's own opening, without an area. The area then starts with 2
  // tasks, and after one was put a single new one fills the gap: 2 - 1 + 1 = 2.
  expect(asked).toMatchObject([{ listParentLocationID: -1 }, { intTakeNumber: 2 }, { intTakeNumber: 1 }])
  expect(stored().map((task) => task.TOLOCATIONSYMBOL)).toEqual(['F01-01-02', 'F01-01-03'])
  expect(screen.current!.task.TOLOCATIONSYMBOL).toBe('F01-01-02')
})

test('a task stays held, and nothing is queued, until the server has accepted its status', async () => {
  // Five tries follow, each stopped by another cause: no count, a bad quantity, a refusal, a
  // server that is down, and no network. The alerts come in that order.
  const { screen, app, server, board, stored, queued, device } = await inArea(135, '1301')
  await screen.Accept(1)
  // A typed 0 is a count, unlike a box that was left empty, so the next try gets as far as the
  // quantity.
  screen.current!.taken.units![0]!.COUNTQUANTITY = 0
  screen.current!.taken.entry.Quantity = -1
  await screen.Accept(1)
  screen.current!.taken.entry.Quantity = 5
  board.refusesNext = true
  await screen.Accept(1)
  server.isDown = true
  await screen.Accept(1)
  app.root.IsOnline = false
  await screen.Accept(1)
  expect(device.alerts).toEqual([
    'Vui lòng nhập số lượng kiểm kê!',
    'Vui lòng nhập số lượng châm hàng, xin cảm ơn!',
    'Máy chủ từ chối cập nhật việc châm hàng',
    wifiText,
    'Mất kết nối. Vui lòng kiểm tra lại đường truyền!',
  ])
  expect([screen.step, stored().length, await queued(), app.working.count]).toEqual([2, 2, [], 0])
})

test('before the pick shelf is scanned, a put is asked about, but not again when it is sent again', async () => {
  const { screen, server, device, queued } = await inArea(130)
  // Two scans are passed over, the reserve shelf and the product, which leaves the pick shelf
  // unproved.
  screen.scans.pass()
  screen.scans.pass()
  device.answers = [2, 1]
  await screen.Accept(1)
  // After the answer 2 the goods aren't on the shelf, so no put may be remembered. Otherwise the
  // next try would go out without asking.
  expect([screen.current!.put, await queued()]).toEqual([undefined, []])
  server.losesOutcomes = true
  await screen.Accept(1)
  server.losesOutcomes = false
  await screen.Accept(1)
  const question = 'Chưa scan vị trí châm. Hàng đã nằm trên kệ F01-01-01 chưa?'
  expect([device.questions, (await queued()).length]).toEqual([[question, question], 1])
})

test('a skip that is refused, maybe because the one before it was accepted, keeps nobody at the task', async () => {
  const { screen, server, board, stored, device } = await inArea(130)
  // The skip reaches the server but its answer is lost, so the worker stays and both tasks are
  // still held.
  server.losesOutcomes = true
  await screen.Accept(0)
  expect([screen.step, stored().length]).toEqual([2, 2])
  server.losesOutcomes = false
  // The server may refuse the second skip just because it has booked the first. The refusal is
  // shown, yet the task goes: 2 held become 1.
  board.refusesNext = true
  await screen.Accept(0)
  expect([screen.step, stored().length]).toEqual([3, 1])
  expect(device.alerts).toEqual([wifiText, 'Máy chủ từ chối cập nhật việc châm hàng'])
})

type InArea = Awaited<ReturnType<typeof inArea>>
// Each case names the tasks held and the moves queued at the end, and what happens between leaving
// the page and the answer. In the last case the skip wins over the late put: no move, and 2 held,
// the next task and one newly fetched.
test.for<[string, [held: number, moves: number], (made: InArea) => unknown]>([
  ['is stored', [1, 1], () => {}],
  ['is stored where the phone has lost its tasks', [0, 1], ({ app }) => app.$localstorage.remove('lstProductSeleted')],
  [
    'is dropped once the task was skipped as not on the shelf, and the next one stays held',
    [2, 0],
    async ({ open, device }) => {
      // The reopened screen knows of the put that is on its way, so the skip asks first. Answer 2
      // says that the goods aren't on the shelf.
      device.answers = [2]
      const screen = open()
      await screen.Accept(0)
      await fetched(screen.NextProduct())
    },
  ],
])('the move of a status that is accepted after the page was left %s', async ([, expected, meanwhile]) => {
  const made = await inArea(130)
  let come = () => {}
  made.server.outcomesCome = new Promise((resolve) => (come = resolve))
  void made.screen.Accept(1)
  await pass()
  made.screen.leave()
  await meanwhile(made)
  come()
  await pass()
  expect([made.stored().length, (await made.queued()).length]).toEqual(expected)
})

// The two numbers are what is sent before the page is left and after it is open again. The order
// says whether the first answer comes before or after the second is sent.
test.for<[string, 0 | 1, 0 | 1, 'after' | 'before', refusal?: boolean]>([
  ['put is sent again after its answer', 1, 1, 'after'],
  ['put is sent again before its answer', 1, 1, 'before'],
  ['put is sent again before its answer, and refused for that', 1, 1, 'before', true],
  ['put is skipped after its answer', 1, 0, 'after'],
  ['skipped task is put after its answer', 0, 1, 'after'],
  ['skipped task is put before its answer', 0, 1, 'before'],
])(
  'a task that is answered when its page is open again has one move: a %s',
  async ([, first, second, order, refusal = false]) => {
    const { screen: left, open, server, board, device, queued } = await inArea(130)
    const heldAnswer = () => {
      let come = () => {}
      // A promise runs its function at once, so come is already the real release when it is
      // returned. Each request is let go by its own.
      server.outcomesCome = new Promise((resolve) => (come = resolve))
      return come
    }
    const comeFirst = heldAnswer()
    void left.Accept(first)
    await pass()
    left.leave()
    const screen = open()
    await pass()
    if (order === 'after') comeFirst()
    await pass()
    const comeSecond = heldAnswer()
    const ended = screen.Accept(second)
    await pass()
    // In the order 'after' this was called before, and resolving a promise a second time does
    // nothing.
    comeFirst()
    await pass()
    // Set once the first request is through, so that the refusal falls on the second.
    board.refusesNext = refusal
    comeSecond()
    await ended
    // Whatever the order, there is one move, without an alert or a question. That also holds for a
    // put whose task was skipped afterwards, as the goods are on the shelf by then.
    expect([screen.step, device.alerts, device.questions, (await queued()).length]).toEqual([3, [], [], 1])
    await fetched(screen.NextProduct())
    expect(screen.current!.task.TOLOCATIONSYMBOL).toBe('F01-01-02')
  },
)

test('a put without an answer is booked although its task was skipped before the page was left, and that is told late', async () => {
  const { screen: left, open, server, queued } = await inArea(130)
  let come = () => {}
  server.outcomesCome = new Promise((resolve) => (come = resolve))
  void left.Accept(0)
  left.leave()
  const screen = open()
  await pass()
  // Just the skip is held back; later requests find a promise that is already resolved.
  server.outcomesCome = Promise.resolve()
  server.isDown = true
  await screen.Accept(1)
  server.isDown = false
  // The skip is accepted after the put was tried and failed. It mustn't remove the task under the
  // worker, whose goods still have to be booked by the next try.
  come()
  await pass()
  await screen.Accept(1)
  expect([screen.step, (await queued()).length]).toEqual([3, 1])
})

test('an answer that comes once all tasks were handed back brings none of them back', async () => {
  const { screen: left, open, server, push, stored } = await inArea(130)
  let come = () => {}
  server.outcomesCome = new Promise((resolve) => (come = resolve))
  void left.Accept(1)
  left.leave()
  server.outcomesCome = Promise.resolve()
  const screen = open()
  await pass()
  await screen.Accept(1)
  await fetched(screen.NextProduct())
  await screen.Accept(1)
  // This empties the phone's list while the very first put is still unanswered.
  screen.ClearAddproduct()
  await push()
  // The late answer may tidy up its own task, but it mustn't write back a list from before.
  come()
  await pass()
  expect(stored()).toEqual([])
})

test('an area ends with its last task, whose answer comes when the page is open again and asks for more', async () => {
  const { screen: left, open, server, device, world, stored } = await inArea(131)
  let come = () => {}
  server.outcomesCome = new Promise((resolve) => (come = resolve))
  void left.Accept(1)
  left.leave()
  const screen = open()
  // The answer reaches a screen that didn't send it. That screen has to drop the task, ask for
  // more, and on getting none return to the areas without an alert.
  come()
  await pass(500)
  expect([screen.step, stored(), device.alerts]).toEqual([1, [], []])
  expect(serverStock(world, 'Cá hộp sốt cà 155 g')).toEqual({ 'G01-01-02': 147, 'FB01-01-01': 53 })
})

/** 24 cans were put on the shelf, and the server knows it, but its answer was lost and the page left. */
async function withLostAnswer() {
  const made = await inArea(135, '1301')
  const { taken } = made.screen.current!
  taken.entry.Quantity = 24
  taken.units![0]!.COUNTQUANTITY = 3
  made.server.losesOutcomes = true
  await made.screen.Accept(1)
  // From here on outcomes are answered again, so the reopened page can settle the put.
  made.server.losesOutcomes = false
  made.screen.leave()
  return made
}

test.each(['online', 'offline'])(
  'a put without an answer is booked once, though its page opens %s and hours later',
  async (network) => {
    const { open, app, board, stored, push, world, device } = await withLostAnswer()
    // 7,200,000 ms are two hours, well past the 30 minutes for which tasks are held. A put that
    // waits for its answer has to outlast that.
    const now = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 7_200_000)
    onTestFinished(() => now.mockRestore())
    // The phone has passed to another worker.
    app.root.globals!.currentUser!.UserName = '1001'
    app.root.IsOnline = network === 'online'
    const screen = open()
    // Opened offline, the page can't settle anything yet; the put must still be there once the
    // network is back.
    if (network === 'offline') {
      app.root.IsOnline = true
      await screen.initialise()
    }
    // The question under "Bỏ qua" is closed.
    device.answers = [0]
    await screen.Accept(0)
    await screen.Accept(1)
    await push()
    // The area gave two tasks. The put one is done and the other has lapsed in the meantime, so
    // nothing is left in storage.
    expect([screen.step, stored()]).toEqual([3, []])
    // Status and move name 1301, who put the goods, and not 1001, who sends them. The 3 counted in
    // the larger unit become 36 single cans, at 12 each.
    expect(board.statuses).toMatchObject([{ StatusID: 2, PickedQuantity: 24, AddProductUser: '1301' }])
    expect(world.received.booked('WHS.WHS_PAPRODUCT_CHANGELOCATION')).toMatchObject([
      { values: { V_QUANTITY: 24, V_PUTAWAYUSER: 1301, COUNTQUANTITY: 36 } },
    ])
  },
)

// The columns after the button's name are the step, whether the put is still remembered, and the
// number of moves. At step 3 there is no current task, hence undefined instead of false.
test.for([
  [0, 'asks again', 2, true, 0],
  [1, 'queues the move', 3, undefined, 1],
  [2, 'opens the task again', 2, false, 0],
] as const)('a put that is refused when it goes again: button %i %s', async ([button, , step, isKept, moves]) => {
  const { open, board, device, queued, stored } = await withLostAnswer()
  const screen = open()
  board.refusesNext = true
  device.answers = [button]
  await screen.Accept(1)
  expect(device.questions).toEqual([expect.stringMatching(/từ chối.*24 Lon Soda.*W01-01-01/)])
  expect([screen.step, screen.current && Boolean(screen.current.put), (await queued()).length]).toEqual([
    step,
    isKept,
    moves,
  ])
  expect(stored().some(({ put }) => put)).toBe(isKept === true)
})

test('goods that are put after all, when their skip got no answer and the page was left, are booked', async () => {
  const { screen: left, open, server, board, device, queued } = await inArea(130)
  server.losesOutcomes = true
  await left.Accept(0)
  left.leave()
  server.losesOutcomes = false
  const screen = open()
  // The server did book the skip, so a refusal of the later put is likely. The worker's word that
  // the goods are on the shelf then decides, and the move is queued.
  board.refusesNext = true
  device.answers = [1]
  await screen.Accept(1)
  expect([device.questions, screen.step, (await queued()).length]).toEqual([
    [expect.stringMatching(/từ chối.*đã nằm trên kệ/)],
    3,
    1,
  ])
})

test.for([
  [0, 'stays', 2, undefined, 0],
  [1, 'queues the move', 3, 2, 1],
  [2, 'skips the task', 3, 3, 0],
] as const)(
  'a put for which the server never answers can be left: button %i %s',
  async ([button, , step, status, moves]) => {
    const { open, board, device, server, queued } = await withLostAnswer()
    // With its board emptied, the server knows nothing of the first put, as if the request had got
    // lost on its way.
    board.statuses = []
    const screen = open()
    // No outcome gets an answer from here on. Buttons 1 and 2 must let the worker go all the same,
    // with status 2 or 3 sent along.
    server.losesOutcomes = true
    device.answers = [button]
    await screen.Accept(0)
    await pass()
    expect(device.questions).toEqual([expect.stringMatching(/^24 Lon Soda.*W01-01-01 chưa/)])
    expect([screen.step, board.statuses[0]?.StatusID, (await queued()).length]).toEqual([step, status, moves])
  },
)

test('what didn’t fit is asked about once the goods are on their shelf, and not again when only the move is left to store', async () => {
  const { screen, device, push, failStorageOnce, world } = await inArea(135, '1301')
  const { taken } = screen.current!
  // The count of 31 is typed while the take stands at 29. Lowering it to 20 leaves 9 over, and 31
  // + 9 gives the 40 in the question.
  taken.units![1]!.COUNTQUANTITY = 31
  taken.countTyped()
  taken.entry.Quantity = 20
  screen.scans.pass()
  screen.scans.pass()
  // The first try ends at the answer 2: while the goods aren't on their shelf, it is too early to
  // ask about the 9.
  device.answers = [2]
  await screen.Accept(1)
  // The second try asks both questions and has its status accepted, but the move can't be stored.
  // The third has just that left to do and asks nothing.
  failStorageOnce()
  await screen.Accept(1)
  await screen.Accept(1)
  const isPut = 'Chưa scan vị trí châm. Hàng đã nằm trên kệ W01-01-01 chưa?'
  const isBack = 'Bạn trả 9 Lon còn dư về kệ WR01-01-01? Nếu đồng ý, tồn kệ sẽ là 40 Lon.'
  expect([device.questions, screen.step]).toEqual([[isPut, isPut, isBack], 3])
  await push()
  expect(serverStock(world, 'Soda chanh 330 ml')).toEqual({ 'WR01-01-01': 40, 'W01-01-01': 20 })
})

test.each([
  ['is handed back too', undefined, []],
  ['doesn’t come into the next area', 131, [131]],
])('a task that comes after all were handed back %s', async (_, nextArea, held) => {
  const { screen, server, board, stored } = await inArea(130)
  await screen.Accept(1)
  let come = () => {}
  // The fetch for one more task hangs while the other held task is put and the rest is handed
  // back.
  server.tasksCome = new Promise((resolve) => (come = resolve))
  void screen.NextProduct()
  await pass(500)
  await screen.Accept(1)
  screen.ClearAddproduct()
  // The fetch for the next area finds this resolved promise, while the earlier one stays held
  // until come().
  server.tasksCome = Promise.resolve()
  if (nextArea) {
    await screen.initialise()
    screen.areas.toggleSelection(nextArea)
    await fetched(screen.GetProductSelectedLocation())
  }
  come()
  await pass()
  expect(stored().map((task) => task.PARENTLOCATIONID)).toEqual(held)
  // The late task is no longer wanted, so it is handed back with status 0 after the two that were
  // put.
  expect([screen.step, board.statuses.map(({ StatusID }) => StatusID)]).toEqual([nextArea ? 2 : 1, [2, 2, 0]])
})

test.each([
  ['is asked whether to go on', 3],
  ['hands all back', 1],
])('a task that is given out again while its put is on its way is done, also when the worker %s', async (_, step) => {
  const { screen, server, board, stored } = await inArea(130)
  await screen.Accept(1)
  // This is the task still held after the first put. The server will name it again although it is
  // put while the fetch hangs.
  const again = stored()
  board.lease = () => again
  let come = () => {}
  server.tasksCome = new Promise((resolve) => (come = resolve))
  const next = screen.NextProduct()
  await pass(500)
  await screen.Accept(1)
  if (step === 1) screen.ClearAddproduct()
  server.tasksCome = Promise.resolve()
  come()
  await next
  await pass()
  // The task is neither held again nor handed back: a third status of 0 would undo a put that the
  // server has booked.
  expect([screen.step, stored(), board.statuses.map(({ StatusID }) => StatusID)]).toEqual([step, [], [2, 2]])
})

test('a task that a late answer names, and that another fetch has brought and was put since, isn’t done again', async () => {
  const { screen, server, board, stored } = await inArea(130)
  await screen.Accept(1)
  let come = () => {}
  server.tasksCome = new Promise((resolve) => (come = resolve))
  const late = fetched(screen.NextProduct())
  await pass(500)
  await screen.Accept(1)
  server.tasksCome = Promise.resolve()
  await fetched(screen.NextProduct())
  // The second fetch has brought two tasks. The first of them is put, and then the late answer
  // names it as if it were still open.
  const [put, next] = stored()
  await screen.Accept(1)
  board.lease = () => [put!]
  come()
  await late
  // Remembering just what was held when the late fetch began wouldn't do, as this task came and
  // went during it. The other one has to stay.
  expect(stored().map(({ WAID }) => WAID)).toEqual([next!.WAID])
})

test('when no task is left to show, a failed fetch asks whether to go on, and an empty one loads the overview', async () => {
  const { screen, server } = await inArea(131)
  await screen.Accept(0)
  server.isDown = true
  await fetched(screen.NextProduct())
  // A failed fetch doesn't show that the area is done, so the screen waits at the question instead
  // of loading the overview.
  expect([screen.step, screen.current]).toEqual([3, undefined])
  server.isDown = false
  await fetched(screen.NextProduct())
  expect([screen.step, screen.loader.lstProduct.length]).toEqual([1, 4])
})

// The limit itself still counts as held: at 0 ms past it the task opens at step 2, and 1 ms later
// the screen starts with the areas.
test.each([
  [0, 2],
  [1, 1],
])('%s ms past their 30 minutes, held tasks open the screen at step %s', async (late, step) => {
  const { open, stored } = await inArea(131)
  // 1,800,000 ms are the 30 minutes, added to the task's EXCEXPIRYDATE. The clock is set before
  // open(), because the step is settled while the screen is made.
  const now = vi.spyOn(Date, 'now').mockReturnValue(readDate(stored()[0]!.EXCEXPIRYDATE)!.getTime() + 1_800_000 + late)
  onTestFinished(() => now.mockRestore())
  expect(open().step).toBe(step)
})
