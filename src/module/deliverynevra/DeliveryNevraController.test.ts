/*
 * Drives the whole delivery page through its controller, without rendering it, against a practice
 * service, a fake device and a database on that device. `driver` signs in, takes a first box and
 * hands out helpers. The tests then press what a driver would press, change what the service holds
 * or make it fail, and compare the run on the page, the rows in the database and the steps that
 * the service received. Steps are first stored with their order and sent later by
 * `DeliveryReplay`, so a status on the device and one at the service are checked separately.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { networkText, unreadableText } from '@/app/failures'
import { browserMaps } from '@/device/maps'
import { DeliveryNevraFactory } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import { DeliveryReplay } from '@/module/offlineapp/delivery/DeliveryReplay'
import { DeliveryRuns } from '@practice/deliveryRun/DeliveryRuns'
import { answer, isShown } from '@tests/support/dialogs'
import { handTo } from '@tests/support/handTo'
import { pass, settled } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import { diskFull, fillLocalStorage } from '@tests/support/storageFault'
import type { Servers } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import { DeliveryNevraController } from './DeliveryNevraController'
import SavePointDialog from './guides/SavePointDialog.vue'
import HandedInDialog from './intake/HandedInDialog.vue'
import RefusedOrdersDialog from './refused/RefusedOrdersDialog.vue'
import { cashOf, RunLedger } from './run/RunLedger'
import ChangeTimeDialog from './status/ChangeTimeDialog.vue'
import MoreOptionsDialog from './status/MoreOptionsDialog.vue'
import { nextSlot } from './status/nextSlot'

/**
 * Orders differ in their last digit only. That keeps `ids` simple: it reads this digit back, so 3
 * in an expected list is `code(3)`. It works for the numbers 1 to 9.
 */
const code = (number: number) => `001488SO2615150000${number}`
const ifYours = 'Nếu là hàng của bạn, hãy tải lại tuyến giao.'
const unsent = 'Có dữ chưa đồng bộ lên hệ thống. Vui lòng thử lại sau.'
const ids = ({ run }: DeliveryNevraController) => run.lstSaleOrder.map(({ saleOrderID }) => Number(saleOrderID.at(-1)))

/** A driver who has taken the box of orders 1 and 2 (one customer) and 3. `open` is a new visit of the page. */
async function driver(instead?: Servers) {
  // `instead` sees a request first. What it returns takes the place of the practice service's
  // answer, and undefined lets the request through, which is how the tests break single calls.
  const given = await workingApp({ database: 'DeliveryApp.db', instead })
  const { app, device, world } = given
  app.root.OSId = 2
  device.maps = browserMaps(app.settings.maps!.routing, app.fetch)
  // A place is written as "latitude,longitude", as the device's location service returns it. An
  // empty text stands for a position that isn't found.
  const standAt = (place: string) => void (device.services['GeoLocationClient.getCurrentLocation'] = place)
  device.services['GeoLocationClient.checkGPS'] = 1
  standAt('10.8,106.7')

  // Only one page is open at a time. It is left when the test ends, so that its repeating work
  // doesn't run on into the next test.
  let visit: DeliveryNevraController | undefined
  onTestFinished(() => visit?.leave())
  // Leaving comes first, or the old page and the new one would both keep asking for estimates and
  // terminals. Each visit gets a new controller while app, storage and service stay, so whatever
  // the new page shows was read back from them.
  async function open() {
    visit?.leave()
    visit = new DeliveryNevraController(app.forPage())
    await pass()
    // The page loads in the background after it is built. Without this wait a test could read an
    // empty run that is merely not there yet.
    await vi.waitUntil(() => app.working.count === 0)
    return visit
  }
  const screen = await open()
  // The scan only lists what is in the box in `lstPagkeSO`. The orders belong to the driver after
  // the next call, which sends that list to the service.
  await screen.intake.scanRoute('TH1501')
  await screen.intake.AddAndGetSaleOrderForDelivery(screen.intake.lstPagkeSO)

  // Reads the row from the database rather than from the controller, so it shows what would
  // outlast the end of the app. It gives undefined once the row is gone.
  const stored = (number: number) => app.use(DeliveryNevraFactory).GetSaleOrderBySaleOrderIDFromSqlite(code(number))
  const actions = async (number: number) => (await stored(number))?.actions ?? []
  const statuses = async (number: number) => (await actions(number)).map(({ StatusID }) => StatusID)
  const deliver = async (number: number) => {
    // Works on the latest visit, not on `screen`, so the helper can still be used after `open`.
    // The order is looked up in the run, so one that has left it is passed on as undefined.
    visit!.nextstep(visit!.run.lstSaleOrder.find(({ saleOrderID }) => saleOrderID === code(number)))
    await pass()
  }
  // Goes straight to status 11, without the 10 of setting off. The lists of statuses expected
  // after it therefore begin with 11.
  const arriveAt = async (number: number) => {
    await deliver(number)
    await visit!.status.updateStatus(11)
  }
  return {
    ...given,
    screen,
    open,
    // A function, because `open` replaces the page. `screen` stays the first page for the whole
    // test, even after it has been left.
    visit: () => visit!,
    standAt,
    stored,
    actions,
    statuses,
    deliver,
    arriveAt,
    runs: world.use(DeliveryRuns),
  }
}

/**
 * The amount is a text as it is typed, with commas between the thousands. Confirming goes through
 * the same checks as on the page, so an amount of "0" with an empty code takes a card payment
 * back, while "0" with a code is refused.
 */
function payByCard({ payment }: DeliveryNevraController, cardmoney: string, cardcode = 'CC1') {
  payment.card = { cardid: 11, cardcode, cardmoney }
  payment.CardPayConfirm()
}

describe('the start', () => {
  test('with the location service off opens its settings, and tells how to go on', async () => {
    const { device, open } = await driver()
    const showSetting = vi.fn()
    // With the service off, the page shows no orders at all. They aren't lost: the second `open`
    // lists all three again from the device.
    Object.assign(device.services, { 'GeoLocationClient.checkGPS': 0, 'GeoLocationClient.showSetting': showSetting })
    expect(ids(await open())).toEqual([])
    expect(showSetting).toHaveBeenCalledOnce()
    expect(device.alerts).toEqual(['Vui lòng bật định vị (GPS), quay về trang chủ rồi mở lại chức năng này.'])
    device.services['GeoLocationClient.checkGPS'] = 1
    expect(ids(await open())).toEqual([1, 2, 3])
  })

  test('without a token still knows the card payment, and lists no order that is delivered', async () => {
    let hasToken = true
    // Only the request for a token fails, with status 400. The other calls would be answered, but
    // the page has no token to send with them once `authAPI` is deleted below.
    const { app, screen, open, arriveAt, deliver, actions } = await driver((url) =>
      !hasToken && url.endsWith('/token') ? new Response('{}', { status: 400 }) : undefined,
    )
    await arriveAt(1)
    payByCard(screen, '315,000')
    hasToken = false
    delete app.root.globals!.currentUser!.authAPI
    const again = await open()
    // Opening order 2 brings up order 1 as well, since both belong to one customer, and `goOn`
    // finishes the two together. The 315,000 paid by card on the earlier visit are exactly the
    // amount of order 1, so its voucher has no cash.
    await deliver(2)
    await again.status.goOn()
    expect((await actions(1)).at(-1)!.objInputVoucherBO).toMatchObject({ MoneyCard: 315_000, Cash: 0 })
    expect(ids(await open())).toEqual([3])
  })

  test('asks for the card terminals until they come, but not after the page is left', async () => {
    let asked = 0
    // The counter goes up with each request and only the second gets through. The first belongs to
    // the visit that `driver` opened, the second is its repetition, and the third comes from the
    // new page.
    const { screen, open } = await driver((url) =>
      url.endsWith('/GetPOSMachines') && ++asked !== 2 ? new Response('', { status: 500 }) : undefined,
    )
    await pass(10_000)
    expect(screen.payment.lstPosMachines).toHaveLength(2)
    ;(await open()).leave()
    // The third request failed, so a page that is still open would ask again within this time. The
    // count stays at 3 because the page was left.
    await pass(30_000)
    expect(asked).toBe(3)
  })

  test('offers the last card terminals where nobody answers, but not to another driver', async () => {
    let isDown = false
    // Terminals and token fail together, which leaves the page nothing but the copy on the device.
    // It holds two terminals for the driver who loaded them, and none for driver 1002.
    const given = await driver((url) =>
      isDown && /GetPOSMachines|token$/.test(url) ? new Response('', { status: 500 }) : undefined,
    )
    isDown = true
    delete given.app.root.globals!.currentUser!.authAPI
    const terminals = async () => (await given.open()).payment.lstPosMachines.length
    expect(await terminals()).toBe(2)
    await handTo(given, '1002')
    expect(await terminals()).toBe(0)
  })
})

