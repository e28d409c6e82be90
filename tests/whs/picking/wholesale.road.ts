/*
 * Walks a handheld through wholesale picking in a browser, then compares the outcome with the
 * practice world: the quantities per order line, the stock on the server's shelves and the locks
 * still held. Small helpers either press through the screens or read that world, and the tests
 * string them together, each with its own picking code. What was picked offline has to be sent
 * before the comparison, because the expected figures are the server's. The stock figures also
 * show how a picked quantity leaves its shelf and arrives on X01-01-01.
 */
import { checkLetter, parse } from '@/lib/locationCode'
import { Printers } from '@practice/printing/printing'
import { Locks } from '@practice/voicePicking/Locks'
import { DivisionPapers } from '@practice/wholesale/paperRoutes'
import { PickingCodes } from '@practice/wholesale/PickingCodes'
import { test } from '@tests/support/browser'
import { fallBehind } from '@tests/support/fallBehind'
import { pageFlaws } from '@tests/support/pageFlaws'
import type { Phone } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'

const box = 'Quét picking code'
const walkDone = 'Đã hoàn tất lấy hàng'

/** What each order of the code has got, line by line. */
function picked({ world }: Phone, code: string): number[][] {
  // One row per order and one number per line, so the rows can differ in length. One stop can fill
  // several rows: 4 picked at O01-01-02 show up as 3 in the first order and 1 in the second.
  return world
    .use(PickingCodes)
    .find(code)
    .orders.map(({ lines }) => lines.map((line) => line.picked))
}

function ownLocks({ world }: Phone): number[] {
  // An empty array vanishes in `flatMap`, so this filters by holder and maps to the area in one
  // pass. The result is empty once user 1001 holds nothing.
  return world.use(Locks).held.flatMap(({ holder, areaId }) => (holder.UserName === '1001' ? areaId : []))
}

async function goPicking(phone: Phone, ...choices: RegExp[]): Promise<void> {
  // The boxes are pressed one after the other, in the order given. Without any choices the walk
  // starts with the selection the screen already has.
  for (const name of choices) await phone.press(phone.page.getByRole('checkbox', { name }))
  await phone.press('ĐI LẤY HÀNG')
}

async function confirm(phone: Phone, quantity?: number): Promise<void> {
  // Compared with `undefined` because 0 is a real quantity, used for an empty shelf. When it is
  // left out, whatever stands in the field is confirmed.
  if (quantity !== undefined) await phone.count('Số lượng thực lấy:', quantity)
  await phone.press('Xác nhận')
}

async function prove(phone: Phone, shelf: string): Promise<void> {
  await phone.see(shelf)
  // The letter is worked out from the shelf code, so the shelf must parse and must have a letter;
  // the assertions cover neither case. Waiting for the shelf first keeps the letter from being
  // pressed on the previous stop.
  await phone.press(checkLetter(parse(shelf, 1488)!)!)
}

async function endWalk(phone: Phone): Promise<void> {
  await phone.closeAlert(walkDone)
  await phone.see('Đã lấy xong')
}

// Ends with 72 bottles taken from O01-01-01 as cartons (48 + 24) and 4 from O01-01-02 as loose
// items (3 + 1). The third product is left at 0 in every order that has it.
test('sub-groups are picked short, with a skip and half offline; the carton screen leaves the loose lines', async ({
  phone,
  expect,
}) => {
  await phone.startTool('Lấy hàng sỉ')
  await phone.scan('2623001', box)
  await phone.press(/Sỉ: đồ uống/)
  expect(await pageFlaws(phone.page)).toEqual([])
  await goPicking(phone, /Nước ngọt/, /Nước suối/)
  await phone.see('LẤY HÀNG SỈ (còn 3 sp)')
  await phone.press(/O01-01-01/)
  await phone.hear(/Lấy3 Thùng/)
  await phone.see(phone.page.locator('label', { hasText: /Số lượng thực lấy:\s*Chai/ }))
  // Skipping books nothing: the count of open products drops from 3 to 2, and this same shelf is
  // picked later on the carton screen.
  await phone.press('Bỏ qua')
  await phone.see('LẤY HÀNG SỈ (còn 2 sp)')
  // The refusal of 6 and the pick of 4 both happen without a network, so the check against the
  // requested quantity has to work on the phone itself.
  await phone.loseNetwork()
  await phone.press(/O01-01-02/)
  await confirm(phone, 6)
  await phone.closeAlert('không được lớn hơn số lượng yêu cầu.')
  await confirm(phone, 4)
  await phone.see('O01-01-03')
  // Reloading while still offline shows that the unsent picks outlive the page.
  await phone.reload()
  await phone.see('Có 2 sản phẩm hàng chưa được đồng bộ')
  await phone.findNetwork()
  await phone.seeNo('Vui lòng kiểm tra lại kết nối mạng')
  await phone.press(/Bấm vào đây để đồng bộ ngay/)
  await phone.sent()

  await phone.press(phone.page.getByRole('link', { name: 'Quay lại' }))
  await phone.openTool('Lấy hàng sỉ (chẵn)')
  await phone.press(/Picking code vừa quét: 2623001/)
  await goPicking(phone)
  await phone.press(/O01-01-01/)
  // Both presses must count as one pick. The walk is then done after a single stop, although the
  // loose product at O01-01-03 is still open.
  await phone.pressTwice('Xác nhận')
  await phone.closeAlert(walkDone)
  await phone.press(/Sỉ: đồ uống/)
  // Two groups were started, so two are ended. The first button is pressed each time, and the
  // number of own locks falls from 1 to 0.
  for (const left of [1, 0]) {
    await phone.press(phone.button('Kết thúc').first())
    await phone.answer('Kết thúc lấy nhóm hàng này?')
    await phone.closeAlert('Kết thúc lấy hàng.')
    await phone.see('Tổng SKU:')
    expect(ownLocks(phone)).toHaveLength(left)
  }
  await phone.sent()
  expect(picked(phone, '2623001')).toEqual([
    [48, 3, 0],
    [24, 1],
    [0, 0],
  ])
  expect(serverStock(phone.world, 'Nước cam ép 350 ml')).toEqual({ 'O01-01-01': 128, 'X01-01-01': 72 })
  expect(serverStock(phone.world, 'Nước suối 5 lít')).toEqual({ 'O01-01-02': 196, 'X01-01-01': 4 })
})

