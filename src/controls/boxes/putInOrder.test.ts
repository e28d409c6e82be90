/*
 * Checks that the caret keeps its place among the digits when commas come and go around it.
 */
import { expect, test } from 'vitest'
import { typedNumber } from './numberText'
import { putInOrder } from './putInOrder'

const order = (text: string) => typedNumber(text, { decimals: 3, allowNegative: true })

/** "|" is the caret. */
test.each([
  ['1234|', '1,234|'],
  // The second digit of 1,134,500 is deleted, then typed.
  ['1,|34,500', '1|34,500'],
  ['12|34,500', '1,2|34,500'],
  // The first digit of 2,034,500 and of 20,500.
  ['|,034,500', '|034,500'],
  ['1|034,500', '1|,034,500'],
  ['|0,500', '|0,500'],
  ['007|', '7|'],
  ['1x|23', '1|23'],
  ['-1234.5|6', '-1,234.5|6'],
])('%s becomes %s', (typed, shown) => {
  // A plain object with the three members that `putInOrder` uses stands in for the input.
  const box = {
    value: typed.replace('|', ''),
    selectionStart: typed.indexOf('|'),
    setSelectionRange: (start: number) => (box.selectionStart = start),
  }
  // For "12|34,500" two characters precede the caret; in "1,234,500" they end after "1,2", at
  // place 3.
  expect(putInOrder(box as unknown as HTMLInputElement, order)).toBe(box.value)
  expect(box.value.slice(0, box.selectionStart) + '|' + box.value.slice(box.selectionStart)).toBe(shown)
})
