/*
 * Drives the scanner's picking screen from scan to output against practice servers, and checks
 * both what the picker is told and what the server books. The `picker` helper signs a user in,
 * ticks work stores and opens the controller; a test then scans an order, walks the shelves with
 * `ConfirmQuantity`, and looks at the queue, the alerts or the practice world. Many tests turn on
 * waiting: the server is put behind or the network switched off, and only after it has recovered
 * and `nextTry` has passed may the held step go on.
 */
import { expect, test, vi } from 'vitest'
import { queueUnreadable } from '@/module/whs/shared/gates/syncTexts'
import { answer } from '@tests/support/dialogs'
import { fallBehind } from '@tests/support/fallBehind'
import { nextTry, pass, settled } from '@tests/support/pass'
import { pickWhole } from '@tests/support/picking/pickedOrder'
import { refusals } from '@tests/support/refusals'
import { workingApp } from '@tests/support/workingApp'
import NotEnoughDialog from '../shared/orders/NotEnoughDialog.vue'
import { ExchangeChangeQuantity } from '../shared/run/stopWithPacks'
import { PickingProductController } from './PickingProductController'

/** The screen of a picker who is signed in, in front of the practice servers. */
async function picker({ userName = '1001', stores = [1488] } = {}) {
  const made = await workingApp({
    user: userName,
    // The account is a copy of 1001 under the wanted name, so a test can sign in as a name such as
    // 'ab12' and still have everything else that 1001 has.
    prepare: ({ users }) => users.set(userName, { ...users.get('1001')!, UserName: userName }),
  })
  const { app } = made
  // The ticked stores have to be in storage before `open()`, because the controller checks them in
  // its constructor. A choice written later would come too late for that check.
  app.$localstorage.setTwice(
    'ListWorkStore',
    stores.map((StoreID) => ({ StoreID, Checked: true })),
  )
  // Each call builds a new controller on the same app and therefore the same storage, which is how
  // a test plays a page that is left and opened again.
  const open = () => new PickingProductController(app.forPage())
  const screen = open()
  const scanOrder = async (code: string) => {
    await screen.job.scan(code)
    await pass(0)
  }
  const goPicking = async () => {
    screen.job.areas.AllAreas.IsCheck = true
    screen.job.areas.CheckAllAreas()
    await screen.GetAllocatedProductByParentLocationID()
  }
  return { ...made, screen, open, scanOrder, goPicking }
}

test('an order waits for the server to execute what the picker sent before, and stays the only one', async () => {
  const { screen, world, device, scanOrder } = await picker()
  const codes = () => screen.job.listSO.map(({ VoucherConcern }) => VoucherConcern)
  fallBehind(world)
  // The scan can't finish while the server is behind, so the test waits with `settled` and then
  // looks at the held state: gate holding, one message not executed, no order listed.
  await settled(scanOrder('SC2603000102'))
  expect([screen.gate.isHolding, screen.gate.server.CountNonExc, codes()]).toEqual([true, 1, []])
  await screen.gate.server.SyncMessageNonExecByUser()
  await nextTry()
  expect([screen.gate.isHolding, codes()]).toEqual([false, ['SC2603000102']])
  // Two scans give one alert: a different order is refused with the text below, while the order
  // that is already held is neither refused nor listed a second time.
  await scanOrder('SC2603000101')
  await scanOrder('SC2603000102')
  expect([codes(), device.alerts]).toEqual([
    ['SC2603000102'],
    ['Không thể đi lấy hàng cùng lúc nhiều lệnh chia. Xin cảm ơn!'],
  ])
})

