/*
 * Takes store orders from the picker's boxes to the place where they leave: a waiting line, a
 * standby location, packing or an ICT store, on both the newer page and the older one. A road sets
 * rules and store data in the practice world, lets a LetterPicker walk the shelves or has the
 * order picked beforehand, and then works the page's buttons, scans and printer dialogs. Many
 * roads end by comparing where the goods lie with the vouchers made, so a step done twice shows as
 * an extra voucher, and a refused step that went through shows as goods in the wrong place.
 */
import type { Page } from 'playwright-core'
import type { LockedAreasReply } from '@/module/whs/data/picking/operations/orders'
import { LetterStore, type StoreRule } from '@practice/letterPicking/LetterStore'
import { Output } from '@practice/picking/output'
import { Printers } from '@practice/printing/printing'
import { Dispatch } from '@practice/qualityCheck/Dispatch'
import { identityCodes } from '@practice/supervisors/supervisors'
import { Locks } from '@practice/voicePicking/Locks'
import type { World } from '@practice/World'
import { test } from '@tests/support/browser'
import { fallBehind } from '@tests/support/fallBehind'
import { pageFlaws } from '@tests/support/pageFlaws'
import type { Phone } from '@tests/support/Phone'
import { pickWhole, withLines } from '@tests/support/picking/pickedOrder'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'
import { textBox } from '@tests/support/textBox'
import { LetterPicker } from './LetterPicker'

const [detergent, soap] = ['Nước giặt 3 kg', 'Xà bông sả']
const [first, second] = ['TXL1600001', 'TXL1600002']

/** Where the two products of every order lie, apart from their shelves. */
function offShelf(world: World) {
  // Shelves are the places starting with H. The result keeps the order detergent, soap, so goods
  // that are picked but not handed over show as [{ 'X01-01-01': 2 }, { 'X01-01-01': 5 }].
  return [detergent, soap].map((name) =>
    Object.fromEntries(Object.entries(serverStock(world, name)).filter(([place]) => !place.startsWith('H'))),
  )
}
/**
 * Matches offShelf when 2 detergents and 5 soaps have come to the same place and nothing is left
 * elsewhere off the shelves.
 */
const allAt = (place: string) => [{ [place]: 2 }, { [place]: 5 }]
/**
 * Gives one inner list for each voucher: [[2, 5]] is a single voucher with two lines, [[2]] one
 * without the soap, and [] none at all.
 */
const vouchers = (world: World) => world.use(Output).vouchers.map(({ lines }) => lines.map(({ quantity }) => quantity))

/**
 * A page can have several entries with a camera, so the button is found through the text box it
 * belongs to, as the last one in that entry.
 */
async function showCameraAt(phone: Phone, box: string, code: string) {
  await phone.press(
    phone.page
      .locator('.entry', { has: textBox(phone.page, box) })
      .getByRole('button')
      .last(),
  )
  await phone.showCamera(code)
}

async function printOn(phone: Phone, printer: string) {
  await phone.press(phone.page.getByLabel(printer))
  // The page behind can have a button of the same name, so the confirmation is looked for inside
  // the dialog.
  await phone.press(phone.page.getByRole('dialog').getByRole('button', { name: 'Xác nhận' }))
}

/** The server tells this of an order otherwise. */
async function changeAreas(page: Page, change: (reply: LockedAreasReply) => Partial<LockedAreasReply>) {
  // The route has to be in place before the page asks for the areas. The change is worked out anew
  // for each reply, so a caller can alter what its function returns in the middle of a road.
  await page.route(/GetAllocatedProductGroupByParentLocationv1/, async (route) => {
    const response = await route.fetch()
    // The body is JSON inside a JSON string, so it is parsed twice. Below it is stringified by
    // hand and once more by the json option, which gives the page the same double form back.
    const reply = JSON.parse(await response.json())
    await route.fulfill({ response, json: JSON.stringify({ ...reply, ...change(reply) }) })
  })
}

