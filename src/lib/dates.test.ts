/*
 * Holds the date reader and the labels built on it to local time and calendar days.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { readDate, recentDayLabel, recentTimeLabel } from './dates'

const at = (month: number, day: number, offset = '') => `/Date(${+new Date(2021, month - 1, day, 9, 30)}${offset})/`

test.each([
  [at(3, 1, '+0700'), '09:30 Hôm nay', 'Hôm nay'],
  [at(2, 28), '09:30 Hôm qua', 'Hôm qua'],
  [at(2, 27, '+0700'), ' 09:30 27-02-2021', '27-02-2021'],
  ['8:0 02-03-2021', '8:0 02-03-2021', '8:0 02-03-2021'],
  [null, '', ''],
])('on the first of March %s reads "%s"', (text, time, day) => {
  // At 00:05, 09:30 of 28 February is under 15 hours past and still yesterday, while 09:30 of 1
  // March lies ahead and is today: the calendar day decides, not the hours between.
  vi.setSystemTime(new Date(2021, 2, 1, 0, 5))
  onTestFinished(() => void vi.useRealTimers())
  expect([recentTimeLabel(text), recentDayLabel(text)]).toEqual([time, day])
})

// Single digits are padded first, so "1/7/2026" becomes "01/07/2026", then "2026-07-01". Fractions
// and zones after the seconds are ignored. "8:0 02-03-2021" gives null because a time comes first.
test.each([
  ['2026-07-31T08:15:30', new Date(2026, 6, 31, 8, 15, 30)],
  ['2026-07-31 08:15', new Date(2026, 6, 31, 8, 15)],
  ['2026-07-31T08:15:30.123+00:00', new Date(2026, 6, 31, 8, 15, 30)],
  ['2026-07-31', new Date(2026, 6, 31)],
  ['03/04/2026 08:15', new Date(2026, 3, 3, 8, 15)],
  ['1/7/2026', new Date(2026, 6, 1)],
  ['2026/12/28 07:00', new Date(2026, 11, 28, 7)],
  ['2026-12-28 7:05', new Date(2026, 11, 28, 7, 5)],
  ['2026-12-28T7:05:09', new Date(2026, 11, 28, 7, 5, 9)],
  ['0', null],
  ['8:0 02-03-2021', null],
  [undefined, null],
])('a server’s "%s" is read', (text, date) => {
  expect(readDate(text)).toEqual(date)
})