test('the walk begins by itself once the server has caught up, and says what is short', async () => {
  const { app, screen, world, scanOrder, goPicking } = await picker()
  await scanOrder('SC2603000103')
  fallBehind(world)
  await settled(goPicking())
  expect([screen.gate.isHolding, screen.run.infoProduct]).toEqual([true, null])
  world.received.catchUp()
  await nextTry()
  expect([screen.gate.isHolding, screen.run.infoProduct!.Quantity]).toEqual([false, 3])

  // With the stock of the pick areas taken away, the second walk has no stop to begin with. The
  // dialog names the product with 5 wanted and 0 in stock, instead of the picker being left in
  // front of an empty screen.
  world.warehouse.stock = world.warehouse.stock.filter(({ location }) => location.area.kind !== 'pick')
  screen.run.leave()
  await goPicking()
  expect([screen.run.infoProduct, await answer(app, NotEnoughDialog)]).toMatchObject([
    null,
    { products: [{ Quantity: 5, InstockQuantity: 0 }] },
  ])
})

// The second value is what must reach the server: a name made of digits travels as a number, one
// with letters stays a string.
test.each([
  ['1001', 1001],
  ['ab12', 'ab12'],
])('a pick of %s travels as one message with two steps for each delivery', async (userName, user) => {
  const { screen, world, queued, push, scanOrder, goPicking } = await picker({ userName })
  screen.helpers.updateStaffUser({ username: '1002', fullname: 'Ngọc' })
  screen.helpers.SearchLocationSupportUserName()
  await scanOrder('SC2603000101')
  await goPicking()
  // The first stop is skipped, and a skip books nothing. The one message that is expected below
  // therefore belongs to the second stop alone.
  await screen.ConfirmQuantity(0)
  screen.run.infoProduct!.TotalQuantity = 30
  // Both confirmations start before either is done, like a double tap. One must win and the other
  // do nothing, or the same goods would be booked twice and the walk would go on by two stops.
  await Promise.all([screen.ConfirmQuantity(1), screen.ConfirmQuantity(1)])
  expect(screen.run.infoProduct!.LocationSymbol).toBe('A02-01-03/1488')

  const [message, ...others] = await queued()
  expect([message!.messagePush, others]).toMatchObject([{ ACTION: 'Lấy hàng lẻ', MODULE: 'WHS' }, []])
  const steps = message!.messagePushDetails.map(({ STORENAME, PARAM }) => [
    STORENAME,
    Object.fromEntries(
      (JSON.parse(PARAM) as { name: string; value: unknown }[]).map(({ name, value }) => [name, value]),
    ),
  ])
  const move = (quantity: number, batch: string) => [
    'WHS.WHS_PAPRODUCT_CHANGELOCATION',
    expect.objectContaining({
      V_QUANTITY: quantity,
      V_FROMLOCATIONID: 1002,
      v_TOLOCATIONID: 3069,
      V_PUTAWAYUSER: user,
      V_SUPPORTUSERIDLIST: ',1002,',
      V_ACTIONTYPE: 2,
      V_BATCHNO: batch,
    }),
  ]
  const count = (quantity: number) => [
    'WHS.WHS_ALLOCATEDPRODUCT_UPDPKD_SO',
    {
      V_VOUCHERCONCERN: 'SC2603000101',
      V_PRODUCTID: '1010000002',
      V_PICKEDQUANTITY: quantity,
      V_PICKEDUSER: user,
      V_INVENTORYSTATUSID: 1,
    },
  ]
  // The stop holds two deliveries, L30 and L91. The 30 that were typed go wholly to L30, and
  // nothing is left for L91, which still gets its two steps with quantity 0. For each delivery the
  // move comes before the count.
  expect(steps).toEqual([move(30, 'L30'), count(30), move(0, 'L91'), count(0)])
  await push()
  expect([refusals(world), world.orders[0]!.lines[1]!.picked]).toEqual([[], 30])
})

test('an unfinished order comes back when the page opens again, until it is ended', async () => {
  const { app, open, device, scanOrder } = await picker()
  await scanOrder('SC2603000102')
  // Nothing is scanned on the second controller. Its constructor resumes the order from storage,
  // and the time that passes here lets that loading finish.
  const again = open()
  await pass(1_000)
  expect(again.job.listSO.map(({ VoucherConcern }) => VoucherConcern)).toEqual(['SC2603000102'])
  await again.ClearAll()
  expect([again.job.listSO, device.questions, app.$localstorage.getTwice('listVourcher')]).toEqual([
    [],
    ['Bạn có chắc muốn hoàn tất việc lấy hàng?'],
    { listSO: [] },
  ])
})

