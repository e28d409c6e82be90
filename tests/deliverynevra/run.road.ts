/*
 * Drives the delivery app in a browser through whole runs: a box is taken in, orders are
 * delivered, refused or put off, and the money is handed in. Each test acts by what a driver sees,
 * and then compares the steps that the practice service has received for an order, in their order.
 * The helpers take the way that the tests share, from signing in with a box to paying by card.
 * Faults of the network, the storage, the service or the session are set up between the steps, so
 * their place in a test matters.
 */
import type { Locator, Route } from 'playwright-core'
import { DeliveryRuns } from '@practice/deliveryRun/DeliveryRuns'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import type { Phone } from '@tests/support/Phone'
import { diskFull } from '@tests/support/storageFault'
import { typeAsScanner } from '@tests/support/typeAsScanner'

const scanBox = 'Quét nhận thùng hoặc đơn hàng'
const code = (number: number) => `001488SO2615150000${number}`
const card = (phone: Phone, number: number) => phone.page.locator('article', { hasText: `150000${number}` })
/**
 * The numbers come in the order of the cards on the page, so this also tells how the run is
 * sorted. A card without an order code would make it throw.
 */
const listed = async (phone: Phone) =>
  (await phone.page.locator('article').allInnerTexts()).map((text) => Number(/150000(\d)/.exec(text)![1]))

/** What the service got for one order: of a delivery its cash and card money, of anything else its kind. */
function received({ world }: Phone, number: number) {
  // Steps stay in the order they came, and one that was sent twice appears twice, so a comparison
  // with the whole list proves both the order and the single sending.
  return world
    .use(DeliveryRuns)
    .received.filter(({ saleOrderID }) => saleOrderID === code(number))
    .map(({ what, cash, card }) => (what === 3 ? { cash, card } : what))
}

/** Until the page has its token and the card terminals. */
async function opened(phone: Phone, open: () => Promise<void>) {
  // The listener has to stand before the page is opened, or the request could finish unseen and
  // the wait would never end.
  let hasTerminals = false
  phone.page.on('requestfinished', (request) => (hasTerminals ||= request.url().endsWith('/GetPOSMachines')))
  await open()
  await phone.until(() => hasTerminals)
}

/**
 * Leaves the phone with orders 1, 2 and 3 of the box. A test that changes an order for the app to
 * load does so before this call; a change that the phone must not know yet comes after it.
 */
async function takeBox(phone: Phone) {
  await opened(phone, () => phone.signIn({ module: 'deliverynevra' }))
  await phone.scan('TH1501', scanBox)
  await phone.press('NHẬN THÙNG')
  await phone.see('(3 ĐH - 4 Kiện)')
}

/** Nothing of it lies under the directions above the map or the pinned steps below. */
async function isUncovered(element: Element): Promise<boolean> {
  // The map follows a new size at the end of a frame.
  await new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))
  // This runs inside the page, where nothing of this module exists, so all it needs is within it.
  const { top, bottom } = element.getBoundingClientRect()
  const edge = (selector: string) => document.querySelector(selector)!.getBoundingClientRect()
  return top >= edge('.page > .map > .top').bottom && bottom <= edge('.page > .actions').top
}

/** As the driver does. What it showed in its middle moves to the left. */
async function moveMap(phone: Phone, map: Locator) {
  await map.focus()
  await phone.page.keyboard.press('ArrowRight')
  // A position measured while the map still glides would be wrong, so the end of the animation is
  // awaited.
  await phone.until(async () => (await phone.page.locator('.leaflet-pan-anim').count()) === 0)
}

/** The keyboard composes the amount. Its first digit is mistyped, and put right. */
async function payByCard(phone: Phone, amount: string, shown = 'Số tiền phải thu') {
  await phone.press('(Cà thẻ)')
  await phone.press(phone.page.getByLabel('Máy POS Cửu Long'))
  await phone.see(shown)
  await phone.page.getByLabel('Phiếu chuyển chi:').fill('CC0042')
  const box = phone.page.getByLabel('Số tiền cà thẻ:')
  // For 900000 this is 700000. The keyboard composes 7000, then the whole, and commits it; Home
  // and Delete take the 7 away, and the 9 is typed in its place.
  const mistyped = '7' + amount.slice(1)
  await box.focus()
  const onScreen = await phone.page.context().newCDPSession(phone.page)
  for (const text of [mistyped.slice(0, 4), mistyped])
    await onScreen.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  await onScreen.send('Input.insertText', { text: mistyped })
  for (const key of ['Home', 'Delete', amount[0]!]) await box.press(key)
  await phone.press('Xác nhận')
}

