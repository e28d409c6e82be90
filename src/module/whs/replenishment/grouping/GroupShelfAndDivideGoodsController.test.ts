/*
 * Drives the regrouping screen as a worker would, against a practice server and a simulated
 * device, and checks what is alerted, asked, queued and finally booked. A trip runs from `Begin`
 * through `SelectLocation` and `Start` to `shelfProved`, after which quantities and devices are
 * entered. `StartAddProduct` closes that stage at step 4, and `ChamVaoViTri`, a second
 * `shelfProved` and `btnAccept` carry out a put at step 5. Queued work changes the server's stock
 * on `push`, so stock is read after it. Questions take their replies from `device.answers`: 2
 * declines, and once the list is used up they are agreed to.
 */
import { expect, test } from 'vitest'
import { Regrouping } from '@practice/replenishment/Regrouping'
import { pass, settled } from '@tests/support/pass'
import { serverStock } from '@tests/support/serverStock'
import { workingApp } from '@tests/support/workingApp'
import { GroupShelfAndDivideGoodsController } from './GroupShelfAndDivideGoodsController'

test('counts and moves that can’t be stored are stored whole by the next press, and once', async () => {
  const { app, device, world, queued, push, failStorageOnce } = await workingApp()
  const screen = new GroupShelfAndDivideGoodsController(app.forPage())
  await screen.Begin()
  screen.SelectLocation(134)
  await screen.Start()
  screen.shelfProved()
  const [broth, ...others] = screen.goods.lstProductGroup
  // An empty field and one piece more than the 10 in stock are both refused, each with its own
  // alert, so neither press leaves step 4.
  for (const typed of ['', 11] as const) {
    broth!.QUANTITY = typed
    await screen.StartAddProduct()
  }
  for (const group of [broth!, others[0]!, others[1]!]) group.QUANTITY = 3
  screen.goods.CheckProduct(others[2]!)
  for (const imei of ['NEW1', 'NEW2']) await screen.scanImei(imei)
  // The second of the two batches.
  failStorageOnce(/NEW2/)
  await screen.StartAddProduct()
  // The first batch must not stay queued when the second fails, or the next press would store it a
  // second time.
  expect([screen.step, await queued()]).toEqual([4, []])
  // Two presses at once stand for a double tap: the second must neither store the counts again nor
  // raise an alert.
  await Promise.all([screen.StartAddProduct(), screen.StartAddProduct()])

  screen.ChamVaoViTri()
  screen.shelfProved()
  failStorageOnce()
  await screen.btnAccept()
  await Promise.all([screen.btnAccept(), screen.btnAccept()])
  expect(device.alerts).toEqual([
    'Vui lòng nhập số lượng châm hàng, xin cảm ơn!',
    expect.stringContaining('Số lượng lấy [11] không được lớn hơn tồn hệ thống [10]'),
    expect.stringContaining('Lỗi khi chạy xử lý chênh lệch kệ.'),
    expect.stringContaining('Lỗi ghi nhận dữ liệu cần đồng bộ lên hệ thống.'),
  ])
  // Two count batches and one move make 3 messages; a move stored by both presses would make 4.
  // One put takes one group off the list, so 3 of the 4 remain and the screen stays at step 5.
  expect([screen.step, screen.goods.lstProductGroup.length, (await queued()).length]).toEqual([5, 3, 3])
  await push()
  // Of the 10 in stock, 3 were moved and 7 stay. The other two products still lie whole on the
  // first shelf, because their puts were never confirmed.
  expect(['Hạt nêm 900 g', 'Tương ớt 250 g', 'Điện thoại phổ thông'].map((name) => serverStock(world, name))).toEqual([
    { 'GK01-01-01': 7, 'GK01-02-01': 3 },
    { 'GK01-01-01': 6 },
    { 'GK01-01-01': 5 },
  ])
})

test('a scan asks before it changes the list, and a device that turns up or is missing later is counted before it moves', async () => {
  const { app, device, world, push } = await workingApp()
  const [first, second, third] = [...world.use(Regrouping).imeis.keys()] as [string, string, string]
  const screen = new GroupShelfAndDivideGoodsController(app.forPage())
  await screen.Begin()
  screen.SelectLocation(134)
  await screen.Start()
  screen.shelfProved()
  const phones = screen.goods.lstProductGroup.at(-1)!
  const listed = () => phones.lstImei.flatMap(({ IMEI, ISDELETED }) => (ISDELETED ? [] : IMEI))
  screen.goods.CheckProduct(phones)
  // These decline the first two questions: `first` stays on the list and SLIP isn't added. The
  // removals of `second` and `third` are then agreed to, which leaves `first` alone.
  device.answers = [2, 2]
  for (const imei of [first, 'SLIP', second, third]) await screen.scanImei(imei)
  expect([listed(), device.questions.map((text) => text.slice(0, 18))]).toEqual([
    [first],
    ['Xác nhận xóa IMEI ', 'Xác nhận thêm IMEI', 'Xác nhận xóa IMEI ', 'Xác nhận xóa IMEI '],
  ])
  await screen.StartAddProduct()

  screen.goods.CheckProduct(phones)
  for (const imei of [first, second, 'FOUND']) await screen.scanImei(imei)
  // Three further scans bring just two more questions, from 4 to 6. The device struck off before
  // the count is back, and the one that was kept is gone.
  expect([listed(), device.questions.length]).toEqual([[second, 'FOUND'], 6])
  screen.ChamVaoViTri()
  screen.shelfProved()
  await screen.btnAccept()
  await push()
  expect(serverStock(world, phones.row.PRODUCTNAME)).toEqual({ 'GK01-02-03': 2 })
  expect(world.use(Regrouping).processes.flatMap(({ imei, confirmed }) => (imei ? confirmed : []))).toEqual([0, 1, 0])
})

