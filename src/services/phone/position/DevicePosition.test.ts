/*
 * Checks when a remembered position is served again and when the device is asked anew, for the
 * page-level memory and for the app-wide `myLatLng`. A scripted phone hands out its answers in
 * order, so each expected value also shows how many questions have reached the device by then.
 * Time moves only when a test advances it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { DevicePosition } from './DevicePosition'
import { zorviGeoLocation } from './zorviGeoLocation'

const minute = 60_000

// Only `Date` is faked: `isRecent` compares `Date.now()` with `createdate`, while promises and
// real timers go on as usual.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

/** An Android phone whose position client gives these answers, one for each question. */
function androidAt(...answers: unknown[]) {
  const { app, device } = testApp()
  const settings = vi.fn(() => 'OK')
  Object.assign(device.services, {
    'GeoLocationClient.checkGPS': 1,
    'GeoLocationClient.showSetting': settings,
    'GeoLocationClient.getCurrentLocation': () => {
      // Each question takes one answer off the list. An `Error` makes the question fail, and a
      // list that has run out answers like an unknown position.
      const answer = answers.shift()
      if (answer instanceof Error) throw answer
      return answer ?? ''
    },
  })
  return { app, device, settings }
}

test('a position of the last 3 minutes is served again, an unknown one never', async () => {
  const { app } = androidAt('10.5,106.7', '', new Error('no satellite'), '', '11.5,107.7')
  const bridge = new zorviGeoLocation(app)
  const first = await bridge.getCurrentLocation(false)
  expect(first).toMatchObject({ lat: '10.5', lng: '106.7' })
  vi.advanceTimersByTime(2 * minute)
  expect(await bridge.getNewLocation(false)).toEqual({})
  // The empty answer left the memory alone, and at 2 minutes it is still under its 3-minute limit.
  // `toBe` shows the same object comes back, so no answer is used up here.
  expect(await bridge.getCurrentLocation(false)).toBe(first)
  // Now 4 minutes old, the first position has expired, so the next three calls each ask the device
  // and take the remaining answers.
  vi.advanceTimersByTime(2 * minute)
  await expect(bridge.getCurrentLocation(false)).rejects.toThrow('no satellite')
  expect(await bridge.getCurrentLocation(false)).toEqual({})
  expect(await bridge.getCurrentLocation(false)).toMatchObject({ lat: '11.5' })
})

test('the app-wide position is refreshed after 5 minutes, and only by a real one', async () => {
  const { app } = androidAt('10.5,106.7', '0,0', new Error('no satellite'), '11.5,107.7')
  const position = app.use(DevicePosition)
  // Worked through: the first step asks and gets 10.5. At 299,999 ms it is still recent, so
  // nothing is asked. At exactly 300,000 ms it no longer is; `0,0` is then refused, the error is
  // swallowed, and 11.5 finally replaces it.
  const steps = [
    { after: 0, lat: '10.5' },
    { after: 5 * minute - 1, lat: '10.5' },
    { after: 1, lat: '10.5' },
    { after: 0, lat: '10.5' },
    { after: 0, lat: '11.5' },
  ]
  for (const { after, lat } of steps) {
    vi.advanceTimersByTime(after)
    expect(await position.GetLocation()).toBe(true)
    expect(app.root.myLatLng.lat).toBe(lat)
  }
})

test('a location service that is off opens its settings; one that can not tell does not stop the question', async () => {
  const off = androidAt('10.5,106.7')
  off.device.services['GeoLocationClient.checkGPS'] = 0
  expect(await off.app.use(DevicePosition).GetLocation()).toBe(false)
  expect(off.settings).toHaveBeenCalledOnce()
  // Still the starting value: the waiting answer 10.5 was not asked for.
  expect(off.app.root.myLatLng.lat).toBe(0)

  const silent = androidAt('10.5,106.7')
  // Only an answer that reads as "0" counts as switched off, so without this entry the position is
  // asked for all the same.
  delete silent.device.services['GeoLocationClient.checkGPS']
  expect(await silent.app.use(DevicePosition).GetLocation()).toBe(true)
  expect(silent.app.root.myLatLng.lat).toBe('10.5')
})

test('iOS asks the system itself', async () => {
  const { app } = testApp()
  // This skips both `checkGPS` and the scripted client; the degrees come from
  // `app.device.position` as numbers, not texts.
  app.root.IsIOS = true
  await app.use(DevicePosition).GetLocation()
  expect(app.root.myLatLng).toMatchObject({ lat: 10.8, lng: 106.7 })
})
