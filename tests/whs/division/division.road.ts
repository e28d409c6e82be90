/*
 * Tests two tools of the division of goods against the practice world. The first test confirms
 * fresh lines offline, leaves the page, reloads and checks that each line reaches the server once.
 * The second works the light report as a supervisor, with rows that lack names and markup that
 * carries a script. Both end by reading the world's own records, since the screen alone doesn't
 * prove what was booked.
 */
import { FreshDivisions } from '@practice/division/FreshDivisions'
import { LightLines } from '@practice/division/LightLines'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { cleanedMarkup } from '@tests/support/Phone'

test('fresh lines confirmed without a network arrive once, whatever page is open then, and stand in the report', async ({
  phone,
  expect,
}) => {
  // The server's own list, which grows as lines arrive; the waits below look at its length.
  const { received } = phone.world.use(FreshDivisions)
  await phone.startTool('Chia hàng tươi')
  await phone.press('QUÉT MÃ QR')
  await phone.showCamera('262301+1')
  await phone.see('SC2623000901')
  await phone.loseNetwork()
  // Two quick presses must confirm one line only: the next order stays on the screen, and one line
  // is counted as saved.
  await phone.pressTwice('Xác nhận')
  await phone.see('SC2623000902')
  await phone.see('1 dòng đã lưu trên máy')
  await phone.bounce('Xác nhận')
  // Brings the quantity down to 0. Such a line still has to be sent, and stands as 0 in the final
  // list.
  for (let presses = 0; presses < 3; presses++) await phone.press('Giảm')
  expect(await pageFlaws(phone.page)).toEqual([])
  await phone.press('Xác nhận')
  await phone.see('SC2623000903')
  await phone.screenshots('fresh-waiting')
  await phone.press('Quay lại')
  await phone.see('QUÉT MÃ QR')
  await phone.bounce('Quay lại')
  await phone.press('Quay lại')
  await phone.see('Báo cáo đèn')
  // The reload drops what the page had in memory, so the two waiting lines must come from the
  // device. The network returns while another page than the tool's is open.
  await phone.reload()
  await phone.findNetwork()
  await phone.until(() => received.length === 2)
  await phone.answered()
  await phone.reload()
  await phone.openTool('Chia hàng tươi')
  await phone.press('Xác nhận')
  await phone.until(() => received.length === 3)
  await phone.seeNo('đã lưu trên máy')
  await phone.press('Lịch sử')
  await phone.see('SC2623000902')
  await phone.page.keyboard.press('Escape')
  await phone.press('Quay lại')

  await phone.openTool('Báo cáo đèn')
  await phone.press('CHIA HÀNG TƯƠI')
  await phone.see('Cải ngọt')
  await phone.press('4')
  await phone.seeNo('Cải ngọt')
  expect(await pageFlaws(phone.page)).toEqual([])
  await phone.page.getByLabel('Ngày chia').fill('2020-01-01')
  await phone.see('Không có dữ liệu')
  // Sorted, because the order of arrival isn't what is tested. A line sent twice would show as an
  // extra row.
  expect(received.map(({ line, realquantity }) => [line.orderno, realquantity]).sort()).toEqual([
    ['SC2623000901', 4],
    ['SC2623000902', 0],
    ['SC2623000903', 3],
  ])
})

test('a supervisor resets a zone and completes an order; the server’s markup runs no script', async ({
  phone,
  expect,
}) => {
  const { lines } = phone.world.use(LightLines)
  const line = lines[0]!
  // A row without its name takes away no other.
  const [other, zone, order] = [lines[1]!, lines[1]!.zones[1]!, { ...lines[1]!.orders[0]! }]
  Object.assign(other, { LINENAME: null, orders: [Object.assign(order, { VOUCHERCONCERN: null }), ...other.orders] })
  Object.assign(zone, { ZONENAME: null })
  // Announced before the tool opens, as the cleaning of the markup below is reported as a problem.
  phone.expectProblem(cleanedMarkup)
  // The image can't load, so its `onerror` would run if the attribute reached the page.
  line.zones[0]!.VALUESZONE += '<img alt="" src="data:," onerror="document.title = \'ran\'">'
  await phone.startTool('Báo cáo đèn')
  await phone.see('Lỗi: Đèn không phản hồi')
  await phone.press('ZONE')
  await phone.see('ZONE 21')
  expect([await phone.page.locator('[onerror]').count(), await pageFlaws(phone.page)]).toEqual([0, []])
  await phone.page.getByLabel('Chọn LINE').selectOption('Line 1')
  await phone.seeNo('ZONE 21')
  await phone.press(phone.page.getByRole('article', { name: 'Zone 11' }).getByRole('button'))
  await phone.answer('Bạn có chắc chắn muốn reset và xóa đơn hàng ở zone 11?')
  await phone.seeNo('Lỗi: Đèn không phản hồi')

  await phone.press('ĐƠN HÀNG')
  await phone.see('SC2623000804')
  await phone.press(phone.page.getByPlaceholder('Tìm kiếm đơn hàng'))
  // What an on-screen keyboard is still composing counts too.
  const onScreen = await phone.page.context().newCDPSession(phone.page)
  // The text is composed but never committed, so a filter that waited for the end of composition
  // would still show order 804.
  await onScreen.send('Input.imeSetComposition', { text: '803', selectionStart: 3, selectionEnd: 3 })
  await phone.seeNo('SC2623000804')
  await phone.press('HOÀN TẤT')
  await phone.answer('hoàn tất đơn hàng SC2623000803?')
  await phone.see('Đã hoàn tất')
  // `line` belongs to the practice world, so this shows that the reset and the completion reached
  // the server.
  expect([line.zones.map(({ USERNAME }) => USERNAME), line.orders.map(({ ISFINAL }) => ISFINAL)]).toEqual([
    ['', '', ''],
    [1, 0, 1],
  ])
})
