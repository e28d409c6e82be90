import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { openGoogle } from './openGoogle'

test.each([
  [{ directions: 'https://maps.test' }, 'https://maps.test/maps/dir/?api=1&destination=10.8,106.7'],
  [undefined, 'geo:10.8,106.7?q=10.8,106.7'],
])('with the settings %j the maps app gets %s', (maps, address) => {
  const { app, device } = testApp({ settings: { maps } })
  openGoogle(app, { lat: 10.8, lng: 106.7 })
  expect(device.visits).toEqual([address])
})
