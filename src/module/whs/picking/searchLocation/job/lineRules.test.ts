/*
 * Checks hasLessLeft with small lines that carry just the fields it reads and are cast to the full
 * type.
 */
import { expect, test } from 'vitest'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { hasLessLeft } from './lineRules'

/** Lines of one product that ask for 7 and 2, with what is picked of each. */
const lines = (...picked: number[]) =>
  picked.map((PickedQuantity, index) => {
    const line = { AllocatedProductID: String(index), ProductID: 'P', RequestQuantity: [7, 2][index], PickedQuantity }
    return line as RequestProduct
  })

// Left on the server and on the device: 7 and 7; -2 and 0, where the floor of 0 keeps the overpick
// from counting as less; 5 and 6.
test.each([
  { what: 'as much, picked of the other line', onServer: lines(0, 2), held: lines(2, 0), isLess: false },
  { what: 'more than was asked for, picked', onServer: lines(9, 2), held: lines(7, 2), isLess: false },
  { what: 'less', onServer: lines(2, 2), held: lines(3, 0), isLess: true },
])('the server has $what: $isLess', ({ onServer, held, isLess }) => {
  expect(hasLessLeft(onServer, held)).toBe(isLess)
})
