/*
 * Drives the app's side bars, notification pages and connection-error page through the `phone`
 * fixture and checks where each press leads. Three tests sign in first, while the last opens a
 * static page by its address. Results are read from the address bar, from what the page shows and,
 * for deletions, from the `Services` of the practice world.
 */
import { expect } from 'vitest'
import { Services } from '@practice/services/services'
import { test } from '@tests/support/browser'

test('the side bars lead to pages, and back closes only the bar', async ({ phone }) => {
  const { page, address } = phone
  await phone.signIn()
  const left = page.getByRole('button', { name: 'Đổi kho làm việc' })
  const right = page.getByRole('button', { name: 'Bảo hành', exact: true })

  await phone.press(page.getByLabel('Menu phải'))
  await phone.press(right)
  await page.waitForURL(address + '/#/warranty')
  await right.waitFor({ state: 'hidden' })

  await phone.press(page.getByLabel('Menu trái'))
  await left.waitFor()
  // Back comes while the bar is open. The bar has to go and the address has to stay, so both are
  // checked.
  await phone.pressBack()
  await left.waitFor({ state: 'hidden' })
  expect(page.url()).toBe(address + '/#/warranty')

  await phone.press(page.getByLabel('Menu trái'))
  await left.waitFor()
  // `mouse.click` goes to a bare point and waits for no element, so the bar's movement is ended
  // first. The point must lie beside the left bar for the click to close it.
  await page.evaluate(() => pageClock.endAnimations())
  await page.mouse.click(350, 400)
  await left.waitFor({ state: 'hidden' })
})

test('notifications are read, chosen and deleted, and the header counts what is left', async ({ phone }) => {
  const { page, address } = phone
  await phone.signIn()
  await phone.press(page.getByLabel('Thông báo: 2'))
  await page.waitForURL(address + '/#/notify')
  // The list is there too when the app starts at it.
  await phone.reload()
  await phone.press(page.getByText('Đơn 15 cần giao'))
  await page.waitForURL(address + '/#/delivery')
  await phone.press(page.getByLabel('Thông báo: 1'))

  await page.getByLabel('Chọn tất cả').check()
  // Taking one row out must also untick the box for all, and it leaves this row as the one that
  // survives the deletion.
  await page.getByLabel('Bảo hành tại nhà').uncheck()
  expect(await page.getByLabel('Chọn tất cả').isChecked()).toBe(false)
  await phone.press(page.getByRole('button', { name: 'Xóa' }))
  await phone.press(page.getByRole('button', { name: 'Đồng ý' }))
  await page.getByLabel('Thông báo: 0').waitFor()
  const kept = () => phone.world.use(Services).notifications.map((row) => row.Title)
  await phone.until(() => kept().length === 1)
  expect(kept()).toEqual(['Bảo hành tại nhà'])
})

test('the way back from the notification settings leads on to the menu', async ({ phone }) => {
  const { page, address } = phone
  await phone.signIn()
  await phone.press(page.getByLabel('Thông báo: 2'))
  await phone.press(page.getByText('Tăt/nhận thông báo'))
  await phone.see('Loại thông báo')
  await phone.press(page.getByLabel('Quay lại'))
  await phone.see('Đơn 15 cần giao')
  // This is the browser's own history, not the page's button. It must lead to the menu and not
  // into the settings again.
  await page.goBack()
  expect(page.url()).toBe(address + '/#/')
})

test('the page of a lost connection leads to the online half', async ({ phone: { page, address } }) => {
  await page.goto(address + '/connection-error.html')
  await page.getByText('TẢI LẠI NỘI DUNG').click()
  await page.waitForURL(address + '/online')
})
