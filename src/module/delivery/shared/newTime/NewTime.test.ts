/*
 * The clock stands at 31 January 2026, 14:10, so every expected day and time below follows from
 * that moment. The first day offered is the later of the due day and today.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { NewTime } from './NewTime'

// Only `Date` is faked. The returned function is vitest's clean-up after each test.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 0, 31, 14, 10) })
  return () => void vi.useRealTimers()
})

test.each([
  ['yesterday', new Date(2026, 0, 30, 18), 31],
  ['this morning', new Date(2026, 0, 31, 9), 31],
  ['tomorrow', new Date(2026, 1, 1, 9), 1],
  ['at an unknown time', new Date(NaN), 31],
])('a delivery that was due %s moves to a day that is still to come', (_, due, firstDay) => {
  expect(new NewTime(due, 7).lstDate[0]!.getDate()).toBe(firstDay)
})

// `at` changes the one `time` object, so each entry must be read at once.
test('a time that has passed is none', () => {
  const time = new NewTime(new Date(), 2)
  const at = (day: number, hour: number, minute = 0) => Object.assign(time, { day, hour, minute }).date
  expect([time.date, at(0, 14), at(0, 14, 15), at(1, 8)]).toEqual([
    null,
    null,
    new Date(2026, 0, 31, 14, 15),
    new Date(2026, 1, 1, 8),
  ])
})
