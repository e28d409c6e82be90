/*
 * Runs the detail page's controller against a simulated server and phone. `opened` starts an app
 * for a user and a device, waits for the first reading and hands back the screen with the world
 * behind it. A test then changes that world, as a colleague or an outage would, acts on the
 * screen's parts, and checks the requests sent, the verdicts stored or the alerts shown. Order
 * matters: an outage hits the next matching read, so it is set just before the action that is to
 * fail.
 */
import { expect, test, vi } from 'vitest'
import { networkText } from '@/app/failures'
import { CameraError } from '@/device/camera/CameraError'
import { OldProducts } from '@practice/storeTasks/oldProducts/OldProducts'
import { Outages } from '@practice/storeTasks/shared/storeTask'
import { workingApp } from '@tests/support/workingApp'
import { OldProductController } from '../list/OldProductController'
import { Status, type OldProductRow } from '../shared/records'
import { OldProductDetailController } from './OldProductDetailController'

const awaitsReview = '2203'
const approved = '2205'
const withPhotos1And3 = '2212'

/** `failing`: what the first visit gets no answer to. */
async function opened(oldid: string, user = '2201', failing?: string, servers?: Parameters<typeof workingApp>[0]) {
  const made = await workingApp({ user, ...servers })
  // Must come before the controller is built, because its constructor starts the first reading at
  // once.
  if (failing) made.world.use(Outages).next.add(failing)
  const screen = new OldProductDetailController(made.app.forPage(), oldid, '3')
  // The constructor can't be awaited, so this polls; a reading that brings no device ends in a
  // timeout after ten seconds.
  await vi.waitUntil(() => screen.device.oldProductInfo, 10_000)
  // Bodies in the order sent, looked up at the moment of the call. The slash makes the whole
  // operation name count, not just its ending.
  const sent = (name: string) => made.requests.filter(({ url }) => url.endsWith('/' + name)).map(({ body }) => body)
  return { ...made, screen, sent }
}

test('an update words ticks and notes, once for a double tap, in the name of the account itself', async () => {
  const { app, world, screen, sent } = await opened(awaitsReview)
  // The update must still carry '2201', the account that signed in, so a name changed here may not
  // reach the request.
  app.root.globals!.currentUser!.username = '2001'
  // The text 'null' is left out of the joined notes but goes back unchanged as the Description of
  // accessory 1.
  world.use(OldProducts).byId(awaitsReview)!.accessories[0]!.NOTE = 'null'
  await screen.edit.showHideEditPanel(true)
  Object.assign(screen.edit.lstAccessories[2]!, { selected: true, NOTE: 'Móp góc' })
  // Both calls start before either has its answer, and the list below allows just one request.
  await Promise.all([screen.edit.updateInfo(), screen.edit.updateInfo()])
  expect(sent('UpdateOldProductInfo')).toEqual([
    expect.objectContaining({
      strStatusID: 3,
      strAccessories: 'Sạc,Hộp',
      strAccessoriesNote: 'Móp góc',
      lstAccessoriesId: [
        { AccessoriesID: 1, Description: 'null' },
        { AccessoriesID: 3, Description: 'Móp góc' },
      ],
      lstRemoveAccessoriesId: [{ AccessoriesID: 2 }],
      strUserLogin: '2201',
    }),
  ])
})

test.each(['GetPrdAcces', 'GetOldProductAccessories'])('the panel stays shut when %s fails', async (read) => {
  const { world, device, screen } = await opened(awaitsReview)
  // Set after the page has loaded, so the failure meets the panel's own read.
  world.use(Outages).next.add(read)
  await screen.edit.showHideEditPanel(true)
  expect([screen.edit.showEdit, device.alerts]).toEqual([false, [networkText]])
})

test('a panel shows only while the status of the device allows it, with all that was typed', async () => {
  const { world, screen } = await opened(awaitsReview)
  const { device, edit, approval } = screen
  const shownAt = async (status: number) => {
    // The change is made on the server's side; the screen learns of it through `loadInfo`.
    world.use(OldProducts).byId(awaitsReview)!.status = status
    await device.loadInfo()
    // The pencil once more.
    if (!device.isApproved) await edit.showHideEditPanel(true)
    return [edit.showEdit, approval.showUnverify]
  }
  await edit.showHideEditPanel(true)
  edit.lstAccessories[2]!.selected = true
  approval.showHideUnverifyPanel(true)
  approval.otherReason = 'Hình mờ'
  // The elements are awaited from left to right, so the device passes through approved, rejected
  // and awaiting review in this order. Approval hides the edit panel, rejection the one for the
  // reason, and the last state allows both.
  expect([await shownAt(Status.approved), await shownAt(Status.rejected), await shownAt(Status.awaitsReview)]).toEqual([
    [false, true],
    [true, false],
    [true, true],
  ])
  // Hiding a panel may not clear it: the tick and the reason were entered before three reloads.
  expect([edit.lstAccessories[2]!.selected, approval.otherReason]).toEqual([true, 'Hình mờ'])
})