test('loose items: an over-pick is shared, a short pick and an empty shelf are counted, a release waits for the server', async ({
  phone,
  expect,
}) => {
  const { world } = phone
  await phone.startTool('Lấy hàng sỉ theo khu vực')
  await phone.scan('2623002', box)
  await phone.see('Đang lấy')
  await goPicking(phone, /^O\//, /^P\//)
  await phone.see('Xác nhận chữ cuối')
  await phone.see(/^Lấy hàng sỉ \(lẻ\) - Mới - .+ \(còn 3 sp\)$/)
  expect(await pageFlaws(phone.page)).toEqual([])
  await prove(phone, 'O01-02-01')
  // The limit is the requested quantity plus 20% of 24, which is 4.8. So 29 is refused, while 28
  // goes through below and is shared among three orders as 11 + 7 + 10.
  await confirm(phone, 29)
  await phone.closeAlert('Số lượng thực lấy (29) đã vượt quá số lượng yêu cầu + [20% quy cách thùng cao nhất (24)].')
  await phone.failStorageOnce()
  await confirm(phone, 28)
  await phone.closeAlert('Lỗi ghi nhận dữ liệu cần đồng bộ lên hệ thống')
  // No quantity is given, so this confirms the 28 still in the field after the failed write. The
  // pick must neither be lost nor be counted twice: O01-02-01 ends 28 lower, at 172.
  await confirm(phone)

  await prove(phone, 'O01-02-02')
  await confirm(phone, 7)
  // This reason needs a note, so agreeing without one is refused first. The note then contains
  // double quotes, which have to survive being stored and sent.
  await phone.press(phone.page.getByRole('checkbox', { name: /sai quy cách/ }))
  await phone.press('Đồng ý')
  await phone.closeAlert('mô tả thêm lý do')
  await phone.page.getByPlaceholder('Ghi chú quy cách').fill('Thùng "18" hộp')
  await phone.press('Đồng ý')

  await prove(phone, 'P01-01-02')
  // The earlier picks are sent before the server is made to lag, so that the empty shelf is what
  // gets confirmed offline and under delay.
  await phone.sent()
  world.received.isBehind = true
  await phone.loseNetwork()
  await confirm(phone, 0)
  await phone.press('Đồng ý')
  await phone.closeAlert(walkDone)
  await phone.findNetwork()
  await phone.sent()
  await phone.seeNo('Vui lòng kiểm tra lại kết nối mạng')
  await phone.press('THỰC HIỆN ĐỒNG BỘ NGAY')
  await phone.seeNo('Server - ')
  await phone.answered()

  fallBehind(world)
  await phone.press(phone.button('Hoàn tất').first())
  await phone.see('Server - Có 1 dữ liệu')
  // Catching up has to come after the waiting message was seen. Any earlier, area O could be
  // released without the wait ever showing.
  world.received.catchUp()
  await phone.closeAlert('Hoàn tất lấy hàng khu O/1488')
  await phone.press('KIỂM TRA ĐỒNG BỘ DỮ LIỆU LẤY HÀNG')
  await phone.showCamera('sync')
  await phone.closeAlert('Đồng bộ dữ liệu hoàn tất')
  // Area O has been given back by now, so one lock is left; finishing the whole walk removes that
  // one too.
  expect(ownLocks(phone)).toEqual([231])
  await phone.press('HOÀN TẤT LẤY HÀNG')
  await phone.answer('Bạn có chắc muốn hoàn tất việc lấy hàng (sỉ) - lẻ?')
  await phone.seeNo('2623002')

  expect([ownLocks(phone), refusals(world)]).toEqual([[], []])
  expect(picked(phone, '2623002')).toEqual([
    [11, 5, 0],
    [7, 2],
    [10, 0],
  ])
  expect(['Sữa đậu nành 200 ml', 'Nước dừa 330 ml', 'Rong biển sấy'].map((name) => serverStock(world, name))).toEqual([
    { 'O01-02-01': 172, 'X01-01-01': 28 },
    { 'O01-02-02': 193, 'X01-01-01': 7 },
    {},
  ])
  expect(world.received.booked('WHS.WHS_FEEDBACK_TYPE_INS').map(({ values }) => values.I_CATEGORYID)).toEqual([1, 3])
})

test('cartons of two orders are booked in full, and their paper is printed and printed again', async ({
  phone,
  expect,
}) => {
  const { world } = phone
  await phone.startTool('Lấy hàng sỉ theo khu vực')
  await phone.scan('2623004', box)
  await goPicking(phone, /^O\//)
  await prove(phone, 'O02-01-02')
  await phone.see('2 Thùng 24')
  await confirm(phone)
  await phone.see('PickingCode:')
  await phone.see('PickingCode:')
  await phone.press('In giấy chia')
  // Printing without a chosen printer is refused, and the same button works once one is picked.
  await phone.closeAlert('Vui lòng chọ máy In trươc khi In.')
  await phone.press('Chọn máy in')
  await phone.press(phone.page.getByRole('radio', { name: 'Máy in kho A' }))
  await phone.press('Xác nhận')
  await phone.press('In giấy chia')
  await phone.closeAlert('In giấy chia thành công')
  await phone.see('Tiếp tục đi lấy hàng')
  await phone.press('Tiếp tục đi lấy hàng')
  await endWalk(phone)

  await phone.press('IN GIẤY CHIA')
  await phone.see('Quét mã sản phẩm để in')
  await phone.scan(world.use(PickingCodes).find('2623004').orders[0]!.lines[0]!.product.id)
  // The last button belongs to the second order, so the reprint adds a third record for
  // SC2623000402, marked as not new. There are three records but two print jobs, since the first
  // job covered both orders.
  await phone.press(phone.button('In lại').last())
  await phone.closeAlert('In giấy chia thành công')
  expect(await pageFlaws(phone.page)).toEqual([])
  expect(world.use(DivisionPapers).records.map((one) => [one.VoucherConcern, one.Quantity, one.IsPrintNew])).toEqual([
    ['SC2623000401', 24, true],
    ['SC2623000402', 24, true],
    ['SC2623000402', 24, false],
  ])
  expect([picked(phone, '2623004'), world.use(Printers).printed.length]).toEqual([[[24, 0], [24], [0]], 2])
  expect(serverStock(world, 'Nước tăng lực 250 ml')).toEqual({ 'O02-01-02': 152, 'X01-01-01': 48 })
})

// The stop asks for 2 cartons of 24, although neither order's share is a whole number of cartons:
// 48 is divided as 30 + 18.
test('for the light shelves all units of a product are one stop, and the division goes on online', async ({
  phone,
  expect,
}) => {
  await phone.startTool('Lấy hàng sỉ theo khu vực')
  await phone.scan('2623003', box)
  await phone.press('THÔNG TIN LẤY HÀNG SỈ')
  // Before the pick this button gives a refusal. After the walk the same button shows the 48 units
  // to divide.
  await phone.closeAlert('Bạn chưa lấy hàng sỉ chẵn cho lệnh lấy hàng: 2623003.')
  await goPicking(phone, /^O\//)
  await prove(phone, 'O02-01-01')
  await phone.see('2 Thùng 24')
  await confirm(phone)
  await endWalk(phone)
  await phone.press('THÔNG TIN LẤY HÀNG SỈ')
  await phone.see('Số lượng chia app: 48')
  await phone.page.keyboard.press('Escape')
  await phone.press('CHIA HÀNG')
  await phone.until(() => phone.page.url().endsWith('/#/dividegoodsbyphone/2623003'))
  expect(picked(phone, '2623003')).toEqual([[30, 0], [18], [0]])
  expect(serverStock(phone.world, 'Xá xị 320 ml')).toEqual({ 'O02-01-01': 152, 'X01-01-01': 48 })
})
