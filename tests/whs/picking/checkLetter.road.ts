/*
 * Walks through picking into green boxes on a phone, from the scan of an order to its end, in the
 * kinds of store that LetterPicker.start is told to set up. Orders and settings are put into the
 * practice world first, then the screens are driven by what they show and say. At the end the
 * tests leave the screen and compare what the world has recorded: the contents of boxes and, in
 * most walks, stock by shelf, locks and refusals. Those figures catch a pick that was lost or
 * booked twice, which the screen alone would not show.
 */
import { LetterGoods } from '@practice/letterPicking/LetterGoods'
import { LetterStore, occupiedBox } from '@practice/letterPicking/LetterStore'
import { identityCodes } from '@practice/supervisors/supervisors'
import { Locks } from '@practice/voicePicking/Locks'
import type { World } from '@practice/World'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'
import { diskFull } from '@tests/support/storageFault'
import { textBox } from '@tests/support/textBox'
import { LetterPicker } from './LetterPicker'

const [detergent, soap, towels] = ['Nước giặt 3 kg', 'Xà bông sả', 'Khăn mặt sợi tre']
const [first, second, third] = ['TXL1600001', 'TXL1600002', 'TXL1600003']

/**
 * Locks of other holders are left out, so an empty list says only that user 1001 has let go of
 * everything, not that nobody holds a lock.
 */
const ownLocks = (world: World) => world.use(Locks).held.filter(({ holder }) => holder.UserName === '1001')

