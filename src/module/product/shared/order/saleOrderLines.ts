/*
 * Builds new order objects and leaves the given one unchanged. A product, whether first or
 * further, becomes a main line with a fresh id, followed by its gifts, while its discounts go into
 * a list of their own. Gifts and discounts carry the id of that main line, and this link is how a
 * product is later taken out together with all that came with it. What was chosen for the order as
 * a whole goes through the same appending step but is tied to no line.
 */
import { newGuid } from '@/lib/newGuid'
import type { Goods, PriceSupport, ProductERP } from '../ProductERP'
import type { PromotionSelection } from '../promotions/PromotionChoices'
import type { GiftRow, PromotionERP } from '../promotions/PromotionERP'
import type { DiscountBO, SaleDetailBO, SaleOrderInfo } from './SaleOrderInfo'

/** A product as the seller has set it up. */
export interface Sale extends PromotionSelection {
  product: ProductERP
  quantity: number
  /** Undefined while none was chosen, null once a choice was taken back. */
  support: PriceSupport | null | undefined
  /** Name of the gift of a price war. */
  priceWar: string | null
}

/** The order with its first product. Its vehicle stands in the order itself. */
export function withFirstProduct(order: SaleOrderInfo, sale: Sale): SaleOrderInfo {
  // Only the product id that the gifts point to is trimmed. The main line, and the discounts that
  // copy from it, keep PRODUCTID as the product has it.
  return withSale(order, sale, mainLine(sale), sale.product.PRODUCTID.trim())
}

/**
 * The order with one more product. Its gifts get the product id exactly as it stands, with any
 * padding.
 */
export function withFurtherProduct(order: SaleOrderInfo, sale: Sale): SaleOrderInfo {
  const line = { ...mainLine(sale), DELIVERYVEHICLES: sale.product.DELIVERYVEHICLES }
  return withSale(order, sale, line, sale.product.PRODUCTID)
}

/** The order with what was chosen for the whole of it. */
export function withOrderPromotions(order: SaleOrderInfo, selection: PromotionSelection): SaleOrderInfo {
  // Quantities stay as the promotion gives them, since there is no product quantity to multiply
  // by, and the gift lines go without the fields that particulars() adds.
  return extended(
    order,
    selection.lstPromotionGift.map((row) => giftLine(row)),
    selection.lstPromotionDiscount.map((row) => discountEntry(row, { SALEDETAILID: '', PRODUCTID: '' })),
  )
}

/** The order without a product, its gifts and its discounts. */
export function withoutLine(order: SaleOrderInfo, { SALEDETAILID: id }: SaleDetailBO): SaleOrderInfo {
  // A main line has null in APPLYSALEDETAILID and so answers with its own id, while a gift answers
  // with the id of its main line. For id L, both the line L and the gifts applied to L go. Given a
  // gift's own line, nothing goes, because that gift answers with L and not with itself.
  return {
    ...order,
    SALEDETAILBOLIST: order.SALEDETAILBOLIST.filter((line) => id !== (line.APPLYSALEDETAILID || line.SALEDETAILID)),
    DISCOUNTBOLIST: order.DISCOUNTBOLIST.filter((entry) => entry.SALEDETAILID !== id),
  }
}

/**
 * The line must have its SALEDETAILID before it comes here, because gifts and discounts copy it.
 * Calling mainLine() a second time for the same sale would give another id and break the link.
 */
function withSale(order: SaleOrderInfo, sale: Sale, line: SaleDetailBO, APPLYPRODUCTID: string): SaleOrderInfo {
  // The keys after the spreads must stay last: they replace the blank links and the single
  // quantity that giftLine() sets. A gift of 2 with a product bought 3 times becomes 6. Discounts
  // are not multiplied.
  const gifts = sale.lstPromotionGift.map((row) => ({
    ...giftLine(row),
    ...particulars(row),
    APPLYPRODUCTID,
    APPLYSALEDETAILID: line.SALEDETAILID,
    QUANTITY: row.QUANTITY * sale.quantity,
  }))
  const discounts = sale.lstPromotionDiscount.map((row) => discountEntry(row, line))
  return extended(order, [line, ...gifts], discounts)
}

/**
 * Both lists are copied, but the lines already in them are shared with the old order. New entries
 * go to the end, so a main line stands directly before its gifts.
 */
function extended(order: SaleOrderInfo, lines: SaleDetailBO[], discounts: DiscountBO[]): SaleOrderInfo {
  return {
    ...order,
    SALEDETAILBOLIST: [...order.SALEDETAILBOLIST, ...lines],
    DISCOUNTBOLIST: [...order.DISCOUNTBOLIST, ...discounts],
  }
}