/** The first product lies in the first box, and the server knows it. */
async function walkToSecondStop(phone: Phone, picker: LetterPicker) {
  // Ends with the second shelf proved but nothing taken there: 2 detergents are in the first box,
  // and the 5 soaps still lie at H01-01-02. Callers send off that first box next, so the phone's
  // data has to be on the server by then.
  await picker.start()
  await picker.scanOrders('SC2617000107')
  await picker.goPicking()
  await picker.proveShelf('H01-01-01')
  await picker.scanBox(first)
  await phone.press('Xác nhận')
  await picker.proveShelf('H01-01-02')
  await phone.sent()
}

// Approval of the over-pick, seals, pallet label and QC come first; then the order is opened
// afresh and moved to its line. The storage failure falls between making the voucher and noting
// the move, so confirming again must store the move without a second voucher.
test('a pallet passes supervisor, seals and QC, and reaches its line once although the move is stored twice', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  withLines(world, 'pallets', 'phoneMoves')
  world.storeSettings.strActiveSealPackageStore = ',1488,'
  // Another server's form of a right.
  await page.route('**/GetUserInfo*', async (route) => {
    const response = await route.fetch()
    // The quotes in this nested JSON carry a backslash, which the pattern has to match too. The
    // lookbehind keeps the name and swaps the digit alone: 1 becomes true, any other digit false.
    const right = /(?<=PermisionConfirmFinish\\":)\d/
    await route.fulfill({ response, body: (await response.text()).replace(right, (digit) => String(digit === '1')) })
  })
  await picker.start('palletCheck')
  await picker.scanOrders('SC2617000101')
  await picker.goPicking()
  await picker.proveShelf('H01-01-01')
  await picker.scanBox(first)
  await phone.press('Xác nhận')
  await picker.proveShelf('H01-01-02')
  await phone.press('Xác nhận')
  await phone.see('(Đã lấy xong)')

  await phone.press('XUẤT HÀNG VÀ ĐƯA RA LINE CHỜ')
  await phone.see('lớn hơn số lượng yêu cầu 1')
  await phone.see('Quét mã danh tính')
  // A colleague without the right is refused first. The supervisor's code then has to work without
  // starting over, and a single approval is counted at the end.
  await phone.scan(identityCodes.colleague)
  await phone.see('KHÔNG có quyền xác nhận, vui lòng kiểm tra lại')
  await phone.press('Quét mã danh tính')
  await phone.showCamera(identityCodes.supervisor)
  await phone.see('Trần Quốc Huy')
  await phone.press('Xác nhận lấy thừa sản phẩm')
  await picker.seal(first, '1000001', '1000002')
  await phone.see(phone.button('QC'))
  await phone.press('QC')
  await phone.see('để tiếp tục thao tác QC')
  await phone.pressTwice('TẠO MỚI VÀ IN MÃ PALLET CODE')
  await phone.see('Ứng dụng sẽ chuyển qua chức năng QC trong')
  await phone.press('Pallet đạt QC')
  await phone.see('Pallet đã đạt QC')

  // QC took place in another function of the app, so the order is opened and scanned again before
  // its goods can go on to the line.
  await picker.start()
  await phone.scan('SC2617000101', 'Scan mã lệnh chia')
  await phone.closeAlert('Ứng dụng đã sẵn sàng')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('HOÀN TẤT QC')
  // The line is compared as soon as it is scanned, and the message names the one that is wanted.
  // The pallet code is compared later, when the picker confirms.
  await showCameraAt(phone, 'Scan vị trí chờ lên xe', 'IL01-02-01')
  await phone.closeAlert('Vui lòng quét lại line chờ IL01-01-01')
  await showCameraAt(phone, 'Scan vị trí chờ lên xe', 'IL01-01-01')
  await showCameraAt(phone, 'Scan mã pallet code', 'PL17000009')
  await phone.press('XÁC NHẬN')
  await phone.closeAlert('[PL17000009] không đúng với mã pallet code')
  await showCameraAt(phone, 'Scan mã pallet code', 'PL17000001')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('XÁC NHẬN')
  // The failure is armed right before the answer. The voucher still succeeds, as the first alert
  // shows, and what fails is the phone's own note of the move.
  await phone.failStorageOnce()
  await phone.answer('Xác nhận tạo phiếu xuất hàng và chuyển ra line chờ?')
  await phone.closeAlert('Tạo phiếu xuất thành công.')
  await phone.closeAlert('Lỗi ghi nhận dữ liệu cần đồng bộ')
  await picker.print()
  // The move is still to be stored, so the same button is used again. Even a double press here
  // must leave one voucher and one move.
  await phone.pressTwice('XÁC NHẬN')
  await phone.hear('Đã chuyển hàng ra vị trí chờ.')
  await phone.sent()

  expect([offShelf(world), vouchers(world), refusals(world)]).toEqual([allAt('IL01-01-01'), [[2, 5]], []])
  expect([serverStock(world, detergent)['H01-01-01'], serverStock(world, soap)['H01-01-02']]).toEqual([98, 295])
  const { pallets, approvals, history, main } = world.use(Dispatch)
  // toMatchObject also compares the length of arrays, so this means exactly one pallet and an
  // empty history.
  expect([pallets, approvals.size, history]).toMatchObject([[{ hasPassed: true, place: main }], 1, []])
})

