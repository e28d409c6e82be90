/*
 * Books a sale in the back office: it finds the goods of each line, checks stock, delivery and
 * stamping, and works out the price itself. Line amounts are computed first, then the order-wide
 * discount is taken from their sum. Totals can therefore differ from what the app sent.
 */
import type { DiscountBO, SaleDetailBO, SaleOrderInfo } from '@/module/product/shared/order/SaleOrderInfo'
import { accessoryGroups, priceWithTax, stampGroups, type Item } from './catalogue'
import { coveredByOrderPromotions, groupOf } from './promotions'
import type { SalesCounter } from './SalesCounter'

/** The back office's rule for a discounted accessory: to the nearest thousand. */
export function roundAccessory(amount: number): number {
  // Halves go up: 247,500 becomes 248,000.
  return Math.round(amount / 1000) * 1000
}

/** Takes the goods from the stock and keeps the order. What it throws is why the order is refused. */
export function bookOrder(counter: SalesCounter, order: SaleOrderInfo): void {
  const lines = order.SALEDETAILBOLIST.map((line) => {
    const item = counter.find(line.PRODUCTID, line.INVENTORYSTATUSID, line.IMEI)
    if (!item) throw new Error(`Không có sản phẩm ${line.PRODUCTID}`)
    // A store without an entry counts as having none. Taking 3 of 3 leaves 0 and passes.
    const left = (item.stock[order.OUTPUTSTOREID] ?? 0) - line.QUANTITY
    if (left < 0) throw new Error(`Kho xuất không đủ tồn ${line.PRODUCTNAME}`)
    item.stock[order.OUTPUTSTOREID] = left
    if (item.product.isBulky && order.DELIVERYTYPE === 1) throw new Error(`${item.product.name} phải giao tận nơi`)
    // The stamping employee is recorded as a process entry that carries the line's id. It is asked
    // for only with used goods of the stamp groups, such as the watches.
    const isStamped = order.SALEORDERPROCESSBOLIST.some((entry) => entry.SALEORDERDETAILID === line.SALEDETAILID)
    if (item.status === 2 && stampGroups.includes(item.product.mainGroup) && !isStamped)
      throw new Error(`${item.product.name} chưa có nhân viên dán tem`)
    return { line, item, amount: unitAmount(line, item, order.DISCOUNTBOLIST) * line.QUANTITY }
  })
  if (order.DELIVERYTYPE !== 1 && !order.DELIVERYVEHICLES) throw new Error('Đơn giao hàng chưa có phương tiện')

  const sum = (parts: typeof lines) => parts.reduce((total, { amount }) => total + amount, 0)
  // Only these goods count toward the order-wide discount, though the total includes every line.
  const covered = lines.filter(({ item }) => coveredByOrderPromotions.includes(item.product))
  counter.orders.push({ order, total: sum(lines) - discount(sum(covered), '', order.DISCOUNTBOLIST) })
}

/** By the back office's own prices and promotions: of the line it believes only what was chosen. */
function unitAmount(line: SaleDetailBO, { product, price }: Item, discounts: DiscountBO[]): number {
  // A promotional line costs what its offer says, or nothing if the offer has no price. Line
  // discounts and price support don't reach it.
  if (line.PROMOTIONID) {
    const { offers = [], searched = [] } = groupOf(line.PROMOTIONLISTGROUPID)
    const offer = [...offers, ...searched].find(([offered]) => offered === product)
    if (!offer) throw new Error(`${product.name} không thuộc khuyến mãi ${line.PROMOTIONID}`)
    return priceWithTax(offer[1] ?? 0)
  }
  const full = priceWithTax(price)
  const off = discount(full, line.SALEDETAILID, discounts)
  const amount = full - off - (line.PRICESUPPORT ?? 0)
  // Earphones cost 275,000 with tax; 10 % off leaves 247,500, which rounds to 248,000 as an
  // accessory. Other reduced prices are cut down to the thousand, and a full price stays as it is.
  if (off > 0 && accessoryGroups.includes(product.mainGroup)) return roundAccessory(amount)
  return amount < full ? Math.floor(amount / 1000) * 1000 : amount
}

/**
 * Each discount is worked out on the same starting price, not on what the previous one left: 10 %
 * and 5 % of 200,000 make 30,000. A group may give a percentage, an amount or both.
 */
function discount(price: number, lineId: string, discounts: DiscountBO[]): number {
  return discounts
    .filter(({ SALEDETAILID }) => SALEDETAILID === lineId)
    .map(({ PROMOTIONLISTGROUPID }) => groupOf(PROMOTIONLISTGROUPID))
    .reduce((total, { percent = 0, amount = 0 }) => total + (price * percent) / 100 + amount, 0)
}
