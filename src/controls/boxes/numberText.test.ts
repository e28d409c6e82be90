/*
 * Pins down how number texts are put in order while typed, shown, and read back as values. A comma
 * groups thousands for `typedNumber`, `grouped` and the two formatters, but is a decimal point for
 * `quantityIn`.
 */
import { expect, test } from 'vitest'
import { formatInteger, formatNumber, grouped, numberIn, quantityIn, typedNumber } from './numberText'

test.each([
  // typed, shown, value, decimals, negative numbers allowed
  ['1234567', '1,234,567', 1234567],
  ['1,2345', '12,345', 12345],
  ['007', '7', 7],
  ['007.5', '007.5', 7.5],
  ['0', '0', 0],
  ['12.345678', '12.3456', 12.3456],
  ['12.345678', '12.34', 12.34, 2],
  ['.5', '.5', 0.5],
  ['.', '.', 0],
  ['5.', '5.', 5],
  ['1.2.3', '1.2', 1.2],
  ['12 kg', '12', 12],
  ['kg', '', null],
  ['-12', '12', 12],
  ['-1234', '-1,234', -1234, 4, true],
  ['-0.5', '-0.5', -0.5, 4, true],
  ['-', '-', '-', 4, true],
  ['12-3', '12', 12, 4, true],
  ['--5', '-', '-', 4, true],
])('a number box turns %j into %j', (typed, shown, value, decimals = 4, allowNegative = false) => {
  // Rows without the last two columns allow four decimals and no minus. Surplus decimals are cut,
  // not rounded: 12.345678 becomes 12.3456. The value is read from the shown text, not the typed
  // one.
  const display = typedNumber(typed, { decimals, allowNegative })
  expect([display, numberIn(display)]).toEqual([shown, value])
})

test.each([
  [1234.5, '1,234.5'],
  [-1234, '-1,234'],
  [-123, '-123'],
  [0, '0'],
])('a number box shows %d as %s', (value, shown) => expect(grouped(value)).toBe(shown))

test.each([
  [formatNumber, '1234567.891', '1,234,567.89'],
  [formatNumber, '123456', '123,456'],
  [formatNumber, '007', '7'],
  [formatNumber, '0.5', '0.5'],
  [formatNumber, '.', ''],
  [formatNumber, 'a1', ''],
  [formatInteger, '1,234,5678', '12,345,678'],
  [formatInteger, '12a', ''],
])('%o gives %j as %j', (format, typed, shown) => expect(format(typed)).toBe(shown))

// One comma or point may stand in the text, so "1,234.5" with both gives null, while a lone ","
// has no digit yet and gives ''.
test.each([
  ['0,487', 0.487],
  ['2,5', 2.5],
  ['1.25', 1.25],
  ['-3', -3],
  ['5,', 5],
  [',', ''],
  ['', ''],
  ['1,234.5', null],
  ['1,234,567', null],
  ['12 kg', null],
])('a box for quantities reads %j as %j', (text, value) => expect(quantityIn(text)).toBe(value))
