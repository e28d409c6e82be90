/*
 * Empties a shelf and spreads its goods over others with a helper at hand: products are scanned,
 * ticked and counted, then put shelf by shelf. `Refiller` supplies the barcodes and shelf letters,
 * while `Regrouping` holds the server's side, whose processes and IMEIs are compared at the end
 * together with the stock. A shortfall is written off as a count, so it matters which quantities
 * are declared missing before the putting starts.
 */
import type { Locator } from 'playwright-core'
import { Regrouping } from '@practice/replenishment/Regrouping'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'
import { Refiller } from './Refiller'

const [broth, sauce, mobile] = ['Hạt nêm 900 g', 'Tương ớt 250 g', 'Điện thoại phổ thông']

test('a shelf is spread: a part of one product, two batches of another, and phones of which one is missing', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const worker = new Refiller(phone)
  const work = world.use(Regrouping)
  // Polls until the whole element lies between the top and bottom of the handheld screen.
  // Playwright measures from the viewport, so its size must be set to `handheldScreen` beforehand.
  // It returns null for an element that isn't visible, so this needs one that is already rendered.
  const inSight = (shown: Locator) =>
    phone.until(async () => {
      const { y, height } = (await shown.boundingBox())!
      return y >= 0 && y + height <= handheldScreen.height
    }, 'what was scanned to be in sight')
  await page.setViewportSize(handheldScreen)
  await phone.startTool('Gộp kệ/Rải hàng')
  await phone.press('BẮT ĐẦU GỘP KỆ/RẢI HÀNG')
  await phone.press('THÊM NGƯỜI HỖ TRỢ')
  await page.getByPlaceholder('Nhập người hỗ trợ').fill('1002')
  await phone.press(page.getByRole('dialog').getByText('Đỗ Thị Bích Ngọc'))
  await phone.press('XÁC NHẬN')
  await worker.tick('Khu gộp kệ')
  await phone.press('ĐI GỘP KÊ/RẢI HÀNG')
  await worker.chooseLetter('GK01-01-01')
  await phone.scan('999999', 'Quét/nhập sản phẩm')
  await phone.closeAlert('Scan mã sản phẩm không chính xác, vui lòng scan lại mã sản phẩm khác')
  // The phones are listed last, below the edge of the screen.
  await phone.scan(worker.barcode(mobile), 'Quét/nhập sản phẩm')
  await inSight(page.getByRole('img', { name: 'Đúng sản phẩm' }))
  await phone.pressBack()
  // Declining keeps the work done so far: the phones scanned before this are ticked later without
  // another scan.
  await phone.answer('hàng chưa được xác nhận châm phải làm lại từ đầu', 'Bỏ qua')
  for (const name of [broth, sauce]) await phone.scan(worker.barcode(name), 'Quét/nhập sản phẩm')
  await worker.tick('2. ' + sauce)
  // With 5 of 8 counted, 3 would be written off. Raising the count to 8 has to withdraw that
  // warning, and no sauce is lost in the end.
  await phone.count('Chai', 5)
  await phone.see('Thiếu 3 Chai: sẽ trừ khỏi tồn kho')
  await phone.count('Chai', 8)
  await phone.seeNo('sẽ trừ khỏi tồn kho')
  await worker.tick(broth)
  await worker.tick(mobile)
  // Scanning an IMEI the list already has offers to remove it, while an unknown one is offered as
  // an addition. The new one is removed again, so one phone of three remains missing.
  await phone.scan('356000130000029', 'Quét/nhập imei')
  await phone.answer('Xác nhận xóa IMEI [356000130000029]')
  await phone.seeNo('356000130000029')
  await phone.see('Thiếu 1 Cái: sẽ trừ khỏi tồn kho')
  await phone.scan('NEW0001', 'Quét/nhập imei')
  await phone.answer('Xác nhận thêm IMEI [NEW0001]')
  await inSight(page.getByLabel('HSD NEW0001'))
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Xóa NEW0001')
  await phone.answer('Xác nhận xóa IMEI [NEW0001]')
  await phone.pressTwice('Bắt đầu xếp lên kệ')

  // GK01-02-02 comes twice because the two sauce batches are put separately, 8 + 4 making its 12.
  // These four puts and the one count add up to the five messages expected.
  for (const [index, shelf] of ['GK01-02-01', 'GK01-02-02', 'GK01-02-02', 'GK01-02-03'].entries()) {
    await phone.see(phone.button('Châm vào vị trí ' + shelf))
    // The later date is put on its own.
    if (index === 1) await worker.tick('2. ' + sauce)
    await phone.press('Châm vào vị trí ' + shelf)
    await worker.chooseLetter(shelf)
    await phone.pressTwice('Xác nhận châm hàng')
  }
  await phone.see('Chọn KHU để bắt đầu')
  await phone.sent()

  // One count, for the phone; the 6 of 10 are none.
  expect([world.received.messages.length, refusals(world)]).toEqual([5, []])
  expect([broth, sauce, mobile].map((name) => serverStock(world, name))).toEqual([
    { 'GK01-01-01': 4, 'GK01-02-01': 6 },
    { 'GK01-02-02': 12 },
    { 'GK01-02-03': 2 },
  ])
  // The phones are the 1, 0, 1 near the end, with the removed one at 0. The last process hasn't
  // been worked on, so it has no confirmed quantity.
  expect(work.processes.map(({ confirmed }) => confirmed)).toEqual([6, 8, 4, 1, 0, 1, undefined])
  expect([...work.imeis.keys()]).toEqual(['356000130000011', '356000130000037'])

  // The colleague goes on helping. The next shelf has no letter: its card is blank.
  await phone.see('Đang hỗ trợ: Đỗ Thị Bích Ngọc')
  await worker.tick('Khu gộp kệ')
  await phone.press('ĐI GỘP KÊ/RẢI HÀNG')
  await phone.press('-1')
  await phone.see('Tiêu xay 50 g')
})
