/*
 * Plays visits of the picking by light against practice sale orders and a device that records what
 * it is told. Scans go in through the controller's parts and the lights' answers through the
 * serial port; out come written texts, speech, alerts and queued picks, which the tests compare.
 * An answer can book only after orders are taken in, the first stop is reached and its product is
 * scanned. The device's records grow through a test, so some are emptied midway to count from
 * there. The group code stands for orders 11, 12 and 13.
 */
import { expect, test, vi } from 'vitest'
import { DataUpdates } from '@/module/offlineapp/engine/DataUpdates'
import { groupCode, saleOrder, SaleOrders } from '@practice/saleOrders/SaleOrders'
import { pass, passUntil } from '@tests/support/pass'
import { diskFull } from '@tests/support/storageFault'
import { workingApp } from '@tests/support/workingApp'
import { orderOf } from '../../shared/run/pickDetails'
import { SearchLocationPickingLightController } from './SearchLocationPickingLightController'

/**
 * In an off text the slot stands behind the 0: 0.2 darkens slot 2, whereas 1.2 asks slot 1 for a
 * quantity of 2.
 */
const allOff = '0.1,0.2,0.3,0.4,0.5,0.6,0.7,0.8,0.9,0.10,0.11,0.12'

async function connected() {
  const made = await workingApp()
  // Each call is a new visit on the same device: held orders and slots are remembered, but the
  // codes scanned in the visit before are not.
  async function open() {
    const screen = new SearchLocationPickingLightController(made.app.forPage())
    await screen.connect()
    return screen
  }
  async function answer(...frames: string[]) {
    // All frames arrive in one piece, each ended by a carriage return, so later answers are
    // already waiting while the first is being booked.
    made.device.receive(new TextEncoder().encode(frames.join('\r') + '\r'))
    await pass()
    await passUntil(() => made.app.working.count === 0)
  }
  return { ...made, screen: await open(), open, answer }
}

/**
 * Ends at a stop that is still dark, with its product awaited. All areas are ticked after the
 * suggestion, which has to come first because it makes the list of them.
 */
async function toFirstStop({ job, walk }: SearchLocationPickingLightController) {
  await job.SuggestedLocation()
  for (const area of job.areas.lstParentLocation) area.IsCheck = true
  await walk.PickingProduct()
}

test('an answer books only a slot that was lit, and one that failed to be stored is lit again', async () => {
  const { screen, answer, device, queued, failStorageOnce } = await connected()
  await screen.orders.GetAllocatedProductBySO(groupCode)
  await toFirstStop(screen)
  // The product isn't scanned yet, so both answers are refused, and nothing is sent after the off
  // text of the start: a resend would light goods that nobody has seen.
  await answer('1.2', '1.2')
  expect(device.written).toEqual(['a1.0111,a2.0112,a12.0113', allOff])
  await screen.walk.scanProduct('wrong')
  // The prompt of the start, the refusal, and the prompt once more, which follows when the refusal
  // has been spoken.
  await passUntil(() => device.spoken.length === 3)
  expect(device.spoken.map((text) => text.slice(0, 7))).toEqual(['Đến kệ ', 'Scan mã', 'Đến kệ '])

  await screen.walk.scanProduct(screen.walk.run.infoProduct!.ProductID)
  device.alerts.length = 0
  failStorageOnce()
  // One answer is broken, one names a slot without a light, and one fits slot 1 but meets the
  // storage failure. The last frame lists two slots and still counts as one answer.
  await answer('1', '7.1', '1.2,2.3')
  await passUntil(() => device.written.length === 6)
  expect(device.alerts).toEqual([
    'Đèn LED trả dữ liệu về bị thiếu! Xác nhận lại việc lấy hàng từ đèn.',
    'Không tìm thấy liên kết giữa đèn và sản phẩm đang lấy! Xác nhận lại việc lấy hàng từ đèn.',
    expect.stringContaining(diskFull),
  ])
  // One text for the scan and one after each of the three refused answers. They are all alike
  // because nothing was booked.
  expect(device.written.slice(2)).toEqual(Array(4).fill('1.2,2.3,12.4'))
  expect(await queued()).toEqual([])

  // The page lists the orders as they were lit. Only what was confirmed there is left for the app to put out.
  device.written.length = 0
  // The lights ask for 2, 3 and 4, which makes 9. The answer of slot 1 takes its 2 away and leaves
  // 7.
  expect(screen.walk.run.infoProduct!.Quantity).toBe(9)
  await answer('1.2')
  expect(screen.walk.run.infoProduct!.Quantity).toBe(7)
  // Without a frame the first open light is meant, slot 2. The app has to put that one out itself,
  // and the skip then darkens just slot 12, the last one open.
  await screen.walk.ConfirmPickProduct()
  await screen.walk.skip()
  expect(device.written).toEqual(['0.2', '0.12'])
  expect(await queued()).toHaveLength(2)
})

