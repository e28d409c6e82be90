import type { App } from '@/app/App'
import { DeliveryNevraFactory } from './DeliveryNevraFactory'
import { isSettled, type DeliveryAction, type DeliverySaleOrder } from './DeliverySaleOrder'
import { countRefusal, sendAction } from './sendAction'

/**
 * Tries an order that was given up: its actions go in order, and one that is refused holds back none behind it. Once one
 * behind it may have reached the service, it never goes again, because it would undo that.
 */
export async function retryGivenUp(app: App, { saleOrderID }: DeliverySaleOrder): Promise<void> {
  const factory = app.use(DeliveryNevraFactory)
  let overtaken = 0
  for (let place = 0; ;) {
    // Stored before it goes out: whatever happens then, those before it stay behind.
    const order = await factory.ChangeSaleOrder(saleOrderID, (stored) => {
      overtaken = stored.overtaken ?? 0
      place = Math.max(place, overtaken)
      if (stored.actions?.[place]) stored.overtaken = place
    })
    const action = order?.actions?.[place]
    if (!action) return
    const sent = JSON.stringify(action)
    const outcome = await sendAction(app, order, action)
    if (outcome === 'unjudged') return
    if (outcome !== 'accepted') {
      await factory.ChangeSaleOrder(saleOrderID, (stored) => {
        countRefusal(stored.actions![place]!, outcome.refusal)
        stored.overtaken = overtaken
      })
      place++
      continue
    }
    let dropped = order.actions!.slice(0, place)
    if (isSettled({ ...order, actions: order.actions!.slice(place + 1) }))
      await factory.DeleteSaleOrderFromSqlite(saleOrderID)
    else
      await factory.ChangeSaleOrder(saleOrderID, (stored) => {
        dropped = stored.actions!.splice(0, place)
        // One that was changed while it was on its way goes again as it is now.
        if (JSON.stringify(stored.actions![0]) === sent) stored.actions!.shift()
        stored.overtaken = 0
      })
    logDropped(app, saleOrderID, dropped)
    place = 0
  }
}

function logDropped({ errorLog }: App, saleOrderID: string, actions: DeliveryAction[]): void {
  for (const { errorMsg, ...action } of actions)
    errorLog.AddErrorLocal(`Thao tác giao hàng bị bỏ: ${saleOrderID}`, JSON.stringify(errorMsg), JSON.stringify(action))
}
