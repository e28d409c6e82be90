/*
 * Walks a picker through distribution orders in a browser, with a practice world as the server and
 * its warehouse. A Picker does what recurs at a shelf; the tests put the trouble between those
 * steps: a lost network, a full disk, refusals, a server that lags, a small screen. Faults are
 * planted in the world, in the phone's database or in the page before the step that should meet
 * them. The results are read from the order lines, the server's stock and the messages it
 * received, once phone.sent() has let the queue run empty.
 */
import { Output } from '@practice/picking/output'
import { Printers } from '@practice/printing/printing'
import type { World } from '@practice/World'
import { test } from '@tests/support/browser'
import { isWhollyInSight } from '@tests/support/isWhollyInSight'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'
import { Picker } from './Picker'

const tool = 'Lấy hàng theo lệnh chia'
const orderBox = 'Scan mã lệnh chia'

/** Where the products of the first order are, without the reserve. */
function places(world: World): Record<string, Record<string, number>> {
  const names = world.orders[0]!.lines.map(({ product }) => product.name)
  // The product names are the keys, so two lines of the same product would become one entry.
  return Object.fromEntries(names.map((name) => [name, serverStock(world, name, { reserve: false })]))
}

test('an order is picked to the unit, through a lost network, a restart, an empty shelf and a skip', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new Picker(phone)
  const { messages } = world.received
  const [order] = world.orders
  await phone.startTool(tool)
  await phone.scan(order!.code, orderBox)
  await phone.press('THÊM NGƯỜI LẤY HÀNG')
  await page.getByPlaceholder('Nhập người hỗ trợ').fill('1002')
  await phone.press(page.getByRole('dialog').getByText('Đỗ Thị Bích Ngọc'))
  // The helper is picked from the list, but the dialog is closed without confirming. Such a helper
  // doesn't count, and the start is held up until that is settled.
  await phone.press('Đóng')
  await picker.goPicking()
  await phone.closeAlert('Vui lòng xác nhận lại người hỗ trợ!')
  await phone.seeNo('Đang hỗ trợ')
  await phone.press('THÊM NGƯỜI LẤY HÀNG')
  // Nothing is typed or chosen again: the dialog has kept the name, and only the confirmation was
  // lacking.
  await phone.press('XÁC NHẬN')
  await phone.see('Đang hỗ trợ: Đỗ Thị Bích Ngọc')
  await picker.goPicking()
  await picker.take('A01-01-01', 'Mì ăn liền tôm chua cay 75 g')

  await phone.loseNetwork()
  // 35 of one delivery and 45 of another. The code on the carton stands for another product too.
  await picker.scanAt('A01-01-02', 'Phở bò ăn liền 65 g', 1)
  for (const lot of ['L30', 'L91']) await phone.see('Số lô: ' + lot)
  // The scanned code fits two products, so the picker has to say which one is in hand before
  // anything can be confirmed.
  await page.getByRole('radio', { name: 'Phở bò ăn liền 65 g' }).check()
  await phone.press('Xác nhận')
  // Both steps have a button with the same name. Waiting for the second step keeps the next press
  // from landing on the first one.
  await page.getByLabel('Đúng sản phẩm').waitFor()
  await phone.press('Xác nhận')
  // Three are asked for.
  await picker.find('A02-01-03', 'Đường cát trắng 1 kg')
  await phone.count('Gói', 2)
  await phone.press('Xác nhận')
  await phone.see('A02-02-03')
  // A quick double press may skip one stop only. B01-01-01 is the very next one, so a second skip
  // would have gone past it.
  await phone.pressTwice('Bỏ qua')
  await phone.see('B01-01-01')
  await phone.reload()
  // Orders can't be loaded without a network, so the restarted tool says so and takes up the order
  // once the network is back.
  await phone.closeAlert('Vui lòng kiểm tra kết nối mạng trước khi quét lệnh chia!')

  await phone.findNetwork()
  await phone.see(phone.button('ĐI LẤY HÀNG'))
  await phone.sent()
  // One message for each confirmed pick: noodles, phở and sugar. The skipped stop sends none.
  expect(messages.length).toBe(3)
  await picker.goPicking()
  // The sugar was picked one short, so its shelf is offered again for the last packet.
  await phone.see('A02-01-03')
  await phone.press('Bỏ qua')
  await picker.take('A02-02-03', 'Mì ăn liền tôm chua cay 75 g')
  await picker.take('B01-01-01', 'Sữa tươi có đường 180 ml')
  await picker.take('B01-02-03', 'Trà xanh không đường 455 ml')
  await picker.take('C02-01-01', 'Kem đánh răng bạc hà 180 g')
  await phone.see('Đã hoàn tất lấy hàng trong khu vừa chọn')
  await phone.sent()
  // The 3 from before and one for each of the four stops just taken; skipping the sugar again adds
  // nothing.
  expect(messages.length).toBe(7)
  await phone.press('OK')

  await phone.press('XUẤT HÀNG')
  await phone.see('Danh sách sản phẩm cần xuất')
  await phone.scan('S01-01-01')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('TẠO PHIẾU XUẤT')
  // Pressed twice in a hurry, yet one voucher has to be printed once, as the list of prints shows
  // at the end.
  await phone.pressTwice('Đồng ý')
  await page.getByLabel('Máy in kho A').check()
  await phone.press('Xác nhận')
  await phone.see('In phiếu xuất thành công')
  await phone.pressTwice('OK')
  await phone.press('KẾT THÚC LỆNH CHIA')
  await phone.press('Đồng ý')
  await phone.seeNo(order!.code)

  expect(refusals(world)).toEqual([])
  // One table for two checks: the quantities picked on the order and those on the voucher have to
  // be the same.
  const quantities = {
    'Mì ăn liền tôm chua cay 75 g': 80,
    'Phở bò ăn liền 65 g': 80,
    'Đường cát trắng 1 kg': 2,
    'Sữa tươi có đường 180 ml': 54,
    'Trà xanh không đường 455 ml': 7,
    'Kem đánh răng bạc hà 180 g': 36,
  }
  expect(Object.fromEntries(order!.lines.map(({ product, picked }) => [product.name, picked]))).toEqual(quantities)
  // A shelf that was emptied is absent, as A01-01-01 is for the noodles. The rest adds up: of 100
  // phở 20 stay and 80 are at the exit, of 3 sugar 1 and 2.
  expect(places(world)).toEqual({
    'Mì ăn liền tôm chua cay 75 g': { 'A02-02-03': 15, 'S01-01-01': 80 },
    'Phở bò ăn liền 65 g': { 'A01-01-02': 20, 'S01-01-01': 80 },
    'Đường cát trắng 1 kg': { 'A02-01-03': 1, 'S01-01-01': 2 },
    'Sữa tươi có đường 180 ml': { 'B01-01-01': 47, 'B02-02-03': 48, 'S01-01-01': 54 },
    'Trà xanh không đường 455 ml': { 'B01-02-03': 46, 'S01-01-01': 7 },
    'Kem đánh răng bạc hà 180 g': { 'C02-01-01': 41, 'S01-01-01': 36 },
  })
  const [voucher] = world.use(Output).vouchers
  expect(Object.fromEntries(voucher!.lines.map(({ product, quantity }) => [product.name, quantity]))).toEqual(
    quantities,
  )
  expect(world.use(Printers).printed).toEqual([expect.stringContaining(voucher!.code)])
})

