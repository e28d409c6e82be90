/*
 * Exercises the order page as a driver and as a manager, against a practice portal and a device
 * whose camera, files and answers each test can replace. A test opens the page with open, acts
 * through its update or staff part, and then compares the records written to the device, the
 * alerts and the stored orders. Functions put into made.instead take over single portal
 * operations; one that returns undefined lets the portal answer as usual. Many cases turn on
 * order: an answer that comes late, a write that fails halfway, or a step recorded while a
 * notification is being read.
 */
import { expect, test } from 'vitest'
import { networkText } from '@/app/failures'
import { CameraError } from '@/device/camera/CameraError'
import { addDays, dashedDay } from '@/lib/dates'
import { failed } from '@/services/servers/failed'
import { codeOf, driver, manager } from '@practice/storeDelivery/sampleDeliveries'
import { deliveryApp, serverDown } from '@tests/delivery/deliveryApp'
import { answer } from '@tests/support/dialogs'
import { pass, passUntil } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import { StoredDeliveries } from '../shared/StoredDeliveries'
import { DetailController, type DetailRoute } from './DetailController'
import StatusDialog from './status/StatusDialog.vue'
import type { StatusForm } from './status/StatusForm'

type Made = Awaited<ReturnType<typeof deliveryApp>>

/**
 * The constructor starts loading by itself, so this just waits for an outcome. An unknown order
 * ends the wait too, since objDelivery is then an empty object, which is truthy.
 */
async function open({ app }: Made, route: DetailRoute) {
  const screen = new DetailController(app.forPage(), route)
  await passUntil(() => screen.hasFailed || screen.objDelivery)
  return screen
}

/** What the driver fills in. */
const shownForm = ({ app }: Made) => (app.questions.open[0]!.given as { form: StatusForm }).form

/** An order at its customer's, whose last form has three photos and waits to be confirmed. */
async function withFullForm(made: Made) {
  // The order stands at status 11, where the main button opens a form instead of recording a step
  // at once. UpdateMainStatus resolves while that form is still open, which is why it can be
  // filled in here.
  const screen = await open(made, { id: codeOf(5) })
  const { update } = screen
  await update.UpdateMainStatus(screen.delivery!)
  const form = shownForm(made)
  for (let photo = 0; photo < 3; photo++) await update.TakePhoto(screen.delivery!, form)
  form.minutesBack = 5
  return { screen, form }
}

test.each([
  { when: 'is closed', camera: async () => null, alerts: [] },
  {
    when: 'is refused',
    camera: () => Promise.reject(new CameraError('no', true)),
    alerts: ['Vui lòng cho phép KALTU truy cập camera trong CÀI ĐẶT (SETTING)'],
  },
  {
    when: 'a shell refuses',
    // A plain object, not a CameraError: noAccess alone has to lead to the same alert as the
    // refusal above.
    camera: () => Promise.reject({ message: 'no', noAccess: true }),
    alerts: ['Vui lòng cho phép KALTU truy cập camera trong CÀI ĐẶT (SETTING)'],
  },
  {
    when: 'breaks',
    camera: () => Promise.reject(new CameraError('no', false)),
    alerts: ['Lỗi khi cập nhật trạng thái giao hàng'],
  },
  { when: 'gives nothing', camera: async () => new Blob([]), alerts: ['Lỗi khi chụp hình, vui lòng thử lại'] },
])('a camera that $when changes no status', async ({ camera, alerts }) => {
  const made = await deliveryApp()
  const screen = await open(made, { id: codeOf(2) })
  made.device.camera.takePicture = camera
  await screen.update.UpdateMainStatus(screen.delivery!)
  // No record, the old status 2 and a working count of 0: a camera that gives no picture must
  // leave neither a half-done step nor a waiting cover behind.
  expect([made.device.alerts, made.records(), screen.delivery!.STATUSID, made.app.working.count]).toEqual([
    alerts,
    [],
    2,
    0,
  ])
})

