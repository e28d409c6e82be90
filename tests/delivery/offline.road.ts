/*
 * Plays an evening's work of a delivery driver on a practice phone: evidence photos and a serial
 * number are taken without a network, and a warranty photo on another page. A reload lies between
 * taking and sending, so what the upload brings must have been kept on the phone. The records the
 * server got are compared at the end, after the network is back.
 */
import { Deliveries } from '@practice/storeDelivery/Deliveries'
import { codeOf, driver } from '@practice/storeDelivery/sampleDeliveries'
import { test } from '@tests/support/browser'
import { isWhollyInSight } from '@tests/support/isWhollyInSight'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { StorePhone } from './StorePhone'

test('photos and a serial number taken offline outlast a reload, and the upload brings what is left', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const store = new StorePhone(phone)
  const code = codeOf(2)
  await phone.signIn({ user: driver, module: 'delivery' })
  await phone.see('Vị trí hiện tại: 10.8 | 106.7')
  await phone.loseNetwork()

  // The code is handed over with "s0" in place of "SO". The rows expected from the upload carry
  // the proper code, so the app has to put it right.
  await phone.scan(code.replace('SO', 's0'), 'Scan/nhập mã ĐH (17 ký tự)')
  await phone.see('(Chưa có hình)')
  for (const stage of [
    '1. Hình bắt đầu đi',
    '1. Hình bắt đầu đi',
    '2. Hình tới nhà khách',
    '3. Hình hoàn tất',
    '3. Hình hoàn tất',
  ])
    await store.addPhoto('Chụp ' + stage)
  await page.getByLabel('Serial Number').fill('ML-77')
  // Two quick presses may add one serial number only: the upload expects a single row with -1.
  await phone.pressTwice('Thêm')
  await phone.see('Serial Number: ML-77')
  expect(await pageFlaws(phone.page)).toEqual([])
  const next = page.getByRole('region', { name: codeOf(3) })
  // The second time at the customer's, where the first order's cameras would stand in its place.
  for (const time of ['first', 'second']) {
    await phone.scan(codeOf(3), 'Scan/nhập mã ĐH (17 ký tự)')
    await phone.see(next)
    const isInSight = () => next.evaluate((block) => block.getBoundingClientRect().bottom < innerHeight)
    await phone.until(isInSight, `it in sight the ${time} time`)
  }
  // The second comes before the first has read the folder.
  await phone.button('Xóa').evaluateAll((all: HTMLElement[]) => [all[0], all[4]].forEach((one) => one!.click()))
  // Five photos and the serial number make six. The two deletions take the first and the fifth,
  // which leaves one photo of each stage and the serial number, four in all.
  await phone.see('(4 hình)')
  await phone.press('Cập nhật hình lên hệ thống')
  await phone.closeAlert('Chỉ được cập nhật hình lên hệ thống khi có mạng!')

  await phone.press('Menu phải')
  await phone.press('Bảo hành')
  await phone.see('CHỤP HÌNH BẢO HÀNH')
  await store.addPhoto('Chụp 2. Hình tình trạng lỗi/ Hoàn tất')
  await phone.reload()
  await phone.see(page.getByRole('img', { name: '2. Hình tình trạng lỗi' }))

  await store.openPhotos()
  await phone.see('(4 hình)')
  await phone.see('Vui lòng kiểm tra lại kết nối mạng')
  await page.setViewportSize(handheldScreen)
  await phone.scan(code, 'Scan/nhập mã ĐH (17 ký tự)')
  // It opens, and comes up from below.
  for (const shown of [phone.button('Chụp 2. Hình tới nhà khách'), page.getByText(code)]) {
    await phone.see(shown)
    await phone.until(() => shown.evaluate(isWhollyInSight), `${shown} in sight`)
  }

  await phone.findNetwork()
  // No event reaches a page that was opened without a network: its next probe tells it.
  await phone.seeNo('Vui lòng kiểm tra lại kết nối mạng')
  // Four rows belong to the order, the fifth is the warranty photo.
  expect(await store.upload(5)).toEqual([
    [code, 10, 1],
    [code, 11, 2],
    [code, 3, 3],
    [code, -1, -1],
    ['0', 5, 5],
  ])
  const { evidence } = phone.world.use(Deliveries)
  expect(evidence[0]!.record.ImageBO).toMatchObject({ lat: '10.8', lng: '106.7' })
  // The serial number travels in the field that otherwise holds a picture.
  expect(evidence[3]!.record.ImageBO!.ImageData).toBe('ML-77')
})
