/*
 * Checks that leftovers of a product are summed per reserve shelf, listed in shelf order, and
 * reduced by negative shares.
 */
import { expect, test } from 'vitest'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { returnList, toReturn } from './returns'

const left = (share: number, FROMLOCATIONSYMBOL: string, EXPIREDDATE?: string) => ({
  line: suggestion({ FROMLOCATIONSYMBOL, EXPIREDDATE }),
  share,
})

// In the last case -3 at R1 and 5 at R2 leave 2, named at R2 only.
test.each([
  ['two dates of a shelf together', [left(3, 'R1', '2027-01-31'), left(2, 'R1', '2027-03-31')], '\n• R1: 5 Gói Bánh'],
  ['two shelves apart, in their order', [left(3, 'R2'), left(2, 'R1')], '\n• R1: 2 Gói Bánh\n• R2: 3 Gói Bánh'],
  ['less what another pick shelf had of it', [left(-3, 'R1'), left(5, 'R2')], '\n• R2: 2 Gói Bánh'],
])('a product goes back from %s', (_, rests, list) => {
  expect(returnList('', toReturn(rests))).toBe(list)
})
