import { Part } from '@/app/Part'
import { DeliveryNevraFactory } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import { isFinished, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { failsAs } from '@/module/offlineapp/delivery/failsAs'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { attempt } from '../run/attempt'

/** An order that was moved to another slot keeps its `index`, so the slot counts first. */
function byPlace(one: DeliverySaleOrder, other: DeliverySaleOrder): number {
  if (one.deliveryTime < other.deliveryTime) return -1
  if (one.deliveryTime > other.deliveryTime) return 1
  return one.index! - other.index!
}

/** The orders that are still to be delivered, in route order. */
export class RunOrders extends Part {
  lstSaleOrder: DeliverySaleOrder[] = []

  /** Every row of the user's run: finished orders stay there until the service has their last action. */
  async getSaleOrderFromSqlite(): Promise<DeliverySaleOrder[]> {
    const rows = await failsAs('getSaleOrderFromSqlite', this.app.use(DeliveryNevraFactory).GetSaleOrderFromSqlite())
    return rows.filter(({ driver }) => this.app.use(PersonalRecords).isOwn(driver))
  }

  load(): Promise<void> {
    return attempt(this.app, 'Đang tải tuyến giao…', async () => {
      const rows = await this.getSaleOrderFromSqlite()
      this.lstSaleOrder = rows.filter((order) => !isFinished(order) && order.index !== undefined).sort(byPlace)
    })
  }

  /** Takes over the status with which an order was stored. */
  follow(order: DeliverySaleOrder, { statusID }: DeliverySaleOrder): void {
    order.statusID = statusID
    if (isFinished(order)) this.lstSaleOrder = this.lstSaleOrder.filter((other) => other !== order)
  }

  /** Puts these orders into that slot. */
  moveTo(deliveryTime: string, orders: DeliverySaleOrder[]): void {
    for (const order of orders) order.deliveryTime = deliveryTime
    this.lstSaleOrder.sort(byPlace)
  }

  /** Moves an order one place within its slot: `type` 1 up, 0 down. */
  orderSO(so: DeliverySaleOrder, type: 0 | 1): Promise<void> {
    const slot = this.lstSaleOrder.filter(({ deliveryTime }) => deliveryTime === so.deliveryTime)
    const neighbour = slot[slot.indexOf(so) + (type === 1 ? -1 : 1)]
    const marked = this.lstSaleOrder.filter(({ changed }) => changed)
    if (neighbour) [so.index, neighbour.index] = [neighbour.index, so.index]
    for (const order of this.lstSaleOrder) order.changed = order === so && neighbour !== undefined
    this.lstSaleOrder.sort(byPlace)
    const factory = this.app.use(DeliveryNevraFactory)
    const touched = new Set(neighbour ? [so, neighbour, ...marked] : marked)
    // Asked for all at once, so that they are all stored also when the page is left meanwhile.
    const stores = [...touched].map(({ saleOrderID, index, changed }) =>
      factory.ChangeSaleOrder(saleOrderID, (stored) => Object.assign(stored, { index, changed })),
    )
    return attempt(this.app, 'Đang lưu thứ tự giao…', () => Promise.all(stores))
  }
}
