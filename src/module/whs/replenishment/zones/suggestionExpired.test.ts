/*
 * Pins the 30-minute limit on both sides of a fixed clock.
 */
import { expect, test } from 'vitest'
import { suggestionExpired } from './suggestionExpired'

// 08:00:00 is exactly 30 minutes old and still valid; one second more expires.
test.for([
  ['2026-03-02 08:00:00', false],
  ['2026-03-02T07:59:59', true],
  ['2026-03-02 09:00:01', true],
  ['2026-03-02 8:05', false],
  ['2026-03-01', false],
  ['1/3/2026', false],
  ['hôm qua: sáng', false],
  [undefined, false],
] as const)('at 08:30, a suggestion of %s has expired: %s', ([CREATEDDATE, hasExpired]) => {
  expect(suggestionExpired({ CREATEDDATE }, new Date(2026, 2, 2, 8, 30).getTime())).toBe(hasExpired)
})
