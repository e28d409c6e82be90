/*
 * Toggles the rating of user `an` once per row, from lists with and without that name.
 */
import { expect, test } from 'vitest'
import { toggledRating } from './toggledRating'

// `lan` contains `an` but must not match it.
test.each([
  [null, null, ',an,', 1],
  [',lan,', 1, ',lan,an,', 2],
  [',an,', 0, '', 0],
  [',lan,an,tu,', 3, ',lan,tu,', 2],
])('%j with %j becomes %j with %i', (listUserRate, rateCount, list, count) => {
  expect(toggledRating({ listUserRate, rateCount }, 'an')).toEqual({ listUserRate: list, rateCount: count })
})