// Orders 1 and 2 go to one customer and are delivered together, order 3 is first put off and then
// delivered, and order 4 is refused at the door. Nearly all of it happens offline, so the service
// gets the steps in one go near the end.
test('a run is delivered without a network, and the server gets every step once', async ({ phone, expect }) => {
  const { page } = phone
  const deliver = (number: number) => phone.press(card(phone, number).getByRole('button', { name: 'Giao đơn này' }))

  // The orders' times are Việt Nam's, wherever the practice servers run.
  const device = await page.context().newCDPSession(page)
  await device.send('Emulation.setTimezoneOverride', { timezoneId: 'Asia/Ho_Chi_Minh' })
  await takeBox(phone)
  // This order is turned down in the dialog, and the list below must not contain it.
  await phone.scan(code(6), scanBox)
  await phone.see('Không kịp giao trước')
  await phone.press('Không nhận thêm')
  await phone.scan(`${code(4)}-2`, scanBox)
  await phone.scan(`${code(4)}-1`)
  await phone.press('Đóng')
  // Scanned during a refresh, it opens the dialog again; read twice as the last one, it doesn't.
  const scanAgain = (route: Route) => typeAsScanner(page, `${code(4)}-1`).then(() => route.continue())
  // The request goes on only once the scan has been typed, so that the scan falls into the
  // refresh. After two requests the handler is gone, and later refreshes run undisturbed.
  await page.context().route(/AddAndGetSaleOrderForDelivery/, scanAgain, { times: 2 })
  await phone.press('Tải lại tuyến giao')
  await phone.press('Quét kiện')
  await phone.showCamera(`${code(4)}-2`)
  for (const number of [3, 1]) await phone.scan(`${code(4)}-${number}`)
  await phone.see('hiện có 4 ĐH')
  expect(await listed(phone)).toEqual([1, 2, 3, 4])
  const arrow = card(phone, 2).getByLabel('Giao sau')
  // At the end of the page, a changed order of the cards could easily shift what is in view. The
  // arrow must stay under the driver's finger: a precision of -1 allows less than 5 pixels of
  // difference.
  await page.evaluate(() => scrollTo(0, document.body.scrollHeight))
  const { y } = (await arrow.boundingBox())!
  await phone.press(arrow)
  await phone.seeNo(page.locator('.cover'))
  expect((await arrow.boundingBox())!.y).toBeCloseTo(y, -1)
  // The new order is read after a reload, which proves that it was kept and not just shown.
  await opened(phone, () => phone.reload())
  await phone.see('Giao lên lầu 2 <bấm chuông>')
  expect(await listed(phone)).toEqual([1, 3, 2, 4])
  expect(await pageFlaws(page)).toEqual([])

  await phone.loseNetwork()
  await deliver(1)
  await phone.until(() => page.locator('.pin-red').evaluate(isUncovered), 'the customer without a route')
  await phone.press('(Xem 2 hướng dẫn tìm nhà)')
  await phone.press('Hữu ích 1')
  await phone.see(phone.button('Hữu ích 2'))
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Đóng')
  // A second press may not book the start again; the list of received steps at the end has a
  // single 10 for this order.
  await phone.pressTwice('Bắt đầu đi và gửi SMS')
  await phone.see('KHÔNG gọi khách hỏi đường')
  await phone.press('Đóng')
  await phone.press('Đến nhà khách')

  const map = page.getByRole('dialog').getByLabel('Bản đồ')
  await phone.see(map.and(page.locator('.leaflet-container')))
  await moveMap(phone, map)
  await page.getByPlaceholder('Hướng dẫn cho lần giao hàng kế tiếp').fill('Cổng sau')
  expect(await pageFlaws(page)).toEqual([])
  await phone.pressTwice('Lưu')
  await phone.see('Tổng: 743,500đ')
  // More is entered than the 743,500 owed. The app records just what is owed, as the next dialog
  // shows, and nothing remains to be paid in cash.
  await payByCard(phone, '900000')
  await phone.see('Tổng: 0đ')
  // The new amount replaces the earlier one: 743,500 less 500,000 leaves 243,500. The dot in the
  // amount is read as a separator of thousands.
  await payByCard(phone, '500.000', 'Đã ghi cà thẻ 743,500 đ.')
  await phone.see('Tổng: 243,500đ')
  await phone.screenshots('paid')
  await phone.press('Chức năng khác')
  await phone.press('Khách mua đi bán lại')
  // The question counts both orders of the customer. Backing out must change nothing, and both are
  // delivered below.
  await phone.see('Hủy giao 2 đơn của Chị Trần Thị Lan?')
  await phone.press('Bỏ qua')
  await phone.press('Đóng')
  await phone.press('GIAO XONG')

  await phone.see('Anh Nguyễn Văn Hùng')
  await phone.press('Chức năng khác')
  await phone.press('KHÁCH YÊU CẦU ĐỔI GIỜ GIAO')
  // Without a note the new time is not accepted. The same press succeeds once the note is filled
  // in, and reaches the service as the 4 ahead of the delivery steps of order 3.
  await phone.press('LƯU LẠI')
  await phone.closeAlert('Vui lòng nhập ghi chú')
  await page.getByLabel('Thời gian giao mới:').selectOption({ index: 1 })
  await page.getByLabel('Giờ', { exact: true }).selectOption('14 giờ')
  await page.getByRole('textbox', { name: 'Ghi chú' }).fill('Khách đi vắng')
  await phone.press('LƯU LẠI')

  await phone.press('ĐH chờ giao')
  // A new box is refused as long as steps wait on the phone.
  await phone.scan('TH1502', scanBox)
  await phone.closeAlert('Có dữ chưa đồng bộ lên hệ thống.')
  await deliver(4)
  await phone.press('Bắt đầu đi và gửi SMS')
  await phone.press('Đến nhà khách')
  await phone.bounce('GIAO XONG')
  await phone.press('(Xem - Chọn sản phẩm giao)')
  // One piece less lowers the total, and the card dialog must ask for the lowered sum too.
  await phone.press(page.getByLabel('Bớt một').first())
  await phone.press('Xác nhận số lượng khách lấy')
  await phone.see('Tổng: 428,500đ')
  await phone.press('(Cà thẻ)')
  await phone.press(page.getByLabel('Máy POS Cửu Long'))
  await phone.see('Số tiền phải thu: 428,500 đ')
  // The card payment is left without saving, as the customer then refuses the whole order. The
  // service gets a 6 for it, and no money.
  await phone.press('Bỏ qua')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Chức năng khác')
  // Which of its options lies there depends on the phone's font.
  await phone.bounce(page.getByRole('dialog').getByRole('button'))
  await phone.press('Khách từ chối nhận hàng')
  await phone.press('Đổi ý không mua nữa')
  await phone.press('Đồng ý')

  await phone.see('Hẹn giao ')
  await phone.press('Bắt đầu đi và gửi SMS')
  await phone.see('Anh Nguyễn Văn Hùng yêu cầu gọi trước khi giao')
  await phone.press('Đóng')
  await phone.press('Đến nhà khách')
  await phone.press('Bỏ qua')
  await phone.press('GIAO XONG')
  await phone.closeAlert('Lỗi tìm siêu thị gần nhất để nộp tiền.')
  // The refused order doesn't count as a customer served. The two others bring the cash to hand
  // in: 243,500 and 180,000 make 423,500.
  await phone.see('Số khách hàng đã phục vụ: 2')
  await phone.see('Điểm thưởng xăng tạm tính: 16,260đ')
  await phone.see('Số tiền phải nộp 423,500đ')
  // Handing in the money needs the network, so the first press is turned away and the same press
  // works after the network is found.
  await phone.press('NỘP TIỀN')
  await phone.closeAlert('Chỉ chuyển sang Online khi có mạng!')

  await phone.findNetwork()
  await phone.seeNo('Vui lòng kiểm tra lại kết nối mạng')
  await phone.press('NỘP TIỀN')
  await phone.see('Nộp tiền tuyến giao hàng')
  // The 500,000 paid by card covers the 428,500 of order 2 first. The 71,500 left go to order 1,
  // whose 315,000 then need 243,500 in cash.
  expect([1, 2, 3, 4].map((number) => received(phone, number))).toEqual([
    ['rated', 10, 11, 'point', { cash: 243_500, card: 71_500 }],
    [10, 11, { cash: 0, card: 428_500 }],
    [4, 10, 11, { cash: 180_000, card: 0 }],
    [10, 11, 6],
  ])
  const { destination, deliverylocation } = phone.world.use(DeliveryRuns).orders[0]!.order
  // The saved point lies east of the destination because the map was moved to the right before
  // saving; its latitude is unchanged within the tolerance.
  expect(deliverylocation).toEqual({
    lat: expect.closeTo(destination!.lat, 5),
    lng: expect.toSatisfy((lng) => lng > destination!.lng + 0.00002),
  })
})

