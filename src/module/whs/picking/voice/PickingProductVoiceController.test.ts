/*
 * Drives the voice picking screen for several orders against a practice server, from loading the
 * orders through the walk to the output voucher. The tests steer the server and the device, by
 * letting the server fall behind, losing an answer or going offline, and then read what was
 * alerted, spoken, asked and booked. Each test builds its own picker with two orders loaded, so
 * none depends on another. Waits are driven by the `pass` and `nextTry` helpers: a request that
 * the server can't serve yet is left pending, the server catches up, and the next try shows what
 * the screen does with it.
 */
import { expect, test, vi } from 'vitest'
import { CameraError } from '@/device/camera/CameraError'
import { Output } from '@practice/picking/output'
import { SkipReports } from '@practice/voicePicking/SkipReports'
import { fallBehind } from '@tests/support/fallBehind'
import { nextTry, pass, settled } from '@tests/support/pass'
import { pickWhole } from '@tests/support/picking/pickedOrder'
import { voicePicker } from '@tests/support/picking/voicePicker'
import { lostAnswer } from '@tests/support/practiceApp'
import { serverStock } from '@tests/support/serverStock'
import type { Servers } from '@tests/support/testApp'
import { PickingProductVoiceController } from './PickingProductVoiceController'

const [first, second] = ['SC2612000101', 'SC2612000102']

/**
 * `instead` may answer a request in place of the practice server; where it returns undefined, the
 * server answers itself. The orders are loaded one after the other, so `first` is the job's first
 * code, which skip reports name.
 */
async function picker(instead?: Servers) {
  const made = await voicePicker((app) => new PickingProductVoiceController(app.forPage()), { instead })
  for (const code of [first, second]) await made.screen.job.load(code)
  return made
}

type Picker = Awaited<ReturnType<typeof picker>>

test('orders stay on the page past a refusal, so that one that the server knows no more can be removed', async () => {
  const { app, screen, device, world } = await picker()
  world.orders = world.orders.filter(({ code }) => code !== first)
  // The server no longer knows `first`, so adding a third order is refused as a whole: the two
  // codes and their areas stay as they were, and the alert names the order to remove.
  await screen.job.load('SC2612000103')
  expect([screen.job.codes, screen.job.areas.lstParentLocation.length, device.alerts]).toEqual([
    [first, second],
    2,
    ['Không tìm thấy lệnh chia ' + first],
  ])
  await screen.ClearAllByVoucherConcern(first)
  expect(screen.job.codes).toEqual([second])
  // From here to the end one more alert may come, which makes two with the refusal above.
  await screen.job.load('SC26')
  world.orders = []
  await screen.ClearAllByVoucherConcern(second)
  expect([screen.job.codes, app.$localstorage.getTwice('listVourcher'), device.alerts.length]).toEqual([
    [],
    { listSO: [] },
    2,
  ])
})

test.each([
  ['without a network', ({ app }: Picker) => (app.root.IsOnline = false)],
  ['while the server is behind', ({ world }: Picker) => fallBehind(world)],
])('the only order is removed %s, and nothing is waited for', async (_, hinder) => {
  const made = await picker()
  const { screen } = made
  // One order goes before the hindrance starts, so the hindrance meets just the removal of the
  // last one. The load after it has no codes left to ask about, and the gate must not hold the
  // picker.
  await screen.ClearAllByVoucherConcern(first)
  hinder(made)
  await settled(screen.ClearAllByVoucherConcern(second))
  expect([screen.job.codes, screen.gate.isHolding]).toEqual([[], false])
})

test('once the last order goes, a load that still waits for the server asks it for nothing', async () => {
  const { screen, world, device, asked } = await picker()
  await screen.ClearAllByVoucherConcern(first)
  // The loads during setup have asked already, so later requests are counted from here.
  const loads = asked('GetAllocatedProductGroupByParentLocation').length
  fallBehind(world)
  // Not awaited: with the server behind, this load has to be still pending when the last order is
  // removed.
  void screen.job.load()
  await settled(screen.ClearAllByVoucherConcern(second))
  world.received.catchUp()
  // The pending load gets its next try now. It must notice that the job is empty instead of asking
  // with the codes it started with.
  await nextTry()
  expect([asked('GetAllocatedProductGroupByParentLocation').length - loads, device.alerts]).toEqual([0, []])
})

