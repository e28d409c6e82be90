/*
 * Opens eight pages while requests with asmx in their address are aborted, and expects one press
 * of 'Thử lại' to bring the content of each. `before` carries the text of the previous page from
 * round to round, so that its retry button isn't taken for that of the new page.
 */
import { Mailboxes } from '@practice/mail/Mailboxes'
import { phone as orion } from '@practice/sales/catalogue'
import { codeOf } from '@practice/storeDelivery/sampleDeliveries'
import { test } from '@tests/support/browser'

test('a page whose first requests got no answer reads all of them again by one press', async ({ phone }) => {
  const { page, world } = phone
  const user = '2201'
  const mail = { from: user, title: 'Xin duyệt', contents: '', status: 'waiting' } as const
  // The user is both sender and approver, so this one mail serves two of the pages below: its own
  // and the list at /email/approve.
  const { id } = world.use(Mailboxes).add({ ...mail, approval: { approver: user, date: '' } })
  phone.expectProblem(/ERR_FAILED/)
  await phone.signIn({ user })
  // It asks for the rights, once in a visit of the app.
  await phone.press('Menu phải')
  let before = 'Máy đổi trả'
  await phone.see(before)

  for (const [path, shown] of Object.entries({
    [`/product/${orion.id}`]: 'Điện thoại Orion X5',
    '/oldproduct/2203/3': 'Trầy xước nhiều',
    '/posm': 'Có 3 chương trình khuyến mãi',
    [`/email/${id}`]: 'Trả lời tất cả',
    '/email/approve': 'Xin duyệt',
    '/notify': 'Bảo hành tại nhà',
    '/notifysetting': 'Loại thông báo',
    [`/delivery/${codeOf(2)}`]: 'Tủ lạnh',
  })) {
    const posts = /asmx/
    await page.route(posts, (route) => route.abort())
    await page.evaluate((path) => void (location.hash = path), path)
    // The page before may still be reading, and would offer the same.
    await phone.seeNo(before)
    await phone.see(phone.button('Thử lại'))
    await phone.answered()
    // Lifted before the press, or the second reading would be aborted like the first.
    await page.unroute(posts)
    await phone.press('Thử lại')
    await phone.see(shown)
    await phone.seeNo(phone.button('Thử lại'))
    before = shown
  }
})