/**
 * A support of null or undefined gives 0 for both the amount and the program, but the two differ
 * in PRICESUPPORTREASON, where null gives the number 0. Without a priceWar the last spread adds no
 * keys at all, so the four gift fields are absent rather than empty.
 */
function mainLine({ product, quantity, support, priceWar }: Sale) {
  return {
    APPLYPRODUCTID: null,
    APPLYSALEDETAILID: null,
    ...anyLine(product),
    ...particulars(product),
    PROMOTIONID: 0,
    PROMOTIONLISTGROUPID: 0,
    PROMOTIONPRICE: 0,
    QUANTITY: quantity,
    ISPROMOTIONAUTOADD: true,
    ISOUTPUT: true,
    DISCOUNTCODE: 0,
    RETURNVALUE: 0,
    PRICESUPPORT: support?.PRICESUPPORT ?? 0,
    PRICESUPPORTREASON: support === null ? 0 : (support?.PRICESUPPORTREASON ?? ''),
    PRICESUPPORTPROGRAMID: support?.PRICESUPPORTPROGRAMID ?? 0,
    ...(priceWar && {
      PRODUCTGIFTPRICEWAR: 1,
      PRODUFTGIFTID: product.GIFTPRODUCTID,
      PRODUCTGIFTINVENTORYSTATUSID: product.GIFTINVENTORYSTATUSID,
      PRODUFTGIFTIDNAME: priceWar,
    }),
  }
}

/** A gift that belongs to no line. */
function giftLine(row: GiftRow) {
  return {
    APPLYPRODUCTID: '',
    APPLYSALEDETAILID: '',
    ...anyLine(row),
    PROMOTIONID: row.PROMOTIONID,
    PROMOTIONLISTGROUPID: row.PROMOTIONLISTGROUPID,
    PROMOTIONPRICE: row.PROMOTIONPRICE,
    QUANTITY: row.QUANTITY,
    ISPROMOTIONAUTOADD: false,
    ISOUTPUT: false,
    DISCOUNTCODE: row.DISCOUNTCODE,
    RETURNVALUE: row.RETURNVALUE,
    INSTOCKQUANTITY: row.INSTOCKQUANTITY,
    ISFIXED: row.ISFIXED > 0,
    INCLUISPERCENTDISCOUNT: row.INCLUISPERCENTDISCOUNT === 1,
    INCLUPROMOTIONPRICE: row.INCLUPROMOTIONPRICE,
  }
}

/**
 * Each call makes a new id, so the same goods added twice give two separate lines. All three sale
 * price fields start from the one SALEPRICE.
 */
function anyLine(goods: ProductERP | GiftRow) {
  return {
    SALEDETAILID: newGuid(),
    INVENTORYSTATUSID: goods.INVENTORYSTATUSID,
    PRODUCTID: goods.PRODUCTID,
    PRODUCTNAME: goods.PRODUCTNAME,
    IMEI: goods.IMEI,
    VAT: goods.VAT,
    VATPERCENT: goods.VATPERCENT,
    SALEPRICE: goods.SALEPRICE,
    RETAILPRICE: goods.SALEPRICE,
    SALEPRICEERP: goods.SALEPRICE,
    STANDARDSALEPRICE: goods.STANDARDSALEPRICE,
    COSTPRICE: goods.COSTPRICE,
    ISREQUESTIMEI: goods.ISREQUESTIMEI === 1,
    ROUNDLEVEL: goods.ROUNDLEVEL,
    MAINGROUPID: goods.MAINGROUPID,
  }
}

/** Every line has these but a gift to the whole order. */
function particulars({ PRODUCTSIZE, BRANDID, STANDARDPRICEAREASALEPRICE, ISSERVICE }: Goods) {
  return { PRODUCTSIZE, BRANDID, STANDARDPRICEAREASALEPRICE, ISSERVICE: ISSERVICE === 1 }
}

/**
 * Needs just the two ids of a line, so that a discount on the whole order can pass a bare pair
 * instead of a line. The amounts are copied as they are, and nothing is calculated here.
 */
function discountEntry(row: PromotionERP, line: Pick<SaleDetailBO, 'SALEDETAILID' | 'PRODUCTID'>): DiscountBO {
  return {
    SALEDETAILID: line.SALEDETAILID,
    DISCOUNTVALUE: row.DISCOUNTVALUE,
    PRODUCTID: line.PRODUCTID,
    PROMOTIONID: row.PROMOTIONID,
    PROMOTIONLISTGROUPID: row.PROMOTIONLISTGROUPID,
    ISPERCENTDISCOUNT: row.ISPERCENTDISCOUNT > 0,
    DISCOUNTMONEY: row.DISCOUNTMONEY,
    DISCOUNTCODE: row.DISCOUNTCODE,
    ROUNDMONEY: row.ROUNDMONEY,
  }
}
