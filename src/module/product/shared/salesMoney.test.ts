/*
 * Checks how the price of a line, the total to collect and the lines covered by a product list
 * come out. For a line, the discounts are first picked from the order by line id, then passed on
 * with the line and a list of main group ids. The result tells the amount and whether the server
 * does the rounding.
 */
import { expect, test } from 'vitest'
import type { SaleDetailBO, SaleOrderInfo } from './order/SaleOrderInfo'
import type { PromotionSelection } from './promotions/PromotionChoices'
import { coveredLines, discountsIn, lineAmount, totalToCollect } from './salesMoney'

/**
 * VATPERCENT is the share of VAT that applies: 10 with 100 adds 10 %, 10 with 50 adds 5 %.
 */
const taxed = { VAT: 10, VATPERCENT: 100 }
const percent = (DISCOUNTVALUE: number) => ({ SALEDETAILID: 'L', DISCOUNTVALUE, ISPERCENTDISCOUNT: true })
const money = (DISCOUNTVALUE: number) => ({ SALEDETAILID: 'L', DISCOUNTVALUE, ISPERCENTDISCOUNT: false })
const accessory = { SALEPRICE: 250_000, MAINGROUPID: 16, ROUNDLEVEL: 4 }

// Tax is added and rounded before any reduction: 123,456 becomes 135,802, less 3 % is 131,727.94,
// and level 2 cuts that to whole hundreds, 131,700. Cutting goes downwards, so -150 becomes -200.
// A gift is priced from PROMOTIONPRICE alone, even when a discount carries its id. The discounted
// accessory keeps 245,000, where level 4 would give 240,000.
test.each<[string, Partial<SaleDetailBO>, discounts: object[], amount: number, isRoundedByServer?: true]>([
  ['a discount, then down to the level', { SALEPRICE: 123_456, ROUNDLEVEL: 2 }, [percent(3)], 131_700],
  ['no level without a reduction', { SALEPRICE: 123_456, ROUNDLEVEL: 2 }, [], 135_802],
  ['no level beyond 4', { SALEPRICE: 123_456, ROUNDLEVEL: 5 }, [percent(3)], 131_727.94],
  ['support alone', { SALEPRICE: 500_000, PRICESUPPORT: 12_345, ROUNDLEVEL: 4 }, [], 530_000],
  ['exactly on a step', { SALEPRICE: 1_000_000, VAT: 0, ROUNDLEVEL: 4 }, [percent(7)], 930_000],
  ['half a đồng of tax goes up', { SALEPRICE: 10, VAT: 10, VATPERCENT: 50 }, [], 11],
  ['each percentage of the full price', { SALEPRICE: 100_000, VAT: 0 }, [percent(10), percent(10)], 80_000],
  ['down below zero too', { SALEPRICE: 100, VAT: 0, ROUNDLEVEL: 2 }, [money(250)], -200],
  ["another line's discount", { SALEPRICE: 100, SALEDETAILID: 'M' }, [money(50)], 110],
  ['a paid gift', { APPLYSALEDETAILID: 'M', SALEPRICE: 500_000, PROMOTIONPRICE: 90_909 }, [money(50)], 100_000],
  ['a free gift', { APPLYSALEDETAILID: 'M', SALEPRICE: 500_000, PROMOTIONPRICE: 0 }, [], 0],
  ['a discounted accessory', accessory, [money(30_000)], 245_000, true],
  ['an accessory with support alone', { ...accessory, PRICESUPPORT: 30_000 }, [], 240_000],
])('line amount: %s', (_, fields, DISCOUNTBOLIST, amount, isRoundedByServer) => {
  const line = { SALEDETAILID: 'L', MAINGROUPID: 1, ...taxed, ...fields } as SaleDetailBO
  const priced = lineAmount(line, discountsIn({ DISCOUNTBOLIST } as SaleOrderInfo)(line), ',16,184,')
  expect(priced).toEqual({ amount, isRoundedByServer: isRoundedByServer ?? false })
})

test('the total to collect adds paid gifts, takes percentages of the covered lines, and has no floor', () => {
  const selection = {
    lstPromotionGift: [{ ...taxed, PROMOTIONPRICE: 20_000, QUANTITY: 2 }],
    lstPromotionDiscount: [
      { DISCOUNTVALUE: 5, ISPERCENTDISCOUNT: 1 },
      { DISCOUNTVALUE: 50_000, ISPERCENTDISCOUNT: 0 },
    ],
  } as PromotionSelection
  // Two gifts at 22,000 with tax add 44,000. The 5 % is taken from the second argument, 263,400,
  // and not from the total, which gives 13,170.
  expect(totalToCollect(363_400, 263_400, selection)).toBe(363_400 + 44_000 - 13_170 - 50_000)
  expect(totalToCollect(1000, 0, selection)).toBe(-5000)
})

const lists = [' 120 ,7', '7;120', '7|120', '7 120', '["120 ","7"]', ['120  ', '7']]
test.each(lists.map((list) => ({ list })))('$list covers whole codes only', ({ list }) => {
  // Padding doesn't count in the comparison, but the line comes back with its code unchanged.
  // Neither 12 nor 1207 may match, though one is part of 120 and the other contains it.
  const order = { SALEDETAILBOLIST: ['12', '120 ', '1207'].map((PRODUCTID) => ({ PRODUCTID })) } as SaleOrderInfo
  expect(coveredLines(order, list)).toEqual([{ PRODUCTID: '120 ' }])
})
