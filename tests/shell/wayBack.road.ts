/*
 * Checks where a step back leads from an order, a half-written mail and a product opened out of a
 * list. The tests move by the page's arrow, the phone's back button or a notification, and compare
 * the address or the scroll position with one noted earlier. Scripts and replies are held back
 * where extra taps or early typing could lead astray.
 */
import { codeOf, driver } from '@practice/storeDelivery/sampleDeliveries'
import { test } from '@tests/support/browser'
import { handheldScreen } from '@tests/support/Phone'

test('the arrow of an order leads to the page before, and no further however often it is tapped', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  await phone.signIn({ user: driver })
  await phone.press(/Thông báo/)
  await phone.press(/Bạn có đơn giao mới/)
  await phone.see('Xem lịch sử')
  const first = page.url()
  await phone.press('Bắt đầu đi giao')
  await phone.see(phone.button('Chụp'))
  // This puts a second order on top of the first, so the double tap has one page to return to and
  // must stop there, short of the notifications.
  await phone.openNotification('#/delivery/' + codeOf(3))
  await phone.see(codeOf(3))
  await phone.pressTwice('Trở về')
  await phone.until(() => page.url() === first)

  await phone.reload()
  await phone.press('Xem bản đồ')
  await phone.pressTwice('Trở về')
  await phone.press('Xem lịch sử')
  expect(page.url()).toBe(first)
  // The files of the page before are slow to come.
  const bring = await phone.holdBack('**/*.js')
  // Four taps while the scripts are held up have to add up to a single step, from the order to the
  // notifications.
  await phone.pressTwice('Trở về')
  await phone.pressTwice('Trở về')
  bring()
  await phone.see(/Bạn có đơn giao mới/)
  expect(page.url()).toContain('/notify')
})

test('a half-written mail isn’t left unasked, also when it is the first page or a notification leads to it', async ({
  phone,
  expect,
}) => {
  const { page, address } = phone
  await phone.signIn({ user: '1001', module: 'email/new-email' })
  const title = page.getByPlaceholder('Nhập chủ đề')
  await title.fill('Kệ bị móp')
  const mail = page.url()
  await phone.openNotification(address + '/online')
  await phone.answer('Mail đang soạn sẽ mất.', 'Bỏ qua')
  // Both spellings name the page that is already open, so neither may ask. The question answered
  // next belongs to the back button.
  for (const same of ['#/email/new-email', '#email/new-email']) await phone.openNotification(same)
  await phone.pressBack()
  await phone.answer('Mail đang soạn sẽ mất.', 'Bỏ qua')
  expect([await title.inputValue(), page.url()]).toEqual(['Kệ bị móp', mail])
  await phone.openNotification('#')
  // This time the question is accepted, and the page is left.
  await phone.answer('Mail đang soạn sẽ mất.')
  await phone.see(phone.button(/Thông báo/))
})

test('a step back finds a list where it was left, at its length, and every other step opens at the top', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const products = page.locator('.list a')
  const place = () => page.evaluate(() => scrollY)
  const longer = async () => {
    await phone.see(products.first())
    const before = await products.count()
    await phone.press('Xem thêm')
    await phone.until(async () => (await products.count()) > before)
  }
  await page.setViewportSize(handheldScreen)
  await phone.signIn({ user: '2001', module: 'search/a/page/0' })
  await longer()
  await products.last().scrollIntoViewIfNeeded()
  const left = await place()
  // With 0 here, the later comparisons couldn't tell a restored place from a page that simply
  // opened at the top.
  expect(left).toBeGreaterThan(0)
  await phone.press(products.last())
  await phone.see('Cấu hình chi tiết')
  expect(await place()).toBe(0)
  await phone.press('Quay lại')
  await phone.until(async () => (await place()) === left, 'the place in the list')

  // Whoever types before the rows have come isn't carried away from the box.
  await phone.press(products.last())
  await phone.see('Cấu hình chi tiết')
  const bring = await phone.holdBack('**/SearchProductNew*')
  await phone.press('Quay lại')
  await page.getByPlaceholder('Tìm sản phẩm').click()
  bring()
  await phone.see(products.last())
  // The second callback runs one frame after the first, so a jump made while the rows were being
  // drawn has happened by the time the place is read.
  await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))))
  expect(await place()).toBe(0)
})