describe('the intake', () => {
  // A package label such as "…9-1" is cut to its order before the order is looked for, as the
  // texts show. Something that doesn't look like an order, such as "001488so1" with small letters,
  // is taken for a box. A cancelled order comes without the advice to reload, because a reload
  // wouldn't bring it.
  test.each([
    [code(9) + '-1', `Đơn hàng ${code(9)} không có dữ liệu hoặc đã được gán cho đại sứ khác. ${ifYours}`],
    ['001488so1', `Thùng 001488so1 không có dữ liệu hoặc đã được gán cho đại sứ khác. ${ifYours}`],
    [code(7), `Đơn hàng ${code(7)} đã gán nhân viên, không được nhận. ${ifYours}`],
    [code(8), `Đơn hàng ${code(8)} đã hủy, không được nhận.`],
    [code(2) + '-1', `Bạn đã nhận đơn hàng ${code(2)} rồi.`],
  ])('refuses %s', async (scanned, text) => {
    const { screen, device } = await driver()
    await screen.intake.scanRoute(scanned)
    expect(device.alerts).toEqual([text])
    expect(ids(screen)).toEqual([1, 2, 3])
  })

  test('refuses a box for one of its orders, and names the way to the others while there are any', async () => {
    const { screen, device, runs } = await driver()
    const { intake } = screen
    // The service's list counts from 0, so order 4 is `orders[3]`. The box then holds 4 and 5,
    // which are free, and 8, which is cancelled.
    for (const number of [4, 5, 8]) runs.orders[number - 1]!.box = 'TH1502'
    const takeBox = async () => {
      await intake.scanRoute('TH1502')
      await intake.AddAndGetSaleOrderForDelivery(intake.lstPagkeSO)
      // `splice(0)` returns the alerts and empties the list, so each call reports its own scan
      // only.
      return device.alerts.splice(0)
    }
    const others = ' Để nhận các đơn khác trong thùng, bấm BỎ QUA rồi quét từng đơn.'
    expect(await takeBox()).toEqual([`Đơn hàng ${code(8)} đã hủy, không được nhận.${others}`])
    // Order 4 now has status 2 and is named before order 8. Order 5 is still free, so the hint
    // about scanning the others one by one is added again.
    runs.orders[3]!.order.statusID = 2
    expect(await takeBox()).toEqual([`Đơn hàng ${code(4)} đã gán nhân viên, không được nhận. ${ifYours}${others}`])
    // The refused box has to be put aside before a single order can be scanned. After that, order
    // 5 is in the run, and with 6 delivered there is nothing left in the box to take, so the last
    // text ends without the hint.
    intake.leaveBox()
    await intake.scanRoute(code(5))
    expect([ids(screen), device.alerts]).toEqual([[1, 2, 3, 5], []])
    // One that was delivered is no longer to be taken.
    Object.assign(runs.orders[5]!, { box: 'TH1502' }).order.statusID = 3
    expect(await takeBox()).toEqual([`Đơn hàng ${code(4)} đã gán nhân viên, không được nhận. ${ifYours}`])
  })

  test('takes an order of one package at once, and one of three only with all of them', async () => {
    const { screen, device, runs } = await driver()
    // With more places than the map service accepts at once, the orders are still taken. The new
    // ones simply follow at the end: 5, and later 4.
    runs.routing = 'overLimit'
    await screen.intake.scanRoute(code(5))
    await screen.intake.scanRoute(code(4))
    // In turn: a first package, the same one again, a package of another order, a scan that is
    // given up, and a second package. The two wrong ones each give an alert, the null gives none.
    // With packages 3 and 1 confirmed, order 4 is still not in the run.
    device.codes = [`${code(4)}-3`, `${code(4)}-3`, `${code(1)}-1`, null, `${code(4)}-1`]
    while (device.codes.length > 0) await screen.intake.packageconfirm()
    expect(device.alerts).toEqual([`Đã quét kiện ${code(4)}-3 rồi!`, 'Vui lòng quét kiện đang cần xác nhận!'])
    expect(ids(screen)).toEqual([1, 2, 3, 5])
    // The third package completes the order, whatever the order of scanning was, and only then is
    // it taken.
    device.codes = [`${code(4)}-2`]
    await screen.intake.packageconfirm()
    expect(ids(screen)).toEqual([1, 2, 3, 5, 4])
  })

  test('leaves the run as it is when the route fails', async () => {
    const { screen, device, runs, stored } = await driver()
    runs.routing = 'fails'
    // An empty list asks the service for the driver's orders without taking a new one. The tests
    // use it as the refresh.
    await screen.intake.AddAndGetSaleOrderForDelivery([])
    expect(device.alerts).toEqual(['sortSaleOrder: InvalidQuery'])
    // The place in the run is stored with each row. Index 3 shows that a failed sorting hasn't
    // renumbered the rows halfway.
    expect(await stored(3)).toMatchObject({ index: 3 })
  })

  test('leaves the run as it is when the new one can’t be stored', async () => {
    const { screen, device, failStorageOnce, stored } = await driver()
    // The next statement that contains INSERT fails, once. The service has given the order to the
    // driver by then, and only the device couldn't keep it.
    failStorageOnce(/INSERT/)
    await screen.intake.scanRoute(code(5))
    expect(device.alerts).toEqual([`DeliveryNevraFactory.InsertSaleOrderToSqlite: ${diskFull}`])
    expect([ids(screen), (await stored(3))?.index]).toEqual([[1, 2, 3], 3])
    // A plain refresh is enough to bring order 5 in, without another scan, because the service
    // already counts it among this driver's orders.
    await screen.intake.AddAndGetSaleOrderForDelivery([])
    expect(ids(screen)).toEqual([1, 2, 3, 5])
  })

  test('without a list of orders leaves the run as it is, and tells the driver', async () => {
    let reply: object | undefined
    // While `reply` is undefined the practice service answers. Set to an object, it becomes the
    // whole answer, which makes it possible to change the service in the middle of the test.
    const { screen, device, open } = await driver((url) => (/SaleOrderForDelivery$/.test(url) ? reply : undefined))
    reply = {}
    await screen.intake.AddAndGetSaleOrderForDelivery([])
    // Two kinds of failure: an answer without a result is reported as unreadable, one with
    // `IsError` by its own message. Neither may be taken for an empty list, which would clear the
    // run.
    reply = { result: null, IsError: true, Message: 'Hết phiên' }
    await screen.intake.AddAndGetSaleOrderForDelivery([{ saleOrderID: code(5) }])
    expect(device.alerts).toEqual([
      'DeliveryNevraFactory.AddAndGetSaleOrderForDelivery: ' + unreadableText,
      'DeliveryNevraFactory.AddAndGetSaleOrderForDelivery: Hết phiên',
    ])
    expect(ids(screen)).toEqual([1, 2, 3])
    const again = await open()
    expect(ids(again)).toEqual([1, 2, 3])
    reply = {}
    // During a scan the same unreadable answer is told as an unknown box, since the box is what
    // the driver asked for.
    await again.intake.scanRoute('TH1502')
    expect(device.alerts.at(-1)).toBe(`Thùng TH1502 không có dữ liệu hoặc đã được gán cho đại sứ khác. ${ifYours}`)
  })

  test('whose answer was lost is seen at the next scan, whatever is scanned, and starts a new account', async () => {
    let isLost = false
    // The flag is reset at the first request that it hits, so one answer gets lost and everything
    // after it works.
    const given = await driver((url) => {
      if (!isLost || !url.endsWith('/AddAndGetSaleOrderForDelivery')) return undefined
      isLost = false
      return lostAnswer
    })
    const { app, screen, device, open, arriveAt, push } = given
    await arriveAt(3)
    await screen.status.goOn()
    await push()
    isLost = true
    await screen.intake.scanRoute(code(5))
    expect(device.alerts).toEqual(['DeliveryNevraFactory.AddAndGetSaleOrderForDelivery: ' + networkText])
    const again = await open()
    // The box is unknown, which gives the second alert. Before it is looked for, the run is
    // fetched, and that brings in order 5 from the lost answer. Since it is new and order 3 has
    // been paid, the question about the money appears.
    await again.intake.scanRoute('TH1509')
    expect([ids(again), device.alerts.length, isShown(app, HandedInDialog)]).toEqual([[1, 2, 5], 2, true])

    // Once it is seen, it counts like any other.
    await answer(app, HandedInDialog, false)
    // A refresh finds order 5 among the known ones now, so it doesn't ask a second time.
    await again.intake.AddAndGetSaleOrderForDelivery([])
    expect(isShown(app, HandedInDialog)).toBe(false)
  })

  test.each<[string, number, string, number[]]>([
    ['no list', 200, '{"result":null}', [1, 2, 3, 5]],
    ['a refusal', 400, '"Không có đơn hàng"', [1, 2, 3, 5]],
    ['a refused session', 401, '', [1, 2, 3]],
  ])('that never arrived is looked for until a refresh gets an answer, such as %s', async (_, status, text, run) => {
    let isDead = false
    // While dead, every intake request ends with 504. Afterwards a refresh, which has an empty
    // `ListSaleOrderID`, gets the answer of the row, and a request that names an order goes to the
    // practice service.
    const { screen } = await driver((url, { body }) => {
      if (!url.endsWith('/AddAndGetSaleOrderForDelivery')) return undefined
      if (isDead) return new Response('', { status: 504 })
      const isRefresh = (body as { ListSaleOrderID: string }).ListSaleOrderID === ''
      return isRefresh ? new Response(text, { status }) : undefined
    })
    // The loop writes into the outer `isDead`, so the same order is scanned once in vain and once
    // with the service back. The second scan first asks about the lost one. Any answer but the
    // refused session lets it go on to take order 5.
    for (isDead of [true, false]) await screen.intake.scanRoute(code(5))
    expect(ids(screen)).toEqual(run)
  })

  test('waits for a delivery that has left the list, until it was refused five times', async () => {
    const { app, screen, device, runs, arriveAt, statuses } = await driver()
    await arriveAt(3)
    await screen.status.goOn()
    runs.actions = 'refused'
    // An intake is held back while the delivery waits, because the service's list would still hold
    // the order as open or drop it. Each turn gives one alert and one refusal. After the fifth the
    // way is free.
    for (let refusals = 0; refusals < 5; refusals++) {
      await screen.intake.AddAndGetSaleOrderForDelivery([])
      await app.use(DeliveryReplay).run()
    }
    expect(device.alerts).toEqual(Array(5).fill(unsent))
    await screen.intake.AddAndGetSaleOrderForDelivery([])
    // Order 3 has left the page, but its steps 11 and 3 are still in the database and can be sent
    // later.
    expect([ids(screen), await statuses(3)]).toEqual([
      [1, 2],
      [11, 3],
    ])
  })
})

test('a refresh keeps the money of the run, and new orders ask before it is forgotten', async () => {
  const { app, screen, device, deliver, arriveAt, push, runs } = await driver()
  const { intake } = screen
  // Shows the two parts of the money: the orders that were delivered, and the card payment that is
  // booked for orders still open.
  const kept = () => {
    const { lstSaleOrderFinal, objPos } = app.use(RunLedger)
    return [lstSaleOrderFinal.map(({ saleOrderID }) => Number(saleOrderID.at(-1))), objPos.totalAmountPos]
  }
  await arriveAt(3)
  await screen.status.goOn()
  await arriveAt(1)
  payByCard(screen, '500,000')
  await push()
  await intake.AddAndGetSaleOrderForDelivery([])
  // Order 3 is delivered for 180,000 in cash, and 500,000 by card are booked for the customer of
  // orders 1 and 2. Nothing new came with the refresh, so nobody is asked.
  expect([kept(), isShown(app, HandedInDialog)]).toEqual([[[3], 500_000], false])

  await intake.scanRoute(code(5))
  // Order 5 is new, so the driver is asked whether the 180,000 of one order have been handed in.
  // Answering no keeps both the delivered order and the card payment.
  expect(await answer(app, HandedInDialog, false)).toEqual({ amount: 180_000, count: 1 })
  await pass()
  expect(kept()).toEqual([[3], 500_000])

  await deliver(1)
  await screen.status.goOn()
  await push()
  // The office gives the driver one more, and another one ten minutes after the question.
  const start = Date.now()
  // Only `Date.now` is set ahead, by nine and then ten minutes after the answer. The numbers 3 and
  // 5 in the pairs are positions in the service's list, hence orders 4 and 6.
  const clock = vi.spyOn(Date, 'now')
  for (const [order, minutes] of [
    [3, 9],
    [5, 10],
  ] as const) {
    clock.mockReturnValue(start + minutes * 60_000)
    runs.orders[order]!.driver = '1001'
    await intake.AddAndGetSaleOrderForDelivery([])
    await pass()
    expect(isShown(app, HandedInDialog)).toBe(minutes === 10)
  }
  clock.mockRestore()
  // Answering yes starts a new account: no delivered orders and no booked card payment remain.
  await answer(app, HandedInDialog, true)
  await pass()
  expect([kept(), device.alerts]).toEqual([[[], undefined], []])
})