test('a television, whose IMEI the server leaves at null, is shown, changed and approved', async () => {
  const { world, screen, sent } = await opened(awaitsReview, undefined, undefined, {
    prepare: (world) => void (world.use(OldProducts).byId(awaitsReview)!.imei = ''),
    // The rows are JSON inside a JSON text, hence the escaped quotes in the pattern. It turns the
    // first empty IMEI of an answer into null and leaves other answers as they are.
    rewrite: async (answer) => new Response((await answer.text()).replace(/(IMEI\\":)\\"\\"/, '$1null'), answer),
  })
  await vi.waitUntil(() => screen.device.oldProductImages.length > 0, 10_000)
  await screen.edit.showHideEditPanel(true)
  await screen.edit.updateInfo()
  await screen.approval.approveProduct(true)
  // `ShownDevice` replaces null with '' before it trims; without that the reading would break on
  // `trim`.
  expect(sent('GetOldProductAccessories')).toMatchObject([{ strIMEI: '' }])
  expect(world.use(OldProducts).verdicts).toMatchObject([{ imei: '', isApproved: true }])
})

test("photos that were marked as faulty are not sent with an approval after a colleague's rejection", async () => {
  const { world, screen } = await opened(approved)
  const { device, approval } = screen
  await vi.waitUntil(() => device.oldProductImages.length > 0, 10_000)
  device.oldProductImages[0]!.ISIMAGEERROR = true
  await device.loadInfo()
  // Read anew from the array, since every successful reading replaces the slot objects. The mark
  // is carried over by IMAGEID while the device stays approved.
  expect(device.oldProductImages[0]!.ISIMAGEERROR).toBe(true)
  world.use(OldProducts).byId(approved)!.status = Status.rejected
  // Now `isApproved` is false by the time the slots are copied, so the mark is dropped and the
  // verdict below lists no faulty photo.
  await device.loadInfo()
  await approval.approveProduct(true)
  expect(world.use(OldProducts).verdicts).toMatchObject([{ isApproved: true, faulty: [] }])
})

test('missing photos leave empty slots in their places, and a refused camera is told', async () => {
  const { device, screen, sent } = await opened(withPhotos1And3, '2001')
  const slots = screen.device.oldProductImages
  // Photos 1 and 3 are stored; `photoSlots` adds 2 and 4 with the id -1 and sorts by DISPLAYORDER,
  // which gives 45, -1, 47, -1.
  expect(slots.map(({ IMAGEID }) => IMAGEID)).toEqual([45, -1, 47, -1])
  expect(screen.approval.canApprove).toBe(false)
  device.camera.takePicture = () => Promise.reject(new CameraError('denied', true))
  await screen.photos.takePhoto(slots[1]!)
  expect(device.alerts).toEqual(['Vui lòng cho phép KALTU truy cập camera trong CÀI ĐẶT (SETTING)'])
  expect(sent('InsertOldProductImage')).toEqual([])
})

// The read that fails, then the scratch state and the number of slots still shown. Without the
// photos' answer there are 0 slots rather than 4 empty ones, as nobody knows which are missing.
test.each([
  ['GetWebOldProductInfo', undefined, 4],
  ['GetOldProductsImage', 'Trầy xước nhiều', 0],
])(
  'without an answer to %s the rest of a device is shown, and a reload brings what is missing',
  async (read, state, photos) => {
    const { device: phone, screen } = await opened(awaitsReview, '2201', read)
    const { device } = screen
    const shown = () => [device.oldProductInfo?.STATUS, device.oldProductImages.length, device.isPartial]
    // No alert: while nothing is shown yet, `loadInfo` accepts a partial reading and sets
    // `isPartial` instead.
    expect([shown(), phone.alerts]).toEqual([[state, photos, true], []])
    await device.loadInfo()
    expect(shown()).toEqual(['Trầy xước nhiều', 4, false])
  },
)

test('without a picture server no picture is asked for', async () => {
  const { app, screen } = await opened(withPhotos1And3)
  const list = new OldProductController(app.forPage())
  await vi.waitUntil(() => !list.list.loading, 10_000)
  // `storedPhoto` looks the server up at each call, so removing it after both pages have loaded
  // still takes effect.
  delete app.settings.servers.images
  const row = { REPRESENTIMAGE: 'a.jpg' } as OldProductRow
  expect([screen.photos.picture(screen.device.oldProductImages[0]!), list.thumbnail(row)]).toEqual([
    'images/noimage.png',
    'images/noimage.png',
  ])
})

test('only a web address is opened', async () => {
  const { device, screen } = await opened(awaitsReview)
  // The second address contains https, but not at its start, and null counts as an empty link.
  for (const WEBLINK of [
    'javascript:alert(1)',
    'intent://x#https://a',
    '/settings.json',
    null,
    'https://shop.test/1',
  ]) {
    screen.device.oldProductInfo!.WEBLINK = WEBLINK
    screen.openWebLink()
  }
  expect(device.visits).toEqual(['https://shop.test/1'])
})

test('without a token nothing stays covered or waiting', async () => {
  const { app, device, screen } = await opened(awaitsReview)
  delete app.root.globals!.currentUser!.Token
  await screen.approval.approveProduct(true)
  await screen.device.loadInfo()
  // One alert from the verdict and one from the reload; a count of 0 means that no busy cover was
  // left behind.
  expect([screen.approval.isWriting, app.working.count, device.alerts]).toEqual([false, 0, [networkText, networkText]])
  expect(screen.device.oldProductInfo).not.toBeNull()
})
