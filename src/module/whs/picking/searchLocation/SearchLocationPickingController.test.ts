/*
 * Follows orders through the picking screen that works with lines stored on the device: scan,
 * suggested areas, walk, booking. `screen` takes the scans, `job` holds the orders and the step (1
 * for scanning, 2 for choosing areas), and `walk` leads from stop to stop. Several tests run for
 * both the plain and the packaged profile, which book differently. A recurring theme is newer
 * data, which removes the stored lines while the order codes are still held; the screen then has
 * to name those orders rather than treat them as finished.
 */
import { expect, test, vi } from 'vitest'
import { DataUpdates } from '@/module/offlineapp/engine/DataUpdates'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import { stepsOf } from '@practice/common/ReceivedWork'
import { groupCode, saleOrder, SaleOrders } from '@practice/saleOrders/SaleOrders'
import { nextTry, pass, passUntil, settled } from '@tests/support/pass'
import { workingApp } from '@tests/support/workingApp'
import { packaged, plain } from './profiles'
import { SearchLocationPickingController } from './SearchLocationPickingController'
import { confirmedUnit, fromShelf } from './walk/orderedUnits'

const order = saleOrder(1)

async function opened(profile = plain, stored?: object, options?: Parameters<typeof workingApp>[0]) {
  const made = await workingApp(options)
  // Has to be written before the controller is made, so that the screen finds it when it opens.
  if (stored) made.app.$localstorage.setTwice('listSO', stored)
  const screen = new SearchLocationPickingController(made.app.forPage(), profile)
  await pass()
  // Opening starts work of its own. A test that began before the count is back at 0 would race
  // with it.
  await passUntil(() => made.app.working.count === 0)
  return { ...made, screen, job: screen.job, walk: screen.walk }
}

test('a code that is read twice is taken in once, and again only when its lines are gone', async () => {
  const { screen, job, app, device } = await opened()
  // The second code is the same order with a suffix. Both calls start together, so the check for a
  // repeated scan has to work while the first is still being taken in.
  await Promise.all([screen.GetAllocatedProductBySO(order), screen.GetAllocatedProductBySO(order + '-1-M')])
  // Empties the lines but leaves the code held. The start of the walk then asks for a new scan,
  // and that scan must be let through instead of being refused as a repeat.
  await app.use(PickingTables).ClearAll()
  await job.ReturnStep1()
  await job.SuggestedLocation()
  await screen.GetAllocatedProductBySO(order)
  expect(device.alerts).toEqual(['Đã quét mã đơn hàng này!', expect.stringContaining('vui lòng quét lại')])
  expect([job.held.codes, job.lines.lstRequestProduct.length, job.step]).toEqual([[order], 3, 1])
})

test('an order that can’t be stored, or is left to its picker, is not held', async () => {
  const { screen, job, app, device, failStorageOnce, sql } = await opened()
  device.answers.push(2)
  // The first insert fails, so the order is turned down with a question; the answer for it was
  // queued above. The next scan meets working storage again.
  failStorageOnce(/INSERT INTO WHS_ALLOCATEDPRODUCT/)
  await screen.GetAllocatedProductBySO(order)
  expect(device.questions).toEqual(['Lỗi thêm đơn hàng vào thiết bị! Xác nhận khởi động dữ liệu và quét lệnh chia lại'])
  await screen.GetAllocatedProductBySO(saleOrder(2))
  // Order 2 belongs to another picker, and cancelling the warning has to leave no trace: no code
  // in storage and no row in the table.
  await screen.MessageWarnningCancel()
  expect(job.lookup.IsDifferentUser).toBe(false)
  expect(app.$localstorage.getTwice('listSO')).toEqual({ listSO: [], OutputLocationID: 3069, OutputLocations: {} })
  expect((await sql.select('SELECT * FROM WHS_ALLOCATEDPRODUCT', [])).totalrow).toBe(0)
})

test('an order without goods to pick is told when it is scanned, and not held, also when it was before', async () => {
  const { screen, job, world, app, device } = await opened()
  const orders = [saleOrder(5), saleOrder(2)]
  await screen.GetAllocatedProductBySO(saleOrder(5))
  // Takes the lines of order 5 away while it is still held, so its next scan is one of an order
  // that was held before.
  world.renewData()
  await app.use(DataUpdates).checkVersion()
  device.alerts.length = 0
  for (const code of orders) {
    // The server now knows the order without any lines. An order like this has nothing to walk
    // for, so holding it would only block the end of the job.
    world.use(SaleOrders).named(code)[0]!.lines = []
    await screen.GetAllocatedProductBySO(code)
  }
  // A group code stands for orders 11, 12 and 13. It is turned down, and the alert lists all three
  // so the picker can scan them one by one.
  await screen.GetAllocatedProductBySO(groupCode)
  const told = [
    ...orders.map((code) => `Đơn hàng ${code} không có sản phẩm cần lấy, vui lòng kiểm tra lại!`),
    `Mã ${groupCode} gồm nhiều đơn hàng, vui lòng quét từng đơn: ${[11, 12, 13].map(saleOrder).join(', ')}`,
  ]
  expect([device.alerts, job.lookup.IsDifferentUser, job.held.codes]).toEqual([told, false, []])
})