test("after a write that failed, the next press completes only the customer's other order", async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const map = page.getByLabel('Bản đồ', { exact: true })
  const customer = page.locator('.pin-red')
  // The order is changed before the box is taken, so that the app loads it with the wish for a
  // call and without a note.
  Object.assign(phone.world.use(DeliveryRuns).orders[0]!.order, { isCallBeforeDelivery: true, customerNote: null })
  await takeBox(phone)
  // On a slow machine the app would give the route up before it is brought.
  await page.evaluate(() => void (AbortSignal.timeout = () => new AbortController().signal))
  // The route stays on its way until bringRoute is called, so the distance below is shown without
  // it.
  const bringRoute = await phone.holdBack('**/route/**')
  await phone.press(card(phone, 2).getByRole('button', { name: 'Giao đơn này' }))
  await phone.see('1.32km')
  // The map gives way when the order grows, as by the customer's number, which comes later. A handheld has room for its
  // upper part alone.
  const hide = '[aria-label="Ẩn bản đồ"]'
  // The lowest height leaves out the button that hides the map, since only the two pins have to be
  // free there.
  for (const [height, ...buttons] of [[670, hide], [533], [740, hide]] as const) {
    await page.setViewportSize({ width: 360, height })
    for (const shown of ['.pin-red', '.pin-green', ...buttons])
      await phone.until(() => page.locator(shown).evaluate(isUncovered), `${shown} at ${height}`)
  }
  // Where the driver has moved it, it stays, also when the route comes late.
  await moveMap(phone, map)
  // Neither the late route nor the dialog may shift the map after this, so the pin is compared
  // with this place.
  const moved = await customer.boundingBox()
  bringRoute()
  await phone.see(page.locator('.leaflet-overlay-pane path'))
  await phone.press('Bắt đầu đi và gửi SMS')
  await phone.see('Chị Trần Thị Lan yêu cầu gọi trước khi giao')
  await phone.press('Đóng')
  expect(await customer.boundingBox()).toEqual(moved)
  await phone.press('Đến nhà khách')
  await phone.press('Bỏ qua')
  await payByCard(phone, '500000')
  // The earlier steps have to be gone before the fault is set, or the failure could hit one of
  // them instead of the completion.
  await phone.sent()

  // Only a write that names order 2 fails. Order 1 gets through on the first press, and the second
  // press must not send it again.
  await phone.failStorageOnce(new RegExp(code(2)))
  await phone.press('GIAO XONG')
  await phone.closeAlert(`DeliveryNevraFactory.UpdateSaleOrderFromSqlite: ${diskFull}`)
  // The row of the first order is gone by the next press.
  await phone.sent()
  await phone.press('GIAO XONG')
  await phone.see('Anh Nguyễn Văn Hùng')
  // The next way is shown whole again.
  await phone.see(page.locator('.leaflet-overlay-pane path'))
  await phone.until(() => customer.evaluate(isUncovered), 'the next customer')
  // The pin's place with the whole way in view. After the driver has moved the map, reporting a
  // bad route must bring the pin back to it.
  const whole = await customer.boundingBox()
  await moveMap(phone, map)
  await phone.press('Chức năng khác')
  await phone.press('XẾP TUYẾN KHÔNG HỢP LÍ')
  await phone.until(async () => (await customer.boundingBox())?.x === whole!.x, 'the whole way')
  await phone.sent()
  // Here order 2 was the one chosen, and the card covers the 315,000 of order 1 first. The 185,000
  // left go to order 2, which leaves 243,500 of its 428,500 in cash.
  expect([1, 2].map((number) => received(phone, number))).toEqual([
    [10, 11, { cash: 0, card: 315_000 }],
    [10, 11, { cash: 243_500, card: 185_000 }],
  ])
})

