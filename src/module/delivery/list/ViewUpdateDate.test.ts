import { expect, test } from 'vitest'
import { ViewUpdateDate } from './ViewUpdateDate'

test.each([
  [59, '59 giây'],
  [90, '2 phút'],
  [3599, '60 phút'],
  [3700, '1 giờ 2 phút'],
  [90_000, '1 ngày 1 giờ'],
])('a list of %i seconds ago is %s old', (seconds, text) => {
  expect(ViewUpdateDate(new Date(Date.now() - seconds * 1000))).toBe('Cập nhật cách đây ' + text)
})