describe('a new token that is refused', () => {
  const ended =
    'Phiên đăng nhập đã hết hạn. Vui lòng đăng xuất và đăng nhập lại, nếu vẫn gặp lỗi hãy báo IT. Dữ liệu giao hàng chưa gửi vẫn còn trên máy.'
  const intake = 'DeliveryNevraFactory.AddAndGetSaleOrderForDelivery: '

  test.each([
    [400, '{"error":"invalid_grant"}', [ended, ended]],
    [401, '<html></html>', [ended, ended]],
    [403, '{"Message":"Không có quyền"}', [intake + 'Không có quyền', unsent]],
    [500, '{"Message":"Bảo trì"}', [intake + 'Bảo trì', unsent]],
  ])('with status %i tells why no order is taken, and all arrives after a new sign-in', async (status, body, told) => {
    let isRefused = false
    const given = await driver((url) => {
      // While refused, a request for a token gets the status of the row and every other delivery
      // call gets 401. The page is thus always sent back for a new token, and its refusal is what
      // has to be explained.
      if (!isRefused || !/token$|api.Delivery/.test(url)) return undefined
      return url.endsWith('/token') ? new Response(body, { status }) : new Response('', { status: 401 })
    })
    const { app, screen, device, arriveAt, push, runs } = given
    // The first time, the next token is given after all.
    for (isRefused of [true, false]) {
      // Makes the tokens that were given invalid at the service, so that the next call has to ask
      // for another one.
      runs.tokens.clear()
      await screen.intake.AddAndGetSaleOrderForDelivery([])
    }
    await arriveAt(3)
    await screen.status.goOn()
    // This scan is stopped by the delivery of order 3 that waits on the device, which gives the
    // `unsent` between the two expected texts.
    await screen.intake.scanRoute('TH1502')
    isRefused = true
    await app.use(DeliveryReplay).run()
    await screen.intake.scanRoute('TH1502')
    // With 400 and 401 the sign-in itself has ended, and that is told even though a delivery
    // waits. With 403 and 500 the second scan speaks of the unsent data instead, since a later try
    // may still succeed.
    expect(device.alerts.splice(0)).toEqual([told[0], unsent, told[1]])

    isRefused = false
    // The same driver signs in again. The delivery is still waiting, so one more scan is refused
    // before `push` brings it to the service with its 180,000.
    await handTo(given, '1001')
    await screen.intake.scanRoute('TH1502')
    expect(device.alerts).toEqual([unsent])
    await push()
    expect(runs.received).toMatchObject([{ what: 11 }, { what: 3, cash: 180_000 }])
  })
})

describe('an order that was refused five times', () => {
  // Five refused runs are the limit after which an order no longer holds up the others. `actions`
  // stays "refused", so a test that wants the steps booked later has to change it back.
  const giveUp = async ({ app, runs }: Awaited<ReturnType<typeof driver>>) => {
    runs.actions = 'refused'
    for (let refusals = 0; refusals < 5; refusals++) await app.use(DeliveryReplay).run()
  }

  test('is shown, stays through every intake, and costs no cash once the service takes it', async () => {
    const given = await driver()
    const { app, screen, open, runs, deliver, arriveAt, stored } = given
    await arriveAt(3)
    await screen.status.goOn()
    // Order 2 goes along with order 1, so three orders are under way or delivered when the
    // refusals begin, and all three are shown.
    await deliver(1)
    await screen.status.goOn()
    await giveUp(given)
    await pass(10_000)
    const shown = () => given.visit().refused.orders.map(({ saleOrderID }) => Number(saleOrderID.at(-1)))
    expect(shown()).toEqual([1, 2, 3])

    // Its reply still holds the delivered order, and no longer the second.
    runs.orders[1]!.driver = '1002'
    await screen.intake.AddAndGetSaleOrderForDelivery([])
    // The refresh takes order 2 out of the run, as it now belongs to driver 1002, and order 3
    // because it is delivered. Both stay among the refused ones, so that their steps aren't
    // forgotten.
    expect([ids(screen), shown(), isShown(app, RefusedOrdersDialog)]).toEqual([[1], [1, 2, 3], true])
    expect(ids(await open())).toEqual([1])

    runs.actions = 'booked'
    // A scan sends the refused steps once more before it takes the order. Now they are booked, the
    // list of refused orders empties, and the row of order 3 can go.
    await given.visit().intake.scanRoute(code(5))
    expect([ids(given.visit()), shown()]).toEqual([[1, 5], []])
    expect(runs.received).toMatchObject([{ what: 10 }, { what: 11 }, { what: 3, cash: 180_000 }])
    expect(await stored(3)).toBeUndefined()
  })

  test('stays in sight when the network ends in the middle of another try', async () => {
    let isDown = false
    // Requests with status 10 still reach the service, everything else breaks off, also a request
    // without a body. The refusal of the first step is thus still received, and the network is
    // gone for what follows.
    const given = await driver((_, { body }) =>
      isDown && (body as { StatusID?: number } | undefined)?.StatusID !== 10 ? Promise.reject('no network') : undefined,
    )
    const { screen, deliver } = given
    await deliver(3)
    for (let step = 0; step < 2; step++) await screen.status.goOn()
    await giveUp(given)
    isDown = true
    await screen.intake.AddAndGetSaleOrderForDelivery([])
    // The sixth refusal is counted on the first action. The order must remain listed although the
    // refresh itself couldn't be finished.
    expect(screen.refused.orders).toMatchObject([{ saleOrderID: code(3), actions: [{ countError: 6 }, {}] }])
  })

  test('is settled once the service tells that it ended as the driver says: only an answer was lost', async () => {
    const given = await driver()
    const { app, screen, runs, arriveAt, push, stored } = given
    await arriveAt(3)
    await push()
    // The service books the delivery but doesn't answer, so the device still thinks that it has to
    // send it. Status 11 was pushed before and isn't part of the doubt.
    runs.actions = 'unanswered'
    await screen.status.goOn()
    await app.use(DeliveryReplay).run()
    await arriveAt(1)
    await giveUp(given)
    await screen.intake.AddAndGetSaleOrderForDelivery([])
    // Orders 1 and 2 were really refused. Order 3 isn't named, because the service lists it as
    // delivered, which is what its waiting step says, and its row is removed.
    const named = [{ saleOrderID: code(1) }, { saleOrderID: code(2) }]
    expect(await answer(app, RefusedOrdersDialog, true)).toMatchObject({ orders: named })
    expect(screen.refused.orders).toMatchObject(named)
    expect(await stored(3)).toBeUndefined()
  })

  type Office = (served: DeliveryRuns['orders'][number]) => void
  // Each row changes order 3 at the service after the driver has opened it. Cancelled or given
  // away, it leaves the run and is named. Open under the other delivery number 1603, it comes back
  // with status 2. Booked as 10, it is under way and stands before 1 and 2.
  test.each<[string, Office, { run: number[]; statusID?: number; isNamed?: boolean }]>([
    ['was cancelled', ({ order }) => (order.statusID = 6), { run: [1, 2], isNamed: true }],
    ['was given to another driver', (served) => (served.driver = '1002'), { run: [1, 2], isNamed: true }],
    ['is open under another delivery', ({ order }) => (order.deliveryID = 1603), { run: [1, 2, 3], statusID: 2 }],
    ['was booked without an answer', ({ order }) => (order.statusID = 10), { run: [3, 1, 2], statusID: 10 }],
  ])('and %s is as the service has it after a refresh', async (_, change, { run, statusID, isNamed = false }) => {
    const given = await driver()
    const { app, screen, runs, deliver } = given
    await deliver(3)
    change(runs.orders[2]!)
    await screen.status.goOn()
    await giveUp(given)
    runs.actions = 'booked'
    const shown = () => [ids(screen), isShown(app, RefusedOrdersDialog)]
    await screen.intake.AddAndGetSaleOrderForDelivery([])
    expect(shown()).toEqual([run, isNamed])
    expect(screen.run.lstSaleOrder.find(({ saleOrderID }) => saleOrderID === code(3))?.statusID).toBe(statusID)
    if (isNamed) await answer(app, RefusedOrdersDialog, true)
    // The second refresh shows that the matter is closed: the run is the same, the dialog doesn't
    // come again, and no refused order is left.
    await screen.intake.AddAndGetSaleOrderForDelivery([])
    expect([shown(), screen.refused.orders]).toEqual([[run, false], []])
  })

  test('takes over what the office has changed, and a delivered one keeps the money that was paid', async () => {
    const given = await driver()
    const { screen, runs, deliver, arriveAt, actions } = given
    await arriveAt(3)
    await screen.status.goOn()
    await deliver(1)
    await screen.status.goOn()
    await giveUp(given)
    // The office lowers both amounts to 9,000 and changes the phone number. Order 1 is still open
    // and takes this over while it keeps its status 10. Order 3 is already paid.
    for (const number of [1, 3])
      Object.assign(runs.orders[number - 1]!.order, { totalAmount: 9_000, customerPhone: '1' })
    await screen.intake.AddAndGetSaleOrderForDelivery([])
    expect(await given.stored(1)).toMatchObject({ totalAmount: 9_000, customerPhone: '1', statusID: 10 })

    await deliver(1)
    // Order 1 no longer shares a phone number with order 2, so the two presses, arrival and
    // delivery, concern order 1 alone.
    for (let step = 0; step < 2; step++) await screen.status.goOn()
    runs.actions = 'booked'
    await screen.refused.retry()
    // The open order goes out with the new 9,000. The delivered one keeps 180,000 in its row and
    // in its voucher, because that is what the driver has in hand.
    expect(runs.received.filter(({ what }) => what === 3)).toMatchObject([{ saleOrderID: code(1), cash: 9_000 }])
    expect(await given.stored(3)).toMatchObject({ totalAmount: 180_000, statusID: 3 })
    expect(await actions(3)).toMatchObject([{ objInputVoucherBO: { Cash: 180_000 } }])
  })

  // The number is how often three refreshes name the order. A delivery carries money that somebody
  // has to account for, so it is named until it is settled. The other steps have lost their
  // meaning with the cancellation and are dropped after one notice.
  test.each([
    ['every time for its money', 3, (screen: DeliveryNevraController) => screen.status.goOn()],
    ['once for a new time', 1, ({ status }) => status.updateStatus(4, { DeliveryTime: new Date() })],
    ['once for a rating', 1, ({ guides }) => guides.tutorialsRating({ id: 72, lat: 0, lng: 0, note: '' })],
    ['once for a saved point', 1, ({ savedPoint }) => savedPoint.DeliverySavePoint({ lat: 10.8, lng: 106.7 }, '')],
  ] satisfies [string, number, (screen: DeliveryNevraController) => Promise<void>][])(
    'and that the office has cancelled is named at a refresh %s',
    async (_, times, step) => {
      const given = await driver()
      const { app, screen, runs, arriveAt, stored } = given
      await arriveAt(3)
      await step(screen)
      await giveUp(given)
      runs.orders[2]!.order.statusID = 6
      let named = 0
      for (let refreshes = 0; refreshes < 3; refreshes++) {
        await screen.intake.AddAndGetSaleOrderForDelivery([])
        expect(ids(screen)).toEqual([1, 2])
        if (!isShown(app, RefusedOrdersDialog)) continue
        await answer(app, RefusedOrdersDialog, true)
        named++
      }
      // Where money is involved, both steps of order 3, the arrival and the delivery, are still
      // stored after three refreshes. In the other cases no step is left.
      expect([named, (await stored(3))?.actions?.length]).toEqual([times, times === 3 ? 2 : undefined])
    },
  )

  test('of a customer who gets it another day comes after all of today’s, also when the run is loaded anew', async () => {
    const given = await driver()
    const { app, screen, open, arriveAt } = given
    const run = ({ run: { lstSaleOrder } }: DeliveryNevraController) =>
      lstSaleOrder.map(({ saleOrderID, deliveryTime }) => [Number(saleOrderID.at(-1)), deliveryTime])
    const slot = screen.run.lstSaleOrder[0]!.deliveryTime
    const moved = [
      [3, slot],
      [1, '2099-03-02T17:00:00'],
      [2, '2099-03-02T17:00:00'],
    ]
    await arriveAt(1)
    // Months count from 0, so this is 2 March 2099, 17:00. Order 2 moves along with order 1, both
    // go behind order 3, and the page turns to order 3 as the next one.
    await screen.status.updateStatus(4, { DeliveryTime: new Date(2099, 2, 2, 17) })
    expect([run(screen), screen.current.objSaleOrder!.saleOrderID]).toEqual([moved, code(3)])
    // The service has refused the new time and still holds the old one. The run must come from
    // what the driver agreed with the customer, both after loading and after a refresh.
    await giveUp(given)
    const again = await open()
    expect(run(again)).toEqual(moved)
    await again.intake.AddAndGetSaleOrderForDelivery([])
    expect(run(again)).toEqual(moved)

    // A wrong day is put right.
    await given.deliver(1)
    void again.status.openOptions()
    await answer(app, MoreOptionsDialog, { status: 4 })
    // The dialog offers days from a date before 2099. If it began with the day chosen by mistake,
    // the driver couldn't get back to an earlier one.
    const { firstDay } = (await answer(app, ChangeTimeDialog)) as { firstDay: Date }
    expect(firstDay.getFullYear()).toBeLessThan(2099)
  })

  test('is named before the money is handed in when it is refused again', async () => {
    const given = await driver()
    const { app, screen, device, arriveAt } = given
    await arriveAt(3)
    await screen.status.goOn()
    await giveUp(given)
    // Not awaited at once, because the way out stops at the dialog. Closing the dialog without an
    // answer ends the first attempt on this page. The second is confirmed and leads to the one
    // visit.
    const closed = screen.summary.retunToOnlineApp()
    await answer(app, RefusedOrdersDialog)
    await closed
    const left = screen.summary.retunToOnlineApp()
    expect(await answer(app, RefusedOrdersDialog, true)).toMatchObject({ orders: [{ saleOrderID: code(3) }] })
    expect(device.visits).toEqual([])
    await left
    expect(device.visits).toHaveLength(1)
  })

  test('in an earlier release is still its driver’s, though another was the last to sign in there', async () => {
    const given = await driver()
    const { app, open, visit, arriveAt, runs } = given
    await handTo(given, '1002')
    await (await open()).intake.scanRoute(code(5))
    await arriveAt(5)
    await visit().status.goOn()
    await giveUp(given)
    // Takes the driver's name out of the stored row. The order must still be found for driver
    // 1002, who is signed in, although driver 1001 used the phone before.
    await app.use(DeliveryNevraFactory).ChangeSaleOrder(code(5), (stored) => void delete stored.driver)

    runs.actions = 'booked'
    expect((await open()).refused.orders).toMatchObject([{ saleOrderID: code(5) }])
    await visit().intake.AddAndGetSaleOrderForDelivery([])
    expect(runs.received).toMatchObject([{ what: 11 }, { what: 3 }])
  })
})

