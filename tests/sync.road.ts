/*
 * Takes the app in a browser through the loss of its network, once in the middle of a pick and
 * once with nobody signed in. Both tests wait for the service worker before they cut the network,
 * since the reload that follows has to be served from the device. The first then compares the
 * stock in the practice world before and after the network returns.
 */
import { test } from './support/browser'

test('a pick made without a network outlives a reload and is booked once, although the first answer gets lost', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const scan = async (box: string, code: string) => {
    await page.getByPlaceholder(box).fill(code)
    await page.keyboard.press('Enter')
  }
  await phone.signIn({ module: 'whs' })
  await page.getByRole('button', { name: 'Lấy hàng theo lệnh chia' }).click()
  await scan('Scan mã lệnh chia', 'SC2603000102')
  await page.getByLabel('TẤT CẢ').check()
  await page.getByRole('button', { name: 'ĐI LẤY HÀNG' }).click()
  const shelf = (await page.locator('.shelf').textContent())!.split('/')[0]!
  // The page's own files are on the device.
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}))

  await phone.loseNetwork()
  await scan('Scan vị trí', shelf)
  const product = (await page.getByText(/^\s*1010\d{6}/).textContent())!.trim()
  await scan('Scan mã sản phẩm', product)
  await page.getByRole('button', { name: 'Xác nhận' }).click()
  // The box for a shelf is back once the confirmation is through, so the reload doesn't cut into
  // it.
  await page.getByPlaceholder('Scan vị trí').waitFor()
  await page.reload()
  await page.getByText('Vui lòng kiểm tra kết nối mạng trước khi quét lệnh chia!').waitFor()
  await page.getByRole('button', { name: 'OK' }).click()

  // Read from the server's world, not from the page. Places are keyed by symbol, so of two entries
  // at one place the last would count.
  const stock = () =>
    Object.fromEntries(
      world.warehouse.stock
        .filter(({ product: { id } }) => id === product)
        .map(({ location, quantity }) => [location.symbol, quantity]),
    )
  // Taken while the pick is only on the phone, so any later difference comes from what was sent.
  const before = stock()
  const answers: number[] = []
  page.on('response', (response) => void (response.url().endsWith('/PushData') && answers.push(response.status())))
  phone.expectProblem(/504/)
  // Set before the network returns, so that it meets the first push: that one ends in 504, and the
  // repeat in 200.
  world.received.faults.push('loseAnswer')
  await phone.findNetwork()
  await page.getByLabel('Quay lại').click()
  await expect.poll(() => answers).toEqual([504, 200])
  // Long enough for another push, if something were left to send.
  await page.waitForTimeout(2_500)
  expect(answers).toHaveLength(2)
  // A shelf that had 46 must now have 40, with 6 at X01-01-01. Booked twice, it would have 34 and
  // 12.
  expect(stock()).toEqual({ ...before, [shelf]: before[shelf]! - 6, 'X01-01-01': 6 })
})

test('a warehouse page that opens without a user and a network says so and leads home', async ({ phone }) => {
  const { page, address } = phone
  await phone.signIn({ module: 'whs' })
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}))
  // Given as text, so the browser resolves the import against the page's address.
  await page.evaluate(`import('/online/session.js').then(({ removeSession }) => removeSession())`)
  await phone.loseNetwork()
  await page.reload()
  await page.getByText('Chưa có ai đăng nhập trên máy này').waitFor()
  await page.getByRole('link', { name: 'Về trang chủ' }).click()
  await page.waitForURL(address + '/#/')
})