test('a phone that finds a network hours later sends nobody for what was picked with another one', async ({
  phone,
  secondPhone,
}) => {
  const [order] = phone.world.orders
  // map() returns a plain array; the cast makes it a pair, so that neither picker may be
  // undefined.
  const [picker, other] = [phone, secondPhone].map((one) => new Picker(one)) as [Picker, Picker]
  for (const one of [picker, other]) {
    await one.phone.startTool(tool)
    await one.phone.scan(order!.code, orderBox)
    await one.goPicking()
    await one.phone.see('A01-01-01')
  }
  // Both phones stand at the same shelf now. From here on this one can't learn that the other
  // empties the stop.
  await phone.loseNetwork()
  await other.take('A01-01-01', 'Mì ăn liền tôm chua cay 75 g')
  await secondPhone.see('A01-01-02')
  await secondPhone.sent()

  await phone.page.evaluate(() => {
    const { now } = Date
    // The clock goes on running, 3 × 3,600,000 ms or three hours ahead. It is changed in this page
    // only and lasts until a reload; new Date() without arguments still reads the real time.
    Date.now = () => now() + 3 * 3_600_000
  })
  await phone.findNetwork()
  await picker.goPicking()
  // The first shelf was done by the other phone meanwhile, so the walk has to begin at the next
  // one.
  await phone.see('A01-01-02')
  await phone.press(phone.page.getByLabel('Quay lại'))
  await phone.see(phone.page.getByLabel('Tìm chức năng'))
})

