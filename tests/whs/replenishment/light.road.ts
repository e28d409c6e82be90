/*
 * Refills a floor of light shelves, where the worker proves the product by the last three digits
 * of its barcode and the shelf by a letter or a button. The single test makes a wrong choice,
 * interrupts the take with a count and repeats presses, then checks that just three messages
 * reached the server.
 */
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'
import { Refiller } from './Refiller'

const [gum, tea] = ['Kẹo cao su bạc hà', 'Trà túi lọc 25 gói']

test('a floor is refilled by cards, after a wrong one and a count, and by buttons where there are none', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const worker = new Refiller(phone)
  const digits = worker.barcode(gum).slice(-3)
  // The name must be exactly three digits, which keeps the other buttons out.
  const cards = page.getByRole('button', { name: /^\d{3}$/ })
  await page.setViewportSize(handheldScreen)
  await phone.startTool('Châm hàng kệ đèn')
  await phone.press('BẮT ĐẦU CHÂM HÀNG')
  await worker.tick('Tầng 1 - 2 sản phẩm')
  await phone.see(cards)
  // Sorted, so that the comparison after the count doesn't depend on the order of the cards.
  const offered = (await cards.allInnerTexts()).sort()
  expect(await pageFlaws(page)).toEqual([])

  await phone.inOneMoment(async () => {
    await phone.press(offered.find((text) => text !== digits)!)
    await phone.see('Bạn xác nhận sai 3 số cuối Mã vạch')
  })
  await phone.count('Số lượng thực lấy:', 20)
  await phone.press('BỎ QUA SẢN PHẨM NÀY')
  // 7 boxes of 12 are 84 units. Taking 30 afterwards leaves the 54 expected on G01-02-01.
  await phone.count('S.lượng Hộp (12):', 7)
  await phone.pressTwice('XÁC NHẬN KIỂM KỆ')
  await phone.see(cards)
  expect((await cards.allInnerTexts()).sort()).toEqual(offered)

  // The count has taken nothing: all 30 may still be taken.
  await phone.count('Số lượng thực lấy:', 30)
  await phone.pressTwice(digits)
  await phone.see('2 Hộp + 6 Hũ = (30 Hũ)')
  await worker.chooseLetter('FL01-01-01')
  await phone.pressTwice('XÁC NHẬN LẤY HÀNG')
  await phone.see('FL-DEM')
  // Repeated presses here must still move the 8 once, leaving 32 on G01-02-02.
  await phone.bounce('XÁC NHẬN CHÂM HÀNG')
  await phone.pressTwice('XÁC NHẬN CHÂM HÀNG')
  await phone.see('Không còn sản phẩm cần châm tại khu vừa chọn')
  await phone.sent()
  await phone.closeAlert()
  await phone.see('Có 1 sản phẩm cần châm')

  expect([world.received.messages.length, refusals(world)]).toEqual([3, []])
  expect([gum, tea].map((name) => serverStock(world, name))).toEqual([
    { 'G01-02-01': 54, 'FL01-01-01': 30 },
    { 'G01-02-02': 32, 'FL-DEM': 8 },
  ])
})
