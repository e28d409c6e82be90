import Big from 'big.js'
import { inFramedList } from '@/lib/framedList'
import { bundlesByKey } from '@/lib/lists'
import { readList } from '@/services/servers/listIn'
import { isMainLine, type DiscountBO, type SaleDetailBO, type SaleOrderInfo } from './order/SaleOrderInfo'
import type { Taxed } from './ProductERP'
import type { PromotionSelection } from './promotions/PromotionChoices'

// Reckoned in decimals throughout: 7 % off 1,000,000 in binary fractions ends just below 930,000, and a rounding
// level would take a whole step off that.

interface Discount {
  DISCOUNTVALUE: number
  ISPERCENTDISCOUNT: boolean | number
}

/** Unrounded. */
export function withVat(price: number, goods: Taxed): number {
  return big(price).times(vatFactor(goods)).toNumber()
}

/** Unrounded. */
export function withoutVat(price: number, goods: Taxed): number {
  return big(price).div(vatFactor(goods)).toNumber()
}

/** With tax, in whole đồng. */
export function unitPrice(line: SaleDetailBO): number {
  return isMainLine(line) ? wholeWithVat(line.SALEPRICE, line) : giftPrice(line)
}

/** What a discount takes off a price. */
export function discountOn(price: number, { DISCOUNTVALUE, ISPERCENTDISCOUNT }: Discount): number {
  return (Number(ISPERCENTDISCOUNT) > 0 ? big(price).times(big(DISCOUNTVALUE)).div(100) : big(DISCOUNTVALUE)).toNumber()
}

/** Gives the discounts of each line of the order. A gift has none. */
export function discountsIn({ DISCOUNTBOLIST }: SaleOrderInfo): (line: SaleDetailBO) => DiscountBO[] {
  const byLine = bundlesByKey(DISCOUNTBOLIST, (entry) => entry.SALEDETAILID)
  return (line) => (isMainLine(line) && byLine.get(line.SALEDETAILID)) || []
}

/**
 * What one unit of a line costs after its price support and discounts. A discounted accessory stays unrounded: the back
 * office rounds it. `accessoryGroups`: main groups framed by commas.
 */
export function lineAmount(line: SaleDetailBO, discounts: DiscountBO[], accessoryGroups: string) {
  const price = unitPrice(line)
  const support = big(line.PRICESUPPORT)
  const discount = total(discounts.map((entry) => discountOn(price, entry)))
  const amount = big(price).minus(support).minus(discount).toNumber()
  const isRoundedByServer = discount.gt(0) && inFramedList(accessoryGroups, line.MAINGROUPID)
  const isRoundedByLevel = !isRoundedByServer && (discount.gt(0) || support.gt(0))
  return { amount: isRoundedByLevel ? RoundMoneyPromotion(amount, line.ROUNDLEVEL) : amount, isRoundedByServer }
}

/** Down to tens, hundreds, thousands or ten thousands for the levels 1 to 4, below zero too; no other level rounds. */
function RoundMoneyPromotion(price: number, level = 0): number {
  if (![1, 2, 3, 4].includes(level)) return price
  return big(price)
    .round(-level, price < 0 ? Big.roundUp : Big.roundDown)
    .toNumber()
}

/** So many units at so much each, all together. */
export function sumOf(parts: { each: number | undefined; QUANTITY: number }[]): number {
  return total(parts.map(({ each, QUANTITY }) => big(each).times(big(QUANTITY)))).toNumber()
}

/** The cart's sum with what was chosen for the whole order. Percentages are of `coveredSum`, the lines they apply to. */
export function totalToCollect(cartSum: number, coveredSum: number, selection: PromotionSelection): number {
  const gifts = sumOf(selection.lstPromotionGift.map((row) => ({ each: giftPrice(row), QUANTITY: row.QUANTITY })))
  const discounts = total(selection.lstPromotionDiscount.map((row) => discountOn(coveredSum, row)))
  return big(cartSum).plus(gifts).minus(discounts).toNumber()
}

/** The lines that promotions on the whole order apply to. The server names their products in a list or a plain text. */
export function coveredLines({ SALEDETAILBOLIST }: SaleOrderInfo, ProductIDList: string | string[]): SaleDetailBO[] {
  const isPlain = typeof ProductIDList === 'string' && !ProductIDList.includes('[')
  const ids = isPlain ? ProductIDList.split(/[\s,;|]+/) : readList<string>(ProductIDList)
  const covered = new Set(ids.map((id) => String(id).trim()))
  return SALEDETAILBOLIST.filter((line) => covered.has(line.PRODUCTID.trim()))
}

export function GetTotalVolume({ SALEDETAILBOLIST }: SaleOrderInfo): number {
  const lines = SALEDETAILBOLIST.filter((line) => line.QUANTITY > 0)
  return sumOf(lines.map(({ PRODUCTSIZE, QUANTITY }) => ({ each: PRODUCTSIZE, QUANTITY })))
}

function giftPrice(gift: Taxed & { PROMOTIONPRICE: number }): number {
  return gift.PROMOTIONPRICE > 0 ? wholeWithVat(gift.PROMOTIONPRICE, gift) : 0
}

function wholeWithVat(price: number, goods: Taxed): number {
  return big(price).times(vatFactor(goods)).round(0, Big.roundHalfUp).toNumber()
}

function vatFactor({ VAT, VATPERCENT }: Taxed): Big {
  return big(VAT).times(big(VATPERCENT)).div(10_000).plus(1)
}

function total(amounts: (number | Big)[]): Big {
  return amounts.reduce<Big>((sum, amount) => sum.plus(amount), big(0))
}

/** What a record leaves out counts as 0. */
function big(value: number | null | undefined): Big {
  return new Big(value ?? 0)
}