test('a pick that the phone can’t store is confirmed again, and booked once', async ({ phone, expect }) => {
  const { page, world } = phone
  const picker = new Picker(phone)
  const [order] = world.orders
  await phone.startTool(tool)
  await phone.press(page.getByLabel('Quay lại'))
  // The next page brings this change into the phone's database: the last step of the pick can't be stored with 45. Its
  // text stands in "…", which the phone's SQLite has to take for one.
  world.published.push({
    PULLDETAILID: 1,
    PULLID: 1,
    CREATEDDATE: new Date().toISOString(),
    SQLSTATEMENT: `CREATE TRIGGER FULL_DISK BEFORE INSERT ON OFFLINE_SYNC_MESSAGEPUSHDETAIL WHEN NEW.PARAM LIKE "%""V_PICKEDQUANTITY"",""value"":45,%"
      BEGIN SELECT RAISE(ABORT, 'database or disk is full'); END`,
  })
  // The trigger aborts one insert only, that of the quantity 45. The pick is 80, with 35 from the
  // first delivery and 45 from the second, so the failure comes when part of the work is already
  // written, and that part has to be undone as well.
  await phone.openTool(tool)
  await phone.scan(order!.code, orderBox)
  await picker.goPicking()
  await phone.see('A01-01-01')
  await phone.press('Bỏ qua')
  await picker.take('A01-01-02', 'Phở bò ăn liền 65 g')
  await phone.closeAlert('database or disk is full')

  // Two cartons of 30 and, after a slip, 15 packets.
  await phone.count('Gói', 0)
  await phone.count('Gói', 15)
  // 2 × 30 + 15 is 75. After the 35 of the first delivery 40 are left for the second, so the
  // trigger lets this attempt through.
  await phone.pressTwice('Xác nhận')
  await phone.see('A02-01-03')
  await phone.sent()
  expect(world.received.messages.length).toBe(1)
  // One message, taken without a refusal and complete. Remains of the failed attempt would show as
  // a second message or as more details.
  expect(world.received.messages.map(({ refusal, message }) => [refusal, message.messagePushDetails.length])).toEqual([
    [undefined, 4],
  ])
  expect(order!.lines.map(({ picked }) => picked)).toEqual([0, 75, 0, 0, 0, 0])
  // Picked goods stand at X01-01-01 as long as no voucher is made; in the first test, where one
  // is, they are at the exit.
  expect(places(world)['Phở bò ăn liền 65 g']).toEqual({ 'A01-01-02': 25, 'X01-01-01': 75 })
})

test('work that waits on the phone holds the order back until it is sent', async ({ phone, expect }) => {
  const { page, world } = phone
  const picker = new Picker(phone)
  await phone.startTool(tool)
  await phone.scan('SC2603000103', orderBox)
  // A helper taken by mistake: the next name is typed at once.
  await phone.pressTwice('THÊM NGƯỜI LẤY HÀNG')
  // Typed without a click into a box, so the dialog has to put the cursor there itself, also after
  // a double press on its button.
  await page.keyboard.type('1002')
  await phone.press(page.getByRole('listitem').getByRole('button'))
  await phone.press(page.getByRole('button', { name: /^Bỏ / }))
  await page.keyboard.type('2001')
  await phone.press(page.getByRole('listitem').getByRole('button'))
  await phone.press('XÁC NHẬN')
  await picker.goPicking()
  await phone.see('D02-02-01')
  await phone.loseNetwork()
  await picker.take('D02-02-01', 'Hộp thủy tinh 640 ml')
  await phone.closeAlert('Đã hoàn tất lấy hàng trong khu vừa chọn')

  // It can be left, which starts nothing; the next step that needs the server asks again.
  const waiting = page.getByRole('dialog', { name: 'Thông báo' })
  // The dialog counts what still waits on the phone. It comes although the walk is finished,
  // because the pick was made without a network.
  await waiting.getByText('Total: ').waitFor()
  await phone.see('Không có kết nối wifi. Ứng dụng sẽ tự gửi lại…')
  expect(await pageFlaws(page)).toEqual([])
  await phone.pressBack()
  await phone.seeNo(waiting)
  // Closing the dialog didn't settle anything: the start needs the server, so the same dialog has
  // to come back.
  await phone.press('ĐI LẤY HÀNG')
  await phone.press('ĐỒNG BỘ NGAY')
  await phone.closeAlert('Không có kết nối wifi. Vui lòng kiểm tra lại kết nối wifi.')
  await phone.findNetwork()
  // Nobody presses a button this time. The phone sends by itself as soon as it can, and the dialog
  // has to go away on its own.
  await phone.seeNo(waiting)
  await phone.sent()
  expect(world.received.messages.length).toBe(1)
  await phone.see(phone.button('ĐI LẤY HÀNG'))
})