test('without QC a labelled pallet goes to a sub line, and an unticked product stays behind', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  withLines(world, 'pallets', 'subLines')
  pickWhole(world, 'SC2617000102')
  await picker.start()
  await picker.scanOrders('SC2617000102')
  await phone.press(page.getByLabel('TẤT CẢ'))
  await phone.press('XUẤT HÀNG VÀ ĐƯA RA LINE CHỜ')
  await phone.see(phone.button('Không QC'))
  await phone.seeNo('KẾT THÚC LỆNH CHIA')
  await phone.press('Không QC')
  await phone.press('TẠO MỚI VÀ IN MÃ PALLET CODE')
  // A failed print leaves the choice of printer open, and the pallet keeps its code: the next try
  // prints PL17000001, not a new number.
  await printOn(phone, 'Máy in đang tắt')
  await phone.closeAlert('Không kết nối được với máy in')
  await printOn(phone, 'Máy in kho A')
  await phone.closeAlert('In pallet code [PL17000001] thành công')
  await phone.press('CHUYỂN LINE CHỜ PHỤ')
  await phone.answer('Xác nhận chuyển quét line chờ phụ!?')
  const subLine = 'Vui lòng quét line chờ phụ còn trống'
  await showCameraAt(phone, subLine, 'EL01-01-03')
  // The place is checked after the question, so a wrong one is turned down although the picker has
  // agreed, and another has to be scanned.
  await phone.answer('vô line chờ EL01-01-03?')
  await phone.closeAlert('không phải line chờ phụ')
  await showCameraAt(phone, subLine, 'IL01-01-02')
  await phone.answer('vô line chờ IL01-01-02?')
  // Everything was ticked above, so this press takes the tick off the soap. Its 5 pieces stay at
  // X01-01-01, and the voucher has a single line of 2.
  await phone.press(page.getByLabel(soap))
  await phone.press('XÁC NHẬN')
  await phone.answer('Xác nhận tạo phiếu xuất hàng và chuyển ra line chờ?')
  await phone.closeAlert('Tạo phiếu xuất thành công.')
  await picker.print()
  await phone.sent()

  expect([offShelf(world), vouchers(world)]).toEqual([[{ 'IL01-01-02': 2 }, { 'X01-01-01': 5 }], [[2]]])
  expect(world.use(Dispatch).pallets).toMatchObject([{ isRecorded: true, place: { symbol: 'IL01-01-02' } }])
  expect(world.received.booked('WHS.WHS_FEEDBACK_TYPE_INS')).toMatchObject([{ values: { I_CATEGORYID: 13 } }])
})