describe('another driver on the same phone', () => {
  // Adds up the cash of all steps that arrived. Steps without money have no `cash` and count as 0.
  const cash = ({ received }: DeliveryRuns) =>
    received.map(({ cash = 0 }) => cash).reduce((one, other) => one + other, 0)

  test('takes a run of their own, and costs the former one no delivery and no cash', async () => {
    const given = await driver()
    const { app, device, screen, open, arriveAt, push, runs } = given
    await arriveAt(1)
    await screen.status.goOn()
    await handTo(given, '1002')
    // Six runs are more than the five refusals after which an order is given up. Steps of another
    // driver must not be counted as refused just because they can't be sent under this sign-in.
    for (let pass = 0; pass < 6; pass++) await app.use(DeliveryReplay).run()
    const second = await open()
    expect(ids(second)).toEqual([])
    await second.intake.scanRoute(code(5))
    // Order 7 was assigned to driver 1002 all along and comes with the first intake. Nothing of
    // the former driver holds that intake up.
    expect([device.alerts, ids(second)]).toEqual([[], [7, 5]])

    await handTo(given, '1001')
    expect(ids(await open())).toEqual([3])
    expect(app.use(RunLedger).lstSaleOrderFinal).toHaveLength(2)
    await push()
    // 315,000 of order 1 and 428,500 of order 2 arrive once driver 1001 is back, which makes
    // 743,500. The second driver's account below stays empty.
    expect(cash(runs)).toBe(743_500)
    await handTo(given, '1002')
    expect([ids(await open()), app.use(RunLedger).lstSaleOrderFinal]).toEqual([[7, 5], []])
  })

  test('gets an order that the former one had begun, whose steps still go out', async () => {
    const given = await driver()
    const { app, device, screen, open, deliver, push, runs, stored, statuses, failStorageOnce } = given
    await deliver(3)
    await screen.status.goOn()
    await handTo(given, '1002')
    // On the page that the former one left open.
    await screen.status.goOn()
    // The page still belongs to driver 1001, while driver 1002 is signed in. It finds no row for
    // that driver, says so, and adds nothing to the 10 that is stored.
    expect([device.alerts.splice(0), await statuses(3)]).toEqual([['Không tìm thấy thông tin đơn hàng.'], [10]])
    const second = await open()
    await second.intake.scanRoute(code(5))
    const served = runs.orders.find(({ order }) => order.saleOrderID === code(3))!
    served.driver = '1002'
    // To make room for the new driver's row, the old one is first put under another key. This is
    // the statement that fails, so the intake has to stop before it replaces the row.
    failStorageOnce(/SET SALEORDERID/)
    await second.intake.AddAndGetSaleOrderForDelivery([])
    expect(device.alerts).toEqual([`DeliveryNevraFactory.MoveSaleOrder: ${diskFull}`])
    // The run that they had is still there.
    expect(ids(second)).toEqual([7, 5])
    await second.intake.AddAndGetSaleOrderForDelivery([])
    expect(ids(second).toSorted()).toEqual([3, 5, 7])
    // The new row starts without steps, so the former driver's 10 can't be sent in the name of
    // driver 1002.
    expect((await stored(3))!.actions).toBeUndefined()

    served.driver = '1001'
    await handTo(given, '1001')
    expect(ids(await open())).toEqual([1, 2])
    // The step recorded before the hand-over was kept aside and still reaches the service. Five
    // rows remain on the device for the two drivers.
    await push()
    expect(runs.received).toMatchObject([{ saleOrderID: code(3), what: 10 }])
    expect(await app.use(DeliveryNevraFactory).GetSaleOrderFromSqlite()).toHaveLength(5)
  })
})

test('an order moves within its slot only, and the actions that wait stay', async () => {
  const { screen, open, arriveAt, statuses } = await driver()
  await screen.intake.scanRoute(code(5))
  await arriveAt(3)
  const third = screen.run.lstSaleOrder[2]!
  // Place 0 belongs to an order of another time slot, so nothing moves and the order isn't marked.
  // Place 1 is within its own slot.
  await screen.run.orderSO(third, 0)
  expect([ids(screen), third.changed]).toEqual([[1, 2, 3, 5], false])
  await screen.run.orderSO(third, 1)
  const next = await open()
  // The second move changes 1, 2, 3 into 1, 3, 2, and it is still so after the page is opened
  // anew. Rewriting the row for this must keep its waiting step 11.
  expect([ids(next), third.changed]).toEqual([[1, 3, 2, 5], true])
  expect(await statuses(3)).toEqual([11])
  // Only the latest is marked.
  for (const place of [1, 0]) await next.run.orderSO(next.run.lstSaleOrder[place]!, 0)
  // Order 1 was moved last, and moving it has taken the mark from order 3, also in the stored
  // rows.
  const { lstSaleOrder } = (await open()).run
  expect(lstSaleOrder.filter(({ changed }) => changed)).toMatchObject([{ saleOrderID: code(1) }])
})