test('pick lines stay on the device with their job, and go when the page opens without one', async () => {
  const { app, sql, open, goPicking } = await picker()
  // Opens the page anew, lets its start run, and counts the pick lines left in the device's table.
  const linesAtOpening = async () => {
    open()
    await pass(0)
    return (await sql.select('SELECT 1 FROM WHS_ALLOCATEDPRODUCT', [])).totalrow
  }
  await goPicking()
  expect(await linesAtOpening()).toBe(3)
  // The stored job is what keeps the lines. Without it the next opening finds no job to resume and
  // clears the table.
  app.$localstorage.remove('listVourcher')
  expect(await linesAtOpening()).toBe(0)
})

test('a stop of two orders is one message for each, also for one that gets nothing, and is booked once', async () => {
  const { screen, device, goPicking, take, steps, failStorageOnce } = await picker()
  await goPicking()
  // The stop asks for 26, so 27 is one too many; 0 and an emptied field are too little. Each is
  // refused with an alert and leaves nothing to send.
  for (const quantity of [27, 0, '' as unknown as number]) await take(quantity)
  failStorageOnce()
  // 6 is a valid quantity, so the fourth alert comes from the failed storage. No steps may remain
  // from it, or the next confirmation would book on top of them.
  await take(6)
  expect([device.alerts.map((text) => text.slice(18, 37)), await steps()]).toEqual([
    ['không được lớn hơn ', 'không được nhỏ hơn ', 'không được nhỏ hơn ', expect.any(String)],
    [],
  ])
  // Two confirmations at once stand for a double tap. The 14 all go to the first order and the
  // second gets a message with 0, so there are two messages, not four.
  await Promise.all([take(14), take(14)])
  expect(await steps()).toMatchObject([
    [{ V_VOUCHERCONCERN: first, V_QUANTITY: 14, v_TOLOCATIONID: 3069 }, { V_PICKEDQUANTITY: 14 }],
    [{ V_VOUCHERCONCERN: second, V_QUANTITY: 0 }, { V_PICKEDQUANTITY: 0 }],
  ])
  // The next product shows that the double tap moved the walk on by one stop, not two.
  expect(screen.run.infoProduct!.ProductName).toBe('Bánh quy bơ')
})

test.each([
  ['ConfirmPickProduct', Array(3).fill('Đã hoàn tất lấy hàng trong khu vừa chọn.')],
  ['skipStop', ['Đã hoàn tất lấy hàng trong khu vừa chọn']],
] as const)('after a last stop that ends by %s the voice says so', async (end, spoken) => {
  const { screen, device, goPicking } = await picker()
  await goPicking()
  // Passes the first stop, so that the call under test ends the last one.
  await screen.skipStop()
  // Drops the prompts of the walk, so that just the closing words are compared.
  device.spoken.length = 0
  await screen[end]()
  // A prompt comes again 4 seconds after its end, so 8 seconds hold it at 0, 4 and 8: three times.
  // The end after a skip goes through `sayOnce` and is heard once.
  await pass(8_000)
  expect(device.spoken).toEqual(spoken)
})

test('a skip for a fault of the goods needs its note, its photo and the server; "later" needs nothing', async () => {
  const { app, screen, world, device, goPicking } = await picker()
  const { run } = screen
  await goPicking()
  const { skip } = screen
  skip.Skip.ErrorType = '4'
  // Each attempt gets one obstacle further: no note, then no photo because the camera was denied,
  // then no network. `stopsMade` staying at 1 proves that none of them left the stop.
  await screen.SkipFunction()
  skip.Skip.Note = 'Thùng 10'
  const { takePicture } = device.camera
  device.camera.takePicture = () => Promise.reject(new CameraError('denied', true))
  await skip.TakePhotoOffline()
  await screen.SkipFunction()
  device.camera.takePicture = takePicture
  await skip.TakePhotoOffline()
  app.root.IsOnline = false
  await screen.SkipFunction()
  expect([device.alerts, run.stopsMade]).toEqual([
    [
      'Vui lòng điền thêm thông tin để KSNB dễ hỗ trợ!',
      'Vui lòng cho phép KALTU truy cập camera trong CÀI ĐẶT (SETTING)',
      'Vui lòng chụp hình để KSNB dễ hỗ trợ!',
      'Cần Online để thao tác chức năng xác nhận bỏ qua sản phẩm!',
    ],
    1,
  ])
  app.root.IsOnline = true
  // Read before the skip, since `infoProduct` is the next stop afterwards.
  const { ProductID, LocationID, ExpiredDate } = run.infoProduct!
  // `SkipFunction` is joined, so two taps send one report and skip one stop.
  await Promise.all([screen.SkipFunction(), screen.SkipFunction()])
  app.root.IsOnline = false
  // The next stop has a fresh form with reason "1", which passes offline and without evidence. It
  // was the last stop, hence the null below, and the list still holds one report.
  await settled(screen.SkipFunction())
  const goods = { ProductID, LocationID, ExpiredDate, VoucherConcern: first, Quantity: 26 }
  expect([world.use(SkipReports).reports, run.infoProduct]).toEqual([
    [{ ...goods, ErrorType: '4', Note: 'Thùng 10', ImageData: btoa('picture'), CreateUser: '1001' }],
    null,
  ])
})