test('a button that bounces lights none again that was pressed in the same moment', async () => {
  const { screen, answer, device } = await connected()
  await screen.orders.GetAllocatedProductBySO(groupCode)
  await toFirstStop(screen)
  await screen.walk.scanProduct(screen.walk.run.infoProduct!.ProductID)
  device.written.length = 0
  // The second press finds slot 1 already booked and asks for a resend. That waits its turn behind
  // the answer of slot 2, so it names slot 12 alone; sent at once, it would have lit slot 2 again.
  await answer('1.2', '1.2', '2.3')
  expect(device.written).toEqual(['12.4'])
})

test('the two deliveries of an order make one light, and both are booked once by a double press', async () => {
  const { screen, answer, device, world, push } = await connected()
  await screen.orders.GetAllocatedProductBySO(saleOrder(1))
  await toFirstStop(screen)
  await screen.walk.skip()
  await screen.walk.scanProduct(screen.walk.run.infoProduct!.ProductID)
  expect(device.written.at(-1)).toBe('1.7')
  // Only the slot of an answer is matched, so 99 books the 7 that were asked for. The first press
  // ends the stop, and the second, meant for that stop, is dropped without an alert.
  await answer('1.99', '1.99')
  expect(device.alerts).toEqual([])
  await push()
  expect(world.use(SaleOrders).orders[0]!.lines.map(({ picked }) => picked)).toEqual([0, 7, 0])
})

test('two deliveries that give the same quantity are both picked', async () => {
  const { screen, answer, device, world, push } = await connected()
  const { lines } = world.use(SaleOrders).orders[0]!
  // With 6 the two deliveries give 3 each. If one were taken for a duplicate of the other, the
  // light would ask for 3 instead of 6.
  lines[1]!.requested = 6
  await screen.orders.GetAllocatedProductBySO(saleOrder(1))
  await toFirstStop(screen)
  expect(device.alerts).toEqual([])
  await screen.walk.skip()
  await screen.walk.scanProduct(screen.walk.run.infoProduct!.ProductID)
  expect(device.written.at(-1)).toBe('1.6')
  await answer('1.6')
  await push()
  expect(lines.map(({ picked }) => picked)).toEqual([0, 6, 0])
})

test('the voice and the lights ask for goods that are ordered by six in what leaves the shelf', async () => {
  const { screen, device, sql } = await connected()
  await screen.orders.GetAllocatedProductBySO(groupCode)
  await screen.job.SuggestedLocation()
  // Changed on the device between the suggestion and the start, which is why toFirstStop isn't
  // used. The quantities 2, 3 and 4 become 12, 18 and 24, together 54.
  const bySix = 'UPDATE WHS_ALLOCATEDPRODUCT_GET SET EXCHANGEQUANTITY = 6'
  await sql.executeSqlMultiRow([{ query: bySix, listparams: [[]] }])
  for (const area of screen.job.areas.lstParentLocation) area.IsCheck = true
  await screen.walk.PickingProduct()
  await screen.walk.scanProduct(screen.walk.run.infoProduct!.ProductID)
  expect([device.spoken.at(-1), device.written.at(-1)]).toEqual([
    expect.stringMatching(/Lấy54 Gói$/),
    '1.12,2.18,12.24',
  ])
})

test('a reconnect lights a stop only once its product is scanned', async () => {
  const { screen, answer, device, queued } = await connected()
  await screen.orders.GetAllocatedProductBySO(saleOrder(1))
  await toFirstStop(screen)
  // The stop still waits for its product, so this reconnect sends no quantities and the answer
  // after it books nothing.
  await screen.connect()
  await answer('1.5')
  expect(await queued()).toEqual([])
  await screen.walk.scanProduct(screen.walk.run.infoProduct!.ProductID)
  await screen.connect()
  await answer('1.5')
  // Once for the scan and once for the second reconnect.
  expect(device.written.filter((text) => text === '1.5')).toHaveLength(2)
  expect(await queued()).toHaveLength(1)
})

