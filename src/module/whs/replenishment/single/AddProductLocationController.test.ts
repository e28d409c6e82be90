/*
 * Works the refill screen against a practice server, from the load of suggestions to the stock
 * that a sent move leaves behind. Tests open the screen on an app of their own, usually at the
 * first row of an area with its scans done. They then type, accept, skip or leave, and compare the
 * queue, the saved list and the device's questions and alerts. Some cut the network or change the
 * server's reply, to see which text the worker gets.
 */
import { expect, test, vi } from 'vitest'
import { unreadableText } from '@/app/failures'
import SyncDialog from '@/module/whs/shared/gates/SyncDialog.vue'
import { stepsOf } from '@practice/common/ReceivedWork'
import type { World } from '@practice/World'
import { isShown } from '@tests/support/dialogs'
import { nextTry, pass, settled } from '@tests/support/pass'
import { serverStock } from '@tests/support/serverStock'
import { workingApp } from '@tests/support/workingApp'
import { SavedSuggestions } from '../shared/start/SavedSuggestions'
import { AddProductLocationController } from './AddProductLocationController'

type Options = Parameters<typeof workingApp>[0]

/**
 * The saved list is read afresh at each call of saved(), so a test sees what the last step wrote.
 */
async function opened(options?: Options) {
  const made = await workingApp(options)
  const screen = new AddProductLocationController(made.app.forPage())
  const saved = () => made.app.use(SavedSuggestions).read()
  return { ...made, screen, saved }
}

/** At the first row of an area, with its scans done. */
async function atPickShelf(area: number, options?: Options, toLabel?: string) {
  // The order matters: the load fills the list, the area picks from it, and only then is there a
  // current row whose shelf, lot and pick shelf can be scanned. A toLabel takes the place of the
  // last code.
  const made = await opened(options)
  const { screen } = made
  await screen.loader.initialise()
  screen.areas.toggleSelection(area)
  screen.GetProductSelectedLocation()
  const row = screen.loader.work.lstProductSeleted[0]!
  for (const code of [row.FROMLOCATIONSYMBOL, row.LOTID!, toLabel ?? row.TOLOCATIONSYMBOL]) await screen.scan(code)
  return made
}

test('a move is queued as the server reads it, and counts against the other rows of its goods', async () => {
  const { app, screen, queued, push, world, saved } = await atPickShelf(130)
  const write = vi.spyOn(app.use(SavedSuggestions), 'write')
  // Of these two helpers, only 1002 may turn up in V_SUPPORTUSERIDLIST below.
  screen.loader.helpers.updateStaffUser({ username: '1301', fullname: 'Của kho khác' } as never)
  screen.loader.helpers.updateStaffUser({ username: '1002', fullname: 'Ngọc' } as never)
  screen.taken.entry.Quantity = 4
  // Two taps at once share one run, so no second message is queued and the list is written once.
  await Promise.all([screen.Accept(), screen.Accept()])

  const [first, second] = await queued()
  const { messagePush, messagePushDetails } = first!
  const { ACTION, PARAM, ADDITIONALPARAM } = messagePushDetails[0]!
  // Both lists travel as JSON text. As pairs of name and value they are compared in their order
  // too.
  const listed = (json: string) =>
    (JSON.parse(json) as { name: string; value: unknown }[]).map((p) => [p.name, p.value])
  // The day may vary, but the text has to end at midnight: a time zone or a fraction after it
  // would fail.
  const expiry = expect.stringMatching(/T00:00:00$/)
  expect([messagePush.ACTION, ACTION, second]).toEqual([
    'Châm hàng',
    'Châm sản phẩm Bánh quy bơ 150 g(1010130001)',
    undefined,
  ])
  // prettier-ignore
  expect([...listed(PARAM), ...listed(ADDITIONALPARAM!)]).toEqual([
    ['V_EXPIREDDATE', expiry], ['V_PRODUCTID', '1010130001'], ['V_QUANTITY', 4], ['V_SUGGESTEDLOCATIONID', 13301],
    ['V_SUGGESTEDQUANTITY', 10], ['V_PUTAWAYUSER', 1001], ['V_FROMLOCATIONID', 13301], ['v_TOLOCATIONID', 13001],
    ['V_ROOTPRODUCTID', '1010130001'], ['V_INVENTORYSTATUSID', 1], ['V_SUPPORTUSERIDLIST', ',1002,'],
    ['V_ACTIONTYPE', 8], ['V_REASON', 0], ['V_BATCHNO', 'L120'],
    ['ACTION', 'ADDPRODUCT'], ['FROMSTOREID', 1488], ['TOSTOREID', 1488], ['COUNTQUANTITY', 0], ['PUTAWAYUSER', '1001'],
    ['FROMLOCATIONID', 13301], ['PRODUCTID', '1010130001'], ['INVENTORYSTATUSID', 1], ['EXPIREDDATE', expiry],
  ])
  // The row just worked has left the trip. This is the box of the next one, against which the 4
  // count as well: 10 less 4 leaves 6.
  expect(screen.taken.entry.Quantity).toBe(6)
  // Three of the five rows share their product and reserve shelf with the take, so each of them
  // carries the 4, the row just worked included.
  expect(saved()!.map((row) => row.PICKEDQUANTITY)).toEqual([4, 4, 4, 0, 0])
  // A long list takes seconds.
  expect(write).toHaveBeenCalledTimes(1)
  await push()
  expect(serverStock(world, 'Bánh quy bơ 150 g')).toEqual({ 'G01-01-01': 96, 'F01-01-01': 4 })
})