test('two areas are picked into sealed boxes, half of it offline, and a supervisor completes the short one', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  // Set before the picker starts. This is the walk that has to seal its boxes; the others change
  // boxes or finish without a seal.
  world.storeSettings.strActiveSealPackageStore = ',1488,'
  await picker.start()
  await picker.scanOrders('SC2616000101')
  await phone.press('XEM SẢN PHẨM CHƯA LẤY')
  await phone.see('SL: 300 H01-01-02')
  await phone.see('XEM SẢN PHẨM CHƯA LẤY (3)')
  expect(await pageFlaws(page)).toEqual([])
  await picker.goPicking()
  await phone.hear('Đến kệ h01 01 01')
  expect(await pageFlaws(page)).toEqual([])
  await phone.inOneMoment(async () => {
    // The selector leaves out the button with the value R, so whichever card comes first is a
    // wrong answer and must be refused before the shelf is proved.
    await phone.press(page.locator('.cards button:not([value=R])').first())
    await phone.see('Sai ký tự cuối')
  })
  await picker.proveShelf('H01-01-01')

  await phone.see(detergent)
  await picker.scanBox(occupiedBox.PACKAGENUMBER)
  await phone.closeAlert('không phải thùng trống')
  await picker.scanBox(first)
  // The 16 bags for this box come in two steps: one pack of 12, then 4 loose ones. The double
  // press on the first step must count once, or the box would end with more than 16.
  await phone.hear('Lấy1 Lốc')
  await phone.see('= 12 Túi')
  expect(await pageFlaws(page)).toEqual([])
  await phone.pressTwice('Xác nhận')
  await phone.see('Lấy: 4 Túi')
  await phone.bounce('Xác nhận')
  // The first press runs into the storage fault and must book nothing. The second books the 4
  // loose bags, and the 16 expected in the first box prove that the failed try left no trace.
  await phone.failStorageOnce()
  await phone.press('Xác nhận')
  await phone.closeAlert(`Lỗi xác nhận lấy hàng ${diskFull} 0`)
  await phone.press('Xác nhận')
  await phone.answer(`Thùng xanh ${first} đã vượt 80% sức chứa`)
  await phone.scan('12345', 'Quét mã seal')
  await phone.closeAlert('Mã seal 12345 không hợp lệ')
  // The second box is scanned only after the first has got its two seals. The last 4 of the 20
  // bags go into it.
  await picker.seal(first, '1000001', '1000002')
  await picker.scanBox(second)
  await phone.see(`(mã thùng: ${second})!`)
  // From here until findNetwork the picks are made offline: the last 4 bags, the soap and the
  // towels. They have to reach the server later with the same figures.
  await phone.loseNetwork()
  await phone.press('Xác nhận')

  await picker.proveShelf('H01-01-02')
  await phone.see('KHÔNG bỏ vào thùng xanh')
  // One press books both parts of the soap: a carton of 24 that stays out of the green box, and 2
  // loose pieces that go into the second one.
  await phone.press('Xác nhận')
  await picker.proveShelf('HB01-01-01')
  await phone.count('Cái', 3)
  await phone.press('Xác nhận')
  const [boxFull, shelfEmpty] = ['Đầy thùng, quét thùng mới', 'Xác nhận hết tồn kệ'].map((name) =>
    page.getByLabel(name),
  )
  expect(await boxFull!.isChecked()).toBe(true)
  // Ticking this reason takes away the tick that was set from the start, so unticking it again
  // leaves no reason at all, and the dialog must refuse to go on.
  await shelfEmpty!.check()
  await shelfEmpty!.uncheck()
  await phone.press('Đồng ý')
  await phone.closeAlert('Vui lòng chọn ít nhất một lý do')
  // A tick made by hand behaves otherwise than the preset one: it stays when the second reason is
  // added, so both can be given together.
  await boxFull!.check()
  await shelfEmpty!.check()
  expect(await boxFull!.isChecked()).toBe(true)
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Đồng ý')
  await phone.press('ĐỒNG BỘ NGAY')
  await phone.closeAlert('Không có kết nối wifi')
  await phone.findNetwork()
  await picker.seal(second, '1000003', '1000004')
  await phone.sent()
  await phone.see('Đã hoàn tất lấy hàng!')
  await phone.press('Bỏ qua')
  await phone.see(phone.button('XEM SẢN PHẨM CHƯA LẤY'))

  await phone.sent()
  await phone.press(page.locator('.list > div', { hasText: 'HB/1488' }).getByRole('button'))
  await phone.see('Khu HB/1488 chưa lấy đủ')
  await phone.press('Kho thiếu hàng, hoàn tất khu để lấy đơn khác')
  await phone.press('Quét mã danh tính')
  // A colleague's code is read but gives no right to complete the area. The question with its
  // choices has to stay open, so that a supervisor's code can still be shown.
  await phone.showCamera(identityCodes.colleague)
  await phone.see('KHÔNG có quyền xác nhận hoàn tất khu')
  await phone.see('Khu HB/1488 chưa lấy đủ')
  await phone.see('Kho còn hàng, và lấy lại sau')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Quét mã danh tính')
  await phone.showCamera(identityCodes.supervisor)
  await phone.press('Xác nhận hoàn tất khu')
  await picker.endOrder()
  await phone.see('Lấy hàng thùng xanh')

  // A carton that is not put into a green box counts as a package of its own, listed under the lot
  // of the soap's second pack.
  const carton = world.use(LetterGoods).soap.packs[1]!.lot
  expect(picker.packed()).toEqual({
    [first]: { [detergent]: 16 },
    [second]: { [detergent]: 4, [soap]: 2, [towels]: 3 },
    [carton]: { [soap]: 24 },
  })
  // The sums over the packages: 16 + 4 bags, 2 + 24 pieces of soap, and 3 towels.
  expect(picker.booked('SC2616000101').map(([picked]) => picked)).toEqual([20, 26, 3])
  // What left a shelf must stand at X01-01-01: 80 + 20 bags make 100, and 274 + 26 pieces make the
  // 300 shown at the start. The towels have no entry for their shelf any more, since it was
  // reported empty.
  expect(serverStock(world, detergent)).toEqual({ 'H01-01-01': 80, 'X01-01-01': 20 })
  expect(serverStock(world, soap)).toEqual({ 'H01-01-02': 274, 'X01-01-01': 26 })
  expect(serverStock(world, towels)).toEqual({ 'X01-01-01': 3 })
  const { seals, completed } = world.use(LetterStore)
  expect(seals.map(({ box, codes }) => [box, ...codes])).toEqual([
    [first, '1000001', '1000002'],
    [second, '1000003', '1000004'],
  ])
  // The short area was completed first and carries the supervisor's number; the area that was
  // picked in full needs none.
  expect(completed.map(({ areaId, supervisor }) => [areaId, supervisor])).toEqual([
    [161, '1601'],
    [160, ''],
  ])
  expect([ownLocks(world), refusals(world)]).toEqual([[], []])
})