// Zero stores and two stores are both refused, each with its own text, since the screen works for
// exactly one.
test.each([
  [[], 'Vui lòng chọn kho làm việc để tiếp tục!'],
  [[1488, 1522], 'Chỉ chọn 1 kho làm việc cho chức năng này.'],
])('a picker for the stores %s is sent back to choose one', async (stores, text) => {
  const { device, visited } = await picker({ stores })
  expect([device.alerts, visited]).toEqual([[text], ['/whs']])
})

test('cartons set to 0 leave the loose rest to be booked, and an empty batch number travels as null', async () => {
  const { screen, queued, scanOrder, goPicking } = await picker()
  await scanOrder('SC2603000101')
  await goPicking()
  const stop = screen.run.infoProduct!
  // 65 pieces are split into 2 cartons and 5 loose ones, so a carton holds (65 - 5) / 2 = 30.
  expect([stop.Quantity, stop.listExchangeQuantityUnit.map(({ QUANTITY }) => QUANTITY)]).toEqual([65, [2, 5]])
  stop.lines[0]!.BatchNo = ''
  stop.listExchangeQuantityUnit[0]!.QUANTITY = 0
  // Brings the stop's amount in line with the edited units before it is confirmed: 0 cartons and 5
  // loose pieces give the 5 that is expected in V_QUANTITY.
  ExchangeChangeQuantity(stop)
  await screen.ConfirmQuantity(1)
  expect(JSON.parse((await queued())[0]!.messagePushDetails[0]!.PARAM)).toEqual(
    expect.arrayContaining([
      expect.objectContaining({ name: 'V_QUANTITY', value: 5 }),
      expect.objectContaining({ name: 'V_BATCHNO', value: null }),
    ]),
  )
})

test('a queue that can’t be read while an order waits for the server is told with its reason', async () => {
  const { world, sql, device, scanOrder } = await picker()
  fallBehind(world)
  await settled(scanOrder('SC2603000102'))
  // With the table gone, the next look at the queue fails while the order is still waiting. Two
  // alerts follow, as the controller adds the one with the reason when the failure comes during a
  // push.
  await sql.executeSql('DROP TABLE OFFLINE_SYNC_MESSAGEPUSHDETAIL', [])
  await pass(1_000)
  expect(device.alerts).toEqual([
    queueUnreadable,
    expect.stringMatching(/^Lỗi check dữ liệu chưa đồng bộ lên hệ thống ./),
  ])
})

test('after a hand-over the former picker’s work is awaited too', async () => {
  const { app, screen, world, scanOrder, goPicking } = await picker()
  await scanOrder('SC2603000103')
  await goPicking()
  // From here on the server receives picks without executing them, so the pick of 1001 is still
  // open when 1002 takes over the device.
  world.received.isBehind = true
  await settled(screen.ConfirmQuantity(1))
  app.root.globals = world.signIn(world.users.get('1002')!)
  screen.run.leave()
  screen.job.clear()
  await settled(scanOrder('SC2603000103'))
  // The new picker has sent nothing, yet the order stays away: its figures would not include the
  // pick of 1001 until the server has executed it.
  expect(screen.job.codes).toEqual([])
  world.received.catchUp()
  await nextTry()
  expect(screen.job.codes).toEqual(['SC2603000103'])
})

// Action 0 skips every stop and ends with a notice, action 1 confirms every stop and ends with a
// success. In both cases the end is told once, not once per stop.
test.each([
  [0, 'notice'],
  [1, 'success'],
])('the end of a walk whose stops were left with %i is told as a %s', async (action, tone) => {
  const { screen, device, scanOrder, goPicking } = await picker()
  await scanOrder('SC2603000102')
  await goPicking()
  const alert = vi.spyOn(device.dialogs, 'alert')
  while (screen.run.infoProduct) await screen.ConfirmQuantity(action)
  expect(alert).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ tone }))
})

