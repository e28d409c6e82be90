/*
 * Walks through the voice tools that pick for several orders, with green boxes and without, up to
 * the move to a standby location or line. VoicePicker does the steps that recur, while counts, box
 * changes and faults are played out in the tests. Each walk ends by reading the practice world:
 * booked gives picked and output figures for the order lines, serverStock shows where the goods
 * lie, and boxed tells which box holds what for which order.
 */
import { Packages } from '@practice/greenBoxPicking/Packages'
import { LetterGoods } from '@practice/letterPicking/LetterGoods'
import { Printers } from '@practice/printing/printing'
import { setStoreKind } from '@practice/voicePicking/storeKind'
import type { World } from '@practice/World'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'
import { diskFull } from '@tests/support/storageFault'
import { VoicePicker } from './VoicePicker'

const [shampoo, yoghurt, biscuits, wipes] = ['DG bồ kết 650G', 'Sữa chua nha đam', 'Bánh quy bơ', 'Khăn ướt em bé']
const firstBox = 'Quét thùng xanh để bỏ sản phẩm vào'

/** Of each green box's contents: the box, the end of the order's code, how much, and where it stands. */
function boxed(world: World): unknown[][] {
  const packages = world.use(Packages)
  // A box that was not moved out has no place here. The search then finds no location, and the row
  // ends in undefined instead of failing.
  const placeOf = (number: string) => packages.places.get(packages.idOf(number))
  // Parcels of another type, such as whole cartons, are left out, so an empty result does not mean
  // that nothing was picked.
  return packages.parcels
    .filter(({ type }) => type === 1)
    .map(({ number, order, quantity }) => [
      number,
      order.slice(-3),
      quantity,
      world.warehouse.locations.find(({ id }) => id === placeOf(number))?.symbol,
    ])
}

test('the rest of a full box goes into the next, for the order that lacks it, and all is moved once', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new VoicePicker(phone)
  await phone.startTool('Lấy hàng theo lệnh chia Voice (THÙNG XANH)')
  await picker.scanOrders('SC2612000301', 'SC2612000302')
  await picker.goPicking()
  await picker.goTo('E01-01-01')
  await phone.press(firstBox)
  // The refused code closes nothing for good: the button has to be pressed again to open the
  // camera for the next try.
  await phone.showCamera('TXL-000001')
  await phone.closeAlert('chứa ký tự đặc biệt')
  await phone.press(firstBox)
  await phone.showCamera('TXL0000001')
  await phone.see('(mã thùng: TXL0000001)!')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Xác nhận')

  await picker.goTo('E01-01-02')
  await phone.loseNetwork()
  // Both orders want yoghurt, 5 and 3. The 6 that still fit go as 5 to the first order and 1 to
  // the second, which leaves 2 for the next box. Pressing twice must not book the 6 again.
  await phone.count('Hũ', 6)
  await phone.pressTwice('Xác nhận')
  await phone.hear('sữa chua nha đam. Lấy thêm 2 Hũ')
  await phone.see('Lấy thêm: 2 Hũ')
  await phone.press(/^Quét thùng xanh mới/)
  await phone.answer('Xác nhận báo thùng xanh TXL0000001 đã đầy?')
  // A box reported full cannot be taken again at once, even though the network is away at this
  // moment.
  await phone.showCamera('TXL0000001')
  await phone.closeAlert('đã được báo đầy')
  await phone.findNetwork()
  await phone.see(firstBox)
  await phone.scan('TXL0000002')
  await phone.press('Xác nhận')
  await phone.hear('Đã hoàn tất lấy hàng trong khu vừa chọn.')
  await phone.sent()

  await phone.press('ĐƯA RA KHU CHỜ')
  await phone.scan('S01-01-01', 'Scan vị trí chờ lên xe')
  await phone.see(page.getByLabel('Đúng vị trí'))
  // The move fails once in storage and is then confirmed by a double press. Output figures equal
  // to the picked ones show that it was booked a single time.
  await phone.failStorageOnce()
  await phone.press('XÁC NHẬN')
  await phone.answer('Xác nhận đưa sản phẩm ra vị trí chờ xe [S01-01-01]?')
  await phone.closeAlert(diskFull)
  await phone.press('XÁC NHẬN')
  await phone.pressTwice('Đồng ý')
  await phone.hear('Đã chuyển hàng ra vị trí chờ xe.')
  await phone.sent()

  // Flattened to pairs of picked and output: 5 yoghurts and 14 shampoos for the first order, 3
  // yoghurts for the second.
  expect([picker.booked('SC2612000301'), picker.booked('SC2612000302')].flat(2)).toEqual([5, 5, 14, 14, 3, 3])
  expect([serverStock(world, yoghurt), serverStock(world, shampoo), refusals(world)]).toEqual([
    { 'E01-01-02': 42, 'S01-01-01': 8 },
    { 'E01-01-01': 186, 'S01-01-01': 14 },
    [],
  ])
  // Only 2 of the 14 shampoos appear, as the other 12 were not put into a green box. The yoghurts
  // are split 5 + 1 and 2 over the two boxes.
  expect(boxed(world)).toEqual([
    ['TXL0000001', '301', 2, 'S01-01-01'],
    ['TXL0000001', '301', 5, 'S01-01-01'],
    ['TXL0000001', '302', 1, 'S01-01-01'],
    ['TXL0000002', '302', 2, 'S01-01-01'],
  ])
})

