/*
 * Walks through refilling by zone: choose an area, prove the reserve shelf, scan the product, put
 * it on its shelf and take the rest to a return shelf. Flags on the practice server select the
 * variant, such as queued or direct booking, fixed pallets or a refusal, and have to be set before
 * the step they affect. The roads then compare the server's stock, and where it matters the
 * feedback or the request itself, with what the worker did. Two shorter ones replace server
 * replies to reach lists and failures that the practice data does not give.
 */
import { Zones } from '@practice/zoneRefill/Zones'
import { test } from '@tests/support/browser'
import { handheldScreen, type Phone } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { LineRefiller } from './LineRefiller'

/**
 * Ends once the area is chosen, so the caller goes on with the reserve shelf. The button decides
 * which of the two kinds of refill is started.
 */
async function startIn(phone: Phone, area: string, button = 'BẮT ĐẦU CHÂM HÀNG'): Promise<LineRefiller> {
  const worker = new LineRefiller(phone)
  await phone.page.setViewportSize(handheldScreen)
  await phone.startTool('Châm hàng Alphabet mới')
  await phone.press(button)
  await worker.seeWell('Chọn KHU')
  await worker.choose(area)
  return worker
}

test('queued: a short put waits for network and server, and its rest goes to a suggested shelf', async ({
  phone,
  expect,
}) => {
  const oil = 'Dầu mè 250 ml'
  const worker = await startIn(phone, 'Dầu và giấm')
  await worker.prove('UR01-01-01')
  await worker.seeWell('Châm vào vị trí:')
  await worker.scanProduct(oil)
  await worker.seeWell('Số lượng thực lấy:')
  await phone.press('CHÂM HÀNG')
  await worker.prove('U01-01-01')
  await phone.count('Thùng = 12 Chai', 3)
  await phone.closeAlert('Số lượng thực tế lớn hơn số lượng ứng dụng gợi ý')
  // The 3 cases are more than suggested, so the entry falls back to 2, the most allowed here.
  expect(await phone.page.getByLabel('Thùng = 12 Chai').inputValue()).toBe('2')
  await phone.count('Thùng = 12 Chai', 1)
  await worker.seeWell('Tổng sổ lượng:')
  // Only 1 case of the 2 is put, so the app wants a reason before it books anything.
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await worker.seeWell('Vui lòng chọn lý do điều chỉnh:')
  await phone.see('(Hệ thống ghi nhận bạn Kiểm kệ về 0, kể cả lô khác)')
  await phone.press(phone.page.getByRole('checkbox', { name: 'Kệ chia đầy' }))
  // Cancelling closes the reasons without booking. The tick made before must still be there when
  // they open again.
  await phone.press('Hủy')
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  // The tick has stayed.
  await phone.press(phone.page.getByRole('checkbox', { name: 'Sản phẩm sai quy cách' }))
  await phone.press('ĐỒNG Ý')

  await phone.loseNetwork()
  // Two separate hurdles: first there is no network, then the server is reachable but has not yet
  // worked off what it received.
  phone.world.received.isBehind = true
  await phone.pressTwice('XÁC NHẬN CHÂM HÀNG')
  await phone.closeAlert('Đã cập nhật báo gợi ý điều chỉnh!')
  await phone.press('ĐỒNG BỘ NGAY')
  await phone.closeAlert('Không có kết nối wifi')
  await phone.findNetwork()
  // The network alone is not enough. The step stays shut until the server reports nothing
  // outstanding, as the rest can be moved only after the put is booked.
  await worker.seeWell('Server - Có 2 dữ liệu')
  phone.world.received.isBehind = false
  await phone.press('THỰC HIỆN ĐỒNG BỘ NGAY')
  await phone.closeAlert('Hoàn tất châm hàng!')
  await worker.seeWell('Trả về vị trí')
  // As the phone's back button does.
  await phone.page.evaluate(() => void (location.hash = '#/whs'))
  // The put is complete but the rest still stands at the old shelf, so leaving is questioned and
  // declined.
  await phone.answer('chưa chuyển sang kệ UR02-01-01. Bạn vẫn muốn thoát?', 'Bỏ qua')
  await worker.prove('UR02-01-01')
  await phone.see('Chọn KHU')
  await phone.sent()

  expect(refusals(phone.world)).toEqual([])
  // UR01-01-01 is missing from the result because its whole rest went to UR02-01-01.
  expect(worker.stock(oil)).toEqual({ 'U01-01-01': [15, 0], 'UR02-01-01': [45, 24] })
  // Both ticked reasons arrive, each as an entry of its own.
  expect(phone.world.use(Zones).feedback.map(({ category }) => category)).toEqual([6, 2])
})

