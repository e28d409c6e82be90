import { expect, test } from 'vitest'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { countOf } from '../count/countRules'
import { aboveZero, atMostFifthMore, refusalOf, withinStock, type Typed } from './quantityChecks'

test.each<[Typed, string | undefined]>([
  ['', 'Vui lòng nhập số lượng châm hàng'],
  [0, 'Vui lòng nhập số lượng châm hàng'],
  [3.6, undefined],
  [3.7, 'nhiều hơn 20%'],
  [51, 'Kệ châm (R01-01-01). Số lượng lấy [51] không được lớn hơn tồn hệ thống [50]'],
])('%j where 3 are left to move: %s', (typed, text) => {
  const refusal = refusalOf(typed, suggestion({ PICKEDQUANTITY: 26 }), [aboveZero, withinStock, atMostFifthMore])
  expect(refusal).toEqual(text && expect.stringContaining(text))
})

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
