import { expect, test } from 'vitest'
import { isOwnCode } from './shelfScans'

test('a row knows its product by its id and by whole codes of its lists', () => {
  const row = { PRODUCTID: '101 ', LSTLOT: '8931, 8932,', LISTPRODUCTID: '201' }
  const codes = ['101', ' 8932', '201', '893', '', '8931,8932']
  expect(codes.filter((code) => isOwnCode(code, row))).toEqual(['101', ' 8932', '201'])
})