test.each([
  { who: 'nobody', helpers: [], named: '' },
  { who: 'two colleagues', helpers: ['1002', '1003'], named: ',1002,1003,' },
])('the move names who helped, letter for letter: $who', async ({ helpers, named }) => {
  const { app, queued } = await workingApp()
  const screen = new GroupShelfAndDivideGoodsController(app.forPage())
  await screen.Begin()
  for (const username of helpers) screen.helpers.updateStaffUser({ username, fullname: '' })
  // "XÁC NHẬN", also of an empty list.
  screen.helpers.SearchLocationSupportUserName()
  screen.SelectLocation(134)
  await screen.Start()
  screen.shelfProved()
  await screen.StartAddProduct()
  screen.ChamVaoViTri()
  screen.shelfProved()
  await screen.btnAccept()
  // Compared as JSON text, so the order of the entries, the lower-case v in `v_TOLOCATIONID` and
  // the written null of `V_IMEI` all count. The names of helpers have a comma at both ends too,
  // while nobody gives an empty string.
  const parameters = [
    ['V_EXPIREDDATE', 'a date', 'Hạn sử dụng'],
    ['V_PRODUCTID', '1010134001', 'Mã sản phẩm'],
    ['V_QUANTITY', 6, 'Số lượng vừa châm'],
    ['V_SUGGESTEDLOCATIONID', 13401, 'Vị trí đề xuất'],
    ['V_SUGGESTEDQUANTITY', 6, 'Số lượng đề xuất'],
    ['V_PUTAWAYUSER', 1001, 'NV lấy hàng'],
    ['V_FROMLOCATIONID', 13401, 'Từ vị trí'],
    ['v_TOLOCATIONID', 13404, 'Đến vị trí'],
    ['V_ROOTPRODUCTID', '1010134001', 'Mã sản phẩm gốc'],
    ['V_INVENTORYSTATUSID', 1, 'Trạng thái sản phẩm'],
    ['V_SUPPORTUSERIDLIST', named, 'DSNV hỗ trợ'],
    ['V_ACTIONTYPE', 31, 'Loại lấy hàng'],
    ['V_REASON', 0, 'Lý do xuất'],
    ['V_IMEI', null, 'Imei sản phẩm'],
  ].map(([name, value, notes]) => ({ name, value, notes }))
  const [message] = await queued()
  // The time differs from run to run, so it is replaced by a fixed text before the comparison.
  expect(message!.messagePushDetails.at(-1)!.PARAM.replace(/[\d-]+T[\d:.]+Z/, 'a date')).toBe(
    JSON.stringify(parameters),
  )
})

test('a server that writes null for none has no shelf to regroup', async () => {
  const { app, device } = await workingApp({
    instead: (url) => (url.endsWith('/GetRequestStockGroupOrDelivery') ? '{"IsError":false,"t":null}' : undefined),
  })
  const screen = new GroupShelfAndDivideGoodsController(app.forPage())
  await screen.Begin()
  screen.SelectLocation(134)
  await screen.Start()
  expect(device.alerts).toEqual(['Không có sản phẩm cần  gộp/rải hàng. Vui lòng chọn khu khác!'])
})

test('a shelf that was regrouped isn’t offered again before the server has booked its moves', async () => {
  const { app, world } = await workingApp()
  const screen = new GroupShelfAndDivideGoodsController(app.forPage())
  await screen.Begin()
  screen.SelectLocation(134)
  await screen.Start()
  screen.shelfProved()
  await screen.StartAddProduct()
  world.received.isBehind = true
  // Ends only because each accepted put shortens the list; one that was refused would keep it
  // going for ever.
  while (screen.goods.lstProductGroup.length > 0) {
    screen.ChamVaoViTri()
    screen.shelfProved()
    await settled(screen.btnAccept())
  }
  screen.SelectLocation(134)
  await settled(screen.Start())
  // Step 2 is still the choice of a shelf: `Start` must not reach the shelf while the server is
  // behind with its moves.
  expect(screen.step).toBe(2)
  // `Begin` isn't expected to finish by itself here; dismissing the gate lets it go, and the
  // screen ends at step 1.
  await settled(screen.Begin())
  screen.gate.dismiss()
  await pass()
  expect(screen.step).toBe(1)
})

test('a shelf is left without a question until one of its products is scanned, and once it is left', async () => {
  const { app, device } = await workingApp()
  const screen = new GroupShelfAndDivideGoodsController(app.forPage())
  await screen.Begin()
  const toShelf = async () => {
    screen.SelectLocation(134)
    await screen.Start()
    screen.shelfProved()
  }
  await toShelf()
  await screen.BackStep()
  expect([screen.step, device.questions]).toEqual([2, []])
  await toShelf()
  await screen.scanProduct(screen.goods.productIds[0]!)
  device.answers = [2]
  await screen.BackStep()
  expect([screen.step, device.questions.length]).toEqual([4, 1])
  await screen.BackStep()
  // Once the shelf is left there is nothing to give up, so this adds no question to the two
  // already asked.
  await screen.mayLeave()
  expect([screen.step, device.questions.length]).toEqual([2, 2])
})
