import { expect, test } from 'vitest'
import { quantityRefusal } from './quantityRefusal'

test.each([
  [9, 'zeroOrLess', 'Số lượng thực lấy không được lớn hơn số lượng yêu cầu.'],
  [0, 'zeroOrLess', 'Số lượng thực lấy không được nhỏ hơn hoặc = 0.'],
  ['', 'zero', 'Số lượng thực lấy không được nhỏ hơn 0.'],
  [0.5, 'lessThanOne', 'Số lượng thực lấy không được nhỏ hơn 1.'],
  [0.5, 'zeroOrLess', undefined],
  [8, 'lessThanOne', undefined],
] as const)('%s of 8 can be confirmed, where %s is too little: %s', (picked, tooLittle, refusal) => {
  expect(quantityRefusal(picked as number, 8, tooLittle)).toBe(refusal)
})
