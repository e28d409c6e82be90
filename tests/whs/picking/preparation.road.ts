/*
 * Walks through two kinds of stock preparation on a phone, gift kits built from combos and returns
 * to a supplier, and then compares the server's picked numbers and stock with what was entered.
 * The roads disturb the work on purpose with double presses, a wrong letter, a storage failure and
 * a server that lags, and expect the totals to come out as if nothing had happened. What the phone
 * stores can reach the server later, so a road waits for it to be sent before it reads lines and
 * stock.
 */
import { readFileSync } from 'node:fs'
import { checkLetter, parse } from '@/lib/locationCode'
import { Requests } from '@practice/preparation/Requests'
import { Printers } from '@practice/printing/printing'
import { Locks } from '@practice/voicePicking/Locks'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import type { Phone } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'
import { textBox } from '@tests/support/textBox'

const next = 'Sản phẩm tiếp theo (đã lấy hàng)'
/**
 * The app's own code works out the letter, so no letter is written down here. The shelf passed in
 * must be one that parses for store 1488.
 */
const letterOf = (shelf: string) => checkLetter(parse(shelf, 1488)!)!

async function enter(phone: Phone, code: string) {
  // The code is scanned without naming a box, so this wait makes sure that the page with the
  // search box has opened.
  const box = textBox(phone.page, 'Nhập mã, tên sản phẩm')
  await phone.see(box)
  await phone.scan(code)
}

test('a kit of three combos is picked in parts, and a double tap counts once', async ({ phone, expect }) => {
  const { combos, requests } = phone.world.use(Requests)
  const [combo, [drink]] = [...combos][0]!
  await phone.startTool('Soạn hàng')
  await phone.press('Soạn giỏ quà')
  await phone.press('Tạo mới')
  await enter(phone, combo.id)
  // Two are typed and the button adds one, which makes three combos. At ten cans to a combo, that
  // asks for the 30 seen below.
  await phone.count(combo.name, 2)
  await phone.press(`Thêm ${combo.name}`)
  await phone.press('Lưới')
  await phone.pressTwice('Xem nguyên vật liệu')
  await phone.see('0.00/30')
  await phone.press('Danh sách')

  await phone.press('Lấy hàng')
  await phone.bounce(next)
  // Cases and loose cans are added up, and the cans may be negative. These two entries show as
  // 10/30 further down, which leaves 20 cans open.
  await phone.count('Thùng', 1)
  await phone.count('Lon', -2)
  expect(await pageFlaws(phone.page)).toEqual([])
  await phone.pressTwice(next)
  await phone.see('T01-01-02')
  await phone.press(next)
  await phone.closeAlert('Các sản phẩm đã được lấy hết, trừ: 20 Lon Nước yến 190 ml')
  await phone.see('10/30')
  await enter(phone, drink![0].packs[1]!.lot)
  await phone.see('= 20 Lon')
  await phone.press(next)
  // The lookahead tells this message from the earlier one, which goes on with a comma and names
  // what is left.
  await phone.closeAlert(/Các sản phẩm đã được lấy hết(?!,)/)
  await phone.sent()
  await phone.press('Hoàn tất')
  await phone.press('Soạn giỏ quà')
  await phone.see('Đã lấy xong')

  expect(requests.map(({ lines }) => lines.map(({ picked }) => picked))).toEqual([[30, 3]])
  expect(serverStock(phone.world, 'Nước yến 190 ml')).toEqual({ 'T01-01-01': 90, 'X01-01-01': 30 })
  expect(refusals(phone.world)).toEqual([])
})

