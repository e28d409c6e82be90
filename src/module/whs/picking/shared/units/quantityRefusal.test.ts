/*
 * Runs `quantityRefusal` through its three limits and compares the exact text shown to the picker,
 * or undefined where the quantity passes.
 */
import { expect, test } from 'vitest'
import { quantityRefusal } from './quantityRefusal'

test.each([
  [9, 8, 'zeroOrLess', 'Số lượng thực lấy không được lớn hơn số lượng yêu cầu.'],
  [0, 8, 'zeroOrLess', 'Số lượng thực lấy không được nhỏ hơn hoặc = 0.'],
  ['', 8, 'zero', 'Số lượng thực lấy không được nhỏ hơn 0.'],
  [0.5, 8, 'lessThanOne', 'Số lượng thực lấy không được nhỏ hơn 1.'],
  [0.5, 8, 'zeroOrLess', undefined],
  [8, 8, 'lessThanOne', undefined],
  [0.5, 0.5, 'lessThanOne', undefined],
  [0, 0.5, 'lessThanOne', 'Số lượng thực lấy không được nhỏ hơn hoặc = 0.'],
] as const)('%s of %s can be confirmed, where %s is too little: %s', (picked, asked, tooLittle, refusal) => {
  // The cast lets the empty text of a cleared box through, which the parameter's type forbids.
  expect(quantityRefusal(picked as number, asked, tooLittle)).toBe(refusal)
})
