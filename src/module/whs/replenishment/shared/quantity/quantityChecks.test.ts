/*
 * Runs a typed quantity through the put checks and compares the refusal with part of its text.
 */
import { expect, test } from 'vitest'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { putChecks, refusalOf, type Typed } from './quantityChecks'

test.each<[Typed, string | undefined]>([
  ['', 'Vui lòng nhập số lượng châm hàng'],
  [0, 'Vui lòng nhập số lượng châm hàng'],
  [3.6, undefined],
  [3.7, 'nhiều hơn 20%'],
  [51, 'Kệ châm (R01-01-01). Số lượng lấy [51] không được lớn hơn tồn hệ thống [50]'],
])('%j where 3 are left to move: %s', (typed, text) => {
  // The cap is 3 × 1.2 = 3.6, itself allowed. 51 breaks both limits, but the stock check stands
  // first.
  const refusal = refusalOf(typed, suggestion({ PICKEDQUANTITY: 26 }), putChecks)
  expect(refusal).toEqual(text && expect.stringContaining(text))
})
