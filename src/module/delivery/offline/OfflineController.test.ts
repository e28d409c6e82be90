/*
 * Runs both offline photo screens on a test device and checks what reaches the folder, what the
 * screen lists and what the worker is told. The screens of one test share the app's last position
 * and its folder. A controller starts locating and reading the folder as it is constructed, so a
 * test either waits for that with `pass` or acts before it is done.
 */
import { expect, test } from 'vitest'
import { codeOf } from '@practice/storeDelivery/sampleDeliveries'
import { deliveryApp } from '@tests/delivery/deliveryApp'
import { pass } from '@tests/support/pass'
import { DeliveryOfflineController } from './DeliveryOfflineController'
import { OfflineController } from './OfflineController'
import { deliveryProfile, warrantyProfile } from './profiles'

const setOff = deliveryProfile.stages[0]!

test('a delivery photo never carries an old position, a warranty photo may; with the service off there is none', async () => {
  const { app, device, records } = await deliveryApp()
  // Both screens read this one object. A delivery photo overwrites lat and lng with -2, so the
  // warranty photo has to be taken first.
  app.root.myLatLng = { lat: '10.5', lng: '106.5', createdate: new Date() }
  const [warranty, delivery] = [
    new OfflineController(app.forPage(), warrantyProfile),
    new DeliveryOfflineController(app.forPage()),
  ]
  device.services['GeoLocationClient.getCurrentLocation'] = ''
  await warranty.TakePhotoOffline(warrantyProfile.stages[2]!)
  await pass()
  expect(delivery.position.messageLocation).toBe('Vị trí hiện tại: 10.5 | 106.5')
  await delivery.TakePhotoOffline(setOff, codeOf(2))
  expect(delivery.position).toMatchObject({
    messageLocation: 'Vị trí của bạn chưa được xác định',
    isShowGetLocation: true,
  })
  // With the service off `TakePhotoOffline` returns before it opens the camera, so the records
  // stay at two.
  Object.assign(device.services, { 'GeoLocationClient.checkGPS': 0, 'GeoLocationClient.showSetting': 'OK' })
  await delivery.TakePhotoOffline(setOff, codeOf(2))
  expect(records()).toMatchObject([
    { StatusID: 6, SaleOrderID: 0, ImageBO: { lat: '10.5', lng: '106.5' } },
    { StatusID: 10, SaleOrderID: codeOf(2), ImageBO: { lat: -2, lng: -2 } },
  ])
  expect(device.alerts).toEqual([])
})

test('a code that comes before the folder is read joins its list, or opens its order there; one of 15 characters is refused', async () => {
  const { app, device } = await deliveryApp()
  app.root.OSId = 2
  // In the list of deliveries codes have the portal's blanks, and so have the photos that are taken there.
  for (const code of [codeOf(2).padEnd(20), codeOf(4).padEnd(20), codeOf(2)])
    await new DeliveryOfflineController(app.forPage()).TakePhotoOffline(setOff, code)
  const screen = new DeliveryOfflineController(app.forPage())
  screen.query = codeOf(3)
  // Nothing waits for the folder before this call, yet the typed code must end up behind the two
  // that the folder holds.
  await screen.ChangeSaleorderID()
  device.codes = [codeOf(2), codeOf(1)]
  await screen.GetBarcode()
  await screen.GetBarcode()
  for (const code of ['', codeOf(1)]) {
    screen.query = code
    await screen.ChangeSaleorderID()
    screen.SubmitSaleorderID()
  }
  expect(screen.lstStatusBOOffline).toEqual([
    { SaleOrderID: codeOf(2), IsShowImg: true },
    { SaleOrderID: codeOf(4), IsShowImg: false },
    { SaleOrderID: codeOf(3), IsShowImg: true },
  ])
  // Order 2 counts two photos, one taken with blanks after its code and one without, since
  // `imagesOf` compares by `isSameOrder`.
  expect([2, 4, 3].map((number) => screen.imagesOf(codeOf(number)).length)).toEqual([2, 1, 0])
  expect(device.alerts).toEqual(Array(2).fill('Mã đơn hàng phải có 17 kí tự.'))
})

test('what a full disk refuses is told and not shown, and a typed number stays', async () => {
  const { app, device, failFileOnce, files } = await deliveryApp()
  const screen = new DeliveryOfflineController(app.forPage())
  await pass()
  const order = { SaleOrderID: codeOf(2), IsShowImg: true, SerialNumber: 'ML-77' }
  // The pattern fits every path, so the folder must have been read before, or its loading could
  // use up the failure.
  failFileOnce(/./)
  await screen.TakePhotoOffline(setOff, order.SaleOrderID)
  failFileOnce(/./)
  await screen.AddSerialNumber(order)
  expect(device.alerts).toEqual(['Lỗi khi chụp hình, vui lòng thử lại', 'Lỗi khi cập nhật dữ liệu'])
  expect([screen.records, files(), order.SerialNumber]).toEqual([[], [], 'ML-77'])
})

test('the way to the upload takes along the serial numbers that were typed and not added', async () => {
  const { app, device, failFileOnce, records } = await deliveryApp()
  const screen = new DeliveryOfflineController(app.forPage())
  await pass()
  screen.lstStatusBOOffline = [' ', 'ML-77', undefined, 'ML-78'].map((SerialNumber, index) => ({
    SaleOrderID: codeOf(index + 2),
    IsShowImg: false,
    SerialNumber,
  }))
  // The first try still writes ML-77 and empties its field, so the second adds only ML-78 and no
  // number is recorded twice.
  failFileOnce(new RegExp(codeOf(5)))
  await screen.RetunToDeliveryOfflineWebApp()
  expect([device.alerts, device.visits]).toEqual([['Lỗi khi cập nhật dữ liệu'], []])
  expect(screen.lstStatusBOOffline.map(({ SerialNumber }) => SerialNumber)).toEqual([' ', '', undefined, 'ML-78'])
  await screen.RetunToDeliveryOfflineWebApp()
  expect(device.visits).toEqual([expect.stringMatching(/#\/delivery-offline$/)])
  expect(records().map(({ SaleOrderID, ImageBO }) => [SaleOrderID, ImageBO!.ImageData])).toEqual([
    [codeOf(3), 'ML-77'],
    [codeOf(5), 'ML-78'],
  ])
})
