/*
 * Signs in through the form on a fresh phone, opens a tool, waits for its database and cuts the
 * network, then holds the bytes that the practice has sent against the limit.
 */
import { expect, onTestFinished, test } from 'vitest'
import { World } from '@practice/World'
import { openPractice } from '@tests/support/browser'

test('a first visit takes at most 1.3 MB, with all that is kept on the device', async () => {
  const practice = await openPractice(new World(), { compressed: true })
  const phone = await practice.openPhone()
  // Registered before the first step, so that both are closed also when a later step fails.
  onTestFinished(async () => {
    await phone.close()
    await practice.close()
  })
  await phone.page.goto(phone.address)
  await phone.page.getByLabel('Tên đăng nhập').fill('1001')
  await phone.page.getByLabel('Mật khẩu').fill('1')
  await phone.page.getByRole('button', { name: 'Đăng nhập' }).click()
  await phone.openTool('Lấy hàng theo lệnh chia')
  await phone.select('SELECT 1')
  await phone.loseNetwork()

  console.log(`A first visit took ${practice.sent()} bytes.`)
  expect(practice.sent()).toBeLessThanOrEqual(1_300_000)
  expect(phone.problems).toEqual([])
})
