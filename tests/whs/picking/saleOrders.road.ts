/*
 * Drives the sale order picking tools in a browser, from scanning the orders to the message that
 * all is picked, against a practice world that plays the server. A SaleOrderPicker does the steps
 * that recur at a shelf, while the phone fixture scans, presses, cuts the network and reloads.
 * What was picked, stocked and packed is compared only at the end, after phone.sent(), because a
 * pick can still wait on the phone when the screen has moved on. The lights test adds a second
 * page for the lights, in the same browser context.
 */
import { freeBins, groupCode, saleOrder, SaleOrders, usedBin } from '@practice/saleOrders/SaleOrders'
import { test } from '@tests/support/browser'
import { Hands } from '@tests/support/Hands'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { diskFull } from '@tests/support/storageFault'
import { textBox } from '@tests/support/textBox'
import { biscuits, porridge, SaleOrderPicker, tea, tissues, water } from './SaleOrderPicker'

const orderBox = 'Scan mã đơn hàng'
const areaDone = 'Đã hoàn tất lấy hàng trong khu vừa chọn'
/**
 * The message for a finished area begins with the same words, so the lookahead keeps this pattern
 * from accepting it: "… lấy hàng trong khu vừa chọn" doesn't match.
 */
const allDone = /Đã hoàn tất lấy hàng(?! trong)/

test('two orders are picked to the unit, through a short pick, a skip, a lost network and a restart', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new SaleOrderPicker(phone)
  const [one, other] = [saleOrder(1), saleOrder(2)]
  await phone.startTool('Lấy hàng lẻ')
  // The scanned text carries a suffix after the order code; the later steps know the order by the
  // bare code alone.
  await phone.scan(one + '-1-M,N', orderBox)
  await phone.see(biscuits)
  await phone.scan(other, orderBox)
  await phone.see('đang được 1002')
  await phone.press('XÁC NHẬN')
  await phone.press('THÊM NGƯỜI HỖ TRỢ')
  await page.getByPlaceholder('Nhập người hỗ trợ').fill('1002')
  await phone.press(page.getByRole('dialog').getByText(world.users.get('1002')!.FullName))
  await phone.press('XÁC NHẬN')
  await picker.start()
  await picker.choose('M/1488')

  await phone.see('M01-01-01')
  await phone.loseNetwork()
  await picker.find('M01-01-01', porridge)
  // The wrong order first: its code has to be refused with a request for the right one, and the
  // stop has to stay open for the next scan.
  await picker.prove(other)
  await phone.closeAlert('vui lòng scan lại mã đơn hàng: ' + one)
  await picker.prove(one)
  // The short pick: 3 now, and the other 2 on the second walk after the restart, which makes the 5
  // expected at the end.
  await phone.count('Số lượng thực lấy:', 3)
  await page.setViewportSize(handheldScreen)
  expect(await pageFlaws(page)).toEqual([])
  // Two quick presses may book one pick only. Booked twice, the porridge of this order would not
  // end at 5.
  await phone.pressTwice('Xác nhận')
  // The other order's porridge.
  await phone.see(textBox(page, 'Scan mã sản phẩm'))
  await phone.press('Bỏ qua')
  // Three of the older delivery; the four of the next wait for another walk.
  await picker.take('M01-01-02', biscuits, one)
  await phone.closeAlert(areaDone)
  // The network is still gone, so the 3 of 7 biscuits have to come from what the phone itself has
  // kept.
  await phone.reload()
  await phone.see('3/7')
  await phone.findNetwork()
  await phone.reload()
  await phone.sent()
  // The helper was chosen before the network went and before two reloads, and still has to be in
  // the first booking. The list has a comma at both ends.
  expect(world.received.booked('WHS.WHS_PAPRODUCT_CHANGELOCATION')[0]!.values.V_SUPPORTUSERIDLIST).toBe(',1002,')

  await picker.start()
  await picker.choose('M/1488')
  await picker.take('M01-01-01', porridge, one)
  // No shelf is given: this porridge comes from the one where the picker already stands, so the
  // page goes straight to the product, as it did before the skip.
  await picker.take(null, porridge, other)
  await picker.take('M01-01-02', biscuits, one)
  await phone.closeAlert(areaDone)
  await phone.sent()
  // The finished area is hidden, and still ticked.
  await picker.choose()
  await phone.closeAlert(areaDone)
  await picker.choose('TẤT CẢ')
  await picker.take('N01-01-01', water, one)
  await picker.take('Y01-01-01', tissues, other)
  await phone.closeAlert(allDone)
  await phone.sent()
  await phone.see('Đã lấy xong')
  await phone.press(page.locator('.next', { hasText: 'HOÀN TẤT LẤY HÀNG' }))
  await phone.answer('Bạn có chắc muốn hoàn tất việc lấy hàng?')
  await phone.seeNo(one)

  // Both walks add up here: 3 + 2 porridge, 3 + 4 biscuits and 24 water for the first order, 4
  // porridge and 2 tissues for the second.
  expect(picker.picked(one, other)).toEqual([
    [5, 7, 24],
    [4, 2],
  ])
  // Stock is counted over both orders, so the 9 porridge are 5 + 4. The tissues stand at 3 with 2
  // picked here; the bin test likewise ends one above what it packs.
  expect(picker.stock(porridge, biscuits, water, tissues)).toEqual([
    [191, 9],
    [36, 7],
    [276, 24],
    [48, 3],
  ])
  // The colleague who had the order stays on it, and the second picker is added behind.
  expect(world.use(SaleOrders).pickers.get(other)).toEqual(['1002', '1001'])
  // This tool books no packages, unlike the two whose names end in "Mới".
  expect(picker.packed).toEqual([])
})