// Reason "2" says that the shelf is empty, so the 14 already taken are confirmed and the stock
// falls from 200 to 186. Reason "1" leaves the stop with nothing booked, and the stock stays at
// 200.
test.each([
  ['2', 14],
  ['1', 0],
] as const)('with 14 of 26 typed, a skip for reason %s books %i', async (reason, booked) => {
  const { screen, world, goPicking, push } = await picker()
  await goPicking()
  screen.run.infoProduct!.TotalQuantity = 14
  screen.skip.Skip.ErrorType = reason
  await screen.SkipFunction()
  // The booking has to reach the practice server before its stock is read.
  await push()
  expect([serverStock(world, 'DG bồ kết 650G')['E01-01-01'], screen.run.infoProduct!.ProductName]).toEqual([
    200 - booked,
    'Bánh quy bơ',
  ])
})

test('a note and a photo that were entered for one product are not sent for the next', async () => {
  const { screen, world, device, goPicking, take } = await picker()
  await goPicking()
  screen.skip.Skip.Note = 'Thùng 10'
  await screen.skip.TakePhotoOffline()
  // Confirming moves to the next stop, and with it to a new form. The reason set below therefore
  // meets an empty note, which is checked before the photo.
  await take()
  screen.skip.Skip.ErrorType = '4'
  await screen.SkipFunction()
  expect([world.use(SkipReports).reports, device.alerts]).toEqual([
    [],
    ['Vui lòng điền thêm thông tin để KSNB dễ hỗ trợ!'],
  ])
})

test('the place of a voucher outlasts a reload, and ends when an order comes or goes', async () => {
  const { screen } = await picker()
  const { output, job } = screen
  // Sets a place, makes the change and tells whether the place survived. The three changes run in
  // turn on the same screen, so each starts with a place set afresh.
  const stays = async (change: () => Promise<unknown>) => {
    output.outputLocation = 'S01-01-01'
    await change()
    return output.outputLocation !== ''
  }
  expect([
    await stays(() => job.load()),
    await stays(() => job.load('SC2612000201')),
    await stays(() => screen.ClearAllByVoucherConcern(first)),
  ]).toEqual([true, false, false])
})

const remove = (screen: Picker['screen']) => screen.ClearAllByVoucherConcern(second)
const scan = ({ job }: Picker['screen']) => job.load(second)

// `before` runs ahead of the reload, `meanwhile` while the first list is open. `hasLeft` is what
// the screen should say after the first voucher.
test.each([
  ['was scanned', 'has still to leave', [remove], [scan], false],
  ['was removed', 'leaves nothing to wait for', [], [remove], true],
  ['was removed and scanned again', 'has still to leave', [], [remove, scan], false],
])('an order that %s while the list is open %s', async (_, __, before, meanwhile, hasLeft) => {
  const { screen, world, asked } = await picker()
  const { job, output, voucher } = screen
  for (const code of [first, second]) pickWhole(world, code)
  for (const change of before) await change(screen)
  await job.load()
  const vouchers = []
  for (const changes of [meanwhile, []]) {
    await output.OutputProducts()
    for (const change of changes) await change(screen)
    // Set after the changes, because an order that comes or goes clears the place.
    output.outputLocation = 'S01-01-01'
    await voucher.CreateOutputVoucher()
    vouchers.push([asked('CreateOutputVoucher').length, job.areas.isDone, output.hasLeft])
  }
  // The second round changes nothing. If `second` has still to leave, it sends a second voucher;
  // if it was removed, the count stays at 1, since there is nothing to send.
  expect(vouchers).toEqual([
    [1, true, hasLeft],
    [hasLeft ? 1 : 2, true, true],
  ])
})

