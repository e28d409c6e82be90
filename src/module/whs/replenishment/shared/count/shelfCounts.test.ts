/*
 * Totals cartons of 12 and single packets through `countOf`, telling a counted 0 from no count at
 * all.
 */
import { expect, test } from 'vitest'
import type { Typed } from '../quantity/quantityChecks'
import { countOf } from './shelfCounts'

// A minus is skipped, not subtracted: -1 carton and 5 packets stay 5.
test.each<[Typed, Typed, number | undefined]>([
  [2, 5, 29],
  ['', 0, 0],
  [-1, 5, 5],
  [-1, '', undefined],
  [null, undefined, undefined],
])('%j cartons and %j packets are a count of %s', (cartons, packets, count) => {
  const units = [
    { QUANTITYUNIT: 'Thùng', EXCHANGEQUANTITY: 12, COUNTQUANTITY: cartons },
    { QUANTITYUNIT: 'Gói', EXCHANGEQUANTITY: 1, COUNTQUANTITY: packets },
  ]
  expect(countOf(units)).toBe(count)
})