test('direct, with fixed pallets: another product is put, refused once, and the rest names both pallets', async ({
  phone,
  expect,
}) => {
  const [kettle, cells] = ['Ấm siêu tốc 1,7 l', 'Pin tiểu AA']
  // Object.assign returns the server's own object, so the flags take effect at once and zones can
  // be read later for the pallet numbers.
  const zones = Object.assign(phone.world.use(Zones), { isOnline: true, hasFixedPallets: true, refusesNext: true })
  const worker = await startIn(phone, 'Điện gia dụng', 'CHÂM HÀNG KỆ ƯU TIÊN')
  await worker.prove('UR01-01-02')
  await worker.seeWell('Vị trí kệ châm')
  // The first pallet does not belong to this shelf. The message names both, and the box then takes
  // the right one.
  await phone.scan('PL25301', 'Quét mã Pallet cố định')
  await phone.closeAlert('Kệ UR01-01-02 đang chứa pallet PL25302 không phải pallet PL25301')
  await phone.scan('PL25302')
  await worker.scanProduct(kettle)
  // This product is told apart by serial number, so another number of the same length is refused
  // and the expected one is named.
  await phone.scan('352500000000018', 'Scan Imei')
  await phone.closeAlert('Scan sai imei. Vui lòng scan lại imei 352500000000017')
  await phone.scan('352500000000017')
  await phone.press('CHÂM HÀNG')
  await worker.prove('UB01-01-01')
  await worker.seeWell('QUAY LẠI')
  // The kettle is checked but not put. Going back leads to the choice of product, where the cells
  // take its place.
  await phone.press('QUAY LẠI')
  await worker.seeWell('Chọn sản phẩm cần châm')
  await worker.scanProduct(cells)
  await worker.prove('UB01-01-02')
  await worker.seeWell('Lấy từ vị trí:')
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  // The app can't tell whether a refused request was booked after all. The retry is tapped twice
  // and must still move the cells once.
  await phone.closeAlert('Lỗi [Máy chủ từ chối], có thể hệ thống đã ghi nhận')
  await phone.pressTwice('XÁC NHẬN CHÂM HÀNG')
  await phone.closeAlert('Hoàn tất châm hàng!')
  await worker.prove('UR02-01-01')
  // Starts listening before the scan that sends the request. Afterwards it could already have gone
  // by.
  const moved = phone.page.waitForRequest(/ConfirmReturnLocation/)
  await phone.scan(zones.pallets.get(zones.returnShelf.id)!, 'Quét mã Pallet cố định')
  await phone.closeAlert('Hoàn tất trả sản phẩm từ kệ cũ [ UR01-01-02 ], tới kệ mới [ UR02-01-01 ].')
  await phone.see('Chọn KHU')

  const pallets = { FROMPACKAGENUMBER: 'PL25302', TOPACKAGENUMBER: 'PL25307' }
  // Both products of the rest must carry the old and the new pallet, and a list of any other
  // length fails.
  expect((await moved).postDataJSON().lstPutawayProductDetail).toMatchObject([pallets, pallets])
  // The kettle was never put, so it stands on the return shelf with the rest of the cells.
  expect([worker.stock(kettle), worker.stock(cells)]).toEqual([
    { 'UR02-01-01': [1] },
    { 'UB01-01-02': [8, 8], 'UR02-01-01': [0, 32] },
  ])
})