test('an order of another screen keeps its entry, and gets its output location before the walk', async () => {
  // An entry that is an object with its own fields, unlike the plain codes this screen stores. It
  // must survive both the scan and the start.
  const listSO = [{ SaleOrderID: order, listParentLocationID: 'M', printType: 1, listPackageNumber: ['TXL1900001'] }]
  const { screen, app } = await opened(plain, { listSO })
  await screen.GetAllocatedProductBySO(order)
  // Puts back the foreign entry by itself, without an output location, so the reopened screen has
  // to ask for one.
  app.$localstorage.setTwice('listSO', { listSO })
  const { job } = new SearchLocationPickingController(app.forPage(), plain)
  await pass()
  // The first question about the location gets an empty answer, and the start has to stay at step
  // 1: a walk without a destination could not book its moves. The second start asks again, gets
  // 3069 and goes on.
  vi.spyOn(job.lookup, 'ask').mockResolvedValueOnce({ IsError: false, Result: [] })
  await job.SuggestedLocation()
  expect(job.step).toBe(1)
  await job.SuggestedLocation()
  expect([job.step, job.held.outputLocationOf(order)]).toEqual([2, 3069])
  expect(app.$localstorage.getTwice('listSO')).toMatchObject({ listSO, OutputLocationID: 3069 })
})

test.each(['this release', 'an earlier one'])(
  'goods go to the output location of their own order, which %s has stored',
  async (by) => {
    const { screen, app, world, push } = await opened()
    await screen.GetAllocatedProductBySO(order)
    // The older form has one location for the whole list and none for each order. The screen has
    // to read it as the location of the orders listed there, not of those scanned later.
    if (by === 'an earlier one') app.$localstorage.setTwice('listSO', { listSO: [order], OutputLocationID: 3069 })
    const next = new SearchLocationPickingController(app.forPage(), plain)
    const { job, walk } = next
    await pass()
    // Order 8 goes to X01-01-02 while the first goes to 3069. If the location were kept once for
    // all orders, the later scan would redirect the goods of the first.
    const other = saleOrder(8)
    await next.GetAllocatedProductBySO(other)
    await job.SuggestedLocation()
    job.areas.AllAreas.IsCheck = true
    job.areas.CheckAllAreas()
    await walk.PickingProduct()
    while (walk.run.infoProduct) await walk.ConfirmPickProduct()
    await push()
    const moves = world.received.booked('WHS.WHS_PAPRODUCT_CHANGELOCATION').map(({ values }) => values)
    const places = moves.map((move) => `${move.V_VOUCHERCONCERN} ${move.v_TOLOCATIONID}`)
    // Several moves share a destination, so a set compares the pairs of order and place and not
    // how many moves there were.
    expect(new Set(places)).toEqual(new Set([order + ' 3069', `${other} ${world.warehouse.location('X01-01-02').id}`]))
  },
)

test('what a short pick has left of a carton is not asked for as a whole carton again', async () => {
  const { screen, job, walk, push } = await opened()
  await screen.GetAllocatedProductBySO(order)
  await job.SuggestedLocation()
  job.areas.unfinished[1]!.IsCheck = true
  await walk.PickingProduct()
  // All 24 pieces make up one carton, hence an exchange quantity of 1. After 20 are taken, 4 are
  // left, which is less than a carton, so the next walk has to show 0 cartons.
  expect(walk.run.infoProduct).toMatchObject({ Quantity: 24, ConvertQuantityUnit: { ExchangeQuantity: 1 } })
  walk.run.infoProduct!.TotalQuantity = 20
  await walk.ConfirmPickProduct()
  await push()
  await walk.PickingProduct()
  expect(walk.run.infoProduct).toMatchObject({ Quantity: 4, ConvertQuantityUnit: { ExchangeQuantity: 0 } })
})