// Two picked orders end up at the same standby location, the first without a voucher and the
// second with one. The last numbers are therefore 4 and 10, twice 2 and twice 5, against one
// voucher of [2, 5].
test('packages wait for the server and go to a standby location; a plain voucher prints on a box', async ({
  phone,
  expect,
}) => {
  const { world } = phone
  const picker = new LetterPicker(phone)
  world.use(Printers).hasBox = true
  for (const order of ['SC2617000106', 'SC2617000107']) pickWhole(world, order)
  await picker.start()
  await picker.scanOrders('SC2617000106')
  await phone.press('ĐƯA RA KHU CHỜ')
  await phone.scan('S99', 'Scan vị trí chờ lên xe')
  await phone.closeAlert('Không tìm thấy vị trí')
  await phone.scan('S01-01-01')
  await phone.see('S01-01-01')
  // With the server behind, the picker's agreement isn't enough to move the goods. The page shows
  // that it is synchronising, and once the server has caught up the question comes again without
  // another press of the confirm button.
  fallBehind(world)
  await phone.press('XÁC NHẬN')
  await phone.inOneMoment(async () => {
    await phone.answer('Xác nhận đưa sản phẩm ra vị trí chờ xe [S01-01-01]?')
    await phone.see('Server - Đang đồng bộ')
  })
  world.received.isBehind = false
  world.received.catchUp()
  await phone.answer('Xác nhận đưa sản phẩm ra vị trí chờ xe [S01-01-01]?')
  await phone.hear('Đã chuyển hàng ra vị trí chờ.')
  await phone.sent()
  // The 5 soaps at X01-01-01 belong to the second order, which is picked but not handed over yet.
  expect([serverStock(world, soap), vouchers(world)]).toEqual([
    { 'H01-01-02': 290, 'X01-01-01': 5, 'S01-01-01': 5 },
    [],
  ])
  await picker.endOrder()

  await phone.see('Lấy hàng thùng xanh')
  await picker.scanOrders('SC2617000107')
  await phone.press('HOÀN TẤT LẤY VÀ XUẤT HÀNG')
  await phone.scan('S01-01-01', 'Scan vị trí chờ lên xe')
  await phone.press('TẠO PHIẾU XUẤT')
  await phone.answer('Xác nhận tạo phiếu xuất hàng?')
  await printOn(phone, 'Máy in Linux cửa xuất')
  await phone.closeAlert('In phiếu xuất thành công')
  expect([offShelf(world), vouchers(world)]).toEqual([[{ 'S01-01-01': 4 }, { 'S01-01-01': 10 }], [[2, 5]]])
  expect([world.use(Printers).printed.length, world.use(Dispatch).history.length]).toEqual([1, 1])
})

// Splits one order over two boxes. The first box goes out while the soap is still on its shelf, so
// its voucher holds the 2 detergents alone, and the soap ends up picked in the second box at
// X01-01-01.
test('a full box leaves in the middle of a walk, which goes on with a new one', async ({ phone, expect }) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  world.stores.get(1488)!.info = { BrandID: 8 }
  await walkToSecondStop(phone, picker)
  await phone.press(/^Thùng đầy/)
  await phone.answer('đã đầy và xuất hàng')
  await phone.see('Danh sách sản phẩm cần xuất')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('TẠO PHIẾU XUẤT VÀ QUÉT THÙNG MỚI')
  await phone.answer('Xác nhận tạo phiếu xuất hàng?')
  await phone.closeAlert('Xuất hàng thành công.')
  await picker.print()
  // The first box has left, so the walk needs a new one before the soap can be confirmed.
  await phone.scan(second, 'Hoặc gõ mã tại đây')
  await phone.see(`(mã thùng: ${second})!`)
  await phone.press('Xác nhận')
  await phone.see('Đã hoàn tất lấy hàng!')
  await phone.sent()

  expect(picker.packed()).toEqual({ [first]: { [detergent]: 2 }, [second]: { [soap]: 5 } })
  expect([offShelf(world), vouchers(world)]).toEqual([[{ 'IL01-01-01': 2 }, { 'X01-01-01': 5 }], [[2]]])
})