test('goods have left once nothing is listed any more, until the next walk', async () => {
  const { screen, world, scanOrder, goPicking } = await picker()
  const { output, voucher } = screen
  const [, order] = world.orders
  pickWhole(world, order!.code)
  await scanOrder(order!.code)
  output.outputLocation = 'S01-01-01'
  const line = order!.lines[1]!
  const { requested } = line
  const hasLeft = []
  // Each round gives how many listed lines are unticked, and how many pieces are requested beyond
  // what was picked. One unticked line, or 3 pieces still to pick, keeps `hasLeft` false; the last
  // round has neither, so it turns true.
  for (const [unticked, missing] of [[1], [0, 3], [0, 3], [0]] as const) {
    line.requested = requested + (missing ?? 0)
    await output.OutputProducts()
    for (const listed of output.listOutputProduct.slice(0, unticked)) listed.IsCheck = false
    await voucher.CreateOutputVoucher()
    hasLeft.push(output.hasLeft)
  }
  // Three more pieces give the next walk something to pick, and starting that walk has to take
  // `hasLeft` back to false.
  line.requested += 3
  await goPicking()
  expect([...hasLeft, output.hasLeft]).toEqual([false, false, false, true, false])
})

test('what a colleague picks after an output has still to leave', async () => {
  const { screen, world, scanOrder } = await picker()
  const { output, voucher } = screen
  const [, order] = world.orders
  pickWhole(world, order!.code)
  const [line] = order!.lines
  // The order starts 2 pieces short, so the output below covers what is picked so far and not the
  // whole order.
  line!.picked -= 2
  await scanOrder(order!.code)
  await output.OutputProducts()
  output.outputLocation = 'S01-01-01'
  await voucher.CreateOutputVoucher()
  line!.picked += 2
  await scanOrder(order!.code)
  // The colleague's 2 pieces complete the picking, but they came after the output. Done areas
  // alone must not count as goods that have left.
  expect([screen.job.areas.isDone, output.hasLeft]).toEqual([true, false])
})

test('an order that was scanned in a dead zone is loaded once the network is back, and none that was left or is over', async () => {
  const { app, screen, world, scanOrder, goPicking } = await picker()
  const codes = () => screen.job.codes
  const findNetwork = async () => {
    app.root.IsOnline = true
    await nextTry()
  }
  app.root.IsOnline = false
  await scanOrder('SC2603000102')
  expect(codes()).toEqual([])
  await findNetwork()
  expect(codes()).toEqual(['SC2603000102'])

  await settled(screen.ClearAll())
  fallBehind(world)
  await settled(scanOrder('SC2603000103'))
  // Dismissing the gate gives up the waiting scan. Afterwards the server catches up and the
  // network goes and returns, and none of these may load the order after all.
  screen.gate.dismiss()
  await pass()
  world.received.isBehind = false
  world.received.catchUp()
  app.root.IsOnline = false
  await pass()
  await findNetwork()
  expect(codes()).toEqual([])

  await scanOrder('SC2603000101')
  await goPicking()
  app.root.IsOnline = false
  // The walk ends without a network, so the reload that follows the last stop can't get through
  // and is dismissed as well.
  while (screen.run.infoProduct) await settled(screen.ConfirmQuantity(1))
  screen.gate.dismiss()
  await pass()
  await findNetwork()
  // The order is still held but its areas are from before the walk, and `isOutdated` has to say so
  // even when the network is back. Once the order is ended, a returning network must not bring it
  // back either.
  expect(screen.job.areas.isOutdated).toBe(true)
  await settled(screen.ClearAll())
  app.root.IsOnline = false
  await pass()
  await findNetwork()
  expect(codes()).toEqual([])
})
