export const newGoods = 1
export const usedGoods = 2
export const displayGoods = 3

export const inventoryStatusNames: Record<number, string> = {
  [newGoods]: 'Mới',
  [usedGoods]: 'Đã sử dụng',
  [displayGoods]: 'Hàng trưng bày',
}

/** What bears tax: `VAT` percent of `VATPERCENT` percent of its price. */
export interface Taxed {
  VAT: number
  VATPERCENT: number
}

/** What a product for sale and the product of a promotion both tell. Prices are before tax. */
export interface Goods extends Taxed {
  PRODUCTNAME: string
  INVENTORYSTATUSID: number
  IMEI: string | null
  SALEPRICE: number
  STANDARDSALEPRICE: number
  STANDARDPRICEAREASALEPRICE: number
  COSTPRICE: number
  /** 1: every item is tracked by its IMEI. */
  ISREQUESTIMEI: number
  ISSERVICE: number
  MAINGROUPID: number
  /** Its maker, not the company of a store. */
  BRANDID: number
  /** Volume of one unit. */
  PRODUCTSIZE: number
  /** 1 to 4: a reduced price goes down to tens, hundreds, thousands, ten thousands. */
  ROUNDLEVEL: number
}

/** One colour of new goods, or one used or display item. */
export interface ProductERP extends Goods {
  /** Its code, at times with blanks behind it. */
  PRODUCTID: string
  /** Its id in the catalogue, the same for all colours and items. */
  PRODUCTIDREF: number
  COLORNAME: string
  /** Stock of the store that was asked about. */
  QUANTITY: number
  /** The gift of a price war. */
  GIFTPRODUCTID: string | null
  GIFTINVENTORYSTATUSID: number
  ISAPPLYMININSTOCKQUANTITY: boolean | number
  /** 1 motorbike, 2 truck. */
  DELIVERYVEHICLES: number
}

/** An amount that the seller may take off the price with tax. */
export interface PriceSupport {
  PRICESUPPORT: number
  PRICESUPPORTREASON: string
  PRICESUPPORTPROGRAMID: number
}

export function sameCode(one: string | null | undefined, other: string | null | undefined): boolean {
  return one?.trim() === other?.trim()
}
