/*
 * Follows the local database of the warehouse pages from its first download to an update and to a
 * contest between two windows. One window at a time can hold the database; another shows a notice
 * and goes on by itself once the holder has left.
 */
import { test } from '@tests/support/browser'

test('the first warehouse page brings the database, a newer version is offered, a second window waits its turn', async ({
  phone,
}) => {
  const { page, world } = phone
  const dialog = page.getByRole('dialog', { name: 'KALTU - OfflineApp' })
  // The wait starts before the sign-in, or a quick response would be missed.
  const download = page.waitForResponse(/OfflineApp\.db/)
  await phone.signIn({ module: 'whs' })
  await download
  await dialog.waitFor({ state: 'hidden' })

  world.dataVersion++
  await phone.signIn({ module: 'whs' })
  await phone.answer('Có phiên bản dữ liệu mới. Vui lòng cập nhật để tiếp tục.')
  await phone.closeAlert('Đã cập nhật dữ liệu mới thành công!')
  await dialog.waitFor({ state: 'hidden' })

  const second = await page.context().newPage()
  await second.goto(phone.address)
  await second.getByRole('main').getByText('Quản lý kho').click()
  const taken = second.getByText('Ứng dụng đang mở ở một cửa sổ khác trên máy này.')
  await taken.waitFor()
  await page.goto(phone.address + '/online')
  await taken.waitFor({ state: 'hidden' })
  await second.getByRole('dialog').waitFor({ state: 'hidden' })
  await second.getByRole('status', { name: 'Đang xử lý' }).waitFor({ state: 'hidden' })

  // As when a browser keeps a page that was left, and shows it again.
  const pass = (event: string) =>
    second.evaluate((event) => void dispatchEvent(new PageTransitionEvent(event, { persisted: true })), event)
  await pass('pagehide')
  await phone.signIn({ module: 'whs' })
  await phone.openTool('Lấy hàng theo lệnh chia')
  // The second window gave up the database when it was hidden, and the first has taken it since.
  // Shown again, it must load afresh and find the database taken.
  await Promise.all([second.waitForEvent('load'), pass('pageshow')])
  await taken.waitFor()
})
