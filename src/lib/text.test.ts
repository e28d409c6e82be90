/*
 * Covers the small helpers for names, phone numbers, searches, dates, distances and amounts. Most
 * cases are tables or literal values that go straight into one function. The rows with accents,
 * signs and empty values mark where folding a text could change what matches.
 */
import { expect, test } from 'vitest'
import { addDays, addHours, ConvertStringToDate, dateFormat, dateTimeFormat } from './dates'
import { getDistance } from './distance'
import { groupBy, propsFilter } from './lists'
import { formatMoney } from './money'
import {
  barePhoneNumber,
  CheckStringNullOrEmpty,
  NormaliseString,
  shortenedName,
  splitAtMatch,
  UpperFirstText,
} from './text'

// In "Kho 3 Phạm An" the last word stays whole, words before it shrink to an initial, and a number
// keeps its digits and a blank: "K." + "3 " + "P." + "An".
test.each([
  ['Phạm Văn An', 'P.V.An'],
  ['Đỗ Thị Bích Ngọc', 'Đ.T.B.Ngọc'],
  ['Kho 3 Phạm An', 'K.3 P.An'],
  ['12345 - Phạm Văn An', '12345 - P.V.An'],
  ['Phạm Văn An (Kho Tổng)', 'P.V.An (K.Tổng)'],
  ['An', 'An'],
  ['', ''],
])('the name %s is shortened to %s', (name, shortened) => expect(shortenedName(name)).toBe(shortened))

// For "+84 (0)901-234-567" the start "+84 (0" is replaced by a single 0, so the trunk zero is not
// doubled. Then all that is no digit goes. A letter, or a "+" not followed by 84, leaves the text
// as typed.
test.each([
  [' 0901 234 567 ', '0901234567'],
  ['+84 901.234.567', '0901234567'],
  ['+84 (0)901-234-567', '0901234567'],
  ['(+84) 901 234 567', '0901234567'],
  // As contacts are copied: with marks of the writing direction.
  ['\u202a+84 901 234 567\u202c', '0901234567'],
  ['+8', '+8'],
  ['501SO2614 000011', '501SO2614 000011'],
  ['Chị Lan', 'Chị Lan'],
])('%j is looked up as %j', (typed, number) => expect(barePhoneNumber(typed)).toBe(number))

test('texts are compared without accents, blanks and signs', () => {
  expect(NormaliseString('Châm hàng - Kho 1')).toBe('chamhangkho1')
  expect(NormaliseString('Lấy hàng_1.2')).toBe('layhang_1.2')
  expect(NormaliseString(null)).toBe('')
  expect(UpperFirstText('  phạm   thị HOA ')).toBe('Phạm Thị Hoa')
  // The number 0 counts as empty because it is falsy, while the text "0" does not.
  expect(['   ', 0, null, 'a', '0'].map(CheckStringNullOrEmpty)).toEqual([true, true, true, false, false])
})

test('a list is searched in any accent and marked by groups', () => {
  const rows = [{ name: 'Phạm Thị Hoa' }, { name: 'A B' }, { name: '' }]
  expect(propsFilter(rows, { name: 'pham thi' })).toEqual([rows[0]])
  // The full stop becomes a blank before folding, so "a.b" and "A B" both turn into "a-b".
  expect(propsFilter(rows, { name: 'a.b' })).toEqual([rows[1]])
  // An empty search is contained in any text, yet the row with an empty name still drops out,
  // because a member without a value is not searched.
  expect(propsFilter(rows, { name: '' })).toEqual([rows[0], rows[1]])
  const marks = groupBy(
    [{ phone: 1 }, { phone: 1 }, { phone: '1' }, { phone: 2 }] as { phone: unknown; phone_CHANGED?: boolean }[],
    'phone',
  )
  // Neighbours are compared strictly, so the text "1" begins a new group after the number 1.
  expect(marks.map((row) => row.phone_CHANGED)).toEqual([true, false, true, true])
})

test('dates: day texts, server dates, additions', () => {
  // The day comes before the month, and the result is midnight in UTC, not local time.
  expect(ConvertStringToDate('05/03/2021')?.toISOString()).toBe('2021-03-05T00:00:00.000Z')
  expect([ConvertStringToDate('2021-03-05'), ConvertStringToDate('a/b/c')]).toEqual([null, null])
  expect(dateFormat(`/Date(${Date.now()})/`)).toBe('Hôm nay')
  // Months count from 0 in this constructor, so 2 is March. The time is built and written in local
  // time, which keeps the test independent of the time zone.
  expect(dateTimeFormat(`/Date(${new Date(2021, 2, 2, 8, 5).getTime()})/`)).toBe('08:05 02/03/2021')
  expect([dateFormat(''), dateTimeFormat(null)]).toEqual(['', ''])
  expect(addDays(new Date(2021, 0, 31, 9), 1)).toEqual(new Date(2021, 1, 1, 9))
  const moved = new Date(2021, 0, 2, 2)
  // `addHours` changes the date it is given and returns that same object, so a caller who still
  // needs the old time must copy it first.
  expect(addHours(moved, -4)).toBe(moved)
  expect(moved).toEqual(new Date(2021, 0, 1, 22))
})

test('distances and amounts', () => {
  expect(getDistance(10, 106, 10, 106)).toBe(0)
  // One degree of latitude is about 111.2 km in a straight line, and times 1.5 that makes 166.8.
  expect(getDistance(10, 106, 11, 106)).toBeCloseTo(166.8, 1)
  expect([1234567, -1500].map((amount) => formatMoney(amount))).toEqual(['1,234,567đ', '(1,500đ)'])
})

test('a match is found whatever its accents, and signs in what was typed mean nothing special', () => {
  // The decomposed text is composed first, so folding keeps one place per letter. "thi b" is found
  // at 3 and ends at 8, and those places cut the accented text.
  expect(splitAtMatch('Đỗ Thị Bích'.normalize('NFD'), 'THI b')).toEqual(['Đỗ ', 'Thị B', 'ích'])
  expect(splitAtMatch('Dán <b> màn hình', '.*')).toEqual(['Dán <b> màn hình', '', ''])
})
