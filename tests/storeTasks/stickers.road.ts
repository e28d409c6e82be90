/*
 * Walks one worker through the sticker pages in a real browser: a store is chosen, a waiting job
 * taken, the list of finished work loaded past a failed call, a device looked up by code and by
 * phone number, and a warranty order created. The steps form one chain, so each relies on the
 * store, list or search text that the one before has left. The page's texts are checked on the
 * way, and the server's own `jobs` and `orders` at the end.
 */
import { StickerWork } from '@practice/storeTasks/stickers/StickerWork'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { failNext, openFromSideBar } from './steps'

test('a store is chosen, a sticker job taken and one warranty order created', async ({ phone, expect }) => {
  const { page } = phone
  const { jobs, orders } = phone.world.use(StickerWork)
  await page.setViewportSize(handheldScreen)
  await phone.signIn({ user: '2201' })
  await openFromSideBar(phone, 'Dán màn hình')
  await phone.press(page.getByRole('link', { name: 'Chọn siêu thị' }))
  await page.getByPlaceholder('Nhập tên, mã siêu thị').fill('501')
  await phone.press(/^501_/)
  await openFromSideBar(phone, 'Dán màn hình')
  await phone.see('Danh sách chờ dán (3)')
  expect(await pageFlaws(page)).toEqual([])

  await phone.press(phone.button('Nhận dán').last())
  await phone.answer('Bạn có chắc nhận dán 356222000000103?')
  await phone.see('Bạn đã dán 13 sản phẩm hôm nay')
  await phone.see('Danh sách chờ dán (2)')
  failNext(phone, 'LoadSOInputIMEIByUserName')
  // Begun before the tap, because a wait that starts after it could miss the answer.
  const failed = page.waitForResponse(/LoadSOInputIMEIByUserName/)
  await phone.press('Xem thêm')
  await failed
  await phone.see(phone.button('Thử lại'))
  // Two waiting jobs and the first ten finished ones: the failed call has added nothing and
  // removed nothing.
  expect(await page.getByRole('article').count()).toBe(2 + 10)
  await phone.press('Thử lại')
  await phone.see('SO2622115')
  // The failure was for one call only, so the retry brings the last three of the 13. With nothing
  // left to load, the button is gone.
  expect([await page.getByRole('article').count(), await phone.button('Xem thêm').count()]).toEqual([2 + 13, 0])

  await phone.press(page.getByRole('link', { name: 'BẢO HÀNH MIẾNG DÁN' }))
  await page.getByRole('searchbox').pressSequentially('356229\n')
  const notFoundBy = 'Không tìm thấy dữ liệu hoặc IMEI chưa được dán. Đã tìm theo '
  await phone.see(notFoundBy + 'IMEI.')
  await page.getByRole('searchbox').fill('')
  await phone.press(page.getByRole('radio', { name: 'Số điện thoại' }))
  // Another kind of search alone looks up nothing: the message still names the kind that was used,
  // until the search is started again.
  await phone.see(notFoundBy + 'IMEI.')
  await page.getByRole('searchbox').fill('356229')
  await phone.press('Tìm')
  await phone.see(notFoundBy + 'số điện thoại.')
  // The next scan replaces the text also after a tap elsewhere. A digit that is put right by hand doesn't.
  await phone.press(page.getByRole('radio', { name: 'IMEI' }))
  await page.keyboard.type('356221000000011\n')
  await phone.see('IMEI: 356221000000011')
  await phone.press(page.getByRole('radio', { name: 'Số điện thoại' }))
  await phone.press(page.getByRole('searchbox'))
  await page.keyboard.press('5')
  // The 15 scanned digits and the 5. Had the tap made the next key replace the text, the length
  // would be 1.
  expect(await page.getByRole('searchbox').inputValue()).toHaveLength(16)
  await page.getByRole('searchbox').fill('0903220220')
  await phone.press('Tìm')
  await phone.see(/Kính cường lực \(Đã hết hạn bảo hành từ ngày \d\d-\d\d-\d{4}!\)/)
  await phone.see('Kính bảo vệ camera (Chưa khai báo sản phẩm thay thế bảo hành miếng dán)')
  await phone.press(page.getByRole('article').filter({ hasText: 'KH ngoài' }).getByText('TẠO ĐƠN HÀNG'))
  await phone.closeAlert('Vui lòng chọn sản phẩm để bảo hành cho "Miếng dán mặt lưng"!')

  await phone.press('Kính cường lực - tồn 5')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Kính chống nhìn trộm - tồn 0')
  await phone.closeAlert('Miếng dán không tồn kho!')
  await phone.press('Kính cường lực - tồn 5')
  await phone.press('Miếng dán dẻo - tồn 12')
  await phone.pressTwice(phone.button('TẠO ĐƠN HÀNG').first())
  let create = () => {}
  // Keeps the request at the route until `create` is called, so that the page is still waiting
  // when the scan comes. Until a request arrives, `create` does nothing.
  await page.route('**/CreateSticker*', (route) => void (create = () => void route.continue()))
  await phone.answer('Bạn muốn tạo đơn hàng bảo hành cho "Kính cường lực" bằng "Miếng dán dẻo"?')
  await phone.see('Đang tạo đơn hàng…')
  // Its answer would stand under the code of another device.
  await phone.scan('356221000000022')
  expect(await page.getByRole('searchbox').inputValue()).toBe('0903220220')
  create()
  await phone.see('Miếng dán dẻo (Đã tạo đơn hàng)')
  await phone.reload()
  await phone.press(page.getByRole('radio', { name: 'Số điện thoại' }))
  await page.getByRole('searchbox').fill('0903220220')
  await phone.press('Tìm')
  await phone.press(phone.button('TẠO ĐƠN HÀNG').first())
  await phone.answer('Máy này đã tạo đơn hàng bảo hành cho miếng dán này. Bạn muốn tạo', 'Bỏ qua')
  expect(jobs[2]!.takenBy).toBe('2201')
  // A single entry: neither the double tap nor the question declined after the reload has made a
  // second order.
  expect(orders).toEqual([{ oldOrder: 'SO2622001', imei: '356221000000011', product: 'DEO', user: '2201' }])
})
