/*
 * Drives one worker through refilling three products on a phone and compares the server's stock
 * with the amounts counted on the way. The steps form a chain: the first product is booked online,
 * the second is confirmed without network, and the part of it that was not put down must turn up
 * in another tool and survive a reload. The third is also done offline. Only then does the network
 * return, so the last expectations cover what the phone had kept as well as what it sent at once.
 */
import { test } from '@tests/support/browser'
import { isWhollyInSight } from '@tests/support/isWhollyInSight'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'
import { diskFull } from '@tests/support/storageFault'
import { Refiller } from './Refiller'

const [soda, cola, nectar] = ['Soda chanh 330 ml', 'Nước xá xị 330 ml', 'Nước yến 240 ml']

test('shelves are refilled and counted to the unit, through a dead zone, a restart and a full disk', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const worker = new Refiller(phone)
  await page.setViewportSize(handheldScreen)
  await phone.startTool('Châm hàng', { user: '1301' })
  await worker.goTo('Nước đóng chai - 3 sản phẩm')
  // The neighbouring shelf is scanned first. The app must refuse it and name the right one, and
  // the same box must then accept the correct scan.
  await worker.scanFrom('WR01-01-02/1522')
  await phone.closeAlert('Scan sai vị trí. Vui lòng scan lại vị trí WR01-01-01')
  await worker.scanFrom('WR01-01-01/1522')
  await worker.scanProduct(soda)
  // What stays behind is counted before the worker walks to the pick shelf, and the next scan finds its box.
  const countInSight = () =>
    phone.until(async () => {
      const parts = [page.getByText('Kiểm kê số lượng tồn sau khi lấy: WR01-01-01'), page.getByLabel('Số lượng Lon:')]
      return (await Promise.all(parts.map((part) => part.evaluate(isWhollyInSight)))).every(Boolean)
    }, 'the whole count in sight')
  await countInSight()
  await phone.see(page.locator('[aria-label="Scan vị trí châm"]:focus'))
  await phone.pressBack()
  // Declining keeps the worker on the page with the scanned product, so the steps below carry on
  // without a new start.
  await phone.answer('hàng chưa được xác nhận châm phải làm lại từ đầu', 'Bỏ qua')
  // The worker looks for that box.
  await page.evaluate(() => scrollTo(0, 0))
  await worker.scanTo('W01-01-01/1522')
  await countInSight()
  await phone.see(page.locator('label', { hasText: /Số lượng thực lấy:\s*Lon/ }))
  await phone.count('Số lượng thực lấy:', 30)
  await phone.closeAlert('Vui lòng không lấy quá số lượng yêu cầu!')
  // 29 was asked for, so an entry of 30 is cut back to 29 and that amount stands for the
  // confirmation.
  expect(await page.getByLabel('Số lượng thực lấy:').inputValue()).toBe('29')
  expect(await pageFlaws(page)).toEqual([])
  // Confirming before anything is counted has to fail: the taken amount is filled in, the count of
  // what stays is not.
  await phone.press('Xác nhận')
  await phone.closeAlert('Vui lòng nhập số lượng kiểm kê!')
  // One can is missing on the reserve shelf.
  await phone.count('Số lượng Thùng:', 2)
  // 2 cases of 12 and 6 loose cans make 30. With the 29 taken that is 59, one short of the 60 the
  // shelf should have held.
  await phone.count('Số lượng Lon:', 6)
  await phone.pressTwice('Xác nhận')
  await phone.see('WR01-01-02')
  await phone.sent()

  await worker.scanFrom('WR01-01-02/1522')
  await worker.scanProduct(cola, 1)
  await phone.press(page.getByRole('radio', { name: cola }))
  await phone.press('Xác nhận')
  // What was counted beside 24 cans lacks the 14 that don't fit. The next box gets the scan, which counts nothing anew.
  await phone.count('Số lượng Lon:', 26)
  await phone.count('Số lượng thực lấy:', 10)
  await page.keyboard.press('Tab')
  await worker.scanTo('W01-01-02/1522')
  await phone.loseNetwork()
  // 10 of the 24 cans fit, so 14 go back. Added to the 26 counted beside them they give 40, the
  // number the question must show and the server must hold at the end.
  const isBack = 'Bạn trả 14 Lon còn dư về kệ WR01-01-02? Nếu đồng ý, tồn kệ sẽ là 40 Lon.'
  await phone.failStorageOnce()
  await phone.pressTwice('Xác nhận')
  await phone.answer(isBack)
  // The failed write must leave the step open, so the same confirmation and the same question come
  // a second time and the goods are booked once.
  await phone.closeAlert(diskFull)
  await phone.press('Xác nhận')
  await phone.answer(isBack)
  await phone.see(nectar)

  async function leaveTool() {
    await phone.press('Quay lại')
    await phone.press(page.getByRole('link', { name: 'Quay lại' }))
    await phone.see(page.getByLabel('Tìm chức năng'))
  }
  await leaveTool()
  await phone.openTool('Châm hàng kệ đèn')
  await phone.press('BẮT ĐẦU CHÂM HÀNG')
  await phone.closeAlert()
  await worker.tick('- 2 sản phẩm')
  // The 14 cans that did not fit are offered as a new task, 12 in a case and 2 loose, although the
  // phone is still offline.
  await phone.see('1 Thùng + 2 Lon = 14 Lon')
  await leaveTool()
  await phone.reload()
  await phone.openTool('Châm hàng')
  await phone.press('TẢI DỮ LIỆU CHÂM HÀNG')
  await phone.closeAlert('Hệ thống sẽ khởi tạo dữ liệu châm hàng trước đó cho bạn!')
  await worker.choose('Nước đóng chai - 2 sản phẩm')
  await phone.see('1 Thùng + 2 Lon = 14 Lon')
  // Skips the 14 cans. If the second tap counted too, it would skip the nectar as well and the
  // next scan would find no task.
  await phone.pressTwice('Bỏ qua')
  await worker.scanFrom('WR01-01-03/1522')
  await worker.scanProduct(nectar)
  await phone.count('Số lượng Lốc:', 3)
  // The warning about the network may lie over the box that awaits the scan.
  await page.evaluate(() =>
    scrollBy(0, document.querySelector('[aria-label="Scan vị trí châm"]')!.getBoundingClientRect().top),
  )
  await worker.scanTo('W01-01-03/1522')
  await phone.press('Xác nhận')
  await phone.see('Nước đóng chai - 1 sản phẩm')

  await phone.findNetwork()
  await phone.reload()
  await phone.sent()
  await phone.press('TẢI DỮ LIỆU CHÂM HÀNG')
  // The skipped cans are the one product left, before the network returns and again after a reload
  // with it.
  await phone.see('Nước đóng chai - 1 sản phẩm')
  expect(refusals(world)).toEqual([])
  expect([soda, cola, nectar].map((name) => serverStock(world, name))).toEqual([
    { 'WR01-01-01': 30, 'W01-01-01': 29 },
    { 'WR01-01-02': 40, 'W01-01-02': 10 },
    { 'WR01-01-03': 18, 'W01-01-03': 12 },
  ])
})
