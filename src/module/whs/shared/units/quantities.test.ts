/*
 * Pins down the arithmetic of packs and base units: spreading a quantity over pack sizes, adding
 * it up again, dealing it out to lines and reading a rate from text. Several rows use decimals
 * whose plain floating-point results would be slightly off.
 */
import { expect, test } from 'vitest'
import { unit } from '@tests/support/pickLine'
import { rate, share, split, total, type PackUnit } from './quantities'

const quantities = (units: PackUnit[]) => units.map(({ QUANTITY }) => QUANTITY)

test.each([
  // quantity, units with the ticked ones marked, packs of each, what they hold
  [25, '24+ 12+ 1+', [1, 0, 1], 25],
  [25, '24 12+ 1+', [0, 2, 1], 25],
  [25, '24 12+ 1', [0, 2, 0], 24],
  [11, '24+ 12+ 1+', [0, 0, 11], 11],
  [7, '0+ 1+', [0, 7], 7],
  [12.3, '10+ 1+', [1, 2.3], 12.3],
  [1.2, '0.4+', [3], 1.2],
])('%s spread over %s', (quantity, units, expected, held) => {
  // The 99 is an old quantity that `split` must overwrite, with 0 for units that take no part.
  const rows = units.split(' ').map((text) => unit(Number.parseFloat(text), 99, { ISCHECK: text.endsWith('+') }))
  const spread = split(quantity, rows, ({ ISCHECK }) => ISCHECK)
  expect([quantities(spread), total(spread)]).toEqual([expected, held])
})

test.each(['', -5])('a number box with "%s" takes nothing from the other packs', (typed) => {
  expect(total([unit(24, 1), unit(1, typed as number)])).toBe(24)
})

test.each([
  [8, [5, 3]],
  [6, [5, 1]],
  [4, [4, 0]],
  [0.8, [0.8, 0]],
])('%s shared out to lines of 5 and 3', (quantity, shares) => {
  expect(share(quantity, [5, 3], (wanted) => wanted).map(({ share }) => share)).toEqual(shares)
})

test('weighed shares leave no trace of their decimals', () => {
  // Plain subtraction would leave 0.10000000000000009 for the second line.
  expect(share(0.8, [0.7, 0.3], (wanted) => wanted).map(({ share }) => share)).toEqual([0.7, 0.1])
})

test.each([
  ['24 Gói/Thùng', 24],
  ['12.5 Kg/Bao', 12.5],
  ['0.4 Kg/Gói', 0.4],
  ['Gói', undefined],
  ['', undefined],
  [null, undefined],
])('%s has the rate %s', (text, expected) => {
  expect(rate(text)).toBe(expected)
})
