/*
 * Refills shelves row by row, taking several products on one trip and putting them away through
 * buffer shelves. The tests check that the server books each batch on the right pick shelf, that a
 * skipped product can still be taken or counted, and that a quantity put short is suggested again.
 */
import { test } from '@tests/support/browser'
import { refusals } from '@tests/support/refusals'
import { diskFull } from '@tests/support/storageFault'
import { LineRefiller } from './LineRefiller'

test('two products go to one buffer shelf, date by date, and a skipped one is counted', async ({ phone, expect }) => {
  const [salt, sauce, pepper] = ['Muối hột 500 g', 'Tương đen 250 g', 'Tiêu sọ 50 g']
  const worker = new LineRefiller(phone)
  await worker.start('Châm hàng theo dãy', 'Gia vị theo dãy - 4 sản phẩm', 'K01 - 3 sản phẩm')
  await worker.scanProduct(pepper)
  await phone.closeAlert('Scan mã sản phẩm không chính xác')
  await worker.seeWell('L01-01-01')
  // The barcode of a larger pack identifies the product as well as that of the base unit.
  await worker.scanProduct(salt, 1)
  await worker.seeWell('LẤY THÊM SẢN PHẨM')
  await phone.pressTwice('LẤY THÊM SẢN PHẨM')
  await phone.pressBack()
  await phone.answer('hàng chưa được xác nhận châm phải làm lại từ đầu', 'Bỏ qua')

  // The sauce is skipped, and taken along after all.
  await phone.see('2 Thùng + 3 Chai = 27 Chai')
  await phone.press('BỎ QUA SẢN PHẨM NÀY')
  await worker.seeWell('Châm vào:')
  await worker.showShelf('K01-02-01/1488')
  // Either the buffer shelf K01-01 or the pick shelf K01-01-01 is accepted. The salt is proved
  // with the buffer label below, and its stock still lands on K01-01-01.
  await phone.closeAlert('Vui lòng scan lại vị trí kệ đệm K01-01 hoặc kệ đèn K01-01-01 (Vị trí vừa quét K01-02-01)')
  await phone.press('QUAY LẠI')
  await worker.chooseGoods(salt)
  await worker.put('K01-01')
  await phone.see('2 Thùng + 3 Chai = 27 Chai')
  await worker.scanProduct(sauce)
  // The last field belongs to the later batch. The nearer date keeps its 15, so K01-01-02 ends
  // with [15, 10] and 30 of the later batch stay behind.
  await phone.page.getByRole('spinbutton').last().fill('10')
  await worker.seeWell(sauce)
  await phone.press('CHÂM HÀNG')
  await worker.showShelf('K01-01-02/1488')
  // The pattern expects a backslash before the closing quote, as in JSON stored inside another
  // JSON string. It makes the write that carries the 10 fail; the button must then still be there
  // for a second try.
  await phone.failStorageOnce(/"value\\+":10,/)
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await phone.closeAlert(diskFull)
  await worker.seeWell('XÁC NHẬN CHÂM HÀNG')
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await worker.seeWell('Trả Pallet vào vị trí kệ châm: L01-01-02')
  await phone.press('ĐÃ XONG')

  await phone.see(pepper)
  await phone.press('BỎ QUA SẢN PHẨM NÀY')
  // 1 × 6 + 2 gives the 8 that remain on L01-01-03, as a count moves nothing.
  await phone.count('S.lượng Lốc (6):', 1)
  await phone.count('S.lượng Hũ (1):', 2)
  await worker.seeWell('KIỂM KÊ TỒN KỆ')
  await phone.press('XÁC NHẬN KIỂM KỆ')
  await phone.press('ĐÃ XONG')
  await phone.closeAlert('Không còn sản phẩm cần châm tại dãy vừa chọn')
  await worker.seeWell('K02 - 1 sản phẩm')
  await phone.seeNo('K01')

  await phone.sent()
  expect(refusals(phone.world)).toEqual([])
  expect([salt, sauce, pepper].map((name) => worker.stock(name))).toEqual([
    { 'L01-01-01': [36], 'K01-01-01': [24] },
    { 'L01-01-02': [0, 30], 'K01-01-02': [15, 10] },
    { 'L01-01-03': [8] },
  ])
})

test('what was not put on a buffer shelf is offered again', async ({ phone, expect }) => {
  const [milk, soy] = ['Sữa bắp 180 ml', 'Sữa mè đen 180 ml']
  const worker = new LineRefiller(phone)
  await worker.start('Châm hàng kệ đệm', 'Sữa qua kệ đệm', 'KB01')
  await worker.scanProduct(milk)
  await phone.count('Số lượng thực lấy:', 11)
  // Leaving the field triggers the check, which sets the excessive 11 back to the suggested 10.
  await phone.page.keyboard.press('Tab')
  await phone.closeAlert('Số lượng thực tế (11) lớn hơn số lượng ứng dụng gợi ý (10)')
  expect(await phone.page.getByRole('spinbutton').inputValue()).toBe('10')
  await phone.count('Số lượng thực lấy:', 4)
  await phone.press('LẤY THÊM SẢN PHẨM')
  await phone.see(soy)
  await worker.scanProduct(soy, 1)
  await phone.press(phone.page.getByRole('radio', { name: soy }))
  await phone.press('Xác nhận')
  await phone.press('CHÂM HÀNG')
  await worker.seeWell('Chọn sản phẩm cần châm')
  await worker.chooseGoods(soy)
  await worker.put('KD01')
  // The milk is the last product left, so there is no choice to make before this put.
  await worker.put('KD01-05')

  await phone.closeAlert('Không còn sản phẩm cần châm tại dãy vừa chọn')
  await phone.sent()
  expect(worker.stock(milk)).toEqual({ 'L01-02-02': [44], 'KB01-01-01': [4] })
  await worker.choose('KB01 - 1 sản phẩm')
  // Of the 10 suggested, 4 were put, so 6 are offered again. Putting them brings KB01-01-01 to 10
  // and L01-02-02 from 44 to 38.
  await phone.see('1 Lốc + 2 Hộp = 6 Hộp')
  await worker.scanProduct(milk)
  await phone.press('CHÂM HÀNG')
  await worker.put('KB01-01-01/1488')
  await phone.sent()
  expect([milk, soy].map((name) => worker.stock(name))).toEqual([
    { 'L01-02-02': [38], 'KB01-01-01': [10] },
    { 'L01-02-03': [36], 'KB01-01-02': [12] },
  ])
})
