/*
 * Checks how a stored delivery day is read and how an address is put together.
 */
import { expect, test } from 'vitest'
import { boxDay } from '@/lib/dates'
import { deliveryDate } from './deliveryRules'
import { fullAddress } from './fullAddress'

test('the day of a delivery is read in both forms that a cart may hold', () => {
  // Half past midnight local time: at UTC+7 the ISO text says 4 March, 17:30, yet the local day
  // must come out as 5 March.
  const days = ['05-03-2021', new Date(2021, 2, 5, 0, 30).toISOString()].map((text) => boxDay(deliveryDate(text)))
  expect(days).toEqual(['2021-03-05', '2021-03-05'])
})

// Only a whole part between commas counts as named, whatever its case: "Phường 12" doesn't stand
// for "Phường 1", nor a street called "Xa lộ Hà Nội" for the province.
test.each([
  ['1 Lê Lợi', '1 Lê Lợi, Phường 1, Hà Nội'],
  ['1 Lê Lợi, phường 1, Hà Nội', '1 Lê Lợi, phường 1, Hà Nội'],
  ['1 Xa lộ Hà Nội, Phường 12', '1 Xa lộ Hà Nội, Phường 12, Phường 1, Hà Nội'],
])('the places go into "%s" once', (DeliveryAdrress, address) => {
  const places = { WardBO: { WARDID: 1, WARDNAME: 'Phường 1' }, ProvinceBO: { PROVINCEID: 5, PROVINCENAME: 'Hà Nội' } }
  expect(fullAddress({ DeliveryAdrress, ...places })).toBe(address)
})
