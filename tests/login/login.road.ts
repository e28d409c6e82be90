/*
 * Goes through the login page as a supervisor would: a wrong password, the right one, acting as a
 * colleague, and back to the login page, which ends the session. In between it looks into the
 * browser's local storage for secrets in readable form. A second test empties the list of modules
 * in the settings and checks that the pages and the menu entry of the login module are gone.
 */
import { createHash } from 'node:crypto'
import { test } from '@tests/support/browser'

test('a supervisor signs in on the login page, acts as someone else and signs out', async ({ phone, expect }) => {
  const { page, address, world } = phone
  await phone.signIn({ user: '1001' })
  await page.getByText('1001 - Phạm Văn An').waitFor()
  await page.evaluate(() => localStorage.setItem('push_token_register', 'push-token'))
  const openMenu = () => page.getByRole('button', { name: 'Menu phải' }).click()

  // Opening the page signs out who was there.
  await page.goto(address + '/#/login')
  const logIn = page.getByRole('button', { name: 'Đăng nhập' })
  await page.getByLabel('Mã nhân viên').fill('1002')
  expect(await logIn.isDisabled()).toBe(true)
  await page.getByLabel('Mật khẩu').fill('x')
  await logIn.click()
  await page.getByText('Sai mã nhân viên hoặc mật khẩu.').waitFor()
  // The box waits for another try, which replaces what it holds.
  await expect.poll(() => page.getByLabel('Mật khẩu').evaluate((box) => box === document.activeElement)).toBe(true)
  // Typed without choosing the box first, so this relies on the focus having returned with the old
  // text selected. If the "x" stayed, the password would be wrong again.
  await page.keyboard.type('1')
  await page.keyboard.press('Enter')
  await page.getByText('1002 - Đỗ Thị Bích Ngọc').waitFor()

  const readable = await page.evaluate(() => JSON.stringify(localStorage))
  const digest = createHash('md5').update('1').digest('hex')
  // The sessions include that of the user who was signed in before, so their token must not have
  // stayed readable either.
  for (const secret of [digest, ...world.keys.values(), ...world.sessions.map(({ currentUser }) => currentUser.Token)])
    expect(readable).not.toContain(secret)

  await openMenu()
  await page.getByRole('button', { name: 'Kho hàng' }).waitFor()
  await page.getByRole('button', { name: 'Imposible' }).click()
  await page.getByLabel('Mã nhân viên').pressSequentially('khoa')
  await page.getByRole('button', { name: 'Lê Minh Khoa - 2001' }).click()
  await page.getByRole('button', { name: 'Imposible' }).click()
  await page.getByText('2001 - Lê Minh Khoa').waitFor()
  await openMenu()
  await page.getByRole('button', { name: 'Đơn giao hàng' }).click()
  await page.waitForURL(address + '/#/delivery')

  await page.goto(address + '/#/login')
  // The box offers the number of the supervisor who signed in, not the 2001 they acted as.
  await expect.poll(() => page.getByLabel('Mã nhân viên').inputValue()).toBe('1002')
})

test('without the login module its pages lead home', async ({ phone, expect }) => {
  const { page, address } = phone
  // Must be in place before the sign-in, as that loads the app and its settings.
  await page.route('**/settings.json', async (route) => {
    const settings = await (await route.fetch()).json()
    await route.fulfill({ json: { ...settings, modules: [] } })
  })
  await phone.signIn({ user: '1002' })
  await page.getByText('Bảo hành tại nhà').waitFor()
  for (const path of ['/login', '/imposible']) {
    await page.goto(address + '/#' + path)
    await page.waitForURL(address + '/#/')
  }
  await page.getByRole('button', { name: 'Menu phải' }).click()
  // Waits until the menu is drawn; a count of zero would prove nothing while it is still empty.
  await page.getByRole('button', { name: 'Quản lý kho' }).last().waitFor()
  expect(await page.getByRole('button', { name: 'Imposible' }).count()).toBe(0)
})
