/*
 * Takes several products in one trip and shares them over their shelves. A local `put` checks the
 * quantity the screen proposes before entering what really fits, so the test follows how a short
 * take is divided, even after the page was left and reloaded.
 */
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'
import { Refiller } from './Refiller'

const [biscuits, candy] = ['Bánh quy bơ 150 g', 'Kẹo dừa 400 g']

test('a short take is shared over its shelves, through an early end and a restart, and who leaves returns the rest', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const worker = new Refiller(phone)
  // `quantity` is text because it is compared with the field's value. `fits` defaults to the same
  // number and is given when the shelf takes less than proposed.
  async function put(shelf: string, product: string, quantity: string, fits = Number(quantity)) {
    await worker.scanTo(shelf + '/1488')
    await worker.scanProduct(product)
    await phone.see('Số lượng thực châm:')
    expect(await page.getByLabel('Số lượng thực châm:').inputValue()).toBe(quantity)
    await phone.count('Số lượng thực châm:', fits)
    await phone.pressTwice('Xác nhận')
  }
  await page.setViewportSize(handheldScreen)
  await phone.startTool('Châm hàng nhiều sản phẩm')
  await worker.goTo('Bánh kẹo')
  await phone.see('1 Thùng + 6 Gói = 30 Gói')
  await worker.scanFrom('G01-01-01/1488')
  await worker.scanProduct(biscuits)
  // The 15 are shared in shelf order as 10, 5 and 0.
  await phone.count('Số lượng thực lấy:', 15)
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Lấy và đi châm')

  // What was taken isn't asked for again.
  await phone.press('Lấy hàng tiếp')
  await worker.scanFrom('G01-01-01/1488')
  await worker.scanProduct(candy)
  await phone.pressTwice('Xác nhận')
  await phone.see('Hàng đã lấy, chờ châm')
  await phone.press('BẮT ĐẦU CHÂM')
  await put('F01-01-01', biscuits, '10', 9)
  await phone.see('F01-01-02')

  await phone.press(page.getByRole('link', { name: 'Quay lại' }))
  // Of the 10 proposed, 9 were put, so 1 has to go back to the source shelf. It ends at 86, having
  // lost 9 + 5.
  await phone.closeAlert('G01-01-01: 1 Gói ' + biscuits)
  await phone.openTool('Châm hàng nhiều sản phẩm')
  await phone.reload()
  await phone.press('Tiếp tục')
  await phone.press('BẮT ĐẦU CHÂM')
  await put('F01-01-02', biscuits, '5')
  // A shelf whose share is 0 is still scanned and confirmed, yet gets no stock.
  await put('F01-01-03', biscuits, '0')
  await put('F01-02-01', candy, '29')
  await phone.see('Bánh kẹo - 1 sản phẩm')

  await phone.sent()
  expect([world.received.messages.length, refusals(world)]).toEqual([4, []])
  expect([biscuits, candy].map((name) => serverStock(world, name))).toEqual([
    { 'G01-01-01': 86, 'F01-01-01': 9, 'F01-01-02': 5 },
    { 'G01-01-01': 31, 'F01-02-01': 29 },
  ])
})
