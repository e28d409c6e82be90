import type { App } from '@/app/App'
import { newGuid } from '@/lib/newGuid'
import { DeliveryNevraFactory } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import { DeliveryReplay } from '@/module/offlineapp/delivery/DeliveryReplay'
import { Status, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { PersonalRecords } from '@/services/session/PersonalRecords'

/**
 * Makes room for orders that the service has given to this user, though another driver of this phone had them. What that
 * driver did with them still goes out, and money is still owed, from a row of its own.
 */
export async function takeOver(app: App, orders: DeliverySaleOrder[]): Promise<void> {
  const factory = app.use(DeliveryNevraFactory)
  const codes = orders.map(({ saleOrderID }) => saleOrderID)
  const others = async () =>
    (await factory.GetSaleOrderFromSqlite()).filter(
      ({ saleOrderID, driver }) => codes.includes(saleOrderID) && !app.use(PersonalRecords).isOwn(driver),
    )
  if ((await others()).length === 0) return
  await app.use(DeliveryReplay).betweenPasses(async () => {
    for (const order of await others()) {
      if (order.actions?.length || order.paidByCard !== undefined)
        await factory.MoveSaleOrder({ ...order, statusID: Status.cancelled }, `${order.saleOrderID} ${newGuid()}`)
      else await factory.DeleteSaleOrderFromSqlite(order.saleOrderID)
    }
  })
}

/** The order's own code, also of one that was moved to make room. */
export function codeOf({ saleOrderID }: DeliverySaleOrder): string {
  return saleOrderID.split(' ')[0]!
}
