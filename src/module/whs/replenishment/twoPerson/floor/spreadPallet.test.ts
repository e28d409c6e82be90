/*
 * Checks how a driver's confirmed quantities are dealt over a pallet's loads, and how loads
 * between the same shelves are then joined; each result is flattened to "shelf: share+share", so
 * order and zero shares count too.
 */
import { expect, test } from 'vitest'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { FindSameProductInPallet, spreadPallet, suggestedLoad, type Load } from './spreadPallet'

const load = (PRODUCTID: string, TOLOCATIONID: number, ...dates: number[]): Load => {
  const lines = dates.map((QUANTITY) => suggestion({ PRODUCTID, TOLOCATIONID, QUANTITY }))
  return { ...suggestedLoad(lines[0]!), lines }
}
const told = ({ total, shares }: Load) => `${total.TOLOCATIONID}: ${shares.map(({ quantity }) => quantity).join('+')}`

// The last load fills first: of R 7, shelf 3 gets its 5 and shelf 2 the remaining 2. Of R 20 only
// 9 is dealt, as no load takes more than its rows ask for.
test.each([
  [{ P: 40, R: 7 }, ['1: 30+10', '2: 2', '3: 5']],
  [{ P: 30, R: 4 }, ['1: 30+0', '3: 4']],
  [{ P: 0, R: 20 }, ['2: 4', '3: 5']],
  [{ X: 5 }, []],
])('%o is spread as %o', (quantities, spread) => {
  const confirmed = Object.entries(quantities).map(([PRODUCTID, QUANTITY]) => ({ PRODUCTID, QUANTITY }))
  expect(spreadPallet([load('P', 1, 30, 20), load('R ', 2, 4), load('R ', 3, 5)], confirmed).map(told)).toEqual(spread)
})

test('later dates join a chosen load with what was spread to them, not with what they ask for', () => {
  const pallet = spreadPallet([load('R', 2, 4), load('R', 3, 6), load('R', 2, 5)], [{ PRODUCTID: 'R', QUANTITY: 12 }])
  const { chosen, rest } = FindSameProductInPallet(pallet, 0)
  expect([told(chosen), chosen.total.QUANTITY, rest.map(told)]).toEqual(['2: 1+5', 9, ['3: 6']])
})

// Of 13, going backwards, 5, 6 and 2 are dealt, so the first row's 0 joins the load with 2.
test.each([
  [5, ['2: 0+0+5']],
  [13, ['2: 0+2', '3: 6', '2: 5']],
])('of %i, a date that gets nothing stays beside the first load between its shelves', (QUANTITY, spread) => {
  const pallet = [load('R', 2, 4), load('R', 2, 3), load('R', 3, 6), load('R', 2, 5)]
  expect(spreadPallet(pallet, [{ PRODUCTID: 'R', QUANTITY }]).map(told)).toEqual(spread)
})