test('an ICT picker scans serial numbers, and gets another shelf for the device that is missing', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  const imei = (number: number) => `35160000000000${number}`
  await picker.start('ict')
  await picker.scanOrders('SC2616000201')
  await picker.goPicking()
  await phone.see(textBox(page, 'Scan vị trí'))
  await phone.scan('H01-02-01', 'Scan vị trí')
  await phone.scan(third, 'Scan mã thùng xanh')
  // Device 4 lies on the other shelf, so it is refused here and accepted later at H01-02-02.
  await phone.scan(imei(4), 'Scan IMEI')
  await phone.closeAlert('không tồn trên kệ H01-02-01/1488')
  // Devices may be scanned in another order than suggested: 2 goes first while the screen still
  // asks for 1. A second scan of 2 is refused and must not raise the count.
  await phone.scan(imei(2), 'Scan IMEI')
  await phone.see('IMEI đã scan: 1 /3')
  await phone.see(`IMEI: ${imei(1)}`)
  expect(await pageFlaws(page)).toEqual([])
  await phone.scan(imei(2), 'Scan IMEI')
  await phone.closeAlert(`Bạn đã lấy Imei [${imei(2)}]`)
  await phone.scan(imei(1), 'Scan IMEI')
  await phone.see(`IMEI: ${imei(3)}`)
  await phone.press('Xem IMEI đã quét')
  await phone.see(page.getByRole('dialog').getByText(imei(1)))
  await phone.press(page.getByText('Đóng', { exact: true }))
  await phone.sent()
  // Two of three devices are scanned and number 3 is not to be found. Reporting the shelf empty
  // keeps those two and leads to another shelf for the last one.
  await phone.press('Báo hết hàng')
  await phone.press('Xác nhận hết tồn')
  await phone.closeAlert('Ứng dụng sẽ gợi ý lại')

  await phone.scan('H01-02-02', 'Scan vị trí')
  await phone.scan(third, 'Scan mã thùng xanh')
  await phone.scan(imei(4), 'Scan IMEI')
  await phone.see('Đã hoàn tất lấy hàng!')
  await phone.press('Đồng ý')
  // The goods have been listed by then.
  await phone.until(() => ownLocks(world).length === 0)
  await phone.see(page.locator('.next', { hasText: 'XUẤT HÀNG CHO KHO ICT' }))
  await phone.seeNo('Danh sách sản phẩm cần xuất')
  await picker.endOrder()
  await phone.see('Lấy hàng thùng xanh')

  const goods = world.use(LetterGoods)
  const device = goods.phone
  expect(serverStock(world, device.name)).toEqual({ 'H01-02-02': 1, 'X01-01-01': 3 })
  // Device 4 has taken the place of 3, so the codes at the output location are checked one by one;
  // a count of 3 would not show the exchange.
  expect(goods.imeisAt(world.warehouse.location('X01-01-01').id)).toEqual([1, 2, 4].map(imei))
  expect(picker.packed()).toEqual({ [third]: { [device.name]: 3 } })
  expect(picker.booked('SC2616000201')).toEqual([[3, 0]])
  expect([ownLocks(world), refusals(world)]).toEqual([[], []])
})