test('without network and status list the usual steps follow; the records are those that the online half reads', async () => {
  const made = await deliveryApp()
  // Stored before the network goes, because offline the page can show just what the device holds.
  made.app.use(StoredDeliveries).replace([made.portal.row(made.portal.find(codeOf(2))!)])
  made.app.root.IsOnline = false
  const screen = await open(made, { id: codeOf(2) })
  // Two presses take the order from status 2 to 10 and then to 11, each leaving its own record.
  await screen.update.UpdateMainStatus(screen.delivery!)
  await screen.update.UpdateMainStatus(screen.delivery!)
  expect(screen.delivery).toMatchObject({ STATUSID: 11, NEXTSTATUSNAME: 'Đã giao xong' })
  await screen.update.TakeExtraPhoto(screen.code, screen.delivery!, 3)
  screen.update.ShowUpdateForm({ STATUSID: 5, STATUSNAME: 'Khách không nghe máy' })
  const form = shownForm(made)
  // The first try has no note, so it ends in an alert and the form stays open; the second one,
  // with a note, closes it.
  await screen.update.UpdateDeliveryStatus(screen.delivery!, form)
  expect(made.device.alerts.at(-1)).toBe('Vui lòng nhập ghi chú')
  form.note = 'Gọi 3 lần'
  await screen.update.UpdateDeliveryStatus(screen.delivery!, form)
  expect(made.app.questions.open).toEqual([])

  const [setOff, arrived, extra, other] = made.records()
  // Joined keys compare the order of the fields as well as their names. An extra photo's record is
  // shorter: it has no note, time or address.
  expect([setOff, setOff!.ImageBO, extra].map((record) => Object.keys(record!).join())).toEqual([
    'StatusID,SaleOrderID,DeliveryID,Note,DeliveryTime,DeliveryAddress,ID,UpdatedDate,ImageBO',
    'ImageData,DeliveryID,Filename,ShotTime,TypeID,IsAddMore',
    'StatusID,SaleOrderID,DeliveryID,ID,ImageBO,UpdatedDate',
  ])
  // Steps of the main button carry a numeric StatusID, those chosen in the form a string. An extra
  // photo has StatusID 0, as it changes no status.
  expect([arrived, extra, other]).toMatchObject([
    { StatusID: 11, ImageBO: { TypeID: 2, IsAddMore: false } },
    { StatusID: 0, ImageBO: { TypeID: 3, IsAddMore: true } },
    { StatusID: '5', Note: 'Gọi 3 lần', DeliveryTime: '' },
  ])
})

test('a delivery moves only to a time that is still to come', async () => {
  const made = await deliveryApp()
  const screen = await open(made, { id: codeOf(2) })
  screen.update.ShowUpdateForm({ STATUSID: 4, STATUSNAME: 'Đổi giờ giao' })
  const form = shownForm(made)
  form.note = 'Khách đi vắng'
  const [today, tomorrow] = form.newTime.lstDate as [Date, Date]
  // With the first day moved to yesterday, the selected time is past at whatever hour the test
  // runs.
  form.newTime.lstDate[0] = addDays(today, -1)
  await screen.update.UpdateDeliveryStatus(screen.delivery!, form)
  expect([made.device.alerts, made.records()]).toEqual([['Vui lòng nhập thời gian giao'], []])
  form.newTime.day = 1
  await screen.update.UpdateDeliveryStatus(screen.delivery!, form)
  // Day 1 picks the second date of the list. Hour and minute are written without padding, hence
  // 8:0.
  expect(made.records()).toMatchObject([{ StatusID: '4', DeliveryTime: `8:0 ${dashedDay(tomorrow)}` }])
})

test('a form whose writing failed has recorded no status, so it can be given up', async () => {
  const made = await deliveryApp()
  const { screen, form } = await withFullForm(made)
  made.failFileOnce(/statusbofile_0_/)
  await screen.update.UpdateDeliveryStatus(screen.delivery!, form)
  // The first write fails, so no record remains and the stored order keeps status 11. The arrival
  // time isn't cached either, which would otherwise outlive the abandoned form.
  expect([made.records(), made.app.use(StoredDeliveries).find(codeOf(5))!.STATUSID]).toEqual([[], 11])
  expect(made.app.$localstorage.get('Cache_TimeComeStoreBO')).toBeNull()
})

test('photos of a form that was closed come back with it, and the page asks before they are lost', async () => {
  const made = await deliveryApp()
  const { screen, form } = await withFullForm(made)
  // Closes the dialog without submitting. The three photos must survive this, since they exist
  // nowhere else yet.
  await answer(made.app, StatusDialog)
  made.device.answers = [2]
  expect([await screen.mayLeave(), made.device.questions.length]).toEqual([false, 1])
  await screen.update.UpdateMainStatus(screen.delivery!)
  expect(shownForm(made).lstImageOnStatus).toHaveLength(3)
  await screen.update.UpdateDeliveryStatus(screen.delivery!, form)
  // Once the form is recorded, leaving raises no further question, so the count stays at 1. Three
  // photos make three records.
  expect([await screen.mayLeave(), made.device.questions.length, made.records().length]).toEqual([true, 1, 3])
})