test('company 1 sends its goods to packing on a fixed pallet, whose odd code opens its own QC page', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  world.stores.get(1488)!.info = { CompanyID: 1 }
  world.use(Dispatch).rules.add('fixedPallets')
  pickWhole(world, 'SC2617000107')
  await picker.start()
  await picker.scanOrders('SC2617000107')
  await phone.press('QC SẢN PHẨM')
  await phone.press('QC')
  await phone.see('Chưa có pallet code nào')
  await phone.seeNo('Tạo mới và in mã pallet code khác')
  await phone.scan('PLCD0009', 'Quét mã Pallet cố định')
  await phone.closeAlert('không phải pallet trống')
  expect(await pageFlaws(page)).toEqual([])
  // A slash, a question mark and a hash each have a meaning in an address. The code has to be
  // escaped on its way to the QC page, or part of it would be lost and the wrong pallet looked up.
  await phone.scan('PLCD/02?#')
  await phone.press('Pallet đạt QC')
  await phone.see('Pallet đã đạt QC')

  expect([offShelf(world), vouchers(world)]).toEqual([allAt('IL01-01-03'), []])
  expect(world.use(Dispatch).pallets).toMatchObject([{ code: 'PLCD/02?#', hasPassed: true }])
})

test('a full pallet goes to packing from the middle of a walk, the rest after it, and then the order ends', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  world.stores.get(1488)!.info = { CompanyID: 1 }
  // The message about the label comes before the move is finished. The newest pallet must have a
  // place on the server and the cover must be gone before the road goes on.
  const handOver = async (pallet: string) => {
    await phone.press('TẠO MỚI VÀ IN MÃ PALLET CODE')
    await printOn(phone, 'Máy in kho A')
    await phone.closeAlert(`In pallet code [${pallet}] thành công`)
    await phone.until(() => world.use(Dispatch).pallets.at(-1)!.place !== undefined)
    await phone.seeNo(page.locator('.cover'))
  }
  // Narrows the match to the button marked as the next step, so pressing it also proves that the
  // page puts this step first.
  const next = (name: string) => phone.button(name).and(page.locator('.next'))
  await walkToSecondStop(phone, picker)
  await phone.press(/^Đầy pallet/)
  await handOver('PL17000001')
  await phone.press('Xác nhận')
  // The soap has to be picked on the server before the second pallet can take it along. The first
  // pallet has moved the detergent alone.
  await phone.until(() => serverStock(world, soap)['X01-01-01'] === 5)
  expect(offShelf(world)).toEqual([{ 'IL01-01-03': 2 }, { 'X01-01-01': 5 }])

  await phone.press(next('QC SẢN PHẨM'))
  await phone.press('Không QC')
  await handOver('PL17000002')
  await phone.see('Pallet PL17000002 đã chuyển đóng gói')
  await phone.press(next('KẾT THÚC LỆNH CHIA'))
  await phone.answer('Bạn có chắc muốn hoàn tất việc lấy hàng?')
  await phone.see('Lấy hàng thùng xanh')
  expect(offShelf(world)).toEqual(allAt('IL01-01-03'))
})

test('the older page brings goods to their line, and leaves the voucher unprinted', async ({ phone, expect }) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  world.use(Printers).hasBox = true
  withLines(world)
  pickWhole(world, 'SC2617000102')
  await phone.startTool('Lấy hàng thùng xanh (bản cũ)')
  await picker.scanOrders('SC2617000102')
  await phone.press(page.getByLabel('TẤT CẢ'))
  await phone.press('XUẤT HÀNG VÀ ĐƯA RA LINE CHỜ')
  await showCameraAt(phone, 'Scan vị trí chờ lên xe', 'IL01-01-01')
  await phone.press('XÁC NHẬN')
  await phone.answer('Xác nhận tạo phiếu xuất hàng và chuyển ra line chờ?')
  await phone.closeAlert('Tạo phiếu xuất thành công.')
  await phone.press(page.getByRole('dialog').getByRole('button', { name: 'Đóng' }))
  // The world has a printer box in this road, as it does where a voucher is printed on a Linux
  // printer, yet the older page must not offer one after its dialog is closed.
  await phone.seeNo('Chọn máy in Linux')
  await phone.see(page.locator('.next', { hasText: 'KẾT THÚC LỆNH CHIA' }))

  expect([offShelf(world), vouchers(world)]).toEqual([allAt('IL01-01-01'), [[2, 5]]])
})

