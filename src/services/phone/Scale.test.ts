import { expect, test, vi } from 'vitest'
import { Cache_AppVersion } from '@/app/storageKeys'
import { FailedPost } from '@/device/httpDevices'
import { testApp } from '@tests/support/testApp'
import { DiGiIP, FirstLinuxPrint, Scale } from './Scale'

const refusedBy = (exception: string) => ({ responseCode: 1, responseMessage: `com.scale.${exception}: no` })
const emptyScale = 'Vui lòng đặt sản phẩm lên cân hoặc chọn lại cân!'
const unsteadyScale = 'Dữ liệu cân không ổn định, vui lòng thử lại!'

/** An app whose store has a box and a chosen scale of the category; the box gives `answer`, or fails with it. */
function storeWith(category: string, answer: unknown, OSId = 2) {
  const { app, device, requests } = testApp()
  app.root.OSId = OSId
  app.$localstorage.set(Cache_AppVersion, '2.9.10')
  app.$localstorage.setObject(FirstLinuxPrint, { IPPRINTER: 'http://10.1.1.5:8080/' })
  app.$localstorage.setObject(DiGiIP, { DEVICECONFIGCATEGORY: category, CONNECTIONADDRESS: '10.1.1.9' })
  device.boxes = () => {
    if (answer instanceof Error) throw answer
    return answer
  }
  return { app, device, requests }
}

test.each([
  ['SCALES_DIGI3', { responseCode: '0', weight: '1250' }, 1.25],
  ['SCALES_DIGI3', { responseCode: 0 }, unsteadyScale],
  ['SCALES_DIGI3', { responseCode: 0, weight: '0' }, emptyScale],
  ['SCALES_DIGI4', refusedBy('ZeroWeightException'), emptyScale],
  ['SCALES_DIGI4', refusedBy('NotStableException'), unsteadyScale],
  ['SCALES_DIGI4', refusedBy('SocketTimeoutException'), 'Không kết nối được với cân, vui lòng chọn lại cân!'],
  ['SCALES_DIGI4', refusedBy('OtherException'), 'com.scale.OtherException: no'],
  ['CAS_ONLY_SCALE', { responseCode: 0, weight: 333 }, 0.333],
  ['CAS_ONLY_SCALE', refusedBy('ZeroWeightException'), 'com.scale.ZeroWeightException: no'],
  ['SCALESHAVETAG', new FailedPost(0, ''), 'Không kết nối được cân. Vui lòng mở máy chính và mở phần mềm bán hàng !'],
  ['SCALESHAVETAG', new FailedPost(500, ''), expect.stringContaining('phần mềm bán hàng đang được mở')],
  ['SCALES_DIGI3', new FailedPost(404, ''), 'Không kết nối được cân. Vui lòng thử lại!'],
  ['UNKNOWN', 'no JSON', 'Không thể lấy trọng lượng từ cân, Vui lòng chọn đúng cân bạn đang sử dụng!'],
])('%s answering %j gives %s', async (category, answer, expected) => {
  const { app } = storeWith(category, answer)
  const reading = await app.use(Scale).read()
  expect(reading.outcome === 'weight' ? reading.kilograms : 'message' in reading && reading.message).toEqual(expected)
})

test('zero is a weight where the page accepts it, less is none', async () => {
  const { app, device } = storeWith('SCALES_DIGI3', { responseCode: 0, weight: 0 })
  expect(await app.use(Scale).read({ acceptZero: true })).toMatchObject({ outcome: 'weight', kilograms: 0 })
  device.boxes = () => ({ responseCode: 0, weight: -5 })
  expect(await app.use(Scale).read({ acceptZero: true })).toMatchObject({ outcome: 'refused', message: emptyScale })
})

test('a scale below nothing is told and still refused', async () => {
  const { app } = storeWith('SCALES_DIGI3', {
    responseCode: -1,
    responseMessage: 'java.net.ConnectException: Connection refused (Connection refused)',
  })
  expect(await app.use(Scale).read()).toMatchObject({ outcome: 'refused', isMinus: true })
})

test('the box is asked for the chosen scale; an unknown kind goes without its number', async () => {
  const { app, device } = storeWith('SCALES_DIGI4', { responseCode: 0, weight: 5 })
  await app.use(Scale).read()
  const request = { apiSecretKey: 'scale-key', scaleIp: '10.1.1.9', scaleType: 5 }
  expect(device.posts).toEqual([{ url: 'http://10.1.1.5:8080/scale', body: request, timeout: 60_000 }])

  const unknown = storeWith('UNKNOWN', { responseCode: 0, weight: 5 })
  await unknown.app.use(Scale).read()
  expect(unknown.device.posts[0]!.body).not.toHaveProperty('scaleType')
})

test('a shell that can not post to the local network leaves it to the page', async () => {
  const { app, device, requests } = storeWith('SCALES_DIGI4', null)
  app.$localstorage.set(Cache_AppVersion, '2.1.0')
  await app.use(Scale).read()
  expect(device.posts).toEqual([])
  expect(requests[0]).toMatchObject({ url: 'http://10.1.1.5:8080/scale', body: { scaleIp: '10.1.1.9' } })
  expect(requests[0]!.headers.get('Content-Type')).not.toContain('json')
})

test('the sender of iOS answers some failures with a text of its own', async () => {
  const { app } = storeWith('SCALES_DIGI4', { Message: 'no route' }, 1)
  expect(await app.use(Scale).read()).toMatchObject({
    outcome: 'senderFailed',
    message: expect.stringContaining('(no route)'),
  })
})

test('without a box or a scale nothing is asked', async () => {
  const { app, device } = storeWith('SCALES_DIGI4', null)
  const asked = vi.spyOn(device.httpDevices, 'post')
  app.$localstorage.remove(DiGiIP)
  expect(await app.use(Scale).read()).toEqual({ outcome: 'noScale' })
  app.$localstorage.remove(FirstLinuxPrint)
  expect(await app.use(Scale).read()).toEqual({ outcome: 'noBox' })
  expect(asked).not.toHaveBeenCalled()
})
