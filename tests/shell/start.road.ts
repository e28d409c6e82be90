import { expect } from 'vitest'
import { test } from '@tests/support/browser'

test('signing in leads to the module that the online half hands over', async ({ phone: { page, address, world } }) => {
  // However late its stores come, the form signs in to one of them.
  await page.route('**/online/stores', (route) => void setTimeout(() => route.continue(), 1_000))
  await page.goto(address)
  // Nobody is signed in: the online half takes over.
  await page.getByLabel('Tên đăng nhập').fill('1001')
  await page.getByLabel('Mật khẩu').fill('1')
  await page.getByLabel('Chức năng cần mở').selectOption('Bảo hành tại nhà')
  await page.getByRole('button', { name: 'Đăng nhập' }).click()
  await page.waitForURL(address + '/#/warranty')
  await page.getByText('Phạm Văn An').waitFor()
  expect(world.sessions.map(({ STOREINFO }) => STOREINFO.storeIDField)).toEqual([1488])
})

test('the home page says when the network is gone, and the back button asks before it leaves', async ({ phone }) => {
  const { page } = phone
  await phone.signIn()
  await page.getByText('1488-Kho Bình Dương').waitFor()
  const banner = page.getByText('Vui lòng kiểm tra lại kết nối mạng')
  await phone.loseNetwork()
  await banner.waitFor()
  await phone.findNetwork()
  await banner.waitFor({ state: 'hidden' })

  await phone.press(page.getByText('Bảo hành tại nhà'))
  await page.waitForURL(phone.address + '/#/warranty')
  await phone.pressBack()
  await page.waitForURL(phone.address + '/#/')
  await phone.pressBack()
  await phone.answer('Bạn muốn thoát khỏi ứng dụng', 'Bỏ qua')
  expect(page.url()).toBe(phone.address + '/#/')
})
