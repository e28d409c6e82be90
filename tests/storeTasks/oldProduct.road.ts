/*
 * Takes one returned device through search, state, accessories and photos to an approval, a
 * refusal and a second approval. On the way some requests fail or are held back, to see that
 * entries outlast a failure and that nobody judges what is still being saved. The stored device
 * and its verdicts are then compared with what was entered. Finally the list is opened again, and
 * the device once more with its photos failing. Each step builds on what the one before has left,
 * so their order matters.
 */
import type { Route } from 'playwright-core'
import { networkText } from '@/app/failures'
import { OldProducts } from '@practice/storeTasks/oldProducts/OldProducts'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { failNext, openFromSideBar, photograph } from './steps'

test('a returned device without information gets its state, four photos and its verdicts', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const { devices, verdicts } = phone.world.use(OldProducts)
  await page.setViewportSize(handheldScreen)
  await phone.signIn({ user: '2201' })
  await openFromSideBar(phone, 'Máy đổi trả')
  await phone.press('Xem thêm 5 sản phẩm')
  await phone.see('356220000000025')
  const search = page.getByRole('searchbox')
  await search.pressSequentially('356220000000025\n')
  // Typed without choosing the box or clearing it: this number has to replace the one before, or
  // the search would be for both run together.
  await page.keyboard.type('356220000000024\n')
  await phone.press(page.getByRole('link', { name: /356220000000024/ }))
  await phone.press(page.getByLabel('Quay lại'))
  await phone.press(search)
  await page.keyboard.type('356220000000023\n')
  await phone.see('356220000000023')
  await search.fill('')
  await page.getByLabel('Trạng thái').selectOption('Thiếu thông tin')
  await phone.press(page.getByRole('link', { name: /356220000000001/ }))
  await phone.see('Giá: 4,590,500đ')
  // A device without a state takes no photo yet; the press only brings the alert.
  await phone.press('Chụp 1. Hình mặt trước')
  await phone.closeAlert('Vui lòng cập nhật thông tin trạng thái')

  await phone.press('Cập nhật thông tin')
  const firstState = page.getByRole('radio').first()
  await phone.see(firstState)
  // The first choice must not lie above the upper edge of the screen when the form opens.
  expect((await firstState.boundingBox())!.y).toBeGreaterThan(0)
  await phone.press(page.getByLabel('Trầy xước ít'))
  await phone.press(page.getByRole('checkbox', { name: 'Cáp' }))
  await page.getByLabel('Ghi chú Cáp').fill('Hơi cũ')
  expect(await pageFlaws(page)).toEqual([])
  failNext(phone, 'UpdateOldProductInfo')
  await phone.press('Đồng ý')
  await phone.closeAlert(networkText)
  // Nothing is filled in again: the form must have kept its entries through the failure.
  await phone.press('Đồng ý')
  await phone.see('Phụ kiện kèm theo: Cáp')

  failNext(phone, 'InsertOldProductImage')
  const sendAgain = phone.button('Gửi lại hình')
  const whileSent = async (route: Route) => {
    await phone.see('Đang gửi hình…')
    // A soft expectation notes its failure without throwing, so the route still reaches `continue`
    // and the upload isn't left hanging.
    expect.soft(await sendAgain.count()).toBe(0)
    await route.continue()
  }
  await page.route('**/InsertOldProductImage*', whileSent, { times: 1 })
  await photograph(phone, '1. Hình mặt trước')
  await phone.closeAlert(networkText)
  await phone.press(page.getByLabel('Quay lại'))
  await phone.answer('Hình chưa lưu sẽ mất.', 'Bỏ qua')
  await phone.press(sendAgain)
  // The first upload ended without a reply, so sending the photo again is asked about first.
  await phone.answer('Lần gửi trước chưa có trả lời')
  await phone.press('Xem 1. Hình mặt trước')
  // naturalWidth stays 0 for an image that can't be loaded, so this tells a real picture from a
  // broken one.
  await phone.until(() => page.getByAltText('Hình máy').evaluate((image: HTMLImageElement) => image.naturalWidth > 0))
  await phone.press('Đóng')
  await phone.press('Xóa')
  await phone.answer('Bạn có chắc muốn xóa ảnh này?')
  // The photo sent above has just been deleted, so all four slots are filled from empty.
  for (const slot of ['1. Hình mặt trước', '2. Hình mặt sau', '3. Hình phụ kiện', '4. Hình chụp tự do']) {
    await photograph(phone, slot)
    await phone.see(phone.button(`Xem ${slot}`))
  }

  // Until what was entered is saved, the old state would be approved.
  const approve = phone.button('Duyệt sau “Cập nhật thông tin”')
  await phone.press('Cập nhật thông tin')
  await phone.see(approve)
  const save = await phone.holdBack('**/UpdateOldProductInfo*')
  await phone.press('Đồng ý')
  await phone.see('Đang cập nhật…')
  expect(await approve.isDisabled()).toBe(true)
  save()
  await phone.press('Duyệt')
  // nth counts from 0, so this is the second box; the verdict below lists it as faulty photo 2.
  await phone.press(page.getByLabel('Hình bị lỗi').nth(1))
  await phone.press('Bỏ duyệt')
  await phone.press('Đồng ý')
  await phone.closeAlert('Vui lòng chọn lý do bỏ duyệt!')
  await phone.press(page.getByRole('radio', { name: 'Lý do khác' }))
  // Blanks alone count as no reason and bring the same alert as an empty box would.
  await page.getByPlaceholder('Nhập lý do khác').fill('  ')
  await phone.press('Đồng ý')
  await phone.closeAlert('Vui lòng nhập lý do khác!')
  // The blanks at both ends are cut and the tags stay plain text: the page shows '<b>Hình mờ</b>',
  // and the verdict holds the same.
  await page.getByPlaceholder('Nhập lý do khác').fill(' <b>Hình mờ</b> ')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Đồng ý')
  await phone.see('Lý do không duyệt: <b>Hình mờ</b>')
  const judge = await phone.holdBack('**/ApprovedOldProduct*')
  await page.evaluate(() => scrollTo(0, 0))
  await phone.press('Duyệt')
  const wait = page.getByText('Đang gửi kết quả duyệt…')
  await phone.see(wait)
  // Where the button was, whatever part of the page is in sight.
  expect((await wait.boundingBox())!.y).toBeLessThan(handheldScreen.height)
  judge()
  await phone.see('Hình bị lỗi')

  expect(devices[0]).toMatchObject({ status: 2, scratches: 2, accessoryText: 'Cáp', photos: { length: 4 } })
  expect(devices[0]!.accessories[0]).toEqual({ ACCESSORIESID: 2, ISSELECT: 1, NOTE: 'Hơi cũ' })
  // In the order they were given. The third verdict has no comment and no faulty photo, so nothing
  // of the refusal before it may carry over.
  expect(verdicts.map(({ isApproved, comment, faulty }) => [isApproved, comment, faulty])).toEqual([
    [true, '', []],
    [false, '<b>Hình mờ</b>', [2]],
    [true, '', []],
  ])

  // The list opens with the search that led here.
  await phone.press(page.getByLabel('Quay lại'))
  await phone.see('356220000000002')
  // One link only: the device found by the search, not the whole list.
  expect(await page.getByRole('link', { name: /IMEI/ }).count()).toBe(1)

  // Nobody judges a device without its photos.
  await page.getByLabel('Trạng thái').selectOption('Đã duyệt')
  failNext(phone, 'GetOldProductsImage')
  await phone.press(page.getByRole('link', { name: /356220000000001/ }))
  await phone.see('Phụ kiện kèm theo: Cáp')
  expect(await phone.button('Bỏ duyệt').count()).toBe(0)
  await phone.press('Thử lại')
  // A session that is read anew holds no rights.
  await phone.see(phone.button('Bỏ duyệt'))
  await phone.reload()
  await phone.see(phone.button('Bỏ duyệt'))
})
