/*
 * Prepares a signed-in phone with a long shopping cart in its storage and times how long the cart
 * page takes to open. open() writes the cart once; timeOpening() can then be repeated, since it
 * ends on the home page where it began.
 */
import { Cache_ShoppingCart } from '@/app/storageKeys'
import { newSaleOrder, type SaleDetailBO, type SaleOrderInfo } from '@/module/product/shared/order/SaleOrderInfo'
import { PersonalStore } from '@/services/session/PersonalStore'
import { sellerStore, television } from '@practice/sales/catalogue'
import { memoryStore } from '@tests/support/memoryDevice'
import type { Phone } from '@tests/support/Phone'
import { timedPhone, timeOpening } from './timedPhone'

const user = '2101'

/** A stored cart in which every product has a discount, and a gift as its second line. */
export class LongCart {
  static async open(lines: number): Promise<LongCart> {
    const phone = await timedPhone()
    await phone.signIn({ user })
    await phone.see(phone.button('Menu phải'))
    const stored = memoryStore()
    // Half as many products as lines, since orderOf makes two lines for each: 500 lines come from
    // 250 products. An odd count would be rounded up to the next pair. Writing through
    // PersonalStore into memory first gives the records the keys under which the app looks for
    // this user's cart.
    new PersonalStore(stored, () => user, '').setItem(Cache_ShoppingCart, JSON.stringify(orderOf(lines / 2)))
    await phone.page.evaluate((records) => void Object.assign(localStorage, records), stored.content)
    return new LongCart(phone)
  }

  private constructor(readonly phone: Phone) {}

  /** From the home page to all lines and their total, and back. */
  async timeOpening(): Promise<number> {
    const { phone } = this
    const time = await timeOpening(phone, '/shoppingcart', 'Tổng tiền')
    await phone.page.evaluate(() => (location.hash = '/'))
    // Waits until the cart's table is gone, or the next opening could find the old one and end too
    // early.
    await phone.seeNo(phone.page.locator('table'))
    return time
  }
}

function orderOf(products: number): SaleOrderInfo {
  const order = { ...newSaleOrder(), STOREID: sellerStore, OUTPUTSTOREID: sellerStore }
  const promotion = { PROMOTIONID: 0, PROMOTIONLISTGROUPID: 0 }
  for (let index = 0; index < products; index++) {
    const ids = { SALEDETAILID: `line ${index}`, PRODUCTID: '2100041' }
    const line: SaleDetailBO = {
      ...ids,
      ...promotion,
      APPLYSALEDETAILID: null,
      APPLYPRODUCTID: null,
      PRODUCTNAME: `${television.name} ${index}`,
      INVENTORYSTATUSID: 1,
      IMEI: null,
      MAINGROUPID: television.mainGroup,
      QUANTITY: 1,
      SALEPRICE: 8_000_000,
      PROMOTIONPRICE: 0,
      VAT: 10,
      VATPERCENT: 100,
    }
    // The gift copies its product's line but has its own SALEDETAILID and refers to that line
    // through the two APPLY fields.
    const gift = { SALEDETAILID: `gift ${index}`, APPLYSALEDETAILID: ids.SALEDETAILID, APPLYPRODUCTID: ids.PRODUCTID }
    order.SALEDETAILBOLIST.push(line, { ...line, ...gift, PRODUCTNAME: 'Giá treo tường' })
    const discount = { DISCOUNTVALUE: 7, ISPERCENTDISCOUNT: true, DISCOUNTMONEY: 0, DISCOUNTCODE: 0, ROUNDMONEY: 0 }
    order.DISCOUNTBOLIST.push({ ...ids, ...promotion, ...discount })
  }
  return order
}
