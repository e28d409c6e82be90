/*
 * Checks what returned goods take off an order.
 */
import { expect, test } from 'vitest'
import { reduction } from './reduction'

// The last row shows the cap: 270,000 for the first line plus 25,000 for half the second would be
// 295,000, above the order's 270,000.
test.each([
  [3, 2, 0],
  [1, 2, 60_000],
  [3, 0, 100_000],
  [0, 0, 333_000],
  [0, 1, 270_000, 270_000],
])('%i of three and %i of two kept take %i off', (first, second, expected, totalAmount = 333_000) => {
  const line = { productName: '', quantityUnit: '' }
  const lines = [
    { ...line, quantity: 3, salePrice: 90_000, quantityBuy: first },
    { ...line, quantity: 2, salePrice: 50_000, quantityBuy: second },
  ]
  expect(reduction(lines, totalAmount)).toBe(expected)
})