test('the back arrow and the tabs', async () => {
  const { screen, device, visited, deliver } = await driver()
  // The comma goes back first and then reads the step, so each call gives the step that the arrow
  // leads to.
  const back = () => (screen.prestep(), screen.step)
  // `changeStep` counts the tabs from 0 and `step` from 1, so tab 4 is step 5. From there the
  // arrow leads to 4 and, with no order opened, straight to the list.
  screen.changeStep(4)
  expect([screen.step, back(), back()]).toEqual([5, 4, 1])
  await deliver(3)
  screen.changeStep(4)
  // With an order opened, the way back includes step 3. The fourth press happens on the list
  // itself: the step stays 1 and the page is left for the start page.
  expect([back(), back(), back(), back()]).toEqual([4, 3, 1, 1])
  expect(visited).toEqual(['/'])
  screen.run.lstSaleOrder = []
  screen.changeStep(2)
  // Without orders the tab of the current order can't be shown. The page returns to the list,
  // forgets the order it had, and tells why.
  expect([screen.step, screen.current.objSaleOrder]).toEqual([1, null])
  expect(device.alerts).toEqual([expect.stringMatching(/^prepareDelivery: Bạn không có đơn hàng/)])
})

test('the money and the nearest stores are shown at any time, and the end of a run looks for them once', async () => {
  const { app, screen, device, requests, standAt, arriveAt } = await driver()
  // The latitudes of the searches serve two checks at once: how many there were, and from where
  // the driver searched.
  const searches = () =>
    requests
      .filter(({ url }) => url.endsWith('/GetNearStoresByLatLng'))
      .map(({ body }) => (body as { Lat: string }).Lat)
  const look = async () => {
    // Once more while the first search is under way.
    for (let times = 0; times < 2; times++) {
      screen.changeStep(4)
      screen.prestep()
    }
    await pass()
  }
  await arriveAt(3)
  await screen.status.goOn()
  await look()
  expect(screen).toMatchObject({ step: 4, summary: { TotalAmountFinal: 180_000, lstNearStore: [{}, {}] } })
  app.root.IsOnline = false
  await look()
  // The second look happened without network. It started no search and gave no alert, so the list
  // still has the single entry of the first look.
  expect([searches(), device.alerts]).toEqual([['10.8'], []])

  app.root.IsOnline = true
  await arriveAt(1)
  // This finishes the last customer. The page goes to step 4 by itself, and the second search
  // comes from that, not from a look.
  await screen.status.goOn()
  await pass()
  expect([screen.step, searches()]).toEqual([4, ['10.8', '10.8']])
  standAt('')
  await look()
  // Without a position there is still a third search, and the sign that it is loading has to go
  // away in the end.
  expect([searches().length, screen.summary.isNearStoresLoading]).toEqual([3, false])
})

test('the tab leads back to the order under way, of several to the one that was opened last', async () => {
  const { screen, open, deliver, statuses } = await driver()
  const current = ({ current }: DeliveryNevraController) => Number(current.objSaleOrder!.saleOrderID.at(-1))
  // Goes to the list first and only then to the tab. Pressed while an order is already on the
  // page, the tab leaves that order where it is, which is why order 1 stays further down until
  // `byTab` is used.
  const byTab = (visit = screen) => (visit.changeStep(0), visit.changeStep(2), current(visit))
  expect(byTab()).toBe(1)
  await deliver(3)
  await screen.status.goOn()
  // What the driver has set there stays.
  const { way } = screen.current
  // The same object, not just equal values: coming back to the order under way doesn't build its
  // page state again.
  expect([byTab(), screen.current.way === way]).toEqual([3, true])
  for (const number of [2, 1]) await deliver(number)
  screen.changeStep(2)
  expect(current(screen)).toBe(1)
  expect(byTab()).toBe(3)

  // Now orders 1 and 3 are both under way. Order 3 is opened last, so the tab chooses it, even on
  // a new visit. After it is delivered, order 1 remains.
  await deliver(1)
  await screen.status.goOn()
  expect(await statuses(1)).toEqual([10])
  await deliver(3)
  const next = await open()
  expect(byTab(next)).toBe(3)
  await next.status.updateStatus(3)
  expect(byTab(next)).toBe(1)
})

describe('the current order', () => {
  test('has the one estimate, from where the driver is by then, until the page is left', async () => {
    const { screen, requests, standAt, deliver, actions } = await driver()
    // Every estimate is one request with "/table/" in its address, so counting these shows how
    // often the map service was asked.
    const estimates = () => requests.filter(({ url }) => url.includes('/table/')).length
    await deliver(1)
    await deliver(3)
    expect(screen.current.way).toMatchObject({ distance: 2.53, time: 10 })
    const before = estimates()
    standAt('10.817,106.695')
    // One period of 30 seconds brings one new estimate, from the driver's new place, although two
    // orders were opened: the work for order 1 has stopped.
    await pass(30_000)
    expect(screen.current.way).toMatchObject({ distance: 0.11, time: 0 })
    await screen.status.updateStatus(11)
    expect(await actions(3)).toMatchObject([{ lat: '10.817', lng: '106.695' }])
    screen.leave()
    // At the door and after leaving nothing more is asked. Two more periods would otherwise add to
    // the count.
    await pass(60_000)
    expect(estimates()).toBe(before + 1)
  })

  test('has an estimate from the last position while none is found, and tells nothing of it', async () => {
    const { screen, device, requests, standAt, deliver } = await driver()
    await deliver(3)
    standAt('')
    const before = requests.length
    await pass(60_000)
    // Two periods, two estimates, although the device finds no position: they start from the last
    // one known. The time stays at 10 minutes and no alert interrupts the driver.
    expect(requests.slice(before).filter(({ url }) => url.includes('/table/'))).toHaveLength(2)
    expect([screen.current.way!.time, device.alerts]).toEqual([10, []])
  })

  test('has its estimate once the map service answers, and a failure before that is told once', async () => {
    let isDown = false
    const { app, screen, device, arriveAt, deliver } = await driver((url) =>
      isDown && url.includes('/table/') ? Promise.reject('no data') : undefined,
    )
    const told = () => device.alerts.splice(0)
    // `told` empties the list of alerts as it reads it, so an expected empty list means that
    // nothing was said since the last look.
    const failure = ['geoCodeHelper.calDistanceByLatLng: Không kết nối được với dịch vụ bản đồ.']
    await arriveAt(3)
    await screen.status.updateStatus(5)
    // The one that was put off, and one that is under way.
    for (const [order, minutes] of [
      [3, 10],
      [1, 5],
    ] as const) {
      isDown = true
      // A strip tells that there is no network.
      app.root.IsOnline = false
      // Opened without network, then with network but on the list, then on the page of the order.
      // Only in the third state does the failure concern the driver, and only once: the period
      // after it is silent again.
      await deliver(order)
      expect(told()).toEqual([])
      app.root.IsOnline = true
      // The list shows no estimate.
      screen.step = 1
      await pass(30_000)
      expect(told()).toEqual([])
      screen.step = 3
      await pass(30_000)
      expect(told()).toEqual(failure)
      await pass(30_000)
      expect(screen.current.way!.time).toBeUndefined()
      isDown = false
      // The service is back, and the next period fills in the missing time: 10 minutes for order 3
      // and 5 for order 1.
      await pass(30_000)
      expect(screen.current.way!.time).toBe(minutes)
    }
    // An estimate that came at once stays on the page. Opened again, the order has none yet; at the door none is shown.
    await deliver(1)
    isDown = true
    // An estimate is on the page, so failures while refreshing it aren't told. Opening the order
    // again starts without one, and then the failure is told at once.
    await pass(60_000)
    expect(told()).toEqual([])
    await deliver(1)
    expect(told()).toEqual(failure)
    await screen.status.updateStatus(11)
    await deliver(1)
    expect(told()).toEqual([])
  })

  test('that was put off has one estimate, and the next ones once the driver has set off again', async () => {
    const { screen, requests, standAt, arriveAt, deliver, actions } = await driver()
    const estimates = () => requests.filter(({ url }) => url.includes('/table/')).length
    await arriveAt(3)
    // Status 5 puts the order off. Opening it gives one estimate, and two periods of 30 seconds
    // add none, since the driver isn't on the way there.
    await screen.status.updateStatus(5)
    await deliver(3)
    const before = estimates()
    await pass(60_000)
    expect([estimates() - before, screen.current.way!.time]).toEqual([0, 10])
    // Sets off again, so the periods count once more: the next one asks from the new place and
    // finds 0 minutes. The second `goOn` records the arrival with that same place.
    await screen.status.goOn()
    standAt('10.817,106.695')
    await pass(30_000)
    expect([estimates() - before, screen.current.way!.time]).toEqual([1, 0])
    await screen.status.goOn()
    expect((await actions(3)).at(-1)).toMatchObject({ StatusID: 11, lat: '10.817', lng: '106.695' })
  })

  test("shows the customer's number two minutes after setting off, also on a later visit, and at the door", async () => {
    const { app, screen, device, open, deliver } = await driver()
    await deliver(3)
    await screen.status.goOn()
    // One second short of the 120 that have to pass, then the missing second. This pins the limit
    // from both sides.
    await pass(119_000)
    expect(screen.current.showPhone).toBe(false)
    await pass(1_000)
    expect(screen.current.showPhone).toBe(true)

    // The start is kept in local storage. Set to a minute ago, it leaves about one more minute
    // after the page is opened again, instead of a new two.
    app.$localstorage.setObject('beginDeliveryTime', new Date(Date.now() - 60_000))
    const again = await open()
    await deliver(3)
    expect(again.current.showPhone).toBe(false)
    await pass(58_800)
    expect(again.current.showPhone).toBe(true)
    again.current.Call()
    expect(device.visits).toEqual(['tel:0901500003'])

    // Setting off for another customer starts the two minutes anew, so the number is hidden.
    // Arriving shows it without waiting, and it stays when the order is opened again.
    await deliver(1)
    await again.status.goOn()
    expect(again.current.showPhone).toBe(false)
    await again.status.goOn()
    expect(again.current.showPhone).toBe(true)
    await deliver(1)
    expect(again.current.showPhone).toBe(true)
  })

  test("shows the other customer's number too when one of two under way was delivered", async () => {
    const { screen, deliver } = await driver()
    for (const number of [3, 1]) {
      await deliver(number)
      await screen.status.goOn()
    }
    // The two presses are the arrival at order 1 and its delivery. The page then turns to order 3,
    // whose number appears after its own waiting time.
    for (let step = 0; step < 2; step++) await screen.status.goOn()
    expect(screen.current).toMatchObject({ objSaleOrder: { saleOrderID: code(3) }, showPhone: false })
    await pass(120_000)
    expect(screen.current.showPhone).toBe(true)
  })

  test('a rating that is taken back changes the action that waits', async () => {
    const { screen, deliver, stored } = await driver()
    await deliver(1)
    const { guides } = screen
    // The same guide is rated twice without waiting in between. The second press takes the first
    // back in the one action that waits, rather than adding another. In the end `rateCount` is 0
    // and there is a single action with `ID` 72.
    await Promise.all([1, 2].map(() => guides.tutorialsRating(guides.tutorials[1]!)))
    expect(await stored(1)).toMatchObject({
      actions: [{ ActionName: 'RatingDelivery', StatusID: 0, ID: 72, Username: '1001' }],
      tutorials: [{ rateCount: 1 }, { rateCount: 0, listUserRate: '' }],
    })
  })

  // The order's coordinates are removed, so the start of the map has to be found otherwise. It is
  // the place at the time of arrival, because `standAt` comes after the order was opened. Without
  // a position or a phone number it is null.
  test.each([
    ['where the driver is by then', '0901500003', '10.817,106.695', { lat: 10.817, lng: 106.695 }],
    ['nowhere when no position is found', '0901500003', '', null],
    ['nowhere when there is no phone number', '', '10.817,106.695', null],
  ])('without coordinates the map that saves a point begins %s', async (_, customerPhone, place, start) => {
    const { app, screen, standAt, deliver } = await driver()
    Object.assign(screen.run.lstSaleOrder[2]!, { destination: null, customerPhone })
    await deliver(3)
    standAt(place)
    await screen.status.updateStatus(11)
    // The dialog gets a promise as its start, so it can open before the position is known. It is
    // awaited here to compare its result.
    const given = (await answer(app, SavePointDialog)) as { start: unknown }
    expect(await given.start).toEqual(start)
  })

  test('a point is saved only from a map, whose dialog stays until then', async () => {
    const { app, screen, device, arriveAt, actions } = await driver()
    await arriveAt(3)
    await screen.savedPoint.DeliverySavePoint(null, 'Cổng sau')
    expect(device.alerts).toEqual(['Không lấy được thông tin lưu vị trí giao hàng'])
    // Without a point nothing is stored: the arrival is still the only action. The dialog stays
    // open, so the note needn't be entered again.
    expect([isShown(app, SavePointDialog), (await actions(3)).length]).toEqual([true, 1])
    await screen.savedPoint.DeliverySavePoint({ lat: 10.818, lng: 106.695 }, 'Cổng sau')
    expect(isShown(app, SavePointDialog)).toBe(false)
    expect((await actions(3))[1]).toMatchObject({ LAT: 10.818, LNG: 106.695, Note: 'Cổng sau' })
  })
})

