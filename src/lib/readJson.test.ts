/*
 * Checks that the name of a member decides whether `readJson` turns its text into a number, and
 * which spellings `readNumber` accepts.
 */
import { expect, test } from 'vitest'
import { readJson, readNumber } from './readJson'

test('what is a number by its name is read as one at every depth; codes and lists of ids stay texts', () => {
  // LSTLOCATIONID and lstStoreID end like numeric names, but the lst they begin with rules them
  // out. QUANTITYUNIT fails because quantity is not at its end.
  const codes = { PRODUCTID: '1010120001', LotID: '89', LSTLOCATIONID: '131', lstStoreID: '1488', QUANTITYUNIT: '12' }
  const texts = {
    ...codes,
    STATUSID: '1',
    storeIDField: '1488',
    siteIDField: '2',
    IDReport: '812',
    Index: '7',
    lines: [{ Quantity: '2.50', totalAmount: '-315000', TOTALPRODUCT: '3', ISREQUESTIMEI: '1' }],
  }
  const lines = [{ Quantity: 2.5, totalAmount: -315_000, TOTALPRODUCT: 3, ISREQUESTIMEI: 1 }]
  expect(readJson(JSON.stringify(texts))).toEqual({
    ...codes,
    STATUSID: 1,
    storeIDField: 1488,
    siteIDField: 2,
    IDReport: 812,
    Index: 7,
    lines,
  })
})

// Leading zeros and exponents are refused, so `readJson` leaves such a text as it came instead of
// turning 007 into 7.
test.each([
  [0, 0],
  ['0', 0],
  [' 12.5 ', 12.5],
  ['', undefined],
  [' ', undefined],
  [null, undefined],
  [undefined, undefined],
  ['007', undefined],
  ['1e3', undefined],
])('%j is the number %s', (value, number) => {
  expect(readNumber(value)).toBe(number)
})
