/*
 * Checks nextSlot() on both sides of its limits after hours 12 and 17; the last case also crosses
 * into February.
 */
import { expect, test } from 'vitest'
import { nextSlot } from './nextSlot'

test.each([
  [new Date(2026, 0, 31, 12, 59), new Date(2026, 0, 31, 17)],
  [new Date(2026, 0, 31, 13), new Date(2026, 0, 31, 21)],
  [new Date(2026, 0, 31, 17, 59), new Date(2026, 0, 31, 21)],
  [new Date(2026, 0, 31, 18), new Date(2026, 1, 1, 12)],
])('the slot after %s', (now, slot) => {
  expect(nextSlot(now)).toEqual(slot)
})