// The road is stopped for a missing reason, an over-pick and a missing seal. At the end both
// products must still lie at X01-01-01, with no voucher made.
test('the older page says where to go on at a short pick, an over-pick and an unsealed box', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  withLines(world)
  world.storeSettings.strActiveSealPackageStore = ',1488,'
  await phone.startTool('Lấy hàng thùng xanh (bản cũ)')
  await picker.scanOrders('SC2617000101')
  await picker.goPicking()
  await picker.goTo('H01-01-01')
  await picker.scanBox(first)
  const quantity = page.locator('input.quantity:enabled')
  await quantity.fill('1')
  await phone.press('Xác nhận')
  await phone.closeAlert('cần có lý do. Vui lòng mở lệnh chia bằng tool')
  // Confirming the short number a second time must bring the message again and not let it through.
  // Entering 2 is what clears it.
  await phone.press('Xác nhận')
  await phone.closeAlert('cần có lý do.')
  await quantity.fill('2')
  await phone.press('Xác nhận')
  await picker.takeAt('H01-01-02')
  await phone.see('Đã hoàn tất lấy hàng!')

  await phone.press('Đồng ý')
  await phone.closeAlert('Lấy thừa số lượng')
  // Enters the approvals straight on the server, under the IDs of the messages the phone has sent.
  // With the over-pick out of the way, the next press gets as far as the missing seal.
  for (const { message } of world.received.booked('WHS.WHS_ALLOCATEDPRODUCT_UPDPKD_SO'))
    world.use(Dispatch).approvals.set(message.messagePush.ID, '')
  await phone.press('XUẤT HÀNG VÀ ĐƯA RA LINE CHỜ')
  await phone.closeAlert('chưa được niêm seal')
  expect([offShelf(world), vouchers(world)]).toEqual([allAt('X01-01-01'), []])
})

// No pallet label is printed for a single box: the box's own code becomes the pallet's, as the
// last expectation checks.
test('the one box of an affiliate order goes to packing', async ({ phone, expect }) => {
  const { world } = phone
  const picker = new LetterPicker(phone)
  world.use(LetterStore).rules.add('affiliate')
  await picker.start()
  await phone.press(/Affiliate/)
  await picker.goPicking()
  await picker.proveShelf('H01-01-02')
  await picker.scanBox(first)
  await phone.press('Xác nhận')
  await phone.see('Bạn có muốn tiến hành chuyển đóng gói?')
  await phone.press('Đồng ý')
  await phone.see('đã chuyển đóng gói')
  await phone.sent()

  expect(serverStock(world, soap)).toEqual({ 'H01-01-02': 297, 'IL01-01-03': 3 })
  expect(world.use(Dispatch).pallets).toMatchObject([{ code: first, isRecorded: true }])
})

