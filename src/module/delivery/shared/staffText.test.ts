/*
 * Checks the three readings of a staff text on one untidy sample. Its blank entry disappears, "3"
 * stands for its missing name, and "3-Chi", with two parts instead of three, turns the list into
 * null.
 */
import { expect, test } from 'vitest'
import { FormatStaffuser, FormatUserDelivery, staffOf } from './staffText'

test('entries are trimmed, empty ones and "null" skipped, and one without a phone makes the text plain', () => {
  const whole = ' 1 - An - 090 ; ;2-Bích-091;'
  expect(FormatStaffuser(whole)).toEqual([
    { username: '1', fullname: 'An', mobi: '090' },
    { username: '2', fullname: 'Bích', mobi: '091' },
  ])
  expect([null, 'null', ' ;'].map((nobody) => staffOf(nobody))).toEqual([[], [], []])
  expect(FormatUserDelivery(whole + '3')).toBe('An; Bích; 3; ')
  expect([FormatStaffuser(whole + '3-Chi'), staffOf('3-Chi')[0]!.mobi]).toEqual([null, ''])
})
