import { isMainLine, type SaleDetailBO, type SaleOrderInfo } from '../shared/order/SaleOrderInfo'

/** Phones, tablets and computers of the maker whose account and warranty every buyer must be told about. */
const advised = { mainGroups: [13, 22, 244], brand: 136 }

export function needsWarrantyAdvice({ SALEDETAILBOLIST }: SaleOrderInfo): boolean {
  return SALEDETAILBOLIST.some(
    (line) => line.BRANDID === advised.brand && advised.mainGroups.includes(line.MAINGROUPID),
  )
}

/** The gifts of a line that the customer pays for. */
export function filterPromotionGift(order: SaleOrderInfo, line: SaleDetailBO): SaleDetailBO[] {
  return giftsOf(order, line).filter(({ PROMOTIONPRICE }) => PROMOTIONPRICE > 0)
}

export function filterPromotionGiftFree(order: SaleOrderInfo, line: SaleDetailBO): SaleDetailBO[] {
  return giftsOf(order, line).filter(({ PROMOTIONPRICE }) => PROMOTIONPRICE === 0)
}

/** The server is also told which products have a free gift, and the place of each discount under its product. */
export function withListMarks(order: SaleOrderInfo): SaleOrderInfo {
  return {
    ...order,
    SALEDETAILBOLIST: order.SALEDETAILBOLIST.map((line) =>
      isMainLine(line) ? { ...line, HaveGiftFree: filterPromotionGiftFree(order, line).length > 0 } : line,
    ),
    DISCOUNTBOLIST: order.DISCOUNTBOLIST.map((entry, index, all) => ({
      ...entry,
      ID: all.slice(0, index + 1).filter(({ SALEDETAILID }) => SALEDETAILID === entry.SALEDETAILID).length,
    })),
  }
}

function giftsOf({ SALEDETAILBOLIST }: SaleOrderInfo, { SALEDETAILID }: SaleDetailBO): SaleDetailBO[] {
  return SALEDETAILBOLIST.filter(({ APPLYSALEDETAILID }) => APPLYSALEDETAILID === SALEDETAILID)
}
