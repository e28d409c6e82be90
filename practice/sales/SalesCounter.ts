/*
 * Holds the state of the practice back office for sales: the goods with their stock, the booked
 * orders and the reports sent in. Booking an order looks its goods up here, lowers their stock in
 * place and appends the order with its total. Constructing it also registers two stores and their
 * staff in the world.
 */
import { addDays } from '@/lib/dates'
import type { SaleOrderInfo } from '@/module/product/shared/order/SaleOrderInfo'
import type { LockProductInfo, PriceOfStoreBO } from '@/module/product/shared/servers/productReplies'
import type { World } from '../World'
import { sampleItems, sellerStore, sisterStore, type Item, type Product } from './catalogue'

/**
 * Milliseconds since 1970 with a fixed +0700 mark: the epoch itself gives /Date(0+0700)/. The mark
 * doesn't shift the number.
 */
export const serverDate = (date: Date) => `/Date(${date.getTime()}+0700)/`

/** What the back office knows of the stores' sales. */
export class SalesCounter {
  /**
   * Shared, changeable records: lookups return these very objects, so a change of stock shows
   * everywhere.
   */
  readonly items = sampleItems()
  /** As they came, with what the back office makes each of them cost. */
  readonly orders: { order: SaleOrderInfo; total: number }[] = []
  readonly errorReports: { strUrl: string; strContent: string; strUsername?: string }[] = []
  readonly priceReports: PriceOfStoreBO[] = []
  /** Reservations of the black phone. */
  readonly locks = sampleLocks()
  failsRounding = false

  constructor({ stores, users }: World) {
    stores.set(sellerStore, { name: 'Điện máy Tân Phong', info: { siteIDField: 2 } })
    stores.set(sisterStore, { name: 'Điện máy Bến Nghé', info: { siteIDField: 2 } })
    const staff = { '2101': 'Trần Thị Mai', 'kt-2102': 'Võ Văn Tâm' }
    for (const [UserName, FullName] of Object.entries(staff))
      users.set(UserName, { UserName, FullName, password: '1', StoreID: sellerStore })
  }

  get products(): Product[] {
    // Colours and conditions of a product point to one object, so the set keeps the phone once
    // although it has four items.
    return [...new Set(this.items.map(({ product }) => product))]
  }

  itemsOf(productId: number, status: number): Item[] {
    return this.items.filter((item) => item.product.id === productId && item.status === status)
  }

  /**
   * Without an IMEI the first item of that code and status is returned; with one, it must match
   * exactly. Status matters because a new and a used phone can share a code.
   */
  find(code: string, status: number, imei?: string | null): Item | undefined {
    return this.items.find(
      (item) => item.code === code.trim() && item.status === status && (!imei || item.imei === imei),
    )
  }
}

function sampleLocks(): LockProductInfo[] {
  const common = {
    CREATEDATE: serverDate(addDays(new Date(), -2)),
    COLORNAME: 'Đen',
    STAFFUSER: '2001',
    STAFFFULLNAME: 'Lê Minh Khoa',
    STAFFUSERPHONE: '0903000111 ',
  }
  return [
    {
      ...common,
      TYPE: 1,
      SALEORDERID: 'SO2621000007',
      CUSTOMERNAME: 'Phan Thanh Hà',
      CUSTOMERPHONE: '0908123456',
      CONTACTUSER: '2001',
      CONTACTPHONE: '0903000111',
      STAFFSTORENAME: 'Siêu thị Nguyễn Trãi',
    },
    { ...common, TYPE: 2, SALEORDERID: 'CK2621000012' },
    { ...common, TYPE: 3, SALEORDERID: 'CD2621000003' },
  ]
}
