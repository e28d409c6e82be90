import type { Goods } from '../ProductERP'

/** How the discount and the gifts of a group go together. */
export const groupTypes = {
  discountOrGift: 0,
  discountAndOrGifts: 1,
  allTogether: 2,
  discountOnceGiftsRunOut: 3,
}

/** One product of a group of a promotion. A group without products is one row that carries only its discount. */
export interface PromotionERP extends Goods {
  PROMOTIONID: number
  PROMOTIONNAME: string
  PROMOTIONLISTGROUPID: number
  PROMOTIONLISTGROUPNAME: string
  /** One of `groupTypes`. */
  PROMOTIONLISTGROUPTYPE: number
  /** 0: comes with the purchase; else a deal, a further product at a lower price. */
  ISSALEPROMOTIONLISTGROUP: number
  PRODUCTID: string | null
  QUANTITY: number
  INSTOCKQUANTITY: number
  /** 0: its stock doesn't limit it. */
  ISCHECKSTOCKQUANTITY: number
  /** What the customer pays for it, before tax. */
  PROMOTIONPRICE: number
  /** A percentage when `ISPERCENTDISCOUNT` is above 0, else money. */
  DISCOUNTVALUE: number
  ISPERCENTDISCOUNT: number
  /** 1: the group's gifts are taken together; 0: one of them is chosen. */
  ISFIXED: number
  /** Above 0: `DESCRIPTION` tells a condition. */
  ISCONDITION: number
  DESCRIPTION: string | null
  /** How many deals the group has, and how many gifts. */
  TOTALSALEDISCOUNTQUANTITY: number
  TOTALPROMOTIONQUANTITY: number

  // These only travel on into the order.
  DISCOUNTMONEY: number
  DISCOUNTCODE: number
  ROUNDMONEY: number
  RETURNVALUE: number
  INCLUISPERCENTDISCOUNT: number
  INCLUPROMOTIONPRICE: number

  // The first row of a reply speaks for all of it.
  /** The promotions that apply, joined by commas in the order in which they are shown. */
  lstPromotionId?: string | null
  /** For a product: the name of the gift of a price war. */
  ProductPriceWar?: string | null
  /** For an order: the products that its promotions apply to. */
  ProductIDList?: string | string[]
}

export type GiftRow = PromotionERP & { PRODUCTID: string }

/** Choosing the first sets the second aside. The reverse needs a pair of its own. */
export interface PromotionExclude {
  PROMOTIONID: number
  EXCLUDEPROMOTIONID: number
}

export function isGift(row: PromotionERP): row is GiftRow {
  return Boolean(row.PRODUCTID)
}

export function isDeal(row: PromotionERP): boolean {
  return row.ISSALEPROMOTIONLISTGROUP !== 0
}

export function isAvailable(row: PromotionERP): boolean {
  return row.INSTOCKQUANTITY > 0 || row.ISCHECKSTOCKQUANTITY === 0
}

export function isSoldOut(row: PromotionERP): boolean {
  return row.INSTOCKQUANTITY === 0 && row.ISCHECKSTOCKQUANTITY === 1
}

/** The same for all rows of one group of one promotion. */
export function groupKey(row: PromotionERP): string {
  return `${row.PROMOTIONLISTGROUPID}-${row.PROMOTIONID}`
}
