/*
 * Browser tests of the warehouse pages on a phone that loses its network. The first confirms a
 * pick offline, reloads, and lets the network return while the server's first answer gets lost,
 * then compares the server's stock before and after. The second reloads a page with neither user
 * nor network.
 */
import { test } from '@tests/support/browser'
import { serverStock } from '@tests/support/serverStock'
import { diskFull } from '@tests/support/storageFault'
import { textBox } from '@tests/support/textBox'
import { Picker } from '../whs/picking/Picker'

test('a pick made without a network outlives a reload and is booked once, although the first answer gets lost', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  await phone.startTool('Lấy hàng theo lệnh chia')
  await phone.scan('SC2603000102', 'Scan mã lệnh chia')
  const picker = new Picker(phone)
  await picker.goPicking()
  const shelf = await picker.shelf()

  await phone.loseNetwork()
  await phone.scan(shelf, 'Scan vị trí')
  const product = (await page.getByText(/^\s*1010\d{6}/).textContent())!.trim()
  await phone.scan(product, 'Scan mã sản phẩm')
  // Set before the press, so that the first confirmation fails; the same pick is still on the
  // screen and is confirmed again.
  await phone.failStorageOnce()
  await phone.press('Xác nhận')
  await phone.closeAlert(diskFull)
  await phone.press('Xác nhận')
  await textBox(page, 'Scan vị trí').waitFor()
  await phone.reload()
  await phone.closeAlert('Vui lòng kiểm tra kết nối mạng trước khi quét lệnh chia!')

  // Taken while the pick is still only on the phone. Booked once, the shelf loses 6 and X01-01-01
  // holds 6; if both requests, the 504 and the 200, were booked, it would be 12.
  const before = serverStock(world, product)
  const answers: number[] = []
  page.on('response', (response) => void (response.url().endsWith('/PushData') && answers.push(response.status())))
  phone.expectProblem(/504/)
  world.received.faults.push('loseAnswer')
  await phone.findNetwork()
  await page.getByLabel('Quay lại').click()
  await phone.see('TRANG CHỦ')
  await phone.sent()
  expect(answers).toEqual([504, 200])
  expect(serverStock(world, product)).toEqual({ ...before, [shelf]: before[shelf]! - 6, 'X01-01-01': 6 })
})

test('a warehouse page that is opened without a user and a network leads home and says why', async ({ phone }) => {
  const { page, address } = phone
  await phone.signIn({ module: 'whs' })
  await phone.see('TRANG CHỦ')
  await page.evaluate(`import('/online/session.js').then(({ removeSession }) => removeSession())`)
  await phone.loseNetwork()
  await phone.reload()
  await phone.closeAlert('Chưa có ai đăng nhập trên máy này. ')
  await page.waitForURL(address + '/#/')
})
