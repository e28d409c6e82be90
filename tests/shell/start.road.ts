/*
 * Covers the ways into the app and out of it: the sign-in form, a lost network, the back button
 * and a change of users. The first test fills in the form by hand, while the others leave that to
 * `signIn`. The last one keeps the same browser page through four sign-ins and refuses first
 * requests, so each start has to ask again.
 */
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
  // Exactly one session, and for store 1488: the form neither signed in twice nor went ahead
  // without a store.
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
  // The first press leads from the warranty page to the home page, and the second, following at
  // once, has to ask there instead of leaving.
  await phone.inOneMoment(async () => {
    await phone.pressBack()
    await page.waitForURL(phone.address + '/#/')
    await phone.pressBack()
  })
  await phone.answer('Bạn muốn thoát khỏi ứng dụng', 'Bỏ qua')
  expect(page.url()).toBe(phone.address + '/#/')
})

test('a phone that passes from hand to hand opens everyone’s page, though no request of a start is answered the first time', async ({
  phone,
}) => {
  const { page, address, files } = phone
  await phone.signIn({ user: '1002' })
  await phone.see('Quản lý kho')

  phone.expectProblem(/ERR_FAILED/)
  const asked = new Set<string>()
  // The pattern leaves out addresses that contain '/online'. Of the others, the root and the app's
  // own files pass, and any other path is aborted once and let through from then on.
  await page.route(/^(?!.*\/online)/, (route) => {
    const { pathname } = new URL(route.request().url())
    const isKept = pathname === '/' || files.has(pathname.slice(1))
    if (isKept || asked.has(pathname)) return route.fallback()
    asked.add(pathname)
    return route.abort()
  })
  for (const { user, module, path, shown } of [
    { user: '1001', module: [] as [], path: 'whs', shown: 'Lấy hàng theo lệnh chia' },
    { user: '2001', module: [] as [], path: 'delivery', shown: 'CHỤP HÌNH GIAO HÀNG' },
    { user: '1401', module: 'deliverynevra', path: 'deliverynevra', shown: 'ĐH chờ giao' },
  ]) {
    // Emptied for each user, so that the first requests of every start are refused again.
    asked.clear()
    await phone.signIn({ user, module })
    await phone.see(shown)
    expect(page.url()).toBe(`${address}/#/${path}`)
    expect([...asked]).toContain('/settings.json')
    // A query that fails counts as no database yet, so the wait goes on instead of ending the
    // test.
    const hasData = () => phone.select('SELECT 1').catch(() => null)
    if (path !== 'delivery') await phone.until(hasData, 'the database of ' + path)
    await phone.seeNo(page.locator('.cover'))
  }
})
