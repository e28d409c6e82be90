/*
 * Checks which scanned codes are accepted for a product row and for a shelf.
 */
import { expect, test } from 'vitest'
import { isLabelOf, isOwnCode } from './shelfScans'

test('a row knows its product by its id and by whole codes of its lists', () => {
  // Blanks around an id or after a comma don't matter, but '893' is only part of a code and is
  // refused.
  const row = { PRODUCTID: '101 ', LSTLOT: '8931, 8932,', LISTPRODUCTID: '201' }
  const codes = ['101', ' 8932', '201', '893', '', '8931,8932']
  expect(codes.filter((code) => isOwnCode(code, row))).toEqual(['101', ' 8932', '201'])
})

test('a shelf knows its label, also when its row names the store behind it', () => {
  const labels = ['G01-01-01/1488', 'G01-01-01', 'G01-01-02/1488']
  for (const symbol of ['G01-01-01', 'G01-01-01/1488'])
    expect(labels.filter((label) => isLabelOf(label, symbol))).toEqual(labels.slice(0, 2))
})
