import { bundlesByKey } from '@/lib/lists'
import { isMainLine, type SaleDetailBO, type SaleOrderInfo } from '../shared/order/SaleOrderInfo'

/** Phones, tablets and computers of the maker whose account and warranty every buyer must be told about. */
const advised = { mainGroups: [13, 22, 244], brand: 136 }

export function needsWarrantyAdvice({ SALEDETAILBOLIST }: SaleOrderInfo): boolean {
  return SALEDETAILBOLIST.some(
    (line) => line.BRANDID === advised.brand && advised.mainGroups.includes(line.MAINGROUPID),
  )
}

/** Gives the gifts of each line of the order. */
export function giftsIn({ SALEDETAILBOLIST }: SaleOrderInfo): (line: SaleDetailBO) => SaleDetailBO[] {
  const byLine = bundlesByKey(SALEDETAILBOLIST, (gift) => gift.APPLYSALEDETAILID)
  return (line) => byLine.get(line.SALEDETAILID) ?? []
}

/** The gifts that the customer pays for. */
export function filterPromotionGift(gifts: SaleDetailBO[]): SaleDetailBO[] {
  return gifts.filter(({ PROMOTIONPRICE }) => PROMOTIONPRICE > 0)
}

export function filterPromotionGiftFree(gifts: SaleDetailBO[]): SaleDetailBO[] {
  return gifts.filter(({ PROMOTIONPRICE }) => PROMOTIONPRICE === 0)
}

/** The server is also told which products have a free gift, and the place of each discount under its product. */
export function withListMarks(order: SaleOrderInfo): SaleOrderInfo {
  const giftsOf = giftsIn(order)
  const discounts = bundlesByKey(order.DISCOUNTBOLIST, (entry) => entry.SALEDETAILID)
  return {
    ...order,
    // The server reads both from the order's own members.
    delivery: undefined,
    hasChosenPromotions: undefined,
    // An hour that nobody has picked is -1 on the phone, and 0 to the server.
    TIMETO: order.TIMETO === -1 ? 0 : order.TIMETO,
    SALEDETAILBOLIST: order.SALEDETAILBOLIST.map((line) =>
      isMainLine(line) ? { ...line, HaveGiftFree: filterPromotionGiftFree(giftsOf(line)).length > 0 } : line,
    ),
    DISCOUNTBOLIST: order.DISCOUNTBOLIST.map((entry) => ({
      ...entry,
      ID: discounts.get(entry.SALEDETAILID)!.indexOf(entry) + 1,
    })),
  }
}