test('a picked order of an ICT store that packs too can go either way, and has none left after the one to packing', async ({
  phone,
  expect,
}) => {
  const { world } = phone
  const picker = new LetterPicker(phone)
  const order = 'SC2616000303'
  world.stores.get(1488)!.info = { CompanyID: 1 }
  pickWhole(world, order)
  await picker.start('affiliate', 'ict')
  await picker.scanOrders(order)
  await phone.see(phone.button('XUẤT HÀNG CHO KHO ICT'))
  await phone.press(phone.page.locator('.next', { hasText: 'XÁC NHẬN CHUYỂN ĐÓNG GÓI' }))
  await phone.answer('Xác nhận lấy hàng xong chuyển qua đóng gói!')
  await phone.closeAlert(`Vui lòng quét thùng xanh chứa hàng của lệnh ${order}`)
  await phone.showCamera(first)
  await phone.see(`Thùng ${first} đã chuyển đóng gói`)
  const ways = phone.page.locator('.page > .actions button')
  // Polled, because the buttons may change after the message has appeared. The whole list is
  // compared, so both the packing button and the ICT output must be gone.
  await expect.poll(() => ways.allTextContents()).toEqual(['ĐI LẤY HÀNG', 'KẾT THÚC LỆNH CHIA'])
  await phone.sent()
  expect([serverStock(world, soap), vouchers(world)]).toEqual([{ 'H01-01-02': 297, 'IL01-01-03': 3 }, []])
})

test('a short order whose areas are closed leaves an ICT store that packs too, can end then, and isn’t packed any more', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  const [order, another] = ['SC2617000107', 'SC2617000106']
  const [pick, pack] = ['ĐI LẤY HÀNG', 'XÁC NHẬN CHUYỂN ĐÓNG GÓI']
  const [leave, end] = ['XUẤT HÀNG CHO KHO ICT', 'KẾT THÚC LỆNH CHIA']
  const buttons = (kind: string) => page.locator('.page > .actions button' + kind).allInnerTexts()
  // Compares the button marked as next and then the others in their order, so one button too many
  // fails as surely as a missing one. Polling gives the page time to settle after a scan.
  const offers = (next: string, ...others: string[]) =>
    expect.poll(() => Promise.all([buttons('.next'), buttons(':not(.next)')])).toEqual([[next], others])
  // The function given to changeAreas returns this same object for each reply, so it is changed in
  // place and never replaced. A new value shows on the page once the order is scanned again.
  const done = { isDoneAll: false, isDonePickAll: false }
  for (const code of [order, another]) pickWhole(world, code)
  await changeAreas(page, () => done)
  await picker.start('ecommerce', 'ict')
  await picker.scanOrders(order)
  await phone.see('Chưa hoàn tất lấy hàng toàn bộ khu, không thể xuất')
  await offers(pick)
  // With picking finished but not everything done, packing comes first and the order may be ended,
  // but the ICT output isn't offered.
  done.isDonePickAll = true
  await picker.scanOrders(order)
  await offers(pack, pick, end)
  // The other way round, the ICT output comes first, and neither packing nor ending is offered.
  Object.assign(done, { isDoneAll: true, isDonePickAll: false })
  await picker.scanOrders(order)
  await offers(leave, pick)

  await phone.press(leave)
  await phone.answer('Xác nhận xuất hàng cho kho ICT?')
  await printOn(phone, 'Máy in kho A')
  await phone.closeAlert('In thông tin lệnh điều chuyển thành công!')
  await phone.press('Hoàn tất in')
  // The flags haven't changed since the last check. It is the output itself that makes ending the
  // next step and moves the ICT button behind it.
  await offers(end, pick, leave)
  expect(vouchers(world)).toEqual([[2, 5]])
  await phone.reload()
  // Both flags are true now, yet packing is missing, because this order has already left. The
  // other order gets packing as its next step under the same flags, which shows that they aren't
  // the cause.
  done.isDonePickAll = true
  await picker.scanOrders(order)
  await offers(leave, pick, end)
  await picker.endOrder()
  await phone.see('Lấy hàng thùng xanh')
  await picker.scanOrders(another)
  await offers(pack, pick, leave, end)
})