test('a delivery that the service goes on refusing stays in sight, and its cash arrives in the end', async ({
  phone,
  expect,
}) => {
  const runs = phone.world.use(DeliveryRuns)
  runs.orders[1]!.order.customerNote = 'Giao giờ hành chính'
  await takeBox(phone)
  phone.expectProblem(/400 .*DeliveryUpdateStatus/)
  // The box is taken before the service begins to refuse, so that the run itself loads and just
  // its steps fail.
  runs.actions = 'refused'
  await phone.press(card(phone, 3).getByRole('button', { name: 'Giao đơn này' }))
  await phone.see('2.53km')
  await phone.press('Bắt đầu đi và gửi SMS')
  await phone.press('Đóng')
  await phone.press('Đến nhà khách')
  await phone.press('Bỏ qua')
  await phone.press('GIAO XONG')
  await phone.see('Chị Trần Thị Lan')
  // The next customer has two orders, and the notes of both must be shown.
  for (const note of ['Giao lên lầu 2 <bấm chuông>', 'Giao giờ hành chính']) await phone.see(`Ghi chú KH: ${note}`)
  await phone.press('ĐH chờ giao')
  await phone.see('Dịch vụ giao hàng chưa ghi nhận 1 đơn')
  await phone.screenshots('refused')
  expect(await pageFlaws(phone.page)).toEqual([])

  // The warning has to outlast a reload, since the refused steps still wait on the phone.
  await opened(phone, () => phone.reload())
  await phone.see('Dịch vụ giao hàng chưa ghi nhận 1 đơn')
  await phone.pressTwice('Tải lại tuyến giao')
  await phone.see('Hãy báo quản lý để kiểm tra đơn hàng')
  await phone.screenshots('refusedDialog')
  expect(await pageFlaws(phone.page)).toEqual([])
  await phone.press('ĐÃ HIỂU')
  await phone.see('hiện có 2 ĐH')
  // From here the service accepts the steps. The next refresh sends what waited, and it arrives
  // complete, in order and once.
  runs.actions = 'booked'
  await phone.press('Tải lại tuyến giao')
  await phone.seeNo('Dịch vụ giao hàng chưa ghi nhận 1 đơn')
  expect(received(phone, 3)).toEqual([10, 11, { cash: 180_000, card: 0 }])

  await phone.scan('TH1502', scanBox)
  await phone.press('NHẬN THÙNG')
  await phone.see('Bạn đã nộp 180,000đ của 1 đơn hàng đã giao trước đó chưa?')
  await phone.screenshots('handedIn')
  expect(await pageFlaws(phone.page)).toEqual([])
  // The answer that the money is still with the driver doesn't keep the box out: the two open
  // orders and the new one make three.
  await phone.press('CHƯA NỘP')
  await phone.see('hiện có 3 ĐH')
})