test('an order that was finished on another phone isn’t picked again, and the other one goes on', async ({
  phone,
  secondPhone,
  expect,
}) => {
  const [first, second] = [new SaleOrderPicker(phone), new SaleOrderPicker(secondPhone)]
  const [finished, other] = [saleOrder(5), saleOrder(6)]
  await phone.startTool('Lấy hàng lẻ')
  // Each order has to be on the list, with its delete button, before the next scan.
  for (const order of [finished, other]) {
    await phone.scan(order, orderBox)
    await phone.see(phone.button(`Xóa ${order}`))
  }
  await first.walk('M/1488', ['M01-01-01', porridge, finished], areaDone)

  await secondPhone.startTool('Lấy hàng lẻ')
  await secondPhone.scan(finished, orderBox)
  await secondPhone.see('Đã lấy xong')
  await second.walk('N/1488', ['N01-01-01', water, finished], allDone)

  await phone.reload()
  // The second phone has taken these 48 by now, yet the reloaded list still shows none. It is the
  // start that brings the news.
  await phone.see('0/48')
  await first.start()
  await phone.press('TRỞ VỀ')
  // nth counts from zero, so this waits for a second finished mark: porridge and water both have
  // to be done.
  await phone.see(phone.page.getByText('Đã lấy xong').nth(1))
  await first.walk('TẤT CẢ', ['Y01-01-01', tissues, other], allDone)
  expect(first.picked(finished, other)).toEqual([[3, 48], [6]])
  expect(first.stock(porridge, water)).toEqual([
    [197, 3],
    [252, 48],
  ])
})