test('of loose goods that are ordered by six, the picker is asked for as many as are booked', async () => {
  const { screen, job, walk, sql, messages } = await opened()
  await screen.GetAllocatedProductBySO(order)
  await job.SuggestedLocation()
  const bySix = 'UPDATE WHS_ALLOCATEDPRODUCT_GET SET EXCHANGEQUANTITY = 6'
  await sql.executeSqlMultiRow([{ query: bySix, listparams: [[]] }])
  job.areas.unfinished[0]!.IsCheck = true
  await walk.PickingProduct()
  const stop = walk.run.infoProduct!
  // The order counts in sixes: 5 units of 6 are 30 pieces on the shelf. The picker is asked for 5,
  // and no unit is there to confirm.
  expect([fromShelf(stop).Quantity, stop.TotalQuantity, confirmedUnit(stop)]).toEqual([30, 5, undefined])
  await walk.ConfirmPickProduct()
  const [move, line] = stepsOf((await messages())[0]!)
  // The two steps count differently: the move takes 30 pieces off the shelf, the order line is
  // credited with 5 units. Mixing them up would book six times too much or too little.
  expect([move!.values.V_QUANTITY, line!.values.V_PICKEDQUANTITY]).toEqual([30, 5])
})

// Both walks ask for 3 and then 4 at the same shelf. The plain one also books a 0 in between,
// while the packaged one books just the two picks and packs the same amounts.
test.each([
  { name: 'typed', profile: plain, booked: [3, 0, 4], packed: [] },
  { name: 'package', profile: packaged, booked: [3, 4], packed: [3, 4] },
])('the $name walk takes two deliveries of a shelf one after the other', async ({ profile, booked, packed }) => {
  const { screen, job, walk, world, push } = await opened(profile)
  await screen.GetAllocatedProductBySO(order)
  await job.SuggestedLocation()
  job.areas.unfinished[0]!.IsCheck = true
  for (const asked of [3, 4]) {
    await walk.PickingProduct()
    // Passes over the stop of the first product, which comes up again at the start of every walk
    // because it is not picked here.
    await walk.skip()
    expect(walk.run.infoProduct!.Quantity).toBe(asked)
    await walk.ConfirmPickProduct()
    // The first pick has to reach the server before the second walk, which then asks for the next
    // delivery.
    await push()
  }
  const picks = world.received.booked('WHS.WHS_ALLOCATEDPRODUCT_UPDPKD_SO')
  expect(picks.map(({ values }) => values.V_PICKEDQUANTITY)).toEqual(booked)
  // The first entry is left out of the comparison. For the plain walk nothing may follow it.
  expect(
    world
      .use(SaleOrders)
      .packed.slice(1)
      .map(({ quantity }) => quantity),
  ).toEqual(packed)
})

test.each([plain, packaged])(
  'a delivery that isn’t there keeps no later one from being picked: $suggestions.operation',
  async (profile) => {
    const { screen, job, walk, messages } = await opened(profile)
    await screen.GetAllocatedProductBySO(order)
    await job.SuggestedLocation()
    job.areas.unfinished[0]!.IsCheck = true
    // Only whoever stands at the shelf knows of its deliveries.
    for (const [isAtShelf, ...asked] of [
      [0, 5, 3],
      [1, 5, 3, 4],
      [1, 5, 3],
    ]) {
      await walk.PickingProduct()
      for (const quantity of asked) {
        // Said anew for every stop, and before it is confirmed or skipped, since the skip is
        // judged by it.
        if (isAtShelf) walk.run.atShelf()
        expect(walk.run.infoProduct!.Quantity).toBe(quantity)
        await (quantity === 4 ? walk.ConfirmPickProduct() : walk.skip())
      }
    }
    // Five or more skips leave no message behind; the one pick of 4 is all that is sent.
    expect((await messages()).map((message) => stepsOf(message)[0]!.values.V_QUANTITY)).toEqual([4])
  },
)

test('an order that was left half picked comes back only when the server has booked its picks', async () => {
  const { screen, job, walk, world, push, device } = await opened()
  // The server takes messages in without executing them, so the pick below is sent but not yet
  // booked.
  world.received.isBehind = true
  await screen.GetAllocatedProductBySO(order)
  await job.SuggestedLocation()
  job.areas.AllAreas.IsCheck = true
  job.areas.CheckAllAreas()
  await walk.PickingProduct()
  await walk.ConfirmPickProduct()
  await push()
  await job.ClearAll()
  expect(device.questions).toEqual(['Trên máy còn 1 đơn hàng chưa lấy đủ. Bạn có chắc muốn hoàn tất việc lấy hàng?'])
  // The order is scanned again while its pick is still open. Loading it now would show the picked
  // 5 as still to do, so nothing is held until the server has caught up.
  await settled(screen.GetAllocatedProductBySO(order))
  expect(job.held.codes).toEqual([])
  world.received.catchUp()
  await nextTry()
  // The first line has had its 5 pieces picked and is at 0. The other two, 7 and 24, were not
  // touched.
  expect(job.lines.lstRequestProduct.map(({ Quantity }) => Quantity)).toEqual([0, 7, 24])
})