test('a trip is only left after a question from the scan of the goods until they are confirmed or skipped', async () => {
  const { screen, device } = await atPickShelf(130)
  // Answer 2 keeps the worker in the trip.
  device.answers = [2]
  await screen.leaveTrip()
  expect([screen.step, device.questions.length]).toEqual([2, 1])
  await screen.Accept()
  // The new row has just its reserve shelf scanned, so no goods are given up and the number of
  // questions stays at 1.
  await screen.scan(screen.loader.work.lstProductSeleted[0]!.FROMLOCATIONSYMBOL)
  await screen.leaveTrip()
  expect([screen.step, device.questions.length]).toEqual([1, 1])

  // Area 131 makes a trip of one row, so the skip ends it. Its product was scanned, but the end of
  // the trip forgets that, and nothing is asked.
  const last = await atPickShelf(131)
  await last.screen.NextProduct()
  await last.screen.mayLeave()
  expect([last.screen.step, last.device.questions]).toEqual([1, []])
})

test.each(['', -1] as const)('a quantity of %j books nothing', async (typed) => {
  const { screen, queued, device } = await atPickShelf(131)
  screen.taken.entry.Quantity = typed
  await screen.Accept()
  expect([await queued(), device.alerts]).toEqual([[], ['Vui lòng nhập số lượng châm hàng, xin cảm ơn!']])
})

test('the saved list follows a move whose page was left while it was stored', async () => {
  const { screen, queued, saved } = await atPickShelf(131)
  // Accept isn't awaited, so the page is left while the move is still being stored. The save has
  // to run all the same: the whole quantity goes, and 5 saved rows become 4.
  void screen.Accept()
  screen.leave()
  await pass()
  expect([(await queued()).length, saved()!.length]).toEqual([1, 4])
})

test('a store’s own place takes any goods, in that store only', async () => {
  const own = await atPickShelf(137, { store: 4100 }, 'CC-100/4100')
  own.screen.taken.entry.Quantity = 6
  await own.screen.Accept()
  await own.push()
  expect(serverStock(own.world, 'Mực khô 200 g')).toEqual({ 'WE01-01-01': 34, 'CC-100': 6 })
  // The redirect changes where this one take goes. The suggestion keeps its own pick shelf for the
  // next visit.
  expect(own.saved()).toMatchObject([{ TOLOCATIONID: 13701, TOLOCATIONSYMBOL: 'WD01-01-01' }])

  // In another store the same label proves nothing, and the screen goes on waiting for the pick
  // shelf.
  const other = await atPickShelf(131, {}, 'CC-100/4100')
  expect(other.screen.scans.awaited).toBe('to')
})

test('a count is for one visit to the shelf: the next one starts with empty boxes', async () => {
  const { screen, app, device, queued } = await atPickShelf(135, { user: '1301' })
  const count = (...units: number[]) => units.forEach((typed, at) => (screen.taken.units![at]!.COUNTQUANTITY = typed))
  screen.taken.entry.Quantity = 2
  count(4, 10)
  await screen.Accept()
  expect((await queued()).length).toBe(1)

  // Without a network the load reads the saved list, so the screen can return to the row while the
  // first move is still queued.
  app.root.IsOnline = false
  await screen.leaveTrip()
  await screen.loader.initialise()
  screen.areas.toggleSelection(135)
  screen.GetProductSelectedLocation()
  const row = screen.loader.work.lstProductSeleted[0]!
  // With the three scans done again, the missing count is all that holds Accept back.
  for (const code of [row.FROMLOCATIONSYMBOL, row.LOTID!, row.TOLOCATIONSYMBOL]) await screen.scan(code)
  await screen.Accept()
  expect([device.alerts.at(-1), (await queued()).length]).toEqual(['Vui lòng nhập số lượng kiểm kê!', 1])
})

