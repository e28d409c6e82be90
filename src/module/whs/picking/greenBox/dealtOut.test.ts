/*
 * Checks how dealtOut shares a stop's packs among orders, with what each order gets written as one
 * short string.
 */
import { expect, test } from 'vitest'
import { unit } from '@tests/support/pickLine'
import { dealtOut } from './dealtOut'

// In the last row two of the three cartons of 12 stay whole, and the third is 6 loose goods to
// each.
test.each([
  // units of the stop, shares of the orders, what each gets of each unit
  ['both in cartons', [unit(12, 2), unit(1, 4)], [14, 14], ['1 2', '1 2']],
  ['the second in a carton', [unit(12, 1), unit(1, 5)], [5, 12], ['0 5', '1 0']],
  ['the last without any', [unit(12, 1), unit(1, 1.5)], [12, 1.5, 0], ['1 0', '0 1.5', '0 0']],
  ['a carton for two', [unit(24, undefined!), unit(12, 3), unit(1, 0)], [18, 18], ['0 1 6', '0 1 6']],
])('packs are dealt out to orders: %s', (_, units, quantities, expected) => {
  const shares = quantities.map((share) => ({ line: null, share }))
  expect(dealtOut(units, shares).map((own) => own.map(({ QUANTITY }) => QUANTITY).join(' '))).toEqual(expected)
})