test('a suggested request is proved by batch and barcode, and ends once the server is ready', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  const { medicine, plasters } = world.use(LetterGoods)
  await picker.start('suggests', 'batches', 'barcodes', 'outsideBox')
  await phone.see('Bắt đầu lấy hàng')
  // No order is scanned in this walk: the request comes from the suggestion behind this button.
  await phone.press('Bắt đầu lấy hàng')
  await picker.goPicking()
  await picker.proveShelf('HB01-01-02')
  await phone.see(phone.button('Báo hết hàng'))
  await picker.scanBox(first)
  await phone.see('Sản phẩm chứa 2 hoặc nhiều lô date')
  await phone.scan('L240')
  await phone.closeAlert('không khớp với lô sản phẩm yêu cầu lấy [L120]')
  // A wrong batch must leave the pick locked. Only L120, the batch asked for, opens the button.
  expect(await phone.button('Xác nhận').isDisabled()).toBe(true)
  await phone.press('Quét mã lô')
  await phone.showCamera('L120')
  await phone.press('Xác nhận')

  await picker.proveShelf('HB01-01-03')
  // The barcode of the medicine picked just before is a real one, yet it must not prove the
  // plasters.
  await phone.scan(medicine.packs[0]!.lot, 'Quét mã barcode sản phẩm để lấy hàng')
  await phone.closeAlert('Vui lòng quét đúng mã barcode')
  expect(await pageFlaws(page)).toEqual([])
  await phone.scan(plasters.packs[0]!.lot)
  await phone.press('Xác nhận')
  await phone.see('(Đã lấy xong)')
  await picker.endOrder()
  await phone.see('Đang chuyển dữ liệu lấy hàng ra line chờ')
  await phone.see('Bắt đầu lấy hàng')

  // endOrder is called once, but the store counts three finishes for this order: the app asks
  // again while the screen says that the goods are being moved.
  expect(world.use(LetterStore).finishes.get('SC2616000301')).toBe(3)
  expect(picker.packed()).toEqual({ [first]: { [medicine.name]: 4, [plasters.name]: 2 } })
  expect(serverStock(world, medicine.name)).toEqual({ 'HB01-01-02': 36, 'X01-01-01': 4 })
  expect(serverStock(world, plasters.name)).toEqual({ 'HB01-01-03': 48, 'X01-01-01': 2 })
  expect([ownLocks(world), refusals(world)]).toEqual([[], []])
})

test('a green box is asked for first, and only then the barcode of what goes into it', async ({ phone, expect }) => {
  const picker = new LetterPicker(phone)
  const goods = phone.world.use(LetterGoods)
  const demand = 'Vui lòng quét barcode sản phẩm để tiếp tục lấy hàng'
  goods.order('000900', {}, [goods.plasters, 2])
  await picker.start('barcodes')
  await picker.scanOrders('SC2616000900')
  await picker.goPicking()
  await picker.proveShelf('HB01-01-03')
  // Waiting for this prompt first gives the next check its meaning: on a page not yet laid out,
  // the barcode demand would be absent anyway.
  await phone.see('Quét mã thùng xanh mới để bỏ sản phẩm vào')
  await phone.seeNo(demand)
  await phone.scan(first)
  await phone.see(demand)
  await phone.scan(goods.plasters.packs[0]!.lot)
  await phone.press('Xác nhận')
  await phone.see('Đã hoàn tất lấy hàng!')
  await phone.sent()
  expect(picker.packed()).toEqual({ [first]: { [goods.plasters.name]: 2 } })
})

test('at a branch store a tap proves the shelf, and a transit order’s carton goes into the box', async ({
  phone,
  expect,
}) => {
  const picker = new LetterPicker(phone)
  await picker.start('branch')
  await picker.scanOrders('SC2616000102')
  await phone.see('Đơn hàng Omni. Vui lòng lấy đủ hàng')
  await picker.goPicking()
  await phone.press('H01-01-02 (1488)')
  await picker.scanBox(first)
  await phone.see('Đơn hàng Omni. Sử dụng dây rút đỏ')
  await phone.press('Xác nhận')
  await phone.see('Đã hoàn tất lấy hàng!')
  await phone.sent()

  // Unlike in the sealed walk, the carton is not a package of its own here: all 24 pieces are
  // listed under the green box.
  expect([picker.packed(), refusals(phone.world)]).toEqual([{ [first]: { [soap]: 24 } }, []])
})

