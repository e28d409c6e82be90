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
  expect(stockWithout(stock, suggestion())).toEqual(stock.slice(2))
  expect(stockWithout(stock, { PRODUCTID: 'P' })).toEqual(stock.slice(3))
})

test('new goods that a count has found aren’t taken for the used ones of their date', () => {
  const stock = [row(8, '31/07/2026', { INVENTORYSTATUSID: 0 }), row(20, '31/07/2026')]
  const found = { ...suggestion({ EXPIREDDATE: '2026-07-31T00:00:00', INVENTORYSTATUSNAME: 'Mới' }), quantity: 15 }
  expect(stockFound(stock, [{ ...found, EXPIREDDATE: found.EXPIREDDATE! }])).toMatchObject([
    { INVENTORYSTATUSID: 1, QUANTITY: 15 },
  ])
})
