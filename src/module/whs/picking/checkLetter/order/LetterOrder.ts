import type { App } from '@/app/App'
import type { LockedAreasReply } from '@/module/whs/data/picking/operations/orders'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import { knowsOutputLocation } from '../../shared/orders/knowsOutputLocation'
import { SingleOrder, type SingleOrderRules } from '../../shared/orders/SingleOrder'

/** The sale order behind a suggested request. It outlasts the page, as the request may be scanned the next time. */
const saleOrderOf = (request: string) => 'saleOrder ' + request.trim()

/** The order on the screen: a scanned one, or a pickup request that the server has suggested. */
export class LetterOrder extends SingleOrder<LockedAreasReply> {
  constructor(app: App, rules: Omit<SingleOrderRules<LockedAreasReply>, 'locks'>) {
    super(app, { ...rules, locks: true }, 'listVourcherV2')
  }

  /** As the server wrote it; empty without an order. */
  get code(): string {
    return this.codes[0] ?? ''
  }

  /** The sale order behind a suggested request; empty for any other order. */
  get StoreChangeOrderID(): string {
    return this.app.$localstorage.getObject<string>(saleOrderOf(this.code)) ?? ''
  }

  /** To remove a suggested request would end it at the server. */
  override knowsOutputLocation(): boolean {
    return knowsOutputLocation(this.app, this.OutputLocationID, 'thoát tool rồi mở lại lệnh chia')
  }

  async SuggestPickingSO(requestPickupType: number): Promise<void> {
    const { UserName, globals } = this.app.root
    const request = this.app
      .use(PickingProductFactory)
      .SuggestPickingRPForDC({ UserName, StoreID: globals!.STOREINFO!.storeIDField, requestPickupType })
    const reply = await consentOf(this.app, request, 'Đang tìm yêu cầu lấy hàng…')
    if (!reply) return
    const { Data } = reply
    if (Data) this.app.$localstorage.setObject(saleOrderOf(Data.REQUESTPICKUPID), Data.SALEORDERID)
    await this.scan(Data?.REQUESTPICKUPID.trim() ?? '')
  }

  /** The other voice screens share the pick lines, so their orders go with those. */
  forgetOtherScreens(): void {
    this.storeOver({ listSO: [] }, 'listVourcher')
  }

  /** The order leaves the screen and the device. */
  end(): void {
    this.app.$localstorage.remove(saleOrderOf(this.code))
    this.clear()
    this.store(null)
  }
}
