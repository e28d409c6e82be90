/*
 * Drives the package screen in a test app with a signed-in user, and checks the lookup, the
 * registration and the filter for keys. Fields are set directly and the methods called by hand, so
 * no page is involved. What the user would see is read from the alerts and questions that the
 * device has collected.
 */
import { expect, test } from 'vitest'
import { workingApp } from '@tests/support/workingApp'
import { isNumberKey } from './phoneNumber'
import { VASController } from './VASController'

test('a number is looked up once it is complete', async () => {
  const { app, device } = await workingApp({ user: '2001' })
  const screen = new VASController(app.forPage())
  for (const [phone, packages] of [
    ['0903220220', 3],
    ['090322022', undefined],
    ['0122202202', undefined],
    ['0772022022', 3],
    ['01222022022', 3],
    ['0933220220', 0],
    ['0983220220', undefined],
  ] as const) {
    // A product is chosen beforehand to show that each lookup drops it, even one that stops at an
    // incomplete number.
    Object.assign(screen, { phone, selectedProductID: '2201' })
    await screen.getVASServices()
    expect([screen.lstService?.length, screen.selectedProductID], phone).toEqual([packages, null])
  }
  // Only 0983220220 raises an alert: incomplete numbers and the empty list for 0933220220 stay
  // silent.
  expect(device.alerts).toEqual(['Số điện thoại không thuộc nhà mạng này.'])
})

test('a double tap registers once; the same package for the same number asks first', async () => {
  const { app, device } = await workingApp({ user: '2001' })
  const screen = new VASController(app.forPage())
  screen.phone = '0903220220'
  await screen.getVASServices()
  screen.selectedProductID = '2201'
  await Promise.all([screen.register(), screen.register()])
  expect(device.alerts).toEqual(['Đăng ký thành công'])

  // Answer 2 declines and 1 agrees, so two questions lead to just one more alert.
  device.answers = [2, 1]
  await screen.register()
  expect(device.alerts).toHaveLength(1)
  await screen.register()
  expect([device.questions.length, device.alerts.length]).toEqual([2, 2])
})

test.each([
  { keyCode: 229, code: 'KeyA', ctrlKey: false, passes: true },
  { keyCode: 0, code: '', ctrlKey: false, passes: true },
  { keyCode: 86, code: 'KeyV', ctrlKey: true, passes: true },
  { keyCode: 86, code: 'KeyV', ctrlKey: false, passes: false },
])('key $keyCode $code passes: $passes', (key) => expect(isNumberKey(key)).toBe(key.passes))
