/*
 * Checks which address the device is asked to open for a point and for a text, with and without a
 * directions service.
 */
import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { openGoogle } from './openGoogle'

test.each([
  [{ directions: 'https://maps.test' }, 'https://maps.test/maps/dir/?api=1&destination=', ''],
  [undefined, 'geo:10.8,106.7?q=', 'geo:0,0?q='],
])('with the settings %j the maps app gets a point, or an address', (maps, toPoint, toAddress) => {
  const { app, device } = testApp({ settings: { maps } })
  openGoogle(app, { lat: 10.8, lng: 106.7 })
  openGoogle(app, '2 & 4 Lê Lợi')
  // An unencoded `&` would cut the address short in the query.
  expect(device.visits).toEqual([`${toPoint}10.8,106.7`, `${toAddress || toPoint}2%20%26%204%20L%C3%AA%20L%E1%BB%A3i`])
})