test('a record that stays on the device although its write failed counts once with the next try', async () => {
  const made = await deliveryApp()
  const { screen, form } = await withFullForm(made)

  const { files } = made.device
  const { write } = files
  files.remove = () => Promise.reject(new Error('busy'))
  // The photo of the first try, then that of the second and the status.
  const failing = [/statusbofile_0_/, /statusbofile_3_/]
  // Writes first and throws afterwards, so the file exists although the caller is told it doesn't.
  // As remove fails as well, it can't be cleaned up. Each pattern is shifted out when it strikes,
  // so it fails one write and the third try gets through.
  files.write = async (folder, path, content) => {
    await write(folder, path, content)
    if (failing[0]?.test(path)) throw new Error(`busy ${failing.shift()}`)
  }
  for (let attempt = 0; attempt < 3; attempt++) await screen.update.UpdateDeliveryStatus(screen.delivery!, form)

  expect(made.records()).toHaveLength(5)
  // Five files remain of three tries, but a repeated record keeps its ID, so the map folds them
  // into three: two photos with StatusID 0 and the one that carries status 3. Without stable IDs a
  // retry would count twice.
  const booked = new Map(made.records().map((record) => [record.ID, record]))
  expect([...booked.values()].map(({ StatusID }) => StatusID).sort()).toEqual([0, 0, 3])
  expect(new Set([...booked.values()].map(({ ImageBO }) => ImageBO!.Filename)).size).toBe(3)
})

test("a notification opens the manager's view for good; a driver whose removal fails or is refused stays listed", async () => {
  const made = await deliveryApp(manager)
  await open(made, { id: codeOf(1), notifyid: '1402', ismanager: '1' })
  await passUntil(() => made.portal.notifications.get(manager)![0]!.IsReceive)
  // This route has no ismanager, yet the manager's view applies, because the first page set it on
  // the app's root. In that view orders are not put into the stored list, which is therefore
  // empty.
  const screen = await open(made, { id: codeOf(2) })
  expect(made.app.use(StoredDeliveries).all()).toEqual([])

  made.instead.DeleteDeliveryUser = serverDown
  await screen.staff.DeleteDeliveryUser(screen.delivery!, driver)
  expect([screen.staff.lstUserAdded.length, made.device.alerts]).toEqual([1, [networkText]])
  // A refusal arrives as ordinary text, not as a failure. The order read again still lists the
  // driver, and that decides the alert. It is popped so that the later comparisons see just the
  // network alert.
  made.instead.DeleteDeliveryUser = () => ({ d: 'Nhân viên đang đi giao' })
  await screen.staff.DeleteDeliveryUser(screen.delivery!, driver)
  expect([screen.staff.lstUserAdded.length, made.device.alerts.pop()]).toEqual([1, 'Lỗi khi cập nhật dữ liệu'])
  delete made.instead.DeleteDeliveryUser
  // The portal leaves out who delivers an order when nobody does.
  made.instead.GetDeliveryDetail = () => {
    const { USERDELIVERY, ...order } = made.portal.row(made.portal.find(codeOf(2))!)
    return { d: JSON.stringify(USERDELIVERY ? { ...order, USERDELIVERY } : order) }
  }
  // The order now comes back without USERDELIVERY. The old value must be cleared before merging,
  // or the removed driver would stay on the page.
  await screen.staff.DeleteDeliveryUser(screen.delivery!, driver)
  expect([screen.staff.lstUserAdded, made.portal.find(codeOf(2))!.drivers]).toEqual([[], []])
  expect(made.device.alerts).toEqual([networkText])
  delete made.instead.GetDeliveryDetail

  const fresh = await open(made, { id: codeOf(1) })
  made.instead.UpdateDeliveryType = serverDown
  await fresh.UpdateDeliveryType(fresh.delivery!)
  // The failed handover adds a second network alert and leaves the page open; going back waits for
  // a success.
  expect([made.visited, made.device.alerts]).toEqual([[], [networkText, networkText]])
  delete made.instead.UpdateDeliveryType
  await fresh.UpdateDeliveryType(fresh.delivery!)
  expect([made.portal.find(codeOf(1))!.type, made.visited]).toEqual([41, ['back']])
})

