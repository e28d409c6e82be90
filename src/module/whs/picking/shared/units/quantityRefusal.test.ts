import { expect, test } from 'vitest'
import { quantityRefusal } from './quantityRefusal'

test.each([
  [9, 'hoặc = 0', 'Số lượng thực lấy không được lớn hơn số lượng yêu cầu.'],
  [0, 'hoặc = 0', 'Số lượng thực lấy không được nhỏ hơn hoặc = 0.'],
  ['', '0', 'Số lượng thực lấy không được nhỏ hơn 0.'],
  [0.5, '1', 'Số lượng thực lấy không được nhỏ hơn 1.'],
  [0.5, 'hoặc = 0', undefined],
  [8, '1', undefined],
] as const)('%s of 8 can be confirmed, down to %s: %s', (picked, floor, refusal) => {
  expect(quantityRefusal(picked as number, 8, floor)).toBe(refusal)
})
