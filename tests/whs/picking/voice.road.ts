/*
 * Walks a picker by voice through one or several orders at once, checking what is spoken as well
 * as what is shown. A VoicePicker scans the orders, goes to the shelves and prints the voucher;
 * the practice world gives the stock, the reports of skipped goods and the locks on areas. The
 * kind of store is set before the tool is opened. Bookings and stock are compared after the
 * voucher is printed, when everything has been sent.
 */
import { Printers } from '@practice/printing/printing'
import { Locks } from '@practice/voicePicking/Locks'
import { SkipReports } from '@practice/voicePicking/SkipReports'
import { setStoreKind } from '@practice/voicePicking/storeKind'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'
import { VoicePicker } from './VoicePicker'

const [shampoo, biscuits, wipes] = ['DG bồ kết 650G', 'Bánh quy bơ', 'Khăn ướt em bé']

test('two orders are picked by voice in one walk, past a mistyped code, a skip and a restart', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new VoicePicker(phone)
  setStoreKind(world, 'plain')
  await phone.startTool('Lấy hàng theo lệnh chia Voice')
  await picker.scanOrders('SC2612000101')
  // One digit short of a real code; the orders already scanned have to stay on the list.
  await phone.scan('SC261200010')
  await phone.closeAlert('Không tìm thấy lệnh chia')
  await picker.scanOrders('SC2612000102')
  await picker.goPicking()
  await picker.goTo('E01-01-01')
  // The shelf is visited once for both orders: 14 + 12 is 26 bottles, spoken as 2 cartons of 12
  // and 2 loose ones.
  await phone.hear('dầu gội bồ kết 650 gram. Lấy2 Thùng 2 Chai')
  expect(await pageFlaws(page)).toEqual([])
  for (const [quantity, refusal] of [
    [27, 'không được lớn hơn'],
    [0, 'không được nhỏ hơn'],
  ] as const) {
    await phone.count('Số lượng thực lấy:', quantity)
    await phone.press('Xác nhận')
    await phone.closeAlert(refusal)
    // The cursor has to be back in the box after a refusal, as the next quantity is entered right
    // away.
    await phone.until(() => page.locator('input.quantity:focus').count())
  }
  await phone.count('Số lượng thực lấy:', 26)
  await phone.pressTwice('Xác nhận')

  await picker.goTo('E01-02-01')
  await phone.press('Bỏ qua')
  await page.getByLabel('- Chọn lý do').selectOption('Sai barcode sản phẩm')
  await page.getByLabel('Ghi chú').fill('Tem rách')
  await phone.press('- Chụp hình sản phẩm lỗi')
  await phone.takePhoto()
  await phone.see(page.getByAltText('Hình sản phẩm lỗi'))
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Xác nhận')
  await phone.hear('Đến kệ eb01 01 01')
  await phone.sent()

  await phone.reload()
  await picker.goPicking()
  // The skip with a reason didn't settle the biscuits: after the restart their shelf comes up
  // again.
  await phone.see('E01-02-01')
  await phone.press('Bỏ qua')
  await picker.takeAt('EB01-01-01')
  await phone.hear('Đã hoàn tất lấy hàng trong khu vừa chọn.')
  await phone.sent()
  await phone.press('XUẤT HÀNG')
  await phone.see('Danh sách sản phẩm cần xuất')
  // The shampoo was taken in one go, but has to be listed separately for each order.
  for (const line of [`${shampoo} SC2612000101`, `${shampoo} SC2612000102`])
    await phone.see(page.getByRole('cell', { name: line }))
  await picker.printVoucher('S01-01-01')
  await phone.press('KẾT THÚC LỆNH CHIA')
  await phone.answer('hoàn tất việc lấy hàng')
  await phone.seeNo('SC2612000101')

  // Each quantity stands twice. The first order has 14 shampoo and no biscuits, the second 12
  // shampoo and 3 wipes.
  expect([picker.booked('SC2612000101'), picker.booked('SC2612000102')].flat(2)).toEqual([14, 14, 0, 0, 12, 12, 3, 3])
  expect([serverStock(world, shampoo), serverStock(world, wipes)]).toEqual([
    { 'E01-01-01': 174, 'S01-01-01': 26 },
    { 'EB01-01-01': 47, 'S01-01-01': 3 },
  ])
  // One report, although the shelf was skipped twice: the second skip gave no reason.
  expect(world.use(SkipReports).reports).toMatchObject([
    { ErrorType: '3', Note: 'Tem rách', Quantity: 4, ImageData: expect.stringMatching(/^\/9j\//) },
  ])
  expect([refusals(world), world.use(Printers).printed.length]).toEqual([[], 1])
})

test('an order is picked beside a colleague, through an empty shelf and a server that lags', async ({
  phone,
  expect,
}) => {
  const { world } = phone
  const picker = new VoicePicker(phone)
  setStoreKind(world, 'plain')
  await phone.startTool('Lấy hàng theo lệnh chia Voice - Online')
  await picker.scanOrders('SC2612000201')
  await picker.goPicking()
  await phone.closeAlert('Khu vực đang được 1002')
  await phone.press('ĐI LẤY HÀNG')

  // The shampoo is received but not booked yet when the next shelf is reported empty, so that
  // report has to wait until the server has caught up.
  world.received.isBehind = true
  await picker.goTo('E01-01-01')
  await phone.count('Số lượng thực lấy:', 7)
  await phone.press('Xác nhận')
  await picker.goTo('E01-02-01')
  await phone.sent()
  await phone.press('Báo hết hàng')
  await phone.see('Server - Có 1 dữ liệu chưa được đồng bộ!')
  world.received.isBehind = false
  world.received.catchUp()
  await phone.closeAlert('Ứng dụng sẽ gợi ý lại những sản phẩm bạn vừa báo hết hàng!')
  // Once the shelf is reported empty, the biscuits are suggested at another one.
  await picker.goTo('E01-02-03')
  await phone.loseNetwork()
  await phone.press('Xác nhận')
  // Leaving the last shelf without a network puts up the dialog of waiting work; it has to clear
  // itself when the network returns.
  await phone.see('Total: 2')
  await phone.findNetwork()
  await phone.sent()
  await phone.see('Đã hoàn tất lấy hàng! Bạn có muốn tiến hành XUẤT HÀNG?')
  await phone.see('Đỗ Thị Bích Ngọc chưa hoàn tất khu EB/1488')
  await phone.press('Đồng ý')
  await phone.see('Danh sách sản phẩm cần xuất')
  await phone.see(phone.page.getByRole('cell', { name: shampoo, exact: true }))
  await picker.printVoucher('S01-01-02')

  expect(picker.booked('SC2612000201').flat()).toEqual([7, 7, 6, 6, 0, 0])
  // The shelf reported empty keeps its 50 on the server. The 6 biscuits come from the second
  // shelf, which goes from 50 to 44.
  expect([serverStock(world, shampoo), serverStock(world, biscuits)]).toEqual([
    { 'E01-01-01': 193, 'S01-01-02': 7 },
    { 'E01-02-01': 50, 'E01-02-03': 44, 'S01-01-02': 6 },
  ])
  expect(world.use(SkipReports).reports.map(({ Quantity }) => Quantity)).toEqual([7, 6])
  const locks = world.use(Locks).held.filter(({ order }) => order === 'SC2612000201')
  // The picker's own lock is gone once the work is done, while that of the colleague, who is still
  // picking, stays.
  expect([refusals(world), locks.map(({ holder }) => holder.UserName)]).toEqual([[], ['1002']])
})