describe('a status', () => {
  test('is recorded once for a double tap, with all that the service reads', async () => {
    const { screen, deliver, actions } = await driver()
    await deliver(3)
    // Both presses start before either has written, which is how a double tap behaves. One of them
    // must find the other at work and do nothing.
    await Promise.all([screen.status.goOn(), screen.status.goOn()])
    const [action, ...more] = await actions(3)
    const where = { lat: '10.8', lng: '106.7' }
    // The time can't be known beforehand, so it is taken from the action, checked for its form and
    // then expected again as `ShotTime`: the status and its image entry share one moment.
    const when = action!.DeliveryUpdatedDate
    expect(more).toEqual([])
    expect(when).toMatch(/\.\d{3}Z$/)
    // Compares the texts, so the order of the fields and the difference between null and a missing
    // field count too. A new or moved field in the action fails here.
    expect(JSON.stringify(action)).toBe(
      JSON.stringify({
        ActionName: 'DeliveryUpdateStatus',
        StatusID: 10,
        SaleOrderID: code(3),
        DeliveryID: 1503,
        DeliveryNote: '',
        DeliveryTime: null,
        DeliveryAddress: '310 Phan Văn Trị',
        DeliveryUser: '1001',
        DeliveryUpdatedDate: when,
        TicketCost: 0,
        ReasonChangeTimeID: 0,
        lstSaleorderDuplicate: null,
        ImageBOList: [{ ...where, ImageData: null, DeliveryID: 1503, Filename: null, ShotTime: when, TypeID: 1 }],
        ...where,
        isChangeTime: false,
        intTimeMove: 10,
      }),
    )
  })

  // 17 June 2026, as months count from 0. It is what the time dialog answers with in the rows that
  // lead to status 4.
  const newTime = new Date(2026, 5, 17, 14, 30)
  // Each row lists the texts to press in turn, the order to use and part of the action that must
  // come out. A text may open a further page of options or end the choice. Status 4 asks for a new
  // time in a second dialog, the others are recorded at once.
  test.each<[string[], number, { StatusID: number; [field: string]: unknown }]>([
    [
      ['Khách yêu cầu đổi giờ giao'],
      1,
      { StatusID: 4, ReasonChangeTimeID: 2, DeliveryTime: newTime.toJSON(), ImageBOList: [] },
    ],
    [['NEVRA giao trễ cam kết, đổi giờ giao', 'Xe hư'], 1, { StatusID: 4, ReasonChangeTimeID: 3, DeliveryNote: 'Bận' }],
    [
      ['Khách không có nhà', 'SMS cho khách và sẽ giao lại cùng mốc giờ'],
      1,
      { StatusID: 5, isChangeTime: false, DeliveryTime: null },
    ],
    [['Không liên lạc được 1 lần', 'SMS cho khách và đổi sang mốc giao sau'], 1, { StatusID: 5, isChangeTime: true }],
    [
      ['Không liên lạc được 3 lần', 'SMS và hủy giao hàng do không liên lạc được 3 lần'],
      3,
      { StatusID: 6, DeliveryNote: 'Hủy giao hàng do không liên lạc được 3 lần.', ImageBOList: [{ TypeID: 2 }] },
    ],
  ])('by way of %j', async (texts, number, expected) => {
    const { app, screen, arriveAt, actions } = await driver()
    const { status } = screen
    await arriveAt(number)
    // The promise ends only after the last dialog, so it is kept and awaited further down.
    // Awaiting it here would wait forever.
    const choosing = status.openOptions()
    for (const text of texts) {
      const option = status.options.flatMap(({ options }) => options).find((option) => option.text === text)!
      if ('page' in option) status.deliveryFailStep = option.page
      else await answer(app, MoreOptionsDialog, option)
    }
    if (expected.StatusID === 4) {
      const given = await answer(app, ChangeTimeDialog, { DeliveryNote: 'Bận', DeliveryTime: newTime })
      expect(given).toMatchObject({ note: texts[1] ?? '' })
    }
    await choosing
    // Back at the first page of options, or the next order would open on the page that was left
    // last.
    expect(status.deliveryFailStep).toBe(0)
    const action = (await actions(number)).at(-1)!
    expect(action).toMatchObject(expected)
    // The new time is the next slot from now. Between recording and checking, the clock may have
    // passed into another slot, so the slot as of one minute ago is accepted as well.
    if (action.isChangeTime)
      expect(action.DeliveryTime).toSatisfy((time) =>
        [-60_000, 0].some((ago) => nextSlot(new Date(Date.now() + ago)).toJSON() === time),
      )
  })

  test('is given up with either dialog, and can be chosen again', async () => {
    const { app, screen, device, arriveAt, statuses } = await driver()
    await arriveAt(3)
    // The first choice is closed without an answer, the second only at the dialog for the time.
    // Awaiting both shows that a dialog which is closed lets its choice end, so it doesn't block
    // the next one.
    const choosings = [screen.status.openOptions()]
    await answer(app, MoreOptionsDialog)
    choosings.push(screen.status.openOptions())
    await answer(app, MoreOptionsDialog, { status: 14 })
    await answer(app, ChangeTimeDialog)
    await Promise.all(choosings)
    expect([await statuses(3), device.alerts]).toEqual([[11], []])
  })

  test('goes to no other order when the customers have no phone number', async () => {
    const { screen, arriveAt, statuses } = await driver()
    // Orders of one customer are recognised by their phone number among other things. Two empty
    // numbers must not count as the same, or finishing order 3 would finish order 1 too.
    for (const order of screen.run.lstSaleOrder) order.customerPhone = ''
    await arriveAt(3)
    await screen.status.goOn()
    expect([await statuses(1), await statuses(3)]).toEqual([[], [11, 3]])
  })

  test('leaves a finished order as it is, though a page still shows it as open', async () => {
    const { screen, arriveAt, statuses } = await driver()
    await arriveAt(3)
    // A copy made before the delivery, so it keeps the open status. Put back into the run, it
    // stands for a page that is out of date, and the stored row has to decide.
    const shown = { ...screen.current.objSaleOrder! }
    await screen.status.goOn()
    screen.run.lstSaleOrder.push(shown)
    await arriveAt(3)
    expect(await statuses(3)).toEqual([11, 3])
  })

  const elsewhere = { lat: 10.803, lng: 106.7 }
  // Orders of one phone number are parted only when both the address and the place on the map
  // differ. One that agrees is enough to keep them together, and so is a place that is missing. In
  // the rows undefined leaves the order's value as it is, while null removes it.
  test.each([
    ['goes to no other order under one phone number at another door', '9 Bạch Đằng', elsewhere, []],
    ['goes to both orders of an address that is written in two ways', '25 Nơ Trang Long, lầu 2', undefined, [11, 3]],
    ['goes to both orders of an address that the map places twice', undefined, elsewhere, [11, 3]],
    ['goes to both orders when the map knows one of them only', '9 Bạch Đằng', null, [11, 3]],
  ])('%s', async (_, deliveryAddress, destination, expected) => {
    const { screen, arriveAt, statuses } = await driver()
    const other = screen.run.lstSaleOrder.find(({ saleOrderID }) => saleOrderID === code(2))!
    if (deliveryAddress !== undefined) other.deliveryAddress = deliveryAddress
    if (destination !== undefined) other.destination = destination
    await arriveAt(1)
    await screen.status.goOn()
    expect([await statuses(1), await statuses(2)]).toEqual([[11, 3], expected])
  })

  const unknown = 'Không lấy được vị trí hiện tại.'
  // The three ways to have no position: an empty answer, an error with code 3 and a refusal with
  // code 1. Only the refusal has its own text, since the driver can change that in the settings.
  test.each([
    ['unknown', () => '', unknown],
    ['not found', () => Promise.reject({ code: 3, message: 'Timeout expired' }), unknown],
    [
      'refused',
      () => Promise.reject({ code: 1, message: 'User denied Geolocation' }),
      'Vui lòng cho phép KALTU truy cập vị trí trong CÀI ĐẶT (SETTING)',
    ],
  ])('with a position that is %s changes nothing, and tells why', async (_, position, text) => {
    const { app, screen, device, open, deliver, statuses } = await driver()
    await deliver(3)
    await screen.status.goOn()
    // The start of the two minutes for the phone number. A step that fails for lack of a position
    // must not restart it.
    const begun = app.$localstorage.get('beginDeliveryTime')
    device.services['GeoLocationClient.getCurrentLocation'] = position
    const again = await open()
    await deliver(3)
    await again.status.goOn()
    // Told twice: once when the order is opened and once at the press. The status stays 10.
    expect(device.alerts).toEqual(Array(2).fill('geoLocation.getCurrentLocation: ' + text))
    expect([await statuses(3), app.$localstorage.get('beginDeliveryTime')]).toEqual([[10], begun])
  })

  test('that was written on one of two orders goes only to the other at the next press', async () => {
    const { screen, device, deliver, statuses, failStorageOnce } = await driver()
    await deliver(1)
    // The next statement that contains the code of order 1 fails, once. Order 2 is written, so the
    // two orders of one customer are out of step. The second press gives the 10 to order 1 only
    // and doesn't repeat it for order 2.
    failStorageOnce(new RegExp(code(1)))
    await screen.status.goOn()
    expect(device.alerts).toEqual([`DeliveryNevraFactory.UpdateSaleOrderFromSqlite: ${diskFull}`])
    await screen.status.goOn()
    expect([await statuses(1), await statuses(2)]).toEqual([[10], [10]])
    // A new time that only one of them has doesn't part them.
    failStorageOnce(new RegExp(code(1)))
    await screen.status.updateStatus(4, { DeliveryTime: new Date(2099, 2, 2, 17) })
    // Order 2 has been given a new time and order 1 hasn't, yet the arrival reaches both. Status 4
    // appears in the row of order 2 alone.
    await screen.status.updateStatus(11)
    expect([await statuses(1), await statuses(2)]).toEqual([
      [10, 11],
      [10, 4, 11],
    ])
    failStorageOnce(new RegExp(code(1)))
    await screen.status.updateStatus(6)
    // The cancellation too was written for order 2 only. What is left to collect is the 315,000 of
    // order 1.
    expect([await statuses(1), (await statuses(2)).at(-1), screen.current.toCollect]).toEqual([[10, 11], 6, 315_000])
  })

  test('that one order has already goes only to those that were moved into its slot', async () => {
    const { screen, runs, deliver, push } = await driver()
    const { customerPhone, destination } = runs.orders[0]!.order
    // Gives order 5 the phone number and the place of order 1, so it belongs to the same customer
    // but still lies in another time slot.
    Object.assign(runs.orders[4]!.order, { customerPhone, destination, isPicking: false })
    await screen.intake.scanRoute(code(5))
    await deliver(5)
    await screen.status.goOn()
    const DeliveryTime = new Date(screen.current.objSaleOrder!.deliveryTime)
    await deliver(1)
    // Orders 1 and 2 move into the slot of order 5, which has set off already. From now on the
    // three are handled together.
    await screen.status.updateStatus(4, { DeliveryTime })
    await deliver(1)
    // The presses mean 10, 11 and 3. Order 5 has its 10 from before, so it skips the first and
    // arrives at the service with each status once.
    for (let step = 0; step < 3; step++) await screen.status.goOn()
    await push()
    const received = runs.received.filter(({ saleOrderID }) => saleOrderID === code(5))
    expect(received.map(({ what }) => what)).toEqual([10, 11, 3])
  })

  test('keeps its card money with its row when the page is left in between', async () => {
    const { app, screen, device, arriveAt } = await driver()
    await arriveAt(1)
    payByCard(screen, '500,000')
    const factory = app.use(DeliveryNevraFactory)
    const write = factory.UpdateSaleOrderFromSqlite.bind(factory)
    // Leaves the page just before each row is written. The booking of the card money must not
    // depend on the page being open, since it belongs to the row.
    factory.UpdateSaleOrderFromSqlite = (id, json) => (screen.leave(), write(id, json))
    void screen.status.goOn()
    await pass()
    // Of the 500,000, order 2 takes its 428,500. The other 71,500 stay booked for order 1.
    expect(JSON.parse(device.localStorage.content.objPos!)).toMatchObject({
      lstSaleOrderPos: [code(1)],
      totalAmountPos: 71_500,
    })
  })
})