test('a short order stops the start; a pick that failed to be stored is in its package once', async ({
  phone,
  expect,
}) => {
  const picker = new SaleOrderPicker(phone)
  const [short, order] = [saleOrder(3), saleOrder(4)]
  await phone.startTool('Lấy hàng lẻ - Mới')
  await phone.scan(short, orderBox)
  await phone.see(short)
  await phone.scan(order, orderBox)
  await phone.see(order)
  await phone.press('BẮT ĐẦU ĐI LẤY HÀNG')
  // The dialog has to name the order that is short. Only that one is then deleted, and the start
  // works with the one that is left.
  await phone.see(`(${short})`)
  await phone.press(phone.page.getByRole('dialog').getByRole('button'))
  await phone.press(`Xóa ${short}`)
  await phone.answer(`Bạn muốn xóa đơn hàng ${short}?`)
  await phone.seeNo(short)
  await picker.start()
  await picker.choose('M/1488', 'N/1488')
  // Set before the pick, so that the confirmation inside take() is what meets the full disk.
  await phone.failStorageOnce()
  await picker.take('M01-01-01', porridge, order)
  await phone.closeAlert(diskFull)
  // The stop is still open after the failure, so the same pick is confirmed again, this time with
  // a double press.
  await phone.pressTwice('Xác nhận')
  await picker.take(null, porridge, order)
  await picker.take('N01-01-01', water, order)
  await phone.closeAlert(allDone)
  await phone.sent()

  expect(picker.picked(order)).toEqual([[64, 12]])
  expect(picker.stock(porridge, water)).toEqual([
    [136, 64],
    [288, 12],
  ])
  // The 64 porridge are two picks, 60 and 4. Had the failed attempt left anything behind, the 60
  // would stand here twice.
  expect(picker.packed).toEqual([
    [order, 0, porridge, 60],
    [order, 0, porridge, 4],
    [order, 0, water, 12],
  ])
})

test('the bin that followed a full one is still current after a restart; a bin brings its order', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const picker = new SaleOrderPicker(phone)
  const [first, second] = freeBins as [string, string]
  await phone.startTool('Lấy hàng lẻ (thùng xanh) - Mới')
  await phone.press(saleOrder(5))
  await phone.see(/Quét thùng xanh để bỏ/)
  await phone.scan(first)
  await phone.see('Vui lòng chọn 1 trong 1 đơn hàng')
  await phone.press('Bỏ qua')
  await picker.start()
  // Its zones are ticked.
  await picker.choose()
  await picker.find('M01-01-01', porridge)
  // The bin is changed while the porridge is still unconfirmed, so its 3 packets already belong to
  // the second bin, as the packages show at the end.
  await phone.press('Đầy thùng, quét thùng xanh mới')
  await phone.showCamera(second)
  await phone.press('Xác nhận')
  await phone.see('N01-01-01')
  await phone.reload()

  await phone.press('Bỏ qua')
  await phone.sent()
  await picker.start()
  await picker.choose()
  await picker.find('N01-01-01', water)
  // The bin from before the change has to be refused after the restart; if the phone had forgotten
  // the change, it would be accepted.
  await picker.prove(first)
  await phone.closeAlert(`Thùng xanh ${first} vừa quét không thuộc đơn hàng ${saleOrder(5)}`)
  await picker.prove(second)
  await phone.see(phone.button('Xác nhận'))
  await page.setViewportSize(handheldScreen)
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Xác nhận')
  await phone.closeAlert(allDone)
  await phone.sent()
  await phone.see('Đã lấy xong')
  await phone.loseNetwork()
  await phone.press('Quay lại')
  await phone.press('Đóng')
  await phone.see('Chưa tải được đơn hàng được gán')
  await phone.press(page.getByRole('link', { name: 'Quay lại' }))
  await phone.findNetwork()
  await phone.seeNo('Vui lòng kiểm tra lại kết nối mạng')

  await phone.openTool('Lấy hàng lẻ (thùng xanh)')
  // A bin is scanned where an order code is asked for, and saleOrder(7) comes with it. One of its
  // 4 tissues is picked already, which is why only 3 are packed below.
  await phone.scan(usedBin, orderBox)
  await phone.see('1/4')
  await picker.start()
  // It ticks no zones; that of the drinks is ticked by the order before.
  await picker.choose('Y/1488')
  await picker.take('N01-01-01', water, usedBin)
  await picker.take('Y01-01-01', tissues, usedBin)
  await phone.closeAlert(allDone)
  await phone.sent()

  expect(picker.picked(saleOrder(5), saleOrder(7))).toEqual([
    [3, 48],
    [4, 6],
  ])
  expect(picker.stock(porridge, water, tissues)).toEqual([
    [197, 3],
    [246, 54],
    [47, 4],
  ])
  expect(picker.packed).toEqual([
    [second, 1, porridge, 3],
    [second, 1, water, 48],
    [usedBin, 1, water, 6],
    [usedBin, 1, tissues, 3],
  ])
})