test('a return is picked through a failing store and a lagging server, completed and labelled', async ({
  phone,
  expect,
}) => {
  const { world, page } = phone
  await phone.startTool('Soạn hàng')
  await phone.press('Xuất trả nhà cung cấp')
  await phone.see('Chưa soạn (2)')
  await textBox(page, 'Nhập mã đơn hàng').fill('XT2624000201')
  await phone.press('Tìm')
  await phone.bounce('Tìm')
  await phone.see('Chưa soạn (1)')
  await phone.press(/XT2624000201/)
  await phone.press(page.getByLabel('Tất cả'))
  await phone.press('Lấy hàng')
  await phone.see('Xác nhận chữ cuối')
  await phone.inOneMoment(async () => {
    // Excluding the computed letter gives a wrong card without having to know which letters are
    // offered.
    await phone.press(page.locator(`.cards button:not([value="${letterOf('TA01-01-01')}"])`).first())
    await phone.see('Bạn chọn sai ký tự cuối')
  }, 500)
  await phone.press(letterOf('TA01-01-01'))

  await phone.see('= 14 Hộp')
  expect(await pageFlaws(page)).toEqual([])
  // The server lags from here until the manual synchronisation, and the picker still has to get
  // on. The first attempt to store fails as well, and the repeated one must count the 14 boxes
  // once, not as 28.
  world.received.isBehind = true
  await phone.failStorageOnce()
  await phone.press(next)
  await phone.closeAlert('Lỗi xác nhận lấy hàng')
  await phone.pressTwice(next)
  await phone.see('Ngũ cốc')
  await phone.press('Bớt Túi')
  // Its Enter doesn't take another one off.
  await phone.scan('8934567890123')
  await phone.press(next)

  await phone.press(letterOf('TB01-01-02'))
  // The two codes differ in the last digit, which is the check digit of an IMEI. Scanning the
  // accepted one again must not count a second piece.
  await phone.scan('356938035643800', 'Nhập mã IMEI')
  await phone.closeAlert('không khớp')
  await textBox(page, 'Nhập mã IMEI').fill('356938035643809')
  await phone.press('Nhập')
  await phone.see('IMEI đã scan')
  await phone.scan('356938035643809')
  await phone.closeAlert('Bạn đã quét IMEI')
  await phone.press(next)
  await phone.closeAlert('Không còn sản phẩm nào để lấy trong lượt này')
  await phone.sent()

  await phone.see('Server - Có 4 dữ liệu')
  await phone.press('THỰC HIỆN ĐỒNG BỘ NGAY')
  await phone.seeNo('Server - ')
  await phone.press(phone.button('Hoàn tất').first())
  // The area's lock is given back on the server some time after the press, so this is awaited
  // before the whole order is completed.
  await phone.until(() => !world.use(Locks).held.some(({ areaId }) => areaId === 242))
  await phone.press('Hoàn tất lấy hàng')
  await phone.answer('Còn 1 SKU chưa lấy. Bạn vẫn muốn hoàn tất?')
  await phone.closeAlert('Hoàn tất lấy hàng thành công')
  // The first press leads to the choice of a printer; once that is confirmed, the same button
  // prints.
  await phone.press('In mã xuất trả')
  await phone.press(page.getByLabel('Máy in kho A'))
  await phone.press('Xác nhận')
  await phone.press('In mã xuất trả')
  await phone.closeAlert('In mã SO [XT2624000201] thành công')

  expect(readFileSync(world.use(Printers).printed[0]!, 'utf8')).toContain('Công ty Bình Minh - 201')
  expect(world.use(Requests).requests[0]!.lines.map(({ picked }) => picked)).toEqual([14, 3, 1])
  const juice = world.warehouse.stock.filter(({ product }) => product.name === 'Nước ép táo 1 lít')
  // Fourteen boxes come from two batches: L30 gives 8 and is empty, L60 gives the other 6. The
  // batches stay apart at X01-01-01 too.
  expect(juice.map(({ location, batch, quantity }) => `${location.symbol} ${batch} ${quantity}`)).toEqual([
    'TA01-01-01 L30 0',
    'TA01-01-01 L60 14',
    'X01-01-01 L30 8',
    'X01-01-01 L60 6',
  ])
  expect(refusals(world)).toEqual([])
})
