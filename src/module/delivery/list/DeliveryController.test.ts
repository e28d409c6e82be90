import { expect, onTestFinished, test, vi } from 'vitest'
import { Impersonation } from '@/module/login/shared/Impersonation'
import { Session } from '@/services/session/Session'
import { codeOf, driver, manager, staff } from '@practice/storeDelivery/sampleDeliveries'
import { deliveryApp, serverDown } from '@tests/delivery/deliveryApp'
import { handTo } from '@tests/support/handTo'
import { pass, passUntil } from '@tests/support/pass'
import { StatusRecorder } from '../shared/StatusRecorder'
import { StoredDeliveries } from '../shared/StoredDeliveries'
import { DeliveryController } from './DeliveryController'

const colleague = staff[2]!.UserName

async function openList(user?: string) {
  const made = await deliveryApp(user)
  const screen = new DeliveryController(made.app.forPage())
  await passUntil(() => !screen.list.loading && made.app.$localstorage.get('Delivery_AllStatus'))
  const stored = made.app.use(StoredDeliveries)
  const tick = (...numbers: number[]) =>
    (screen.settingOff.lstSelected = numbers.map((n) => stored.find(codeOf(n))!.SALEORDERID))
  return { ...made, screen, stored, tick }
}

test('a failed request shows the stored list, and "Xem thêm" skips no page after it', async () => {
  const { screen, instead, stored } = await openList()
  instead.LoadDeliveryForUser = serverDown
  await screen.ViewList()
  expect(screen.list.rows).toHaveLength(10)
  delete instead.LoadDeliveryForUser
  await screen.ViewList()
  instead.LoadDeliveryForUser = serverDown
  await screen.ViewMore()
  delete instead.LoadDeliveryForUser
  await screen.ViewMore()
  expect([stored.all().length, screen.lstDelivery.length]).toEqual([14, 11])
  await screen.ViewList(false, true)
  expect(screen.lstDelivery.map(({ STATUSID }) => STATUSID)).toEqual([3, 6])
})

test('a list at its former length replaces the stored one only once all of it has come', async () => {
  const { app, screen, stored, instead, portal } = await openList()
  await screen.ViewMore()
  const [changed, taken] = [portal.find(codeOf(3))!, portal.find(codeOf(4))!]
  changed.address = '7 Hai Bà Trưng'
  taken.drivers = []
  const answers = [undefined, serverDown()]
  instead.LoadDeliveryForUser = () => answers.shift()
  const again = new DeliveryController(app.forPage(), 2)
  await passUntil(() => again.list.hasFailed)
  expect([again.list.rows.length, stored.all().length]).toEqual([14, 14])
  expect(stored.find(changed.code)!.DELIVERYADDRESS).toBe(changed.address)
  await again.ViewMore()
  expect([again.list.rows.length, stored.all().length, stored.find(taken.code)]).toEqual([13, 13, undefined])
  await again.ViewList()
  expect(stored.all()).toHaveLength(10)
})

test('without a network the stored list doesn’t wait for the evidence to be looked through', async () => {
  const { app, device, screen } = await openList()
  app.root.IsOnline = false
  device.files.list = () => new Promise(() => {})
  screen.list.rows = []
  void screen.ViewList()
  await pass()
  expect([screen.list.loading, screen.list.rows.length]).toEqual([null, 10])
})

test('the age of the list goes on while it is open, also of the stored one', async () => {
  const { screen, instead } = await openList()
  const loaded = Date.now()
  const clock = vi.spyOn(Date, 'now')
  onTestFinished(() => clock.mockRestore())
  const ageAfter = async (minutes: number) => {
    clock.mockReturnValue(loaded + minutes * 60_000)
    await pass(1_000)
    return screen.driver.updatedateText
  }
  expect(screen.driver.updatedateText).toBe('Cập nhật cách đây 1 giây')
  expect(await ageAfter(2)).toBe('Cập nhật cách đây 2 phút')
  instead.LoadDeliveryForUser = serverDown
  await screen.ViewList()
  expect(await ageAfter(3)).toBe('Cập nhật cách đây 3 phút')
})