test('a driver learns at the door that the order was cancelled, and takes no cash for it', async ({
  phone,
  expect,
}) => {
  const { order } = phone.world.use(DeliveryRuns).orders[2]!
  const unknown = 'Dịch vụ giao hàng chưa ghi nhận đơn này.'
  await takeBox(phone)
  // The order is cancelled after the phone has loaded it, so the app still takes it for an open
  // one and learns of it by the refusal of the first step.
  order.statusID = 6
  phone.expectProblem(/400 .*DeliveryUpdateStatus/)
  await phone.press(card(phone, 3).getByRole('button', { name: 'Giao đơn này' }))
  await phone.loseNetwork()
  await phone.press('Bắt đầu đi và gửi SMS')
  await phone.press('Đóng')
  await phone.page.setViewportSize({ width: 360, height: 533 })
  await phone.page.evaluate(() => scrollTo(0, 50))
  await phone.findNetwork()
  await phone.see(unknown)
  // The page was scrolled down a little. It has to return to the top when the notice appears, so
  // that the driver sees it.
  expect(await phone.page.evaluate(() => scrollY)).toBe(0)
  await phone.press('Đến nhà khách')
  await phone.press('Bỏ qua')
  await phone.see('Tổng: 180,000đ')
  await phone.see(`Đơn hàng ${code(3)} đã kết thúc`)
  await phone.screenshots('cancelled')
  expect(await pageFlaws(phone.page)).toEqual([])

  await phone.press('ĐH chờ giao')
  await phone.pressTwice('Tải lại tuyến giao')
  await phone.see('Hãy báo quản lý để kiểm tra đơn hàng')
  await phone.press('ĐÃ HIỂU')
  // The refresh takes the cancelled order out of the run, and with it the notice on the page of
  // the current delivery.
  expect(await listed(phone)).toEqual([1, 2])
  await phone.press('ĐH đang giao')
  await phone.see('Chị Trần Thị Lan')
  await phone.seeNo(unknown)
  await phone.press('ĐH chờ giao')
  await phone.press('Tải lại tuyến giao')
  await phone.seeNo('Dịch vụ giao hàng chưa ghi nhận')
  // No step was booked, so no cash is asked of the driver for this order.
  expect(received(phone, 3)).toEqual([])
})

