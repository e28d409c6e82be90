/*
 * Looks up sold stickers by IMEI or phone number, lets a replacement be chosen for each group and
 * orders it. `getStickerWarrantyByIMEIPhone` fills `lstSaleOrder` with groups, and `changeProduct`
 * and `createOrder` then change those same objects. The flags on the groups also lock the lookup:
 * while an order is being sent the list must not be replaced, or its state would be lost.
 * `AcceptedOrders` outlives the list and only alters the question.
 */
import { networkText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { Latest } from '@/lib/Latest'
import { barePhoneNumber } from '@/lib/text'
import { failed } from '@/services/servers/failed'
import { submit } from '@/services/servers/submit'
import { PhoneStickerService, type StickerWarrantyInfo } from '../shared/PhoneStickerService'
import { AcceptedOrders, stickerOf } from './AcceptedOrders'
import {
  fallbackChoice,
  warrantyEntries,
  type StickerWarrantyGroup,
  type StickerWarrantySaleOrder,
} from './warrantyEntries'

/** Finds the stickers that were sold with a device, and replaces one under warranty. */
export class StickerWarrantyController extends Screen {
  /** 0: by IMEI; 1: by the customer's phone. */
  searchType = 0
  /** As it was for the last lookup: with an empty box, another choice starts none. */
  searchedType = 0
  keyword = ''
  showLoading = false
  /** Null until a lookup has answered. */
  lstSaleOrder: StickerWarrantySaleOrder[] | null = null
  readonly #accepted = this.app.use(AcceptedOrders)
  readonly #latest = new Latest()

  get disableSearch(): boolean {
    return this.showLoading || this.isCreatingOrder
  }

  /** Nothing is searched for meanwhile. */
  get isCreatingOrder(): boolean {
    // Before a lookup has answered there are no groups, so the result is false.
    const groups = this.lstSaleOrder?.flatMap(({ lstGroup }) => lstGroup) ?? []
    return groups.some((group) => group.isCreatingOrder)
  }

  async getStickerWarrantyByIMEIPhone(): Promise<void> {
    const keyword = this.searchType === 0 ? this.keyword.trim() : barePhoneNumber(this.keyword.trim())
    // A keyword of one character, or none after trimming, leaves the present list as it is.
    if (keyword.length < 2 || this.isCreatingOrder) return
    this.showLoading = true
    this.searchedType = this.searchType
    // Cleared before the request, so after a failure the list stays null and no old rows stand
    // under the new keyword.
    this.lstSaleOrder = null
    const rows = await this.#latest.take(
      this.app.use(PhoneStickerService).getStickerWarrantyByIMEIPhone({
        strIMEI: this.searchType === 0 ? keyword : '',
        strCustomerPhone: this.searchType === 0 ? '' : keyword,
        strStoreID: this.root.user?.storeid,
      }),
    )
    this.showLoading = false
    if (rows === failed) return this.app.alert(networkText)
    this.lstSaleOrder = warrantyEntries(rows)
  }

  changeProduct(group: StickerWarrantyGroup, row: StickerWarrantyInfo): void {
    const isOut = row.INSTOCKQUANTITY === 0
    if (isOut) this.app.alert('Miếng dán không tồn kho!')
    // A product without stock is never kept as the choice; the sold sticker takes its place if in
    // stock, otherwise only its name.
    group.product = isOut ? fallbackChoice(group.lstProduct) : row
  }

  async createOrder(group: StickerWarrantyGroup): Promise<void> {
    // Covers the time of the question too, when `isCreatingOrder` is still false.
    if (group.clicked) return
    // Compared by identity: a choice that is only a name is no element of `lstProduct`, so it
    // finds nothing and ends in the alert.
    const choice = group.lstProduct.find((row) => row === group.product)
    if (!choice?.INSTOCKQUANTITY)
      return this.app.alert(`Vui lòng chọn sản phẩm để bảo hành cho "${group.product.INPUTPRODUCTNAME}"!`)
    // Must come before the first `await`, or a second tap would pass the check above.
    group.clicked = true
    const sticker = stickerOf(group)
    // That order may have been cancelled since.
    const earlier = this.#accepted.has(sticker) ? 'Máy này đã tạo đơn hàng bảo hành cho miếng dán này. ' : ''
    group.createdOrder = await submit(this.app, {
      question: `${earlier}Bạn muốn tạo đơn hàng bảo hành cho "${choice.INPUTPRODUCTNAME}" bằng "${choice.PRODUCTNAME}"?`,
      send: () => {
        // Set only when sending begins, so an open question doesn't disable the search.
        group.isCreatingOrder = true
        return this.#send(choice)
      },
      once: 'sticker ' + sticker,
    })
    // The list stays open to taps meanwhile; what is shown as ordered must be what was sent.
    if (group.createdOrder) {
      group.product = choice
      this.#accepted.set(sticker, true)
    }
    // Runs after success and failure alike; after a failure `createdOrder` is false and the group
    // can be ordered again.
    group.isCreatingOrder = group.clicked = false
  }

  /**
   * Takes the row instead of the group, so a tap on another product during the wait can't change
   * what is sent.
   */
  #send(choice: StickerWarrantyInfo) {
    const user = this.root.user
    return this.app.use(PhoneStickerService).createOrder({
      intStoreID: user?.storeid,
      strOldSaleOrderID: choice.SALEORDERID,
      strProductID: choice.PRODUCTID,
      strIMEI: choice.IMEI,
      strCustomerName: choice.CUSTOMERNAME,
      strPhoneNumber: choice.CUSTOMERPHONE,
      strUserName: user?.username,
      intCustomerID: choice.CUSTOMERID,
    })
  }
}