test('only the steps that wait on the device go before what the portal says, on whichever page an order comes', async () => {
  const { app, screen, stored, tick, device, portal } = await openList()
  await screen.ViewMore()
  await app.use(StatusRecorder).extraPhoto(codeOf(10), stored.find(codeOf(10))!.DELIVERYID, 1, new Blob(['a photo']))
  tick(2, 13)
  await screen.UpdateStatusMulti()
  expect(device.toasts).toEqual(['Cập nhật thành công.'])

  for (const number of [2, 3, 13]) portal.find(codeOf(number))!.paid = 1
  portal.find(codeOf(3))!.status = 6
  portal.find(codeOf(10))!.status = 11
  await screen.ViewList()
  expect([3, 10, 13].map((number) => stored.find(codeOf(number))!.STATUSID)).toEqual([6, 11, 10])
  await screen.ViewMore()
  expect(stored.all()).toHaveLength(14)
  for (const number of [2, 13])
    expect(stored.find(codeOf(number))).toMatchObject({ STATUSID: 10, NEXTSTATUSID: 11, TOTALPAID: 1 })
})

test('a driver finds their own deliveries again, with all that waits, after others have used the phone', async () => {
  const made = await openList()
  const { app, stored, tick, screen, instead } = made
  tick(2)
  await screen.UpdateStatusMulti()
  const own = stored.all()

  await handTo(made, manager)
  instead.LoadDeliveryForUser = serverDown
  await screen.ViewList(false)
  expect([stored.all(), screen.lstDelivery]).toEqual([[], []])
  app.use(Session).actsAs = { username: driver, fullname: 'Trần Văn Tài' }
  app.use(Session).applyChoices()
  delete instead.LoadDeliveryForUser
  await screen.ViewList()
  expect(stored.all()).toHaveLength(10)
  app.use(Impersonation).end()
  expect(stored.all()).toEqual([])

  await handTo(made, driver)
  expect(stored.all()).toEqual(own)
})

test("a colleague's step that waits on the phone hides no newer status of the portal", async () => {
  const made = await openList()
  const { screen, stored, tick, portal } = made
  const order = portal.find(codeOf(2))!
  const shown = () => stored.find(order.code)?.STATUSID
  tick(2)
  await screen.UpdateStatusMulti()
  order.drivers.push(colleague)
  await handTo(made, colleague)
  await screen.ViewList()
  order.status = 11
  await screen.ViewList()
  expect(shown()).toBe(11)
  await handTo(made, driver)
  await screen.ViewList()
  expect(shown()).toBe(10)
})

test('the promised time stays in sight on the way, also one that the driver has agreed on', async () => {
  const { screen, stored, tick, app } = await openList()
  const promised = stored.find(codeOf(2))!.DELIVERYTIME
  const postponed = stored.find(codeOf(10))!
  const report = { StatusID: '4', statusName: 'Đổi giờ giao', Note: 'Khách bận', DeliveryTime: '8:0 24-12-2026' }
  await app.use(StatusRecorder).report(postponed, { ...report, photos: [], backAtStore: null }, null, {
    photos: new Set(),
    status: false,
    ids: new Map(),
  })
  await screen.ViewList()
  tick(2, 10)
  app.root.IsOnline = false
  await screen.UpdateStatusMulti()
  for (const isOnline of [false, true]) {
    app.root.IsOnline = isOnline
    await screen.ViewList()
    expect([2, 10].map((number) => stored.find(codeOf(number)))).toMatchObject([
      { STATUSID: 10, DELIVERYTIME: promised },
      { STATUSID: 10, DELIVERYTIME: report.DeliveryTime },
    ])
  }
})

test('an order whose record is not written stays as it was, ticked for the next photo', async () => {
  const { screen, stored, tick, device, failFileOnce, records } = await openList()
  tick(2, 3)
  failFileOnce(new RegExp(codeOf(3)))
  await screen.UpdateStatusMulti()
  expect([device.alerts, device.toasts]).toEqual([['Lỗi khi chụp hình, vui lòng thử lại'], []])
  expect([2, 3].map((number) => stored.find(codeOf(number))!.STATUSID)).toEqual([10, 2])
  await screen.UpdateStatusMulti()
  expect(records().map(({ DeliveryID }) => DeliveryID)).toEqual([14_002, 14_003])
})

test("a manager's list outlasts a time-out and is not stored; a search for a code opens its order", async () => {
  const { screen, instead, device, stored, visited, requests } = await openList(manager)
  instead.LoadDeliveryForManager = () => new Promise(() => {})
  screen.manager.phonenumber = ` ${codeOf(1).toLowerCase()} `
  const asked = requests.length
  const searched = screen.ViewList()
  await passUntil(() => requests.length > asked)
  await pass(10_000)
  await searched
  expect(device.alerts).toEqual(['Lỗi lấy thông tin giao hàng theo kho (timeout)'])
  expect([screen.lstDelivery.length, stored.all(), visited]).toEqual([10, [], ['/delivery/' + codeOf(1)]])
})