const areaDone = 'Đã hoàn tất lấy hàng trong khu vừa chọn'
const areaLeft = areaDone + ', nhưng còn hàng chưa lấy. Nếu kệ còn hàng, bấm CHỌN để lấy tiếp!'

// `ends` holds the text expected after each walk, so its length is also the number of walks. The
// longer text sends the picker back to "CHỌN", and it is right only where pressing it with the
// same area ticked leads to more goods.
test.each([
  { left: 'nothing', orders: [5], ends: [areaDone] },
  { left: 'a second delivery', orders: [1], ends: [areaLeft, areaDone] },
  { left: 'that of one of two orders', orders: [5, 1], ends: [areaLeft, areaDone] },
  { left: 'what was skipped', orders: [5], skips: 1, ends: [areaLeft, areaDone] },
  { left: 'goods that are taken in another area', orders: [5], shared: true, ends: [areaDone, areaDone] },
])('a walk that leaves $left offers "CHỌN" only where that goes on', async ({ orders, skips = 0, shared, ends }) => {
  const { screen, job, walk, device, sql } = await opened()
  for (const number of orders) await screen.GetAllocatedProductBySO(saleOrder(number))
  await job.SuggestedLocation()
  // Lists every stored row under both areas, 190 and 191, instead of one.
  const both = "PARENTLOCATIONID = '190,191', PARENTLOCATIONSYMBOL = 'M/1488,N/1488'"
  if (shared) await sql.executeSqlMultiRow([{ query: `UPDATE WHS_ALLOCATEDPRODUCT_GET SET ${both}`, listparams: [[]] }])
  job.areas.unfinished[0]!.IsCheck = true
  const alert = vi.spyOn(device.dialogs, 'alert')
  for (let walks = 0; walks < ends.length; walks++) {
    await walk.PickingProduct()
    // The count runs on across the walks, so with `skips: 1` the first stop of the first walk is
    // skipped and everything after it is confirmed.
    while (walk.run.infoProduct) await (skips-- > 0 ? walk.skip() : walk.ConfirmPickProduct())
  }
  expect(alert.mock.calls).toMatchObject(
    ends.map((message) => [{ message, tone: message === areaLeft ? 'notice' : 'success' }]),
  )
})

test('"CHỌN" asks for an area when none is ticked, and says when those that are, or all, are finished', async () => {
  const { screen, job, walk, device } = await opened()
  const choose = 'Vui lòng chọn khu vực trước khi đi lấy hàng'
  await screen.GetAllocatedProductBySO(saleOrder(5))
  await job.SuggestedLocation()
  const pickAll = async () => {
    // Looked up at each call: once the first area is finished it is no longer among the unfinished
    // ones, and index 0 is the next area.
    job.areas.unfinished[0]!.IsCheck = true
    await walk.PickingProduct()
    while (walk.run.infoProduct) await walk.ConfirmPickProduct()
  }
  await walk.PickingProduct()
  await pickAll()
  // The finished area is still ticked.
  await walk.PickingProduct()
  expect([device.alerts, job.step]).toEqual([[choose, areaDone, areaDone], 2])
  await pickAll()
  await job.SuggestedLocation()
  await walk.PickingProduct()
  // The same text comes three times: at the end of the last walk, at a new start, and at "CHỌN"
  // with nothing left. The step is back at 1, ready for another order.
  expect([device.alerts.slice(3), job.step]).toEqual([Array(3).fill('Đã hoàn tất lấy hàng'), 1])
})

