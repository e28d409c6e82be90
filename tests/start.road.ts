/*
 * Signs in through the form at /online and expects to be led to the root of the app.
 */
import { test } from './support/browser'

test('a worker signs in in the online half and comes to the app', async ({ phone: { page, address } }) => {
  await page.goto(address + '/online')
  await page.getByLabel('Tên đăng nhập').fill('1001')
  await page.getByLabel('Mật khẩu').fill('1')
  await page.getByRole('button', { name: 'Đăng nhập' }).click()
  await page.waitForURL(address + '/')
})