test('batch goods are counted short and put; the next suggestion expires and books nothing', async ({
  phone,
  expect,
}) => {
  const [yoghurt, butter] = ['Sữa chua nếp cẩm', 'Bơ lạt 200 g']
  const worker = await startIn(phone, 'Hàng mát theo lô')
  await worker.prove('UR01-01-03')
  // Skipping a product leads to counting it, which is how a shortage is reported before the put.
  await phone.press('BỎ QUA SẢN PHẨM NÀY')
  await phone.press('Sửa xóa lượng')
  // 4 packs of 4 and 2 single cups make 18, which is the whole amount that later reaches
  // UC01-01-01.
  await phone.count('Lốc = 4 Hũ', 4)
  await phone.count('Hũ', 2)
  await phone.press('Cập nhật')
  await phone.press('XÁC NHẬN KIỂM KỆ')
  await phone.closeAlert('Kiểm tồn kệ thành công!')
  // Goods kept by batch are proved by their batch code, so the product's barcode is refused.
  await phone.scan(worker.barcode(yoghurt), 'Scan mã lô')
  await phone.closeAlert('Vui lòng quét đúng mã lô của sản phẩm ' + yoghurt)
  await phone.scan('L90')
  await phone.press('CHÂM HÀNG')
  // The server knows the count, so nobody has to say why less is taken.
  await worker.prove('UC01-01-01')
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await phone.see('Hoàn tất châm hàng!')
  await phone.closeAlert('Hoàn tất châm hàng!')

  // All 18 cups were put, so no return shelf is asked for and the area can be chosen again at
  // once.
  await worker.choose('Hàng mát theo lô')
  await worker.prove('UR01-02-01')
  await phone.scan('L90', 'Scan mã lô')
  await phone.press('CHÂM HÀNG')
  await worker.prove('UC01-01-02')
  // Moves the page's clock 31 minutes ahead, just past the limit of 30. The original function is
  // taken out first, as the replacement would otherwise call itself without end.
  await phone.page.evaluate(() => {
    const { now } = Date
    Date.now = () => now() + 31 * 60_000
  })
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await phone.closeAlert('Quá 30 phút gợi ý châm hàng')
  await phone.see('Chọn KHU')

  await phone.sent()
  expect(refusals(phone.world)).toEqual([])
  // The butter was ready to be confirmed, yet all 30 stay on the reserve shelf.
  expect([worker.stock(yoghurt), worker.stock(butter)]).toEqual([{ 'UC01-01-01': [18] }, { 'UR01-02-01': [30] }])
})

test('shelves without letters are no dead end, and the move names who helped', async ({ phone, expect }) => {
  const vinegar = 'Giấm gạo 500 ml'
  const zones = Object.assign(phone.world.use(Zones), { isMerged: true, returnAnswer: 'old' })
  zones.processes[0]!.confirmed = 0
  const worker = new LineRefiller(phone)
  // Without a name the helper has to appear by number, which the line about who is helping checks
  // below.
  phone.world.users.get('1002')!.FullName = ''
  await phone.startTool('Châm hàng Alphabet mới')
  await phone.press('BẮT ĐẦU CHÂM HÀNG')
  await phone.see('Điện gia dụng')
  await phone.press('THÊM NGƯỜI HỖ TRỢ')
  // A search for 100 also finds the worker's own number, 1001, which must be refused as a helper.
  await phone.page.getByPlaceholder('Nhập người hỗ trợ').fill('100')
  await phone.press(phone.page.getByRole('dialog').getByText('1001'))
  await phone.closeAlert('Vui lòng không thêm chính mình')
  await phone.page.getByPlaceholder('Nhập người hỗ trợ').fill('1002')
  await phone.press(phone.page.getByRole('dialog').getByText('1002'))
  await phone.press('XÁC NHẬN')
  await phone.see('Đang hỗ trợ: 1002')
  await worker.choose('Dầu và giấm')
  // The product is scanned without proving the reserve shelf first, since that shelf has no letter
  // to choose.
  await worker.scanProduct(vinegar)
  await phone.press('CHÂM HÀNG')
  await worker.scanTo('U-DEM/1488')
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await phone.see('Hoàn tất châm hàng!')
  await phone.closeAlert('Hoàn tất châm hàng!')
  // The server suggests the shelf the goods came from. Agreeing leaves the rest where it is, and a
  // button ends the step in place of a scan.
  await phone.answer('là vị trí cũ')
  await worker.seeWell('Trả về vị trí UR-SAN')
  await phone.pressTwice('ĐÃ XONG')
  await phone.see('Chọn KHU')

  expect(worker.stock(vinegar)).toEqual({ 'U-DEM': [12], 'UR-SAN': [18] })
  expect(phone.world.received.booked('WHS.WHS_PAPRODUCT_CHANGELOCATION')).toMatchObject([
    { values: { V_SUPPORTUSERIDLIST: ',1002,' } },
  ])
})