test('on a handheld the picker sees what they confirm, and a second scan is no quantity', async ({ phone, expect }) => {
  const { page, world } = phone
  const picker = new Picker(phone)
  const noodles = 'Mì ăn liền tôm chua cay 75 g'
  await page.setViewportSize(handheldScreen)
  await phone.startTool(tool)
  await phone.scan(world.orders[0]!.code, orderBox)
  await picker.goPicking()
  await phone.see('A01-01-01')
  await phone.press('Quét bằng camera')
  await phone.showCamera('B01-01-01')
  await phone.see(page.locator('dialog.refusal'))
  await phone.closeAlert('Scan sai vị trí')
  await picker.find('A01-01-01', noodles)

  expect(await pageFlaws(page)).toEqual([])
  const cartons = page.getByRole('spinbutton', { name: 'Thùng' })
  for (const part of [
    page.getByText(noodles),
    cartons,
    page.getByRole('spinbutton').last(),
    phone.button('Xác nhận'),
  ]) {
    // Playwright carries the function into the page as text, so it may use nothing from outside
    // itself. Polling gives the page time to scroll.
    await expect.poll(() => part.evaluate(isWhollyInSight), { message: String(part) }).toBe(true)
  }

  await phone.press(cartons)
  // The box for cartons has the cursor, so a scan taken for typing would end up as a quantity. The
  // code is of another product and has to be refused, with the 2 left as it was.
  await phone.scan(world.warehouse.products.find(({ name }) => name === 'Đường cát trắng 1 kg')!.packs[0]!.lot)
  await phone.closeAlert()
  expect(await cartons.inputValue()).toBe('2')
})

test('beside an open keyboard the box for loose pieces comes into sight, unless a finger may aim at another', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new Picker(phone)
  const [order] = world.orders
  const box = (unit: string) => page.getByRole('spinbutton', { name: unit, exact: true })
  // The open keyboard is imitated by a lower viewport; the width stays that of the handheld.
  const withKeyboard = { ...handheldScreen, height: 283 }
  // The order is changed in the world before it is scanned, as the phone works with what it loads
  // then.
  order!.lines = order!.lines.filter(({ product }) => /^(Mì|Sữa)/.test(product.name))
  order!.lines.at(-1)!.requested = 52
  await page.setViewportSize(handheldScreen)
  await phone.startTool(tool)
  await phone.scan(order!.code, orderBox)
  await picker.goPicking()
  await picker.find('A01-01-01', 'Mì ăn liền tôm chua cay 75 g')
  await phone.press(box('Thùng'))
  await page.setViewportSize(withKeyboard)
  await phone.count('Thùng', 1)
  await expect.poll(() => box('Gói').evaluate(isWhollyInSight)).toBe(true)

  await page.setViewportSize(handheldScreen)
  await phone.press('Bỏ qua')
  await phone.see('A02-02-03')
  await phone.press('Bỏ qua')
  await picker.find('B01-01-01', 'Sữa tươi có đường 180 ml')
  await phone.press(page.getByRole('checkbox', { name: /^Lốc/ }))
  await page.setViewportSize(withKeyboard)
  await phone.press(box('Thùng'))
  // Measured with the cursor already in the box for cartons. The bounding box is relative to the
  // viewport, so any scrolling after the typed 0 would show as a difference.
  const place = await box('Lốc').boundingBox()
  await page.keyboard.type('0')
  await phone.see(box('Hộp'))
  expect(await box('Lốc').boundingBox()).toEqual(place)
})

