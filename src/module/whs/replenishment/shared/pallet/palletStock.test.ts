/*
 * Follows the stock rows of a pallet through a put, through goods that aren't there and through a
 * count of what is. `row` builds them with product P and status 1 unless told otherwise, dated as
 * loaded stock is.
 */
import { expect, test } from 'vitest'
import type { StockRow } from '@/module/whs/data/replenishment/records'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { dated, stockAfterPut, stockFound, stockWithout } from './palletStock'

const row = (QUANTITY: number, EXPIREDDATE: string, more = {}) =>
  dated({ PRODUCTID: 'P', INVENTORYSTATUSID: 1, QUANTITY, EXPIREDDATE, ...more } as StockRow)

test.each([
  ['its date', [row(10, '30/06/2026'), row(15, '31/07/2026')], [10, 3]],
  ['its status', [row(20, '31/07/2026', { INVENTORYSTATUSID: 2 }), row(15, '31/07/2026')], [20, 3]],
  ['its product, once', [row(5, '', { PRODUCTID: 'Q' }), row(10, 'hết hạn'), row(10, '30/06/2026')], [5, 8]],
])('a put of 12 comes off the rows of %s', (_, stock, left) => {
  // No row of the third case has this date, so all rows of P are drawn on: the first 10 are used
  // up, and the remaining 2 leave 8 of the next.
  const put = suggestion({ EXPIREDDATE: '2026-07-31T00:00:00' })
  expect(stockAfterPut(stock, put, 12).map(({ QUANTITY }) => QUANTITY)).toEqual(left)
})

test('goods that aren’t there leave other batches, statuses and products on the pallet', () => {
  const stock = [
    row(1, '', { BATCHNO: 'A' }),
    row(2, '', { BATCHNO: 'B' }),
    row(3, '', { INVENTORYSTATUSID: 2 }),
    row(4, '', { PRODUCTID: 'Q' }),
  ]
  expect(stockWithout(stock, suggestion({ BATCHNO: 'A' }))).toEqual(stock.slice(1))
  // Goods without a batch take both batches of their status; without a status too, they take all
  // rows of P.
  expect(stockWithout(stock, suggestion())).toEqual(stock.slice(2))
  expect(stockWithout(stock, { PRODUCTID: 'P' })).toEqual(stock.slice(3))
})

test.each([
  ['aren’t taken for used ones', 1, [0, 1], [[1, 15]]],
  ['aren’t taken for used ones where only their name says so', 0, [0, 1], [[1, 15]]],
  ['aren’t taken for damaged ones either', 0, [2], []],
  ['aren’t taken for damaged ones without any number', undefined, [2], []],
  ['are found among goods that name no status', 1, [0], [[0, 15]]],
])('new goods that were counted %s', (_, INVENTORYSTATUSID, statuses, found) => {
  const stock = statuses.map((status) => row(20, '31/07/2026', { INVENTORYSTATUSID: status }))
  // The name 'Mới' makes status 0 count as new, so the row of status 1 is preferred to the earlier
  // one of status 0, with 15 of its 20.
  const goods = { PRODUCTID: 'P', INVENTORYSTATUSID, INVENTORYSTATUSNAME: 'Mới', EXPIREDDATE: '2026-07-31T00:00:00' }
  const rows = stockFound(stock, [{ ...goods, quantity: 15 }])
  expect(rows.map((row) => [row.INVENTORYSTATUSID, row.QUANTITY])).toEqual(found)
})