test('no second driver is sent unasked while nobody knows of the first, and one counts in whatever words', async () => {
  const made = await deliveryApp(manager)
  const { instead, device, portal } = made
  const screen = await open(made, { id: codeOf(1), ismanager: '1' })
  const { staff } = screen
  const add = async (name: string) => {
    staff.chosen = staff.lstDeliveryUser.find(({ Username }) => Username === name)!
    await staff.AddDeliveryUser(screen.delivery!)
    return staff.lstUserAdded.map(({ username }) => username)
  }
  // The worst case: the answer is lost and the order can't be read again, so nobody can tell
  // whether the first driver was added. Each of the two tries ends with one network alert and an
  // unchanged list.
  instead.SetDeliveryUser = () => lostAnswer
  instead.GetDeliveryDetail = serverDown
  for (const name of [driver, '1403']) expect(await add(name)).toEqual([])
  expect(device.alerts).toEqual([networkText, networkText])

  delete instead.GetDeliveryDetail
  device.answers = [2]
  // The order can be read again and shows that the first driver was added after all. Declining the
  // question keeps 1403 from being sent, so the portal has one driver.
  expect(await add('1403')).toEqual([driver])
  expect(device.questions).toEqual([expect.stringContaining('(1401 - Trần Văn Tài) chưa có trả lời')])
  expect(portal.find(codeOf(1))!.drivers).toEqual([driver])

  // The answer 0 counts as a refusal and raises the alert; any non-empty words, such as "succeed",
  // count as a yes and put the name on the list.
  for (const [d, listed] of [
    ['0', [driver]],
    ['"succeed"', [driver, '1403']],
  ] as const) {
    instead.SetDeliveryUser = () => ({ d })
    expect(await add('1403')).toEqual(listed)
  }
  expect(device.alerts.slice(2)).toEqual(['Lỗi khi cập nhật dữ liệu'])

  // The portal has said yes, so it doesn't matter that the order can't be read again.
  instead.GetDeliveryDetail = serverDown
  expect(await add('1402')).toEqual([driver, '1403', '1402'])
  // Trailing spaces don't make another person: the padded name matches the listed driver, so
  // nothing is added, no alert comes and the page may be left without a question.
  staff.chosen = { ...staff.lstDeliveryUser[0]!, Username: `${driver}  ` }
  await staff.AddDeliveryUser(screen.delivery!)
  expect([staff.lstUserAdded.length, device.alerts.length, await screen.mayLeave()]).toEqual([3, 3, true])
  staff.chosen.Username = '1404'
  device.answers = [2]
  expect([await screen.mayLeave(), device.questions.at(-1)]).toEqual([false, expect.stringContaining('Chưa thêm')])
})

test('a history is not called empty before it has come, and one that could not be loaded is asked for again at the next press', async () => {
  const made = await deliveryApp()
  let fail = () => {}
  // Holds the request open until fail is called, so the state in between can be observed.
  made.instead.GetDeliveryHistory = () => new Promise((resolve) => (fail = () => resolve(serverDown())))
  const screen = await open(made, { id: codeOf(2) })
  // Pressing while the history is still asked for just shows it; a new request starts only from
  // the failed state.
  screen.showHistory(screen.delivery!)
  expect(screen.lstDeliveryHistory).toBeNull()
  fail()
  await passUntil(() => screen.lstDeliveryHistory === failed)
  delete made.instead.GetDeliveryHistory
  screen.showHistory(screen.delivery!)
  // showHistory resets the list to null before it returns, so this wait can't end on the earlier
  // failure.
  await passUntil(() => screen.lstDeliveryHistory)
  expect(screen.lstDeliveryHistory).toHaveLength(1)
})

test('a notification brings the news of an order, but takes back no step that waits on the device', async () => {
  const made = await deliveryApp()
  const first = await open(made, { id: codeOf(2) })
  await first.update.UpdateMainStatus(first.delivery!)
  const notified = async (address: string) => {
    // The changed address serves as a marker: the page first shows the device's copy, and the new
    // address tells that the notification's order has replaced it.
    made.portal.find(codeOf(2))!.address = address
    const screen = await open(made, { id: codeOf(2), notifyid: '1' })
    await passUntil(() => screen.delivery!.DELIVERYADDRESS === address)
    return screen
  }

  const screen = await notified('7 Hai Bà Trưng')
  await screen.update.UpdateMainStatus(screen.delivery!)
  // The portal still had status 2, but the waiting step 10 was laid over its answer. Otherwise the
  // second press would have recorded 10 again instead of 11.
  expect(made.records().map(({ StatusID }) => StatusID)).toEqual([10, 11])
  expect(screen.delivery).toMatchObject({ STATUSID: 11, DELIVERYADDRESS: '7 Hai Bà Trưng' })

  // Status 6 at the portal wins over the steps waiting on the device.
  made.portal.find(codeOf(2))!.status = 6
  expect((await notified('9 Hai Bà Trưng')).delivery!.STATUSID).toBe(6)
})

