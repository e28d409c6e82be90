/*
 * Checks codes against the fault expected for each; undefined means the code is accepted.
 */
import { expect, test } from 'vitest'
import { boxCodeFault } from './boxCode'

// `ABC-L` is also too short, but characters are checked before length. The tilde row fails for its
// space.
test.each([
  ['ABCDEFGHIL', undefined],
  ['12345678`L', undefined],
  ['~2345678 L', 'special character'],
  ['ABC-EFGHIL', 'special character'],
  ['ABC-L', 'special character'],
  ['ABCDEFGHI}', 'special character'],
  ['ABCDEFGHIl', 'malformed'],
  ['ABCDEFGHL', 'malformed'],
  ['ABCDEFGHIJL', 'malformed'],
  ['', 'nothing read'],
])('the code %s: %s', (code, fault) => {
  expect(boxCodeFault(code)).toBe(fault)
})
