import type { Hono } from 'hono'
import { addDays } from '@/lib/dates'
import type { PriceSupport } from '@/module/product/shared/ProductERP'
import type { ProductColor, ProductFifo, StoreInStock } from '@/module/product/shared/servers/productReplies'
import type { ProductAtStore, ProductService } from '@/module/product/shared/servers/ProductService'
import { picturesPath } from '../../deployment/pictures'
import { webService } from '../../operations'
import type { World } from '../../World'
import { phone, sellerStore } from '../catalogue'
import { paddedCode, productRecord } from '../records'
import { SalesCounter, serverDate } from '../SalesCounter'
import { erp } from './paths'

type Fields<Name extends Exclude<keyof ProductService, 'app'>> = Parameters<ProductService[Name]>[0]

/** What the stores have of a product, who has reserved it, and what sellers report about it. */
export function stockRoutes(routes: Hono, world: World): void {
  const counter = world.use(SalesCounter)
  const locksOf = (productId: number, store: unknown) =>
    productId === phone.id && Number(store) === sellerStore ? counter.locks : []

  webService<ProductAtStore>(routes, erp + 'GetProductInfo', 'text', (asked) => {
    const items = counter.itemsOf(asked.intProductIDRef, asked.intInventoryStatusId)
    if (items.length === 0) return 'Sản phẩm không có hàng ở trạng thái này'
    return items.map((item) => productRecord(item, asked.StoreId))
  })
  webService<ProductAtStore>(routes, erp + 'GetProductCorlor', 'record', (asked, origin): ProductColor[] =>
    counter.itemsOf(asked.intProductIDRef, asked.intInventoryStatusId).map((item) => ({
      ProductId: paddedCode(item),
      ColorName: item.color,
      ImageUrl: `//${new URL(origin).host}${picturesPath}/${item.code}.jpg`,
      Quantity: item.stock[asked.StoreId] ?? 0,
      Lockquantity: locksOf(item.product.id, asked.StoreId).filter((lock) => lock.COLORNAME === item.color).length,
    })),
  )
  webService<Fields<'GetProductInStock'>>(routes, erp + 'GetStoresInStockNearest', 'text', (asked): StoreInStock[] =>
    Object.entries(counter.find(asked.ProductId, asked.InventoryStatusId)?.stock ?? {})
      .filter(([id, stock]) => Number(id) !== asked.StoreId && stock > 0)
      .map(([id, QUANTITY]) => {
        const { name, info } = world.stores.get(Number(id))!
        return { STOREID: Number(id), STORENAME: name, QUANTITY, BRANDID: info?.siteIDField ?? 3 }
      }),
  )
  webService<Fields<'LoadPriceSupport'>>(routes, erp + 'GetPriceProduct', 'text', (asked): PriceSupport[] =>
    (counter.find(asked.ProductId, asked.InventoryStatusId)?.product.support ?? []).map((PRICESUPPORT, index) => ({
      PRICESUPPORT,
      PRICESUPPORTREASON: 'Vòng quay may mắn',
      PRICESUPPORTPROGRAMID: 91 + index,
    })),
  )
  webService<Fields<'GetProductFifo'>>(routes, erp + 'GetProductFifo', 'text', (asked): ProductFifo[] => {
    const stock = counter.find(asked.strProductID, 1)?.stock[Number(asked.intStoreID)] ?? 0
    const cameIn = (daysAgo: number, QUANTITY: number) => ({
      BUYINPUTDATE: serverDate(addDays(new Date(), -daysAgo)),
      QUANTITY,
    })
    return [cameIn(40, Math.min(stock, 1)), cameIn(6, stock - 1)].filter(({ QUANTITY }) => QUANTITY > 0)
  })
  webService<Fields<'GetLockProductInfo'>>(routes, erp + 'GetLockProductInfo', 'text', (asked) =>
    locksOf(asked.intProductIDRef, asked.intStoreID),
  )
  webService<Fields<'UpdateNewStaffUser'>>(routes, erp + 'UpdateNewStaffUser', 'record', (asked) => {
    const lock = counter.locks.find(({ TYPE, SALEORDERID }) => TYPE === 1 && SALEORDERID === asked.strSaleorderID)
    const person = world.users.get(asked.strStaffUser)
    if (!lock || !person) return 'Không tìm thấy đơn hàng đặt trước'
    Object.assign(lock, { STAFFUSER: person.UserName, STAFFFULLNAME: person.FullName })
    return 'succeed'
  })
  webService<Fields<'ReportError'>>(routes, erp + 'ReportError', 'record', ({ strUrl, strContent, strUsername }) => {
    counter.errorReports.push({ strUrl, strContent, strUsername })
    return 'success'
  })
  webService<Fields<'ReportHighPrice'>>(routes, erp + 'ReportHighPrice', 'record', ({ objPriceOfStoreBO }) => {
    counter.priceReports.push(objPriceOfStoreBO)
    return 'success'
  })
}