test('what a notification has brought is there without a network too, with a step that was sent or recorded meanwhile', async () => {
  const made = await deliveryApp()
  const { instead, device, portal } = made
  const order = portal.find(codeOf(2))!
  const first = await open(made, { id: codeOf(2) })
  await first.update.UpdateMainStatus(first.delivery!)
  const stored = () => made.app.use(StoredDeliveries).all()

  order.address = '7 Hai Bà Trưng'
  // Deletes the recorded files just before the portal answers, as when a step is sent during the
  // request. Status 10 survives because the waiting steps were read before the order was asked
  // for.
  instead.GetDeliveryDetail = () => {
    for (const [path] of made.files()) device.content.delete(path)
    return undefined
  }
  const second = await open(made, { id: codeOf(2), notifyid: '1' })
  await passUntil(() => second.delivery!.DELIVERYADDRESS === order.address)
  expect(stored()).toMatchObject([{ STATUSID: 10, DELIVERYADDRESS: order.address }])

  order.address = '9 Hai Bà Trưng'
  const third = await open(made, { id: codeOf(2), notifyid: '1' })
  const { takePicture } = device.camera
  // Keeps the camera open until the notification's order has arrived, so the page swaps its order
  // in the middle of a step. The step must then show on the new order: status 11 together with the
  // new address.
  device.camera.takePicture = async () => {
    await passUntil(() => third.delivery!.DELIVERYADDRESS === order.address)
    return takePicture()
  }
  await third.update.UpdateMainStatus(third.delivery!)
  expect(third.delivery).toMatchObject({ STATUSID: 11, DELIVERYADDRESS: order.address })
})

// request says which of the two order requests is held back: 1 is the page's own load, 2 the one
// made for the notification.
test.each([
  { user: driver, request: 1, then: [10, [driver]] },
  { user: driver, request: 2, then: [10, [driver]] },
  { user: manager, request: 1, then: [2, [driver, '1403']] },
  { user: manager, request: 2, then: [2, [driver, '1403']] },
])('an answer that comes late takes back nothing that $user did ($request)', async ({ user, request, then }) => {
  const made = await deliveryApp(user)
  const { app, instead, portal } = made
  let asked = 0
  let come = () => {}
  instead.GetDeliveryDetail = () => {
    if (++asked !== request) return undefined
    // The row is serialised when the request comes in, so the late answer carries the status and
    // drivers from before the user's action.
    const d = JSON.stringify(portal.row(portal.find(codeOf(2))!))
    return new Promise((resolve) => (come = () => resolve({ d })))
  }
  const screen = await open(made, { id: codeOf(2), notifyid: '1', ismanager: user === manager ? '1' : undefined })
  const { staff, update } = screen
  if (user === manager) {
    // The staff arrive after the order, and 1403 can't be chosen before.
    await passUntil(() => staff.lstDeliveryUser.length > 0)
    staff.chosen = staff.lstDeliveryUser.find(({ Username }) => Username === '1403')!
    await staff.AddDeliveryUser(screen.delivery!)
  } else await update.UpdateMainStatus(screen.delivery!)
  come()
  await pass()
  expect([screen.delivery!.STATUSID, staff.lstUserAdded.map(({ username }) => username)]).toEqual(then)
  // The driver's step is on the device as status 10. A manager's page stores no order, hence
  // undefined.
  expect(app.use(StoredDeliveries).all().at(-1)?.STATUSID).toBe(user === driver ? 10 : undefined)
})

test('a step shows on an order that the stored list lacks', async () => {
  const made = await deliveryApp()
  const screen = await open(made, { id: codeOf(2) })
  // Emptied after opening, so the step finds no stored row to change and has to reach the order on
  // the page itself.
  made.app.use(StoredDeliveries).replace([])
  await screen.update.UpdateMainStatus(screen.delivery!)
  expect(screen.delivery!.STATUSID).toBe(10)
})

test('an unknown order is not stored, and without a token no wait stays on', async () => {
  const made = await deliveryApp()
  // The portal knows no such order, so the page gets an empty object. Having no SALEORDERID, it
  // isn't appended to the stored list.
  expect((await open(made, { id: 'nothing' })).objDelivery).toEqual({})
  expect(made.app.use(StoredDeliveries).all()).toEqual([])
  delete made.app.root.globals!.currentUser!.Token
  expect((await open(made, { id: codeOf(2) })).hasFailed).toBe(true)
})