// A row arrives whole as the first argument and the fixtures as the second. Without the ict rule
// the unfinished area sends the picker back to picking; with it, packing comes next.
test.for<[string, StoreRule[]]>([
  ['ĐI LẤY HÀNG', ['affiliate']],
  ['XÁC NHẬN CHUYỂN ĐÓNG GÓI', ['affiliate', 'ict']],
])(
  'a picked online order with an area that isn’t called finished yet goes on with %s',
  async ([next, rules], { phone, expect }) => {
    const { page, world } = phone
    const picker = new LetterPicker(phone)
    const order = 'SC2616000303'
    pickWhole(world, order)
    // Changes ISDONE alone and keeps the other fields of an area. A reply without a list gets an
    // empty one.
    await changeAreas(page, ({ Result = [] }) => ({ Result: Result.map((area) => ({ ...area, ISDONE: false })) }))
    await picker.start(...rules)
    await picker.scanOrders(order)
    await phone.see(page.locator('.next', { hasText: next }))
    // count() doesn't wait, so the next button has to be seen first; before that, a 0 could just
    // mean that the page isn't drawn yet.
    expect(await phone.button('XUẤT HÀNG CHO KHO ICT').count()).toBe(rules.includes('ict') ? 1 : 0)
  },
)

test('the older page’s question gives the areas back and hands no online order to packing', async ({
  phone,
  expect,
}) => {
  const { world } = phone
  const picker = new LetterPicker(phone)
  const order = 'SC2616000303'
  // Looks the locks up afresh at each call, so it can show one held while the question is open and
  // none after the answer.
  const locks = () => world.use(Locks).held.filter((lock) => lock.order === order)
  world.use(LetterStore).rules.add('affiliate')
  await phone.startTool('Lấy hàng thùng xanh (bản cũ)')
  await picker.scanOrders(order)
  await picker.goPicking()
  await picker.goTo('H01-01-02')
  await picker.scanBox(first)
  await phone.press('Xác nhận')
  await phone.see('Bạn có muốn tiến hành XUẤT HÀNG?')
  expect(locks()).toHaveLength(1)

  await phone.press('Đồng ý')
  await phone.until(() => locks().length === 0)
  await phone.see('Lệnh này phải qua QC hoặc đóng gói.')
  await phone.sent()
  // The 3 soaps stay at X01-01-01 with neither a pallet nor a voucher: agreeing gives the area
  // back but moves no goods.
  expect(serverStock(world, soap)).toEqual({ 'H01-01-02': 297, 'X01-01-01': 3 })
  expect([world.use(Dispatch).pallets, vouchers(world)]).toEqual([[], []])
})

test('an ICT output is waited for, prints both kinds of papers on the screen’s printer, and one transfer again', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new LetterPicker(phone)
  // This must stay the same array that the printers add to, as its length is watched while papers
  // come out.
  const { printed } = world.use(Printers)
  world.stores.get(1488)!.info = { BrandID: 1 }
  pickWhole(world, 'SC2617000107')
  await picker.start('ict')
  await phone.press('Chọn máy in')
  await printOn(phone, 'Máy in kho B')
  await picker.scanOrders('SC2617000107')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('XUẤT HÀNG CHO KHO ICT')
  await phone.answer('Xác nhận xuất hàng cho kho ICT?')
  await phone.see('Đang xuất hàng. Vui lòng đợi')
  await phone.closeAlert('In thông tin lệnh điều chuyển thành công!')
  // Two transfers with two kinds of paper make 4 prints, and printing the last transfer again adds
  // 2, which makes 6. The message can come before the files, so their number is awaited.
  await phone.until(() => printed.length === 4)
  await phone.press(phone.button('In lại').last())
  // This choice holds for the reprint alone: the screen must still name the printer of kho B at
  // the end.
  await printOn(phone, 'Máy in kho A')
  await phone.closeAlert('In thông tin lệnh điều chuyển thành công!')
  await phone.until(() => printed.length === 6)
  await phone.press('Hoàn tất in')
  await phone.see('Máy in kho B Đổi máy in')

  // The two papers may come out in either order, hence the sorting. Their names carry the digits
  // of the order, 2617000107, followed by a 2 for the last of its transfers.
  expect(printed.slice(4).sort()).toEqual(['LDDNB', 'SC'].map((kind) => `.cache/prints/${kind}CK26170001072.html`))
  expect([offShelf(world), vouchers(world)]).toEqual([allAt('IL01-01-01'), [[2, 5]]])
})
