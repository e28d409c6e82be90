/*
 * Refills pick shelves from pallets, where the worker proves each shelf by pressing its letter, or
 * by the camera if it has none. The tests press through `LineRefiller` and at the end read the
 * server's stock, which lists for each shelf one quantity per expiry date, the nearest first.
 * Along the way they cover quantities above the suggestion, counts that correct a shelf, and what
 * becomes of the goods left on a pallet.
 */
import { test } from '@tests/support/browser'
import { refusals } from '@tests/support/refusals'
import { LineRefiller } from './LineRefiller'

const [noodles, vermicelli] = ['Bún gạo lứt 400 g', 'Miến dong 200 g']
const [flour, starch, paper] = ['Bột bánh xèo 400 g', 'Bột sắn dây 250 g', 'Bánh tráng mè']

test('pallets are put by unit, merged, and counted short or empty', async ({ phone, expect }) => {
  const worker = new LineRefiller(phone)
  await worker.start('Châm hàng Alphabet', 'Bột và bún khô', 'KC01')
  await worker.seeWell('Chữ cái xác nhận')
  await worker.prove('L02-01-01')
  await worker.seeWell('Châm vào vị trí:')
  await worker.scanProduct(noodles)
  await worker.seeWell('Số lượng thực lấy:')
  await phone.press('CHÂM HÀNG')
  await worker.prove('KC01-01-01')
  await phone.count('Thùng = 12 Gói', 3)
  // Pressed twice because the refusal must hold on every try and not turn into a warning that a
  // second press gets past: 3 cartons of 12 are 36, above the suggested 24.
  for (let press = 0; press < 2; press++) {
    await phone.press('XÁC NHẬN CHÂM HÀNG')
    await phone.closeAlert('Số lượng thực tế (36) lớn hơn số lượng ứng dụng gợi ý (24)')
  }
  // 1 × 12 + 11 gives 23, just under the 24 suggested, and that is what KC01-01-01 holds at the
  // end.
  await phone.count('Thùng = 12 Gói', 1)
  await phone.count('Gói', 11)
  await worker.seeWell('Tổng sổ lượng:')
  await phone.pressTwice('XÁC NHẬN CHÂM HÀNG')
  await worker.seeWell('Chọn sản phẩm cần châm')
  await worker.chooseGoods(vermicelli)
  await worker.prove('KC01-01-02')
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  // The pallet still carries noodles after both products are put. They are merged into L02-02-03,
  // which ends with those 37 beside 12 of a later date.
  await worker.seeWell('Gộp pallet vào')
  await worker.prove('L02-02-03')

  await worker.prove('L02-01-02')
  await phone.press('BỎ QUA SẢN PHẨM NÀY')
  await worker.seeWell('Ngày sản xuất gần nhất')
  await phone.press('Sửa xóa lượng')
  // 1 × 10 + 7 makes 17. The count replaces the quantity on the shelf, so the refill that follows
  // moves exactly 17.
  await phone.count('Bao = 10 Gói', 1)
  await phone.count('Gói', 7)
  await worker.seeWell('Cập nhật')
  await phone.press('Cập nhật')
  await phone.see('1 Bao + 7 Gói')
  await phone.press('XÁC NHẬN KIỂM KỆ')
  await phone.closeAlert('Kiểm tồn kệ thành công!')
  await worker.scanProduct(flour)
  await phone.press('CHÂM HÀNG')
  await worker.prove('KC01-01-03')
  await phone.press('XÁC NHẬN CHÂM HÀNG')

  // The server would name a shelf to merge into, if it were asked.
  await worker.prove('L02-01-03')
  await phone.press('BỎ QUA SẢN PHẨM NÀY')
  await phone.press('Sửa xóa lượng')
  await phone.count('Bao = 10 Gói', 0)
  await phone.press('Cập nhật')
  // A count of zero asks for an extra confirmation that names the product and the shelf.
  await phone.answer(`Vui lòng xác nhận kiểm sản phẩm ${starch} về 0.Kệ L02-01-03 là kệ châm`)
  await phone.press('XÁC NHẬN KIỂM KỆ')
  await phone.closeAlert('Kiểm tồn kệ thành công!')
  await phone.closeAlert('Không còn sản phẩm cần châm tại dãy vừa chọn')

  // A date whose rows are all zero still keeps its column in `stock`. That is why the starch reads
  // [0, 5], with the emptied batch in front.
  await phone.sent()
  expect(refusals(phone.world)).toEqual([])
  expect([noodles, vermicelli, flour, starch].map((name) => worker.stock(name))).toEqual([
    { 'KC01-01-01': [23, 0], 'L02-02-03': [37, 12] },
    { 'KC01-01-02': [10] },
    { 'KC01-01-03': [17, 0], 'L-SAN': [0, 10] },
    { 'L02-02-02': [0, 5] },
  ])
})

test('shelves without letters are proved otherwise, and a shelf of one unit takes no two', async ({
  phone,
  expect,
}) => {
  const { warehouse } = phone.world
  const { product } = warehouse.stock.find((stock) => stock.product.name === paper)!
  // The second batch gives L-SAN two dates. The count screen then says which batch to count, and
  // these 5 stay untouched as the last number of [21, 5].
  warehouse.put('L-SAN', product, 5, 180)
  const worker = new LineRefiller(phone)
  await worker.start('Châm hàng Alphabet', 'Bột và bún khô', 'KC - 1 sản phẩm')
  await phone.press('BỎ QUA SẢN PHẨM NÀY')
  await worker.seeWell('Chỉ đếm lô L90, kệ còn lô khác')
  await phone.press('BỎ QUA')
  await worker.scanProduct(paper)
  await phone.press('CHÂM HÀNG')
  await worker.seeWell('QUAY LẠI')
  await worker.showShelf('KC-DEM/1488')
  await phone.count('Xấp', 3)
  await phone.closeAlert('Vui lòng chỉ châm 1 quy cách !')
  // The refused entry must also leave the field, or 3 would still stand there. The name is matched
  // exactly so that a longer label containing the same word isn't taken instead.
  expect(await phone.page.getByLabel('Xấp', { exact: true }).inputValue()).toBe('')
  await phone.count('Xấp', 9)
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await worker.seeWell('Trả pallet về vị trí L-SAN')
  await phone.press('ĐÃ XONG')
  await phone.closeAlert('Không còn sản phẩm cần châm tại dãy vừa chọn')
  await phone.sent()
  expect(worker.stock(paper)).toEqual({ 'L-SAN': [21, 5], 'KC-DEM': [9, 0] })

  // From the lines the arrow leads to a new load, and from a trip to the start.
  await phone.press('Quay lại')
  await worker.choose('Bột và bún khô - 5 sản phẩm')
  await worker.choose('KC - 1 sản phẩm')
  // With 9 put on the shelf, 3 are still suggested for it.
  await phone.see('3 Xấp')
  await phone.press('Quay lại')
  await phone.see('Bạn đang châm hàng cho kho:')
})