test('who counts pieces in the place of a carton can put that right without a box', async ({ phone, expect }) => {
  const { world } = phone
  const picker = new VoicePicker(phone)
  const goods = world.use(LetterGoods)
  goods.order('000900', {}, [goods.soap, 24])
  await phone.startTool('Lấy hàng theo lệnh chia Voice (THÙNG XANH)')
  await picker.scanOrders('SC2616000900')
  await picker.goPicking()
  await picker.goTo('H01-01-02')
  await phone.count('Thùng', 0)
  // Loose pieces bring up the demand for a box. Taking them back and counting the carton instead
  // must lift it, so that confirming works without a scan.
  await phone.count('Cục', 5)
  await phone.see(firstBox)
  await phone.count('Cục', 0)
  await phone.count('Thùng', 1)
  await phone.press('Xác nhận')
  await phone.hear('Đã hoàn tất lấy hàng trong khu vừa chọn.')
  await phone.sent()
  // Picked is 24 and output 0, because the walk ends before anything is moved out.
  expect([picker.booked('SC2616000900'), boxed(world), refusals(world)]).toEqual([[[24, 0]], [], []])
})

test('who finds one carton and loose pieces in the place of two cartons books both', async ({ phone, expect }) => {
  const { world } = phone
  const picker = new VoicePicker(phone)
  const goods = world.use(LetterGoods)
  goods.order('000900', {}, [goods.soap, 48])
  await phone.startTool('Lấy hàng theo lệnh chia Voice (THÙNG XANH)')
  await picker.scanOrders('SC2616000900')
  await picker.goPicking()
  await picker.goTo('H01-01-02')
  await phone.count('Thùng', 1)
  await phone.count('Cục', 18)
  await phone.press(firstBox)
  await phone.showCamera('TXL0000001')
  await phone.press('Xác nhận')
  // One carton of 24 and 18 loose pieces make 42 of the 48, so 6 more are asked for and then
  // skipped.
  await phone.hear(/6 Cục/)
  await phone.press('Bỏ qua')
  await phone.hear('Đã hoàn tất lấy hàng trong khu vừa chọn')
  await phone.sent()
  // Both parts are booked in one line as 42, but only the 18 loose pieces are in the box, which
  // has not been given a place yet.
  expect([picker.booked('SC2616000900'), boxed(world), refusals(world)]).toEqual([
    [[42, 0]],
    [['TXL0000001', '900', 18, undefined]],
    [],
  ])
})

test('division orders go to a standby location without a box scan', async ({ phone, expect }) => {
  const { world } = phone
  const picker = new VoicePicker(phone)
  await phone.startTool('Lấy hàng nhiều lệnh chia Voice')
  await picker.scanOrders('SC2612000401', 'SC2612000402')
  await picker.goPicking()
  await picker.goTo('E01-01-01')
  await phone.press('Xác nhận')
  await picker.takeAt('E01-02-01')
  await phone.hear('Đã hoàn tất lấy hàng trong khu vừa chọn.')
  await phone.sent()
  await phone.press('ĐƯA RA KHU CHỜ')
  await phone.scan('S01-09-09', 'Scan vị trí chờ lên xe')
  await phone.closeAlert('Không tìm thấy vị trí [S01-09-09]')
  await phone.scan('S01-01-02')
  await phone.see(phone.page.getByLabel('Đúng vị trí'))
  // Going back to picking without a location chosen is refused. The standby location scanned
  // before must still be marked as right after this detour.
  await phone.pressTwice('ĐI LẤY HÀNG')
  await phone.closeAlert('Vui lòng chọn vị trí đi lấy hàng.')
  await phone.see('TẤT CẢ')
  await phone.press('ĐƯA RA KHU CHỜ')
  await phone.see(phone.page.getByLabel('Đúng vị trí'))
  await phone.press('XÁC NHẬN')
  await phone.press('Đồng ý')
  await phone.hear('Đã chuyển hàng ra vị trí chờ xe.')
  await phone.sent()
  await phone.see(phone.page.locator('.next', { hasText: 'KẾT THÚC LỆNH CHIA' }))

  expect([picker.booked('SC2612000401'), picker.booked('SC2612000402')].flat(2)).toEqual([5, 5, 12, 12, 5, 5])
  // The biscuits for both orders, 5 + 5, come from one shelf; the 50 on E01-02-03 stay untouched.
  expect([serverStock(world, biscuits), serverStock(world, shampoo), refusals(world)]).toEqual([
    { 'E01-02-01': 40, 'E01-02-03': 50, 'S01-01-02': 10 },
    { 'E01-01-01': 188, 'S01-01-02': 12 },
    [],
  ])
})