test.each(['during a walk', 'before it'])('newer data that comes %s finishes no order', async (moment) => {
  const { screen, job, walk, world, device, app } = await opened()
  // The areas are asked for after the scan has stored its lines; the comma keeps the two in that
  // order.
  const toAreas = async () => (await screen.GetAllocatedProductBySO(saleOrder(5)), await job.SuggestedLocation())
  await toAreas()
  job.areas.unfinished[0]!.IsCheck = true
  if (moment === 'during a walk') await walk.PickingProduct()
  world.renewData()
  // True means that newer data was really taken in, without which the rest of the test would prove
  // nothing.
  expect(await app.use(DataUpdates).checkVersion()).toBe(true)
  // Continues with whatever the picker would press next: the confirmation if a stop is shown,
  // otherwise the start of the walk. Either way the lines are gone, and the order must be named
  // for a new scan instead of being called finished.
  await (walk.run.infoProduct ? walk.ConfirmPickProduct() : walk.PickingProduct())
  expect([device.alerts.at(-1), job.step]).toEqual([expect.stringMatching(`${saleOrder(5)}.* vui lòng quét lại`), 1])
  await toAreas()
  // The new scan brings the areas back up to the last one, N, so the order can be picked in full.
  expect(job.areas.unfinished.at(-1)!.charLocationSymbol).toBe('N')

  // Also between two orders: the walk would begin without the first.
  device.alerts.length = 0
  world.renewData()
  await app.use(DataUpdates).checkVersion()
  for (const code of [saleOrder(6), saleOrder(5)]) await screen.GetAllocatedProductBySO(code)
  // Past the first alert, the two scans together name order 5 exactly once.
  expect(device.alerts.slice(1)).toEqual([expect.stringMatching(`${saleOrder(5)}.* vui lòng quét lại`)])
})

test.each([plain, packaged])(
  'each start after newer data names the orders to scan again: $suggestions.operation',
  async (profile) => {
    const { screen, job, world, device, app } = await opened(profile)
    const orders = [saleOrder(5), saleOrder(6)]
    for (const code of orders) await screen.GetAllocatedProductBySO(code)
    world.renewData()
    await app.use(DataUpdates).checkVersion()
    device.alerts.length = 0
    // Pressed twice, because a warning that came once would let the second press go on without the
    // orders. Both alerts name both orders, and the step stays at 1.
    for (let presses = 0; presses < 2; presses++) await job.SuggestedLocation()
    const scanAgain = expect.stringMatching(`giữ đơn ${orders.join(', ')}\\..* vui lòng quét lại`)
    expect([device.alerts, job.step]).toEqual([[scanAgain, scanAgain], 1])
  },
)

test('a start whose lines can’t be read calls no order lost, and the next one goes on', async () => {
  const { screen, job, app, device } = await opened()
  await screen.GetAllocatedProductBySO(saleOrder(5))
  // With no lines in memory the start has to read them from the tables, and that read fails once.
  // A failed read is not an empty one: the picker gets the database question and no request to
  // scan again.
  job.lines.lstRequestProduct = []
  vi.spyOn(app.use(PickingTables), 'GetListProductByListSO').mockRejectedValueOnce(new Error('busy'))
  device.answers.push(2)
  await job.SuggestedLocation()
  expect([device.alerts, device.questions, job.step]).toEqual([[], [expect.stringContaining('Lỗi DB')], 1])
  await job.SuggestedLocation()
  // The code was still held and its rows were still stored, so the second start finds both areas
  // without a new scan.
  expect([job.step, job.areas.unfinished.length]).toEqual([2, 2])
})

test('an order that couldn’t be read again is named when the walk ends, and one that was picked whole never', async () => {
  let isDown = false
  // Fails this one request while `isDown` is set. Everything else, including the check for newer
  // data, still gets its usual answer.
  const instead = (url: string) =>
    isDown && url.endsWith('/GetAllocatedProductBySO') ? new Response('', { status: 503 }) : undefined
  const { screen, job, walk, world, device, app } = await opened(plain, undefined, { instead })
  const [picked, unread] = [saleOrder(5), saleOrder(6)]
  async function pickAll() {
    await job.SuggestedLocation()
    job.areas.AllAreas.IsCheck = true
    job.areas.CheckAllAreas()
    await walk.PickingProduct()
    // Cleared once the walk has begun, so that the result holds what is said during the walk and
    // at its end, without the messages of the start.
    device.alerts.length = 0
    while (walk.run.infoProduct) await walk.ConfirmPickProduct()
    return device.alerts
  }
  for (const code of [picked, unread]) await screen.GetAllocatedProductBySO(code)
  world.renewData()
  await app.use(DataUpdates).checkVersion()
  // Order 5 gets its lines back, while the scan of order 6 meets the 503 and stays without any.
  // The walk can therefore begin, but for order 5 alone.
  await screen.GetAllocatedProductBySO(picked)
  isDown = true
  await screen.GetAllocatedProductBySO(unread)
  isDown = false
  const done = 'Đã hoàn tất lấy hàng'
  // The end of the walk is where order 6 would otherwise be forgotten, so it is named after the
  // usual text. Order 5 also has nothing left to pick, but it was picked whole and must not be
  // named.
  expect(await pickAll()).toEqual([done, expect.stringMatching(`giữ đơn ${unread}\\..* vui lòng quét lại`)])
  await screen.GetAllocatedProductBySO(unread)
  expect(await pickAll()).toEqual([done])
})
