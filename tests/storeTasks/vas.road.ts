/*
 * Registers a package for each of two phone numbers in turn, then asks for the first one again and
 * declines. Bad input is tried on the way, and the server's list at the end shows what was really
 * registered.
 */
import { Registrations } from '@practice/storeTasks/packages/packages'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { openFromSideBar } from './steps'

test('a package is registered for a number, once more only when that is wanted', async ({ phone, expect }) => {
  const { page } = phone
  const box = page.getByPlaceholder('Nhập số điện thoại')
  await page.setViewportSize(handheldScreen)
  await phone.signIn({ user: '2001' })
  await openFromSideBar(phone, 'Đăng ký VAS')
  await phone.see(box)
  await box.fill('09x')
  await phone.closeAlert('Số điện thoại không hợp lệ!')
  // The letter in the middle must not get through: the number registered is 0903220220.
  await box.pressSequentially('0903x220220')
  await phone.press('ĐĂNG KÝ')
  await phone.closeAlert('Vui lòng chọn dịch vụ VAS cần đăng ký!')
  await phone.press(page.getByLabel('Gói data tháng'))
  expect(await pageFlaws(page)).toEqual([])
  await phone.pressTwice('ĐĂNG KÝ')
  await phone.closeAlert('Đăng ký thành công')
  // The next customer's number takes the place of this one.
  await phone.press(box)
  await page.keyboard.type('0907111222')
  await phone.press(page.getByLabel('Gói data ngày'))
  await phone.press('ĐĂNG KÝ')
  await phone.closeAlert('Đăng ký thành công')
  await phone.reload()
  await phone.see(box)
  await box.fill('0903220220')
  await phone.press(page.getByLabel('Gói data tháng'))
  await phone.press('ĐĂNG KÝ')
  await phone.answer('Số 0903220220 đã đăng ký Gói data tháng.', 'Bỏ qua')
  // Two entries for four taps on the button with valid input: the second half of the double tap
  // and the declined repeat add none. Store 501 is the user's own, since the sign-in names no
  // store.
  expect(phone.world.use(Registrations).made).toEqual([
    { phone: '0903220220', code: 'THANG90', user: '2001', store: 501 },
    { phone: '0907111222', code: 'NGAY5', user: '2001', store: 501 },
  ])
})