test('a cable that is found pulled at "CHỌN" leaves the first stop to be said after the reconnect', async () => {
  const { screen, device } = await connected()
  await screen.orders.GetAllocatedProductBySO(saleOrder(1))
  // Set after the order is taken in, as that writes to the lights too. The write that fails is the
  // off text with which the start begins.
  vi.spyOn(device.usbSerial, 'write').mockRejectedValueOnce('gone')
  await toFirstStop(screen)
  expect([screen.link.IsConnectError, device.spoken]).toEqual([true, []])
  await screen.connect()
  expect(device.spoken).toEqual([expect.stringMatching(/^Đến kệ /)])
})

test('lights that are on go out with the page, and a dark stop sends none', async () => {
  const { screen, open, answer, device } = await connected()
  await screen.orders.GetAllocatedProductBySO(groupCode)
  await toFirstStop(screen)
  device.written.length = 0
  screen.leave()
  expect(device.written).toEqual([])

  const next = await open()
  // No order is scanned in this visit: those of the first one are still held on the device.
  await toFirstStop(next)
  device.written.length = 0
  await next.walk.scanProduct(next.walk.run.infoProduct!.ProductID)
  await answer('2.3')
  next.leave()
  // Slot 2 was answered and is dark already, so leaving puts out just 12 and 1.
  expect([device.written, device.alerts]).toEqual([['1.2,2.3,12.4', '0.12,0.1'], []])

  const unlit = await open()
  // Without slots no order has a light. The scan still leads to waiting for quantities, but there
  // is no text to send and none to put out.
  unlit.slots.reset()
  await toFirstStop(unlit)
  device.written.length = 0
  await unlit.walk.scanProduct(unlit.walk.run.infoProduct!.ProductID)
  unlit.leave()
  expect([unlit.walk.run.awaited, device.written]).toEqual(['quantity', []])
})

test('a later visit asks about unconfirmed lights again, and orders taken in once more have their lines once', async () => {
  const { screen, open, answer, device } = await connected()
  await screen.orders.GetAllocatedProductBySO(groupCode)
  // The ending doesn't make it another code: this scan is refused as already done, the first of
  // the two alerts below.
  await screen.orders.GetAllocatedProductBySO(groupCode + '-2')
  // Slots 1 and 12 are confirmed, and slot 3 holds no order. Slot 2 stays open and is cancelled
  // next.
  await answer('a.1', 'a.3', 'a.12')
  await screen.slots.SOCancelConfirm(screen.slots.lstSOConfirm[0]!)
  expect(screen.slots.lstSOConfirm).toEqual([])
  // Each visit takes the three orders in again and gives them three more slots: 3, 6, 9, 12. The
  // fourth visit finds no room, while the lines stay at six throughout.
  for (let visit = 0, last = screen; visit < 4; visit++) {
    last.leave()
    last = await open()
    await last.orders.GetAllocatedProductBySO(groupCode + '-1')
    expect(last.job.lines.lstRequestProduct).toHaveLength(6)
  }
  // Slot 2 goes out on the cancel, is asked about again by the next visit, and then once more
  // together with the new slots 3, 4 and 11.
  expect(device.written.slice(1, 4)).toEqual(['0.2', 'a2.0112', 'a2.0112,a3.0111,a4.0112,a11.0113'])
  expect(device.alerts).toEqual([
    'Đã quét mã đơn hàng ' + groupCode,
    `Không còn vị trí không thể lấy thêm đơn hàng ${groupCode}-1! Vui lòng không đi lấy đơn hàng ${groupCode}-1`,
  ])
})

test('short stock ends the start; leaving an order to another picker drops them all', async () => {
  const { screen, device } = await connected()
  await screen.orders.GetAllocatedProductBySO(saleOrder(3))
  await screen.SuggestedLocation()
  expect(device.alerts).toEqual([
    expect.stringMatching(`${saleOrder(3)} cần lấy là 5 Cái nhưng trong kho chỉ tồn 2 Cái$`),
  ])
  expect(screen.job.step).toBe(1)
  await screen.orders.GetAllocatedProductBySO(saleOrder(2))
  // Order 2 brought up the warning that is cancelled here. That drops order 3 as well, although it
  // was held before.
  await screen.orders.MessageWarnningCancel()
  expect(device.written.at(-1)).toBe(allOff)
  expect([screen.job.held.listSO, screen.slots.lstSOConfirm]).toEqual([[], []])
})