test('wholesale orders go to the suggested line, and those of an opening shop to a line of the picker’s', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new VoicePicker(phone)
  async function pickWipes(box: string) {
    await picker.goTo('EB01-01-01')
    // An empty string means that no box is scanned: the goods go into the one already in use, as
    // the wipes of the first order go into TXL0000004.
    if (box) await phone.press(firstBox).then(() => phone.showCamera(box))
    await phone.press('Xác nhận')
    await phone.see('TẤT CẢ')
    // The pick has to be sent before the output is asked for, since the next steps work with the
    // packages listed there.
    await phone.sent()
  }
  async function output() {
    await phone.press('XUẤT HÀNG VÀ ĐƯA RA LINE CHỜ')
    await phone.see('Danh sách kiện cần đưa ra vị trí chờ xe')
  }
  async function scanLine(code: string) {
    // The page has more than one camera button, and counting starts at 0, so this is the second of
    // them.
    await phone.press(phone.button('Quét bằng camera').nth(1))
    await phone.showCamera(code)
  }
  async function confirmLine() {
    await phone.press('XÁC NHẬN')
    await phone.answer('Xác nhận tạo phiếu xuất hàng và chuyển ra line chờ?')
    await phone.closeAlert('Tạo phiếu xuất thành công.')
    await picker.print()
  }
  setStoreKind(world, 'testLine')
  await phone.startTool('Lấy hàng sỉ Voice (lẻ)')
  await phone.see('Lấy hàng sỉ Voice (lẻ) - Thùng xanh')
  await picker.scanOrders('SC2612000501')
  await picker.goPicking()
  await picker.goTo('E01-02-01')
  await phone.press(firstBox)
  await phone.showCamera('TXL0000003')
  await phone.count('Hộp', 1)
  await phone.press(/^Quét thùng xanh mới/)
  // The double press must report the box full once. 1 box of biscuits stays in TXL0000003 and the
  // other 2 go into TXL0000004.
  await phone.pressTwice('Đồng ý')
  await phone.showCamera('TXL0000004')
  await phone.hear('bánh quy bơ. Lấy thêm 2 Hộp')
  await phone.press('Xác nhận')
  await pickWipes('')
  await output()
  // Only the camera counts here, and no order has this code.
  await phone.scan('EL01-01-01')
  // The first order has a suggested line, so another one is turned down and the alert names the
  // right one.
  await scanLine('EL01-01-02')
  await phone.closeAlert('Quét line chờ không đúng. Vui lòng quét lại line chờ EL01-01-01')
  await scanLine('EL01-01-01')
  await phone.see(page.getByLabel('Đúng line'))
  await confirmLine()
  await phone.press('KẾT THÚC LỆNH CHIA')
  await phone.press('Đồng ý')
  await phone.seeNo('SC2612000501')

  await picker.scanOrders('SC2612000502')
  await picker.goPicking()
  await pickWipes('TXL0000002')
  await output()
  await phone.see('Chưa xuất hàng ra line nào cả!')
  // Nothing has gone to a line for this order yet, so the picker's own choice is accepted after a
  // question.
  await scanLine('EL01-01-03')
  await phone.answer('Bạn muốn đưa các kiện hàng vô line chờ EL01-01-03?')
  await phone.see(page.getByLabel('Đúng line'))
  await confirmLine()

  // The second line of the first order stays at 0, and the order could be ended all the same.
  expect([picker.booked('SC2612000501'), picker.booked('SC2612000502')].flat(2)).toEqual([3, 3, 0, 0, 2, 2, 4, 4])
  expect([serverStock(world, biscuits), serverStock(world, wipes), refusals(world)]).toEqual([
    { 'E01-02-01': 47, 'E01-02-03': 50, 'EL01-01-01': 3 },
    { 'EB01-01-01': 44, 'EL01-01-01': 2, 'EL01-01-03': 4 },
    [],
  ])
  expect(boxed(world)).toEqual([
    ['TXL0000003', '501', 1, 'EL01-01-01'],
    ['TXL0000004', '501', 2, 'EL01-01-01'],
    ['TXL0000004', '501', 2, 'EL01-01-01'],
    ['TXL0000002', '502', 4, 'EL01-01-03'],
  ])
  // One voucher and one spoken message for each of the two orders; more would mean that a
  // confirmation ran twice.
  expect(world.use(Printers).printed).toHaveLength(2)
  expect(phone.spoken.filter((text) => text === 'Đã chuyển hàng ra vị trí chờ.')).toHaveLength(2)
})