test('lights book each order once, through quick presses, a pulled plug and a page that was left', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const picker = new SaleOrderPicker(phone)
  const lights = new Hands(await page.context().newPage())
  // Exact, because the short texts contain each other: "2" would also be found in "2L".
  const shows = (slot: number, text: string) => phone.see(lights.button(`Đèn ${slot}`).getByText(text, { exact: true }))
  /** Within one moment. */
  const press = (...slots: number[]) =>
    lights.page.evaluate((slots) => {
      // The clicks run in one go inside the page. Playwright's own click would wait between them
      // and give the app time to catch up.
      for (const slot of slots) document.querySelector<HTMLElement>(`[aria-label="Đèn ${slot}"]`)!.click()
    }, slots)
  await lights.page.goto(phone.address + '/practice/lights')
  await lights.see('Rút dây')
  // A window in the background draws once a second, and every tap waits for that.
  await page.bringToFront()
  await phone.startTool('Lấy hàng lẻ Light')
  await phone.press('KẾT NỐI')
  await phone.scan(groupCode, orderBox)
  await shows(12, '0113')
  await phone.see(tea)
  await press(1, 2, 12)
  await picker.start()
  await picker.choose('TẤT CẢ')

  // The voice names the sum for all three orders, 2 + 3 + 4, while each light shows its own share,
  // such as the 4 on light 12.
  await phone.hear(/^Đến kệ m01 01 01\. cháo thịt bằm .* Lấy9 Gói$/)
  await picker.find(null, porridge)
  await shows(12, '4')
  await press(1, 12)
  await phone.seeNo(saleOrder(13))
  await phone.seeNo(saleOrder(11))
  await press(2)
  await phone.see(water)
  // A second press must not book the water, which is next.
  await press(2)
  await phone.closeAlert('Không tìm thấy liên kết giữa đèn và sản phẩm đang lấy!')

  // A dispatched event doesn't wait for the page to draw, which matters as this page is in the
  // background.
  await lights.button('Rút dây').dispatchEvent('click')
  await phone.closeAlert('Dây của bộ đèn đã bị rút.')
  await picker.find(null, water)
  await phone.closeAlert('Mất kết nối với đèn LED!!!')
  await lights.button('Cắm dây').dispatchEvent('click')
  await lights.see('Rút dây')
  await phone.press('TÁI KẾT NỐI')
  await shows(1, '1P')
  // With the lights back, the screen can confirm as well: this books the 24 water of the first
  // order and leaves the 12 of light 2.
  await phone.pressTwice('Xác nhận')
  await picker.find(null, water)
  await shows(2, '2L')
  await phone.press(page.getByRole('link', { name: 'Quay lại' }))
  await phone.see(page.getByLabel('Tìm chức năng'))
  // Leaving the page has to put the light out, and the press that follows must book nothing: the
  // tool shows 0/12 when it is opened again.
  await phone.seeNo(lights.button('Đèn 2').getByText('2L'))
  await press(2)

  await phone.openTool('Lấy hàng lẻ Light')
  await phone.sent()
  await phone.press('KẾT NỐI')
  await phone.see('0/12')
  await picker.start()
  await picker.choose('N/1488')
  await picker.find(null, water)
  await shows(2, '2L')
  await press(2)
  await picker.find(null, tea)
  await shows(12, '2')
  await press(12)
  await phone.hear(/^Đã hoàn tất lấy hàng$/)
  await phone.sent()

  expect(picker.picked(groupCode)).toEqual([
    [2, 24],
    [3, 12],
    [4, 2],
  ])
  expect(picker.stock(porridge, water, tea)).toEqual([
    [191, 9],
    [264, 36],
    [18, 2],
  ])
})
