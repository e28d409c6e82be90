/*
 * Pins how one order draws on a card balance shared with others, and what balance and covered
 * orders remain for the next one.
 */
import { expect, test } from 'vitest'
import { cardSplit } from './cardSplit'

const card = { cardid: 11, cardcode: 'CC1', cardmoney: 800_000 }
const order = { saleOrderID: 'a', totalAmount: 500_000 }

test.each([
  [800_000, 500_000, 0, 300_000],
  [200_000, 200_000, 300_000, 0],
])('of %i by card an order takes %i; %i are cash and %i stay', (totalAmountPos, MoneyCard, Cash, left) => {
  expect(cardSplit(order, { lstSaleOrderPos: ['a', 'b'], totalAmountPos, card })).toEqual({
    objInputVoucherBO: { MoneyCard, lstInComeCard: [{ CardMoney: MoneyCard, CardCode: 'CC1', CardID: 11 }], Cash },
    left: { lstSaleOrderPos: ['b'], totalAmountPos: left, card },
  })
})

// No card money is taken when none is noted, the order isn't covered, or the balance is 0; the
// payment then comes back unchanged.
test.each([
  {},
  { lstSaleOrderPos: ['b'], totalAmountPos: 1000, card },
  { lstSaleOrderPos: ['a'], totalAmountPos: 0, card },
])('all is cash with %j', (objPos) => {
  expect(cardSplit(order, objPos)).toEqual({
    objInputVoucherBO: { MoneyCard: 0, lstInComeCard: [], Cash: 500_000 },
    left: objPos,
  })
})