test('a run goes on without a network, and loses nothing when the session ends before its last order', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const { order } = world.use(DeliveryRuns).orders[2]!
  // Without a destination there is no distance to show, and the directions have to be asked for by
  // the written address.
  order.destination = null
  await takeBox(phone)
  await phone.loseNetwork()
  await phone.reload()
  await phone.see('(3 ĐH - 4 Kiện)')
  await phone.press(card(phone, 3).getByRole('button', { name: 'Giao đơn này' }))
  // The address is kept in the window's name instead of opening another page, and the test reads
  // it from there.
  await page.evaluate(() => void (window.open = (address) => ((window.name = String(address)), null)))
  await phone.press('Dẫn đường bằng app Google Maps')
  const address = `destination=${encodeURIComponent('310 Phan Văn Trị, Phường 12, Bình Thạnh')}`
  await phone.until(async () => (await page.evaluate(() => window.name)).includes(address), address)
  await phone.seeNo('Khoảng cách')
  await phone.pressTwice('Bắt đầu đi và gửi SMS')
  await phone.press('Đóng')
  // With no destination to start from, the map takes the phone's position. It must be set before
  // the arrival, and is the point that is saved below.
  await page.context().setGeolocation({ latitude: 10.818, longitude: 106.695 })
  await phone.press('Đến nhà khách')
  // The map has no tiles before it knows where it is.
  await page.getByRole('dialog').locator('.leaflet-tile-container').first().waitFor({ state: 'attached' })
  await phone.press('Lưu')

  await payByCard(phone, '100000')
  await phone.see('Tổng: 80,000đ')

  // The page has no token before it asks for one.
  phone.expectProblem(/401 .*DeliveryUpdateStatus/)
  await phone.findNetwork()
  await phone.press('GIAO XONG')
  // More than two steps may still be short of the money, which comes fourth, so the wait for
  // everything to be sent follows.
  await phone.until(() => received(phone, 3).length > 2)
  await phone.sent()
  expect(received(phone, 3)).toEqual([10, 11, 'point', { cash: 80_000, card: 100_000 }])
  expect(order.deliverylocation).toEqual({ lat: expect.closeTo(10.818, 5), lng: expect.closeTo(106.695, 5) })

  const seeMoney = async () => {
    await phone.press('ĐH hoàn tất')
    await phone.press('XEM SỐ TIỀN PHẢI NỘP')
  }
  await seeMoney()
  await phone.bounce('NỘP TIỀN')
  await phone.see('Số tiền phải nộp 80,000đ')
  await phone.see('Siêu thị Nguyễn Trãi, 120 Nguyễn Trãi, Quận 5')
  await phone.seeNo('đã hoàn tất tuyến giao hàng')

  // The session ends. The driver still gets to the online half, where the money is handed in.
  phone.expectProblem(/40[01] .*(token|api.Delivery)/)
  // Both the session and the tokens of the delivery service must go, or the app could carry on
  // with one of them.
  phone.world.sessions = []
  phone.world.use(DeliveryRuns).tokens.clear()
  await phone.press('ĐH đang giao')
  await phone.press('Bắt đầu đi và gửi SMS')
  await phone.press('Đóng')
  await seeMoney()
  await phone.closeAlert('Lỗi tìm siêu thị gần nhất để nộp tiền.')
  await phone.press('NỘP TIỀN')
  await phone.see('Phiên đăng nhập đã hết hạn.')
  await phone.seeNo('Kiểm tra lại kết nối mạng')
  await phone.press('ĐÃ HIỂU')
  await phone.see('Nộp tiền tuyến giao hàng')
  // The step taken without a session is not booked, but it isn't lost either: it arrives after the
  // driver has signed in again.
  expect(received(phone, 1)).toEqual([])
  await phone.signIn({ module: 'deliverynevra' })
  await phone.until(() => received(phone, 1).length > 0, 'the step that waited')
})