test('a second tap on a counted row leaves the one that moves up uncounted', async ({ phone }) => {
  const worker = await startIn(phone, 'Dầu và giấm')
  // Gives the shelf three rows that differ only in batch. The reply is JSON inside a JSON string,
  // so it is parsed twice and packed twice. The route has to be in place before the shelf is
  // proved, as it does not affect earlier requests.
  await phone.page.route('**/GetPutAwatyProductOfLocationVer2', async (route) => {
    const reply = JSON.parse(await (await route.fetch()).json())
    const [row] = reply.ListPutAwayProductDetailBO
    reply.ListPutAwayProductDetailBO = ['L90', 'L180', 'L270'].map((BATCHNO) => ({ ...row, BATCHNO }))
    await route.fulfill({ json: JSON.stringify(reply) })
  })
  await worker.prove('UR01-01-01')
  await phone.press('BỎ QUA SẢN PHẨM NÀY')
  // An opened row no longer offers this button, so the first match is the next row. Two of the
  // three rows are now open for counting.
  for (let row = 0; row < 2; row++) await phone.press(phone.button('Sửa xóa lượng').first())
  await phone.press(phone.button('Cập nhật').first())
  // After the first update the other open row moves up under the finger. The quick second tap must
  // not save it.
  await phone.bounce('Cập nhật')
})

test('a start that fails or finds nothing leaves its buttons under the text; areas take their place', async ({
  phone,
}) => {
  const answers = [
    { IsError: true, Message: 'Máy chủ đang bận' },
    { IsError: false, Data: '[]' },
  ]
  // The first start gets an error, the second an empty list, and later ones the real reply. A
  // double tap that sent two requests would use up an answer too early and the expected texts
  // would not match.
  await phone.page.route('**/WHSRequestStockGetByStore', (route) => {
    const json = answers.shift()
    return json ? route.fulfill({ json: JSON.stringify(json) }) : route.continue()
  })
  const worker = new LineRefiller(phone)
  await phone.page.setViewportSize(handheldScreen)
  await phone.startTool('Châm hàng Alphabet mới')
  await phone.pressTwice('BẮT ĐẦU CHÂM HÀNG')
  await worker.seeWell('Máy chủ đang bận')
  await phone.pressTwice('CHÂM HÀNG KỆ ƯU TIÊN')
  await phone.closeAlert('Không có sản phẩm cần châm hàng!')
  // The text must stay on the page after the alert is closed, with room for the buttons.
  await worker.seeWell('Không có sản phẩm cần châm hàng!')
  await phone.pressTwice('BẮT ĐẦU CHÂM HÀNG')
  await worker.seeWell('Chọn KHU')
  await phone.seeNo(phone.button(/BẮT ĐẦU|KỆ ƯU TIÊN/))
})