describe('the payment', () => {
  test('is known from the rows while there is no room to book it, also to the next box', async () => {
    const { app, screen, device, open, arriveAt, push, runs } = await driver()
    // From here on local storage takes nothing more, while the database still works. The amounts
    // below therefore have to come from the stored rows.
    fillLocalStorage(device)
    await arriveAt(1)
    payByCard(screen, '500,000')
    // 743,500 for both orders less 500,000 by card. Order 3 must then show its full 180,000, with
    // nothing of the card payment left over for it.
    expect(screen.current.toCollect).toBe(243_500)
    await screen.status.goOn()
    await arriveAt(3)
    expect(screen.current.toCollect).toBe(180_000)
    await screen.status.goOn()
    await pass()
    // 243,500 and 180,000 in cash, from two customers. The dialog below gives 3 instead, because
    // it counts orders.
    expect(screen).toMatchObject({ step: 4, summary: { TotalAmountFinal: 423_500, CustomerCountFinal: 2 } })
    await push()
    expect(runs.received.filter(({ what }) => what === 3)).toMatchObject([
      { cash: 243_500, card: 71_500 },
      { cash: 0, card: 428_500 },
      { cash: 180_000, card: 0 },
    ])

    // The first answer is no, so everything stays and the next intake asks again with the same
    // amount. After the yes, only order 5 is left on the device.
    for (const isHandedIn of [false, true]) {
      await (await open()).intake.AddAndGetSaleOrderForDelivery([{ saleOrderID: code(5) }])
      expect(await answer(app, HandedInDialog, isHandedIn)).toEqual({ amount: 423_500, count: 3 })
      await pass()
    }
    expect(await app.use(RunLedger).allDelivered()).toEqual([])
    expect(await app.use(DeliveryNevraFactory).GetSaleOrderFromSqlite()).toMatchObject([{ saleOrderID: code(5) }])
  })

  test('by card counts once when its row could not be let go, and cash is booked once there is room', async () => {
    const { app, screen, device, open, stored, arriveAt, push, runs, failStorageOnce } = await driver()
    await arriveAt(1)
    payByCard(screen, '500,000')
    // Hits the write that sets order 1 to status 3 without `paidByCard`, the one that would let
    // the row go once the card money is booked. The row therefore keeps its 71,500, and they
    // mustn't be added a second time.
    failStorageOnce(new RegExp(`^(?!.*paidByCard).*statusID\\W+3\\D.*${code(1)}`))
    await screen.status.goOn()
    expect((await stored(1))!.paidByCard).toBe(71_500)
    expect(await app.use(RunLedger).allDelivered()).toHaveLength(2)
    const { setItem } = device.localStorage
    fillLocalStorage(device)
    await arriveAt(3)
    await screen.status.goOn()
    // Order 3 is delivered but can't be booked, as storage is full. Its cash must not be lost:
    // once `setItem` works again, the next visit books it as the third order.
    expect(app.use(RunLedger).lstSaleOrderFinal).toHaveLength(2)
    device.localStorage.setItem = setItem
    await push()
    await open()
    expect(runs.received.filter(({ what }) => what === 3)).toMatchObject([
      { cash: 243_500, card: 71_500 },
      { cash: 0, card: 428_500 },
      { cash: 180_000, card: 0 },
    ])
    expect([app.use(RunLedger).lstSaleOrderFinal.length, device.alerts]).toEqual([3, []])
    expect(await app.use(DeliveryNevraFactory).GetSaleOrderFromSqlite()).toEqual([])
  })

  test('by card counts once, though another driver got the order before its row could be let go', async () => {
    const given = await driver()
    const { app, screen, open, arriveAt, runs, failStorageOnce } = given
    const ledger = app.use(RunLedger)
    await arriveAt(1)
    payByCard(screen, '500,000')
    // Keeps the booking as it was before the delivery. Put back below, it makes the ledger and the
    // row disagree, and the row still has its part of the card payment.
    const noted = ledger.objPos
    failStorageOnce(new RegExp(`^(?!.*paidByCard).*statusID\\W+3\\D.*${code(1)}`))
    await screen.status.goOn()
    // As after an end of the app.
    ledger.objPos = noted
    runs.orders[0]!.driver = '1002'
    await handTo(given, '1002')
    await (await open()).intake.AddAndGetSaleOrderForDelivery([])
    await handTo(given, '1001')
    await open()
    // 743,500 less the 500,000 by card, once, although order 1 went to driver 1002 in between. In
    // the booking only order 2 is still named.
    expect([cashOf(ledger.lstSaleOrderFinal), ledger.objPos.lstSaleOrderPos]).toEqual([243_500, [code(2)]])
  })

  test('by card is no cash to collect or to hand in, also after a reload', async () => {
    const { screen, open, deliver, arriveAt } = await driver()
    await arriveAt(1)
    // More than the 743,500 that are owed. What remains to collect is 0 and doesn't become
    // negative.
    payByCard(screen, '900,000')
    expect(screen.current.toCollect).toBe(0)
    // The customer pays cash after all.
    payByCard(screen, '0', '')
    expect(screen.current.toCollect).toBe(743_500)
    payByCard(screen, '500,000')
    expect(screen.current.toCollect).toBe(243_500)
    const again = await open()
    await deliver(1)
    expect(again.current.toCollect).toBe(243_500)
    await again.status.goOn()
    await deliver(3)
    expect(again.current.toCollect).toBe(180_000)
    again.summary.count()
    // Counts what was delivered: the 243,500 in cash of the first customer. Order 3 is only opened
    // and adds nothing yet.
    expect(again.summary.TotalAmountFinal).toBe(243_500)
  })

  test("by card of one customer outlasts the next one's, until its own order is delivered", async () => {
    const { app, screen, deliver, arriveAt, push, actions } = await driver()
    await arriveAt(3)
    payByCard(screen, '180,000')
    await arriveAt(1)
    payByCard(screen, '700,000')
    // A second confirmation for the same customer replaces the 700,000, it isn't added to them.
    // The 180,000 of order 3 stay booked beside it through a push and another intake.
    payByCard(screen, '743,500')
    await deliver(3)
    expect(screen.current.toCollect).toBe(0)
    await push()
    await screen.intake.scanRoute(code(5))
    expect(ids(screen)).toContain(5)
    await deliver(1)
    payByCard(screen, '0', '')
    await screen.status.goOn()
    await deliver(3)
    await screen.status.goOn()
    expect((await actions(1)).at(-1)!.objInputVoucherBO).toMatchObject({ MoneyCard: 0, Cash: 315_000 })
    expect((await actions(3)).at(-1)!.objInputVoucherBO).toMatchObject({ MoneyCard: 180_000, Cash: 0 })
    // The card payment of orders 1 and 2 was taken back, so their 315,000 and 428,500 are cash.
    // Order 3 was paid by card and adds nothing.
    expect(cashOf(app.use(RunLedger).lstSaleOrderFinal)).toBe(743_500)
  })

  test('by card that was entered and not confirmed waits for its own customer, and for no other', async () => {
    const { screen, device, deliver, arriveAt, actions } = await driver()
    const card = { cardid: 11, cardcode: 'CC1', cardmoney: '315,000' }
    await arriveAt(1)
    // Typed in, but not confirmed. It is still there when the same customer is opened again, and
    // it doesn't count when the order is finished.
    screen.payment.card = card
    await deliver(1)
    expect(screen.payment.card).toEqual(card)
    await screen.status.goOn()
    await arriveAt(3)
    // The fields are empty for the next customer, so confirming is refused for want of a code, and
    // order 3 is paid in cash.
    screen.payment.CardPayConfirm()
    await screen.status.goOn()
    expect([screen.payment.card.cardid, device.alerts]).toEqual([0, ['Vui lòng nhập mã chuyển chi!']])
    expect((await actions(3)).at(-1)!.objInputVoucherBO).toMatchObject({ MoneyCard: 0, Cash: 180_000 })
  })

  test('by card needs a code and a whole amount', async () => {
    const { screen, device, arriveAt } = await driver()
    await arriveAt(1)
    // A blank code is refused even with a valid amount. The four amounts fail for their part:
    // empty, zero, negative, and one with a point, which must not be read as 500 or as 500,000.
    // Nothing is booked by any of them.
    payByCard(screen, '1,000', ' ')
    for (const amount of ['', '0', '-5', '500.000']) payByCard(screen, amount)
    expect(device.alerts).toEqual([
      'Vui lòng nhập mã chuyển chi!',
      ...Array(4).fill('Vui lòng nhập số tiền cần thanh toán!'),
    ])
    expect(device.localStorage.content.objPos).toBeUndefined()
  })

  test('shows what the customer gives back once it is confirmed, and sends the whole amount', async () => {
    const { screen, arriveAt, actions } = await driver()
    const { products, current } = screen
    // Opens the product list anew and reads its quantities, so changes that weren't confirmed are
    // gone by then.
    const kept = () => (products.PopuplstProduct(current.objSaleOrder!), products.lines.map((line) => line.quantityBuy))
    await arriveAt(1)
    kept()
    // The second argument 0 takes one away, 1 adds one. This change isn't confirmed, so the
    // quantities are 1 and 3 again.
    products.changeQuanity(products.lines[1]!, 0)
    expect(kept()).toEqual([1, 3])
    // Two steps down from 1 stop at 0, and the step up from 3 below stays at 3, the quantity
    // ordered.
    for (const action of [0, 0] as const) products.changeQuanity(products.lines[0]!, action)
    products.changeQuanity(products.lines[1]!, 1)
    products.confirmQuanlityBuy()
    // The one piece that goes back lowers the amount from 743,500 to 608,500, so it costs 135,000.
    // The voucher below still has the order's full 315,000.
    expect([kept(), current.toCollect]).toEqual([[0, 3], 608_500])
    await screen.status.goOn()
    expect((await actions(1)).at(-1)!.objInputVoucherBO).toMatchObject({ Cash: 315_000 })
  })

  test('is less what the customer gives back until the order is put off, whatever is opened in between', async () => {
    const { screen, deliver, arriveAt } = await driver()
    const { products, current } = screen
    await arriveAt(1)
    // The product comes from order 2, which is delivered together with order 1. What goes back is
    // worth 428,500, so 315,000 are left of 743,500. The amount of order 3 isn't touched by it.
    products.PopuplstProduct(current.lstDuplicateSaleOrder[0]!)
    products.changeQuanity(products.lines[0]!, 0)
    products.confirmQuanlityBuy()
    await deliver(3)
    expect(current.toCollect).toBe(180_000)
    await deliver(1)
    expect(current.toCollect).toBe(315_000)
    payByCard(screen, '315,000')
    expect(current.toCollect).toBe(0)
    payByCard(screen, '0', '')
    // Putting the orders off forgets what was to go back. At the next arrival the full 743,500 are
    // due again.
    await screen.status.updateStatus(5)
    await arriveAt(1)
    expect([current.toCollect, products.priceChange(current.lstDuplicateSaleOrder[0]!)]).toEqual([743_500, 0])
  })

  test('is no less for what is given back of an order that was paid before', async () => {
    const { screen, arriveAt } = await driver()
    const { products, current } = screen
    await arriveAt(1)
    const paid = current.objSaleOrder!
    // An amount of 0 means that nothing is due for order 1. The piece given back must not lower
    // the 428,500 of order 2, but its quantity is still remembered as 0.
    paid.totalAmount = 0
    products.PopuplstProduct(paid)
    products.changeQuanity(products.lines[0]!, 0)
    products.confirmQuanlityBuy()
    expect(current.toCollect).toBe(428_500)
    products.PopuplstProduct(paid)
    expect(products.lines.map(({ quantityBuy }) => quantityBuy)).toEqual([0, 3])
  })

  test.each([
    ['isn’t owed once the customer has given everything back', true, [11, 6], 0],
    ['is owed while some of the goods are only about to go back', false, [11, 3], 743_500],
  ])('%s', async (_, isConfirmed, expected, owed) => {
    const { app, screen, arriveAt, statuses } = await driver()
    const { products, current, status } = screen
    await arriveAt(1)
    // Gives back one piece and confirms it, then opens the list again and takes away the rest. In
    // the second row the last confirmation is left out for the order that is shown, so not
    // everything counts as given back.
    for (const order of current.together) {
      products.PopuplstProduct(order)
      products.changeQuanity(products.lines[0]!, 0)
      products.confirmQuanlityBuy()
      products.PopuplstProduct(order)
      for (const line of products.lines) while (line.quantityBuy > 0) products.changeQuanity(line, 0)
      if (isConfirmed || order !== current.objSaleOrder) products.confirmQuanlityBuy()
    }
    const going = status.goOn()
    if (isConfirmed) {
      // With everything given back, the press doesn't record a delivery but asks for the reason of
      // the refusal. Until it is answered, status 11 is still the last one.
      expect([status.options[0]!.heading, await statuses(1)]).toEqual(['Chọn lý do từ chối nhận hàng:', [11]])
      await answer(app, MoreOptionsDialog, { status: 6 })
    }
    await going
    expect([await statuses(1), await statuses(2)]).toEqual([expected, expected])
    // Both orders refused leave nothing to hand in. In the other row both are delivered and the
    // whole 315,000 + 428,500 are booked.
    expect(cashOf(app.use(RunLedger).lstSaleOrderFinal)).toBe(owed)
  })

  test('that nobody owes keeps the driver from no other step', async () => {
    const { app, screen, arriveAt, deliver, statuses, failStorageOnce } = await driver()
    const { products, current, status } = screen
    await arriveAt(1)
    for (const order of current.together) {
      products.PopuplstProduct(order)
      for (const line of products.lines) while (line.quantityBuy > 0) products.changeQuanity(line, 0)
      products.confirmQuanlityBuy()
    }
    // Only one of the two can be put off, and the driver sets off for it again.
    failStorageOnce(new RegExp(code(1)))
    // The write for order 1 fails, so only order 2 is put off. Its next step is to set off again,
    // and although nothing is owed, the question for a reason belongs to the delivery and must not
    // appear here.
    await status.updateStatus(8)
    await deliver(2)
    const going = status.goOn()
    expect(isShown(app, MoreOptionsDialog)).toBe(false)
    await going
    expect((await statuses(2)).at(-1)).toBe(10)
  })

  test('is handed in only after a push that knows the last delivery', async () => {
    // Holds back the answers to status requests until `answer` is called. This local function
    // hides the imported helper of the same name. Once released, the requests go on to the
    // practice service.
    let answer = () => {}
    const held = new Promise<undefined>((resolve) => (answer = () => resolve(undefined)))
    const { app, screen, device, runs, arriveAt } = await driver((url) =>
      url.endsWith('/DeliveryUpdateStatus') ? held : undefined,
    )
    await arriveAt(1)
    await screen.status.goOn()
    // This push starts before order 3 is delivered, so it doesn't know of that delivery. It hangs
    // at its first request while the driver finishes the run.
    void app.use(DeliveryReplay).run()
    await pass()
    await arriveAt(3)
    await screen.status.goOn()
    await pass()
    expect(screen).toMatchObject({ step: 4, summary: { CustomerCountFinal: 2, lstNearStore: [{}, {}] } })

    // Called while the old push still hangs. It has to wait for that one and then for another,
    // since leaving after the first would leave order 3 behind. Three deliveries at the service
    // show that it did.
    const left = screen.summary.retunToOnlineApp()
    answer()
    await left
    expect(runs.received.filter(({ what }) => what === 3)).toHaveLength(3)
    expect(device.visits).toEqual(['http://practice.test/online/#/redirecttocreatetransaction'])
  })

  test.each([1, 5])(
    'is handed in after the last delivery, though a status before was refused %i times',
    async (times) => {
      const { app, screen, device, runs, arriveAt, deliver } = await driver()
      await deliver(3)
      await screen.status.goOn()
      // The service has it, so it refuses it from now on.
      runs.actions = 'unanswered'
      await app.use(DeliveryReplay).run()
      runs.actions = 'booked'
      for (let refusals = 0; refusals < times; refusals++) await app.use(DeliveryReplay).run()
      await arriveAt(3)
      await screen.status.goOn()
      await arriveAt(1)
      await screen.status.goOn()
      // No dialog about refused orders may hold up the way out: all three deliveries have arrived,
      // so the repeated 10 no longer matters.
      await settled(screen.summary.retunToOnlineApp())
      expect(runs.received.filter(({ what }) => what === 3)).toHaveLength(3)
      expect(device.visits).toHaveLength(1)
    },
  )
})