test('a phone with a full local storage takes a run to its money, which the next box asks for', async ({
  phone,
  expect,
}) => {
  // Goes as far as the customer's door and leaves the dialog there without saving; payment and
  // completion are up to the caller.
  const deliver = async (number: number) => {
    await phone.press(card(phone, number).getByRole('button', { name: 'Giao đơn này' }))
    await phone.see(phone.page.locator('.leaflet-overlay-pane path'))
    await phone.press('Bắt đầu đi và gửi SMS')
    await phone.press('Đóng')
    await phone.press('Đến nhà khách')
    await phone.press('Bỏ qua')
  }
  await opened(phone, () => phone.signIn({ module: 'deliverynevra' }))
  // The storage is filled after the page is ready and before the box comes, so the whole run has
  // to be kept without room there.
  await phone.fillLocalStorage()
  await phone.scan('TH1501', scanBox)
  await phone.press('NHẬN THÙNG')
  await phone.see('(3 ĐH - 4 Kiện)')

  await deliver(1)
  await payByCard(phone, '500000')
  await phone.see('Tổng: 243,500đ')
  await phone.press('GIAO XONG')
  await phone.see('Anh Nguyễn Văn Hùng')
  await phone.press('ĐH chờ giao')
  await deliver(3)
  await phone.see('Tổng: 180,000đ')
  await phone.press('GIAO XONG')
  await phone.see('Số tiền phải nộp 423,500đ')
  await phone.sent()
  // The last step of each order carries its money. Order 2 was delivered together with order 1,
  // and the card paid for it in full.
  expect([1, 2, 3].map((number) => received(phone, number).at(-1))).toEqual([
    { cash: 243_500, card: 71_500 },
    { cash: 0, card: 428_500 },
    { cash: 180_000, card: 0 },
  ])

  await opened(phone, () => phone.reload())
  await phone.scan('TH1502', scanBox)
  await phone.press('NHẬN THÙNG')
  await phone.see('Bạn đã nộp 423,500đ của 3 đơn hàng đã giao trước đó chưa?')
  await phone.press('ĐÃ NỘP')
  await phone.see('hiện có 1 ĐH')
  // Once the money is declared handed in, the rows of the finished run are removed. This can take
  // a moment, so the table is asked until one row is left.
  await phone.until(
    async () => (await phone.select('SELECT * FROM LSM_DELIVERY_JSON')).length === 1,
    'only the new row',
  )
})