test('when an order is left to another picker, those still to be picked are named, and go on where they were', async () => {
  const { screen, answer, device, world } = await connected()
  const [first, finished, third] = [11, 12, 13].map(saleOrder) as [string, string, string]
  // Order 12 is already picked on the server, so it must not be named among those to scan again.
  for (const line of world.use(SaleOrders).named(finished)[0]!.lines) line.picked = line.requested
  async function leaveToOther() {
    await screen.orders.GetAllocatedProductBySO(saleOrder(2))
    await screen.orders.MessageWarnningCancel()
  }
  // Nothing is held yet, so nobody has to be told: the single alert expected below comes from the
  // second call.
  await leaveToOther()
  await screen.orders.GetAllocatedProductBySO(groupCode)
  await toFirstStop(screen)
  await screen.walk.scanProduct(screen.walk.run.infoProduct!.ProductID)
  await answer('1.2')
  await screen.job.ReturnStep1()
  // Dropping the orders also forgets the scanned codes. Otherwise the group code would be refused
  // below as already scanned.
  await leaveToOther()
  // One by one, or by their common code.
  for (const code of [first, groupCode]) await screen.orders.GetAllocatedProductBySO(code)
  expect(device.alerts).toEqual([expect.stringMatching(`giữ đơn ${first}, ${third}\\..* vui lòng quét lại`)])
  // The 2 booked before the drop stay booked, hence the 0 of the first order. It comes in twice,
  // by its own code and by the group's, yet has its lines once.
  expect(screen.job.lines.lstRequestProduct.map((line) => [orderOf(line), line.Quantity])).toEqual([
    [first, 0],
    [first, 24],
    [finished, 0],
    [finished, 0],
    [third, 4],
    [third, 2],
  ])
})

test('of the orders of one code, only those with goods are held and keep a light', async () => {
  const { screen, device, world, app } = await connected()
  const [first, second, third] = [11, 12, 13].map(saleOrder)
  const scanWithout = async (order: string) => {
    world.use(SaleOrders).named(order)[0]!.lines = []
    await screen.orders.GetAllocatedProductBySO(groupCode)
    return screen.slots.lstbluetoothSO.flatMap(({ VoucherConcern }) => VoucherConcern || [])
  }
  expect(await scanWithout(third!)).toEqual([first, second])
  // Newer data takes the lines of the held orders from the device. With their lines in place, the
  // same code would be refused as already scanned.
  world.renewData()
  await app.use(DataUpdates).checkVersion()
  // The third order is still without goods, so now two are named and their slots are free.
  expect(await scanWithout(second!)).toEqual([first])
  expect(screen.job.held.codes).toEqual([first])
  expect(device.alerts.filter((text) => text.startsWith('Đơn hàng'))).toEqual(
    [third, `${second}, ${third}`].map((orders) => expect.stringContaining(orders + ' không có sản phẩm cần lấy')),
  )
})

test('after newer data a full set can be scanned again, by an order or by their common code, also in a later visit', async () => {
  const { screen, open, device, world, app } = await connected()
  const sales = world.use(SaleOrders)
  const codes = Array.from({ length: 12 }, (_, index) => saleOrder(200 + index))
  // The copies differ in their code alone and share one array of lines, so a change to the lines
  // of one would show in all twelve.
  sales.orders.push(...codes.map((code) => ({ ...sales.named(saleOrder(6))[0]!, code })))
  sales.groups.set('LH12', codes)
  await screen.orders.GetAllocatedProductBySO('LH12')
  const { lstbluetoothSO } = screen.slots
  for (const visit of [screen, await open()]) {
    world.renewData()
    await app.use(DataUpdates).checkVersion()
    // All slots are taken, but lines are lost, so the server is asked first. The refusal comes
    // when its reply holds none of the lost orders.
    await visit.orders.GetAllocatedProductBySO(saleOrder(1))
    expect(device.alerts.at(-1)).toContain('Không còn vị trí')
    for (const [code, back] of [
      [codes[0]!, codes.slice(0, 1)],
      ['LH12', codes],
    ] as const) {
      await visit.orders.GetAllocatedProductBySO(code)
      expect(visit.job.lines.lstRequestProduct.map(orderOf)).toEqual(back)
    }
    // Orders that come back keep their place and their slot: the list still has twelve codes, and
    // the slots are as they were after the first scan.
    expect([visit.job.held.codes, visit.slots.lstbluetoothSO]).toEqual([codes, lstbluetoothSO])
  }
})
