/*
 * Photographs two places of a campaign, tries to leave, and saves after one failed request. Going
 * back, changing the hash and signing out must each ask while photos are unsaved, and declining
 * keeps them. In the end the stored files are compared with the pictures seen on the page.
 */
import { networkText } from '@/app/failures'
import { Campaigns } from '@practice/storeTasks/campaigns/Campaigns'
import { Uploads } from '@practice/storeTasks/shared/Uploads'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { failNext, openFromSideBar, photograph } from './steps'

test('a campaign is saved after one failure, with the same photos', async ({ phone, expect }) => {
  const { page, world } = phone
  const campaign = page.getByRole('link', { name: /Tết sum vầy/ })
  await page.setViewportSize(handheldScreen)
  await phone.signIn({ user: '2001' })
  await openFromSideBar(phone, 'Up hình khuyến mãi')
  await phone.see('Có 3 chương trình khuyến mãi')
  await phone.press('Tìm')
  // Typed without accents, 'tet' still has to find 'Tết sum vầy'.
  await page.getByPlaceholder('Nhập tên chương trình.').fill('tet')
  await phone.seeNo('Mùa tựu trường')
  expect(await campaign.getByLabel('Đã xong').count()).toBe(0)
  await phone.press(campaign)

  const taken: string[] = []
  for (const name of ['Áp phích quầy thu ngân', 'Kệ trưng bày']) {
    await photograph(phone, name)
    const picture = page.getByAltText(name).and(page.locator('[src^="data:image/jpeg"]'))
    await phone.see(picture)
    // The source is a data address; what follows its comma is the base64 content, the form in
    // which the stored files are compared below.
    taken.push((await picture.getAttribute('src'))!.split(',')[1]!)
  }
  expect(await pageFlaws(page)).toEqual([])
  const address = page.url()
  await phone.pressBack()
  await phone.answer('Hình chưa lưu sẽ mất.', 'Bỏ qua')
  // The browser has gone back already, and comes again.
  await phone.until(() => page.url() === address)
  // Ways out of the browser's own, which an open question doesn't hold.
  for (const way of ['#/posm', '#/']) await page.evaluate((way) => void (location.hash = way), way)
  await phone.answer('Hình chưa lưu sẽ mất.', 'Bỏ qua')
  await phone.answered()
  // Two changes of the hash bring one question: once it is answered, no second may follow.
  await phone.seeNo('Hình chưa lưu sẽ mất.')
  await phone.press(page.getByLabel('Menu trái'))
  await phone.press('Đăng xuất')
  await phone.answer('Hình chưa lưu sẽ mất.', 'Bỏ qua')
  failNext(phone, 'UpdateCampaignReport')
  await phone.press('Lưu')
  await phone.closeAlert(networkText)
  // Neither the repeated save nor the double tap may store a photo twice, as the files must equal
  // the two taken.
  await phone.pressTwice('Lưu')
  await phone.closeAlert('Lưu thành công.')

  expect([...world.use(Uploads).files.values()]).toEqual(taken)
  const { inStore, outside } = world.use(Campaigns).all[0]!
  // The third place wasn't photographed, so its image stays empty.
  expect([...inStore, ...outside].map(({ Image }) => Image)).toEqual(['hinh-1.jpg', 'hinh-2.jpg', ''])
  await phone.press(page.getByLabel('Quay lại'))
  await phone.see(campaign.getByLabel('Đã xong'))
})
