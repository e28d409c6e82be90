/*
 * Takes an area manager through the review of one store: marks, a photo, an attempt to leave, a
 * sending that fails and one that succeeds. The page's total is followed while marks change, and
 * the review that the server has filed is compared last.
 */
import { networkText } from '@/app/failures'
import { Reviews } from '@practice/storeTasks/reviews/Reviews'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { failNext, openFromSideBar, photograph } from './steps'

test('an area manager scores a store once a day, and the address lookup runs no script', async ({ phone, expect }) => {
  const { page } = phone
  // Without `exact`, "Đạt" would also find "Không đạt", as Playwright otherwise looks for a part
  // of the name in either case.
  const mark = (criterion: string, name: string) =>
    phone.press(page.getByRole('radiogroup', { name: criterion }).getByRole('radio', { name, exact: true }))
  phone.world.use(Reviews).answersWithScript = true
  await page.setViewportSize(handheldScreen)
  await phone.signIn({ user: '2202' })
  await openFromSideBar(phone, 'Chấm điểm siêu thị')
  await phone.see('Bãi xe gọn gàng')
  await phone.press('Siêu thị Nguyễn Trãi')
  await page.getByRole('searchbox').fill('le van')
  await phone.press('Siêu thị Lê Văn Sỹ')

  // Each shows "Không đạt" until it is marked. A tap on just that marks it too.
  expect(await page.getByRole('radio', { name: 'Không đạt', checked: true }).count()).toBe(4)
  await mark('Bãi xe gọn gàng', 'Không đạt')
  await mark('Hàng có đủ bảng giá', 'Đạt')
  // A second tap on the same mark neither clears it nor counts it twice: the total is 35, not 0 or
  // 70.
  await mark('Hàng có đủ bảng giá', 'Đạt')
  await phone.see('Tổng điểm: 35')
  await mark('Hàng có đủ bảng giá', 'Không đạt')
  await phone.see('Tổng điểm: 0')
  await mark('Hàng có đủ bảng giá', 'Đạt')
  await mark('Thanh toán dưới 5 phút', 'Không đạt')
  await photograph(phone, 'Bãi xe gọn gàng')
  await phone.see(page.locator('img[src^="data:image/jpeg"]'))
  expect(await pageFlaws(page)).toEqual([])
  await phone.pressBack()
  await phone.answer('Bài chấm điểm chưa lưu sẽ mất.', 'Bỏ qua')
  failNext(phone, 'AddStoreReview4C')
  await phone.press('Lưu lại')
  await phone.answer('Còn 1 tiêu chí chưa chấm')
  await phone.closeAlert(networkText)
  await phone.pressTwice('Lưu lại')
  await phone.answer(/Lần gửi trước chưa có trả lời.* Còn 1 tiêu chí chưa chấm/)
  await phone.see('Bạn đã hết quyền chấm điểm hôm nay.')
  // Asked before the reload, whose new window would have lost the trace of a script.
  expect(await page.evaluate(() => 'hasRun' in window)).toBe(false)
  await phone.reload()
  await phone.see('Bạn đã hết quyền chấm điểm hôm nay.')

  const { filed } = phone.world.use(Reviews)
  expect(filed).toMatchObject([{ user: '2202', store: 502, total: 35 }])
  // Sorted, so the order of the marks doesn't matter. Criterion 2 was left unmarked and is filed
  // without `isPass`, though the page showed it as "Không đạt"; a `false` there would fail the
  // comparison.
  expect(filed[0]!.marks.toSorted((one, other) => one.criterion - other.criterion)).toEqual([
    { criterion: 1, isPass: false, photo: 'hinh-1.jpg' },
    { criterion: 2, photo: '' },
    { criterion: 3, isPass: true, photo: '' },
    { criterion: 4, isPass: false, photo: '' },
  ])
})