test('a voucher that comes too early brings the list again once the server has caught up, and no voucher', async () => {
  const { screen, world, goPicking, take, push, asked } = await picker()
  await goPicking()
  await take()
  await take()
  await push()
  await screen.output.OutputProducts()
  screen.output.outputLocation = 'S01-01-01'
  // The server falls behind after the list was shown, so it is the voucher that has to wait, not
  // the list.
  fallBehind(world)
  await screen.voucher.CreateOutputVoucher()
  await pass(5_000)
  expect(screen.gate.isHolding).toBe(true)
  world.received.catchUp()
  await nextTry()
  // One voucher request and two list requests: once the server has caught up, the list is fetched
  // again for the picker to look at, and the voucher isn't sent a second time by itself.
  expect([screen.gate.isHolding, asked('CreateOutputVoucher').length, asked('GetAllocatedProductBySO')]).toMatchObject([
    false,
    1,
    Array(2).fill({ strVoucherConcern: `${first},${second},` }),
  ])
})

test('on the next visit a voucher whose answer was lost is told once, and what was picked since can leave', async () => {
  // `pop` hands out the lost answer once; later requests find the array empty and reach the
  // practice server.
  const answers = [lostAnswer]
  const { screen, open, device, goPicking, take, push } = await picker((url) =>
    url.endsWith('/CreateOutputVoucher') ? answers.pop() : undefined,
  )
  await goPicking()
  await take()
  await push()
  await screen.output.OutputProducts()
  screen.output.outputLocation = 'S01-01-01'
  await screen.voucher.CreateOutputVoucher()
  // Picked after the voucher whose answer was lost, so this product is on no voucher and must
  // still be listed on the next visit.
  await take()
  await push()
  device.alerts.length = 0

  const { job, output } = open()
  // The page resumes its stored job by itself, without being awaited, so the list is asked for
  // once both codes are back.
  await vi.waitUntil(() => job.codes.length === 2)
  const listed = []
  // Asked twice, to show that the alert about the lost voucher isn't repeated while the list stays
  // the same.
  for (let time = 0; time < 2; time++) {
    await output.OutputProducts()
    listed.push(output.listOutputProduct.map(({ ProductName }) => ProductName))
  }
  expect([listed, device.alerts]).toEqual([
    Array(2).fill(['Bánh quy bơ']),
    [expect.stringContaining('Phiếu xuất đã được tạo')],
  ])
})

test('goods that were ticked only after a voucher’s answer was lost stay listed, as they are on none', async () => {
  const answers = [lostAnswer]
  const { screen, world, device, goPicking, take, push } = await picker((url) =>
    url.endsWith('/CreateOutputVoucher') ? answers.pop() : undefined,
  )
  const { output, voucher } = screen
  await goPicking()
  await take()
  await push()
  await output.OutputProducts()
  output.outputLocation = 'S01-01-01'
  // The stop gives one line for each order. With the second unticked, the voucher whose answer
  // gets lost covers `first` alone.
  output.listOutputProduct[1]!.IsCheck = false
  await voucher.CreateOutputVoucher()
  output.listOutputProduct[1]!.IsCheck = true
  // The server did make the first voucher, so this one is refused as existing. The refusal takes
  // the line of `first` off the list and must leave that of `second`, which was ticked since.
  await voucher.CreateOutputVoucher()
  expect(output.listOutputProduct).toMatchObject([{ DevisionCode: second, IsCheck: true }])
  expect(device.alerts.slice(1)).toEqual([
    expect.stringContaining('Phiếu xuất đã được tạo, nhưng ứng dụng không nhận được mã phiếu'),
    expect.stringMatching(/^\[EXISTED].*vui lòng xuất lại!$/),
  ])
  // Now the remaining line goes out on a voucher of its own, and neither order is on two.
  await voucher.CreateOutputVoucher()
  const outputOrders = world.use(Output).vouchers.map(({ lines }) => lines.map(({ order }) => order))
  expect(outputOrders).toEqual([[first], [second]])
})