test('a pick that the server refused three times is not picked again unwarned', async ({ phone, expect }) => {
  const { world } = phone
  const picker = new Picker(phone)
  const order = world.orders.find(({ code }) => code === 'SC2603000103')!
  await phone.startTool(tool)
  await phone.scan(order.code, orderBox)
  await picker.goPicking()
  // The refusals are lined up before the pick. Three are used up when the count reaches 3, which
  // leaves one for the next attempt.
  world.received.faults.push('refuse', 'refuse', 'refuse', 'refuse')
  await picker.take('D02-02-01', 'Hộp thủy tinh 640 ml')
  await phone.until(
    async () => (await phone.select('SELECT 1 FROM OFFLINE_SYNC_MESSAGEPUSH WHERE EXEC_COUNT = 3')).length,
  )
  await phone.closeAlert('Đã hoàn tất lấy hàng trong khu vừa chọn')
  // The walk isn't resumed at this question: the goods are in the cart already, and going on
  // unwarned could have them picked a second time.
  await phone.answer(
    'Có 1 thao tác chưa được máy chủ ghi nhận. Ứng dụng sẽ tự gửi lại. Không lấy lại hàng đã lấy. Vẫn tiếp tục?',
    'Bỏ qua',
  )

  // The server takes it now, before it says what is left to pick.
  await picker.goPicking()
  await phone.sent()
  await phone.see('Danh sách sản phẩm không đủ tồn')
  // The pick that was refused so often is booked once in the end, with its 3 boxes.
  expect(order.lines.map(({ picked }) => picked)).toEqual([3])
})

test('a pick that can’t be sent any more is named once, and the next user waits for those of the last one', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new Picker(phone)
  const lost = page.getByRole('dialog', { name: 'Việc chưa được ghi nhận' })
  await phone.startTool(tool)
  await phone.scan('SC2603000103', orderBox)
  await picker.goPicking()
  world.received.faults.push('refuse', 'refuse', 'refuse')
  await picker.take('D02-02-01', 'Hộp thủy tinh 640 ml')
  await phone.until(
    async () => (await phone.select('SELECT 1 FROM OFFLINE_SYNC_MESSAGEPUSH WHERE EXEC_COUNT = 3')).length,
  )
  // select() runs any statement, here an update of every waiting message. It has to come before
  // the alert is closed, since the age of the pick decides whether it is reported as lost.
  await phone.select("UPDATE OFFLINE_SYNC_MESSAGEPUSH SET CREATEDATE = '2026-01-05T08:15:30.250Z'")
  await phone.closeAlert('Đã hoàn tất lấy hàng trong khu vừa chọn')
  await phone.see(lost.getByText('3 Hộp thủy tinh 640 ml'))
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('TRƯỞNG NHÓM ĐÃ XEM')
  // The order is loaded anew.
  await phone.until(async () => !(await page.getByLabel('TẤT CẢ').isChecked()))

  // From here the server takes messages without booking them at once, so the next user finds work
  // of the last one still open.
  world.received.isBehind = true
  await picker.goPicking()
  await picker.take('D02-02-01', 'Hộp thủy tinh 640 ml')
  await phone.until(() => world.received.waiting.length)
  // Not awaited yet: the tool can't finish opening while the dialog about the last user's work is
  // up, so waiting here would block the press that clears it.
  const opened = phone.startTool(tool, { user: '1002' })
  await phone.see('Server - Có 1 dữ liệu')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('THỰC HIỆN ĐỒNG BỘ NGAY')
  await opened
  await phone.see(phone.button('ĐI LẤY HÀNG'))
  // The lost pick was not booked, so the 3 are from the pick that was made anew.
  expect(world.orders.find(({ code }) => code === 'SC2603000103')!.lines.map(({ picked }) => picked)).toEqual([3])
})
