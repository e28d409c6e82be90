import type { Goods, ProductERP } from '@/module/product/shared/ProductERP'
import type { PromotionERP } from '@/module/product/shared/promotions/PromotionERP'
import type { Item } from './catalogue'
import type { Group, Offer, Promotion } from './promotions'
import type { SalesCounter } from './SalesCounter'

/** The back office keeps codes in a column of fixed width. */
export const paddedCode = ({ code }: Item) => code.padEnd(10)

export function productRecord(item: Item, store: number): ProductERP {
  const { product } = item
  return {
    ...goods(item),
    PRODUCTID: paddedCode(item),
    PRODUCTIDREF: product.id,
    COLORNAME: item.color,
    QUANTITY: item.stock[store] ?? 0,
    GIFTPRODUCTID: product.priceWar?.code ?? null,
    GIFTINVENTORYSTATUSID: product.priceWar ? 1 : 0,
    ISAPPLYMININSTOCKQUANTITY: Boolean(product.priceWar),
    DELIVERYVEHICLES: product.isBulky ? 2 : 1,
  }
}

/** One row for each colour of each offer; a group that offers nothing has one row for its discount. */
export function promotionRows(
  counter: SalesCounter,
  promotion: Promotion,
  group: Group,
  offers: Offer[] | undefined,
  store: number,
): PromotionERP[] {
  const row = (item?: Item, price = 0): PromotionERP => ({
    ...goods(item),
    PROMOTIONID: promotion.id,
    PROMOTIONNAME: promotion.name,
    PROMOTIONLISTGROUPID: group.id,
    PROMOTIONLISTGROUPNAME: group.name,
    PROMOTIONLISTGROUPTYPE: group.type,
    ISSALEPROMOTIONLISTGROUP: group.isDeal ? 1 : 0,
    PRODUCTID: item ? paddedCode(item) : null,
    QUANTITY: 1,
    INSTOCKQUANTITY: item?.stock[store] ?? 0,
    ISCHECKSTOCKQUANTITY: 1,
    PROMOTIONPRICE: price,
    DISCOUNTVALUE: group.percent ?? group.amount ?? 0,
    ISPERCENTDISCOUNT: group.percent ? 1 : 0,
    ISFIXED: group.isFixed ? 1 : 0,
    ISCONDITION: 0,
    DESCRIPTION: group.condition ?? null,
    TOTALSALEDISCOUNTQUANTITY: group.searched ? 40 : 0,
    TOTALPROMOTIONQUANTITY: 0,
    DISCOUNTMONEY: 0,
    DISCOUNTCODE: 0,
    ROUNDMONEY: 0,
    RETURNVALUE: 0,
    INCLUISPERCENTDISCOUNT: 0,
    INCLUPROMOTIONPRICE: 0,
  })
  const rows = offers?.flatMap(([{ id }, price]) => counter.itemsOf(id, 1).map((item) => row(item, price))) ?? [row()]
  if (rows[0] && group.condition) rows[0].ISCONDITION = 1
  return rows
}

function goods(item: Item | undefined): Goods {
  const price = item?.price ?? 0
  return {
    PRODUCTNAME: item ? `${item.product.name} ${item.color}` : '',
    INVENTORYSTATUSID: item?.status ?? 0,
    IMEI: item?.imei ?? null,
    SALEPRICE: price,
    STANDARDSALEPRICE: Math.round(price * 1.05),
    STANDARDPRICEAREASALEPRICE: Math.round(price * 1.1),
    COSTPRICE: Math.round(price * 0.8),
    VAT: 10,
    VATPERCENT: 100,
    ISREQUESTIMEI: item?.product.hasImei ? 1 : 0,
    ISSERVICE: 0,
    MAINGROUPID: item?.product.mainGroup ?? 0,
    BRANDID: item?.product.brand ?? 0,
    PRODUCTSIZE: item?.product.size ?? 0,
    ROUNDLEVEL: 3,
  }
}