// The columns are what is typed, the answers, the number of questions and the count sent. The take
// starts at 29. When 31 is counted then and the take is lowered to 20, 9 are left over, and
// returning them makes 31 + 9 = 40. The take is compared with what it was when the count was last
// typed, so a 20 before that, or a 29 after it, asks nothing.
test.each([
  ['fewer than were taken when it was typed', ['count', 20], [1], 1, 40],
  ['the same, and they stay out', ['count', 20], [2], 1, 31],
  ['the same, and the question is closed', ['count', 20], [0], 1, undefined],
  ['a slip that was put right', ['count', 2, 29], [], 0, 31],
  ['fewer before it was typed', ['count', 20, 'count'], [], 0, 31],
  ['more than when it was typed', [20, 'count', 29], [], 0, 31],
] as const)('a count beside a take of %s', async (_, typed, answers, questions, count) => {
  const { screen, device, queued } = await atPickShelf(135, { user: '1301' })
  for (const entered of typed) {
    if (entered !== 'count') screen.taken.entry.Quantity = entered
    else {
      screen.taken.units![1]!.COUNTQUANTITY = 31
      screen.taken.countTyped()
    }
  }
  device.answers = [...answers]
  await Promise.all([screen.Accept(), screen.Accept()])
  expect(device.questions).toEqual(
    Array(questions).fill('Bạn trả 9 Lon còn dư về kệ WR01-01-01? Nếu đồng ý, tồn kệ sẽ là 40 Lon.'),
  )
  // A closed question queues no move at all, which leaves this list empty.
  expect((await queued()).map((message) => stepsOf(message)[0]!.values.COUNTQUANTITY)).toEqual(count ? [count] : [])
})

test('an exempt brand neither counts nor sends a count', async () => {
  const prepare = (world: World) => void Object.assign(world.stores.get(1522)!, { info: { BrandID: 8 } })
  const { screen, queued } = await atPickShelf(135, { user: '1301', prepare })
  await screen.Accept()
  // User 1301 has to count in this area otherwise. Here the value must be absent, since a 0 would
  // read as a count.
  expect(stepsOf((await queued())[0]!)[0]!.values).not.toHaveProperty('COUNTQUANTITY')
})

// In the last reply the list itself can be parsed, but the text inside its row can't. A null list
// is treated like an empty one.
test.each([
  [{ IsError: true, Message: 'Kho đang khóa' }, 'Kho đang khóa'],
  [{ IsError: false, ListObj: '[]' }, 'Không có sản phẩm cần châm hàng!'],
  [{ IsError: false, ListObj: null }, 'Không có sản phẩm cần châm hàng!'],
  [{ IsError: false, ListObj: '[{"LSTEXCHANGEQUANTITY":"[{"}]' }, unreadableText],
])('a load that is answered %j says why, and leaves the saved list alone', async (reply, text) => {
  let isSecond = false
  const { screen, saved, app } = await opened({
    // The flag is read at each request, so the first load fills the saved list with 5 rows and
    // just the second gets the prepared reply.
    instead: (url) => (isSecond && url.endsWith('/CheckMinStock') ? JSON.stringify(reply) : undefined),
  })
  await screen.loader.initialise()
  isSecond = true
  await screen.loader.initialise()
  expect([screen.loader.ErrorMessage, screen.loader.hasChoice, app.working.count]).toEqual([text, false, 0])
  expect(saved()).toHaveLength(5)
})

// The value is JSON text within JSON text. An empty saved list means that the work is done, while
// one that breaks off counts as having none.
test.each([
  [JSON.stringify('{"lstProduct":[]}'), 'Hoàn tất châm hàng!'],
  [JSON.stringify('{"lstProduct":[{'), 'Không có sản phẩm cần châm hàng. Vui lòng kiểm tra kết nối mạng và thử lại!'],
])('without a network, the load after a trip reads %s as: %s', async (stored, text) => {
  const { screen, app, device } = await opened()
  app.$localstorage.set('lstProduct', stored)
  app.root.IsOnline = false
  await screen.loader.reload()
  expect([screen.loader.ErrorMessage, device.alerts]).toEqual([text, []])
})

test('no suggestions are loaded before the server has booked a move; then they are by themselves', async () => {
  const { screen, app, world } = await atPickShelf(131)
  // The trip has one row, so Accept goes straight on to the next load, which has to wait for the
  // booking.
  world.received.isBehind = true
  await settled(screen.Accept())
  expect([isShown(app, SyncDialog), screen.loader.hasChoice]).toEqual([true, false])
  world.received.catchUp()
  await nextTry()
  expect(screen.loader.lstProduct).toHaveLength(4)
})