test('who counts pieces in the place of a carton can put that right, or scan a box for them', async ({
  phone,
  expect,
}) => {
  const picker = new LetterPicker(phone)
  const goods = phone.world.use(LetterGoods)
  goods.order('000900', {}, [goods.soap, 24])
  await picker.start()
  await picker.scanOrders('SC2616000900')
  await picker.goPicking()
  await picker.proveShelf('H01-01-02')
  // The 24 pieces ordered make one carton. With 0 cartons and 5 pieces the goods are loose, so
  // confirming without a green box is refused.
  await phone.count('Thùng', 0)
  await phone.count('Cục', 5)
  await phone.press('Xác nhận')
  await phone.closeAlert('Vui lòng quét thùng xanh')
  await phone.see(phone.button('Quét thùng xanh'))
  await phone.scan(first)
  await phone.see(`(mã thùng: ${first})!`)
  await phone.count('Thùng', 1)
  await phone.count('Cục', 0)
  await phone.press('Xác nhận')
  await phone.see('Đã hoàn tất lấy hàng!')
  await phone.sent()
  // The box scanned for the loose pieces stays out of the result: once the count is back at one
  // carton, the goods are packed under the carton's lot.
  expect([picker.packed(), refusals(phone.world)]).toEqual([{ [goods.soap.packs[1]!.lot]: { [soap]: 24 } }, []])
})

test('loose pieces beside a carton can still be counted when a green box was scanned for both', async ({
  phone,
  expect,
}) => {
  const picker = new LetterPicker(phone)
  const goods = phone.world.use(LetterGoods)
  goods.order('000900', {}, [goods.soap, 48])
  await picker.start()
  await picker.scanOrders('SC2616000900')
  await picker.goPicking()
  await picker.proveShelf('H01-01-02')
  await phone.count('Thùng', 1)
  // Of the 48 pieces, two cartons, one carton is short now, so there must be a field for counting
  // the other 24 loose.
  await phone.see(phone.page.getByRole('spinbutton', { name: 'Cục' }))
  await phone.press('Xác nhận bỏ thùng xanh')
  await phone.answer('vào thùng xanh')
  await picker.scanBox(first)
  await phone.count('Cục', 24)
  await phone.press('Xác nhận')
  await phone.see('Đã hoàn tất lấy hàng!')
  await phone.sent()
  // Carton and loose pieces share the box that was scanned for both, 24 + 24 = 48.
  expect([picker.packed(), refusals(phone.world)]).toEqual([{ [first]: { [soap]: 48 } }, []])
})

test('an order is picked on the older page, where a tap proves the shelf', async ({ phone, expect }) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  await phone.startTool('Lấy hàng thùng xanh (bản cũ)')
  await picker.scanOrders('SC2616000401')
  await picker.goPicking()
  await picker.goTo('H01-01-01')
  await picker.scanBox(first)
  await phone.see(`Đầy thùng ${first}`)
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Xác nhận')
  await picker.takeAt('H01-01-02')
  await phone.see('Đã hoàn tất lấy hàng!')
  await phone.press('Bỏ qua')
  await picker.endOrder()
  await phone.see(page.getByRole('heading', { name: 'Lấy hàng thùng xanh' }))

  const carton = world.use(LetterGoods).soap.packs[1]!.lot
  // The box holds the bags alone. The soap was confirmed without a box scan and is packed as its
  // own carton.
  expect(picker.packed()).toEqual({ [first]: { [detergent]: 2 }, [carton]: { [soap]: 24 } })
  expect(serverStock(world, detergent)).toEqual({ 'H01-01-01': 98, 'X01-01-01': 2 })
  expect(serverStock(world, soap)).toEqual({ 'H01-01-02': 276, 'X01-01-01': 24 })
  expect([ownLocks(world), refusals(world)]).toEqual([[], []])
})
