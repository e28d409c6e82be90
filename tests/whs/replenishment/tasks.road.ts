/*
 * Follows tasks that the server tracks by status, through a refused update, a reload, a failed
 * write and double taps. The task board records the statuses and the world records the stock
 * messages, and the two are compared at the end. The first product is finished, the next is
 * skipped and the offer to go on is then declined.
 */
import { TaskBoard } from '@practice/replenishment/TaskBoard'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'
import { Refiller } from './Refiller'

const [soda, cola, nectar] = ['Soda chanh 330 ml', 'Nước xá xị 330 ml', 'Nước yến 240 ml']

test('a task whose status was refused is still held after a restart, and is booked once', async ({ phone, expect }) => {
  const { page, world } = phone
  const worker = new Refiller(phone)
  const board = world.use(TaskBoard)
  await page.setViewportSize(handheldScreen)
  await phone.startTool('Châm hàng mới', { user: '1301' })
  await worker.goTo('Nước đóng chai')
  await phone.see(soda)
  await phone.count('Số lượng Lon:', 31)
  expect(await pageFlaws(page)).toEqual([])
  // Set just before the tap, so the refusal hits this confirmation and no earlier request.
  board.refusesNext = true
  await phone.press('Xác nhận')
  await phone.closeAlert('Máy chủ từ chối cập nhật việc châm hàng')

  await phone.reload()
  await worker.scanFrom('WR01-01-01/1522')
  await worker.scanProduct(soda)
  await phone.count('Số lượng thực lấy:', 24)
  await phone.count('Số lượng Thùng:', 3)
  await phone.press('Xác nhận')
  // Without a scan of the target shelf the app asks whether the goods are there. Declining returns
  // to the step, where the scan is made up for.
  await phone.answer('Chưa scan vị trí châm. Hàng đã nằm trên kệ W01-01-01 chưa?', 'Bỏ qua')
  await worker.scanTo('W01-01-01/1522')
  await phone.failStorageOnce()
  await phone.press('Xác nhận')
  await phone.closeAlert()
  await phone.pressTwice('Xác nhận')
  await phone.see('Bạn có muốn tiếp tục châm hàng cho (Nước đóng chai)')

  await phone.press('Tiếp tục')
  await phone.see(cola)
  // Waits until the phone has stored the nectar before the cola is skipped. A missing key gives
  // undefined, which counts as not yet.
  await phone.until(() => page.evaluate((name) => localStorage.getItem('lstProductSeleted')?.includes(name), nectar))
  await phone.pressTwice('Bỏ qua')
  await phone.see('Bạn có muốn tiếp tục')
  await phone.press('Bỏ qua')
  await phone.until(() => board.statuses.length === 3)
  await phone.sent()
  await phone.press('TẢI DỮ LIỆU CHÂM HÀNG')
  await phone.see('Nước đóng chai - 1 sản phẩm')

  // The update refused before the reload adds no fourth entry.
  expect(board.statuses.map(({ StatusID, PickedQuantity }) => [StatusID, PickedQuantity])).toEqual([
    [2, 24],
    [3, 0],
    [0, 0],
  ])
  // One stock message in spite of the failed write and the double tap.
  expect([world.received.messages.length, refusals(world)]).toEqual([1, []])
  // 3 cases of 12 stay behind and 24 cans were moved.
  expect(serverStock(world, soda)).toEqual({ 'WR01-01-01': 36, 'W01-01-01': 24 })
})
