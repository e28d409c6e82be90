import type { App } from '@/app/App'
import { joined } from '@/lib/joined'
import { authAPIService } from './authAPIService'
import { DeliveryNevraFactory } from './DeliveryNevraFactory'
import { hasUnsentActions, isFinished, type DeliveryAction, type DeliverySaleOrder } from './DeliverySaleOrder'

/** Tells the delivery service what the driver did, each order's actions in their order. */
export class DeliveryReplay {
  constructor(readonly app: App) {}

  readonly run = joined(async () => {
    const orders = await this.app.use(DeliveryNevraFactory).GetSaleOrderFromSqlite()
    for (const order of orders.filter(hasUnsentActions)) await this.#replay(order).catch(console.error)
  })

  async #replay({ saleOrderID, actions }: DeliverySaleOrder): Promise<void> {
    const factory = this.app.use(DeliveryNevraFactory)
    let next = actions?.[0]
    while (next) {
      const sent = JSON.stringify(next)
      const isSent = (action: DeliveryAction | undefined) => JSON.stringify(action) === sent
      try {
        await this.#send(next)
      } catch (answer) {
        // The network or the user's session is at fault, not the action.
        if (answer === undefined || this.app.use(authAPIService).tokenRefused) return
        await factory.ChangeSaleOrder(saleOrderID, ({ actions: [first] = [] }) => {
          if (!first || !isSent(first)) return
          first.countError = (first.countError ?? 0) + 1
          first.errorMsg = [...(first.errorMsg ?? []), answer]
        })
        return
      }
      // An action that the driver changed while it was on its way stays, and goes again as it is now.
      const order = await factory.ChangeSaleOrder(saleOrderID, ({ actions = [] }) => {
        if (isSent(actions[0])) actions.shift()
      })
      next = order?.actions?.[0]
      if (order && !next && isFinished(order)) await factory.DeleteSaleOrderFromSqlite(saleOrderID)
    }
  }

  #send(action: DeliveryAction): Promise<unknown> {
    const factory = this.app.use(DeliveryNevraFactory)
    switch (action.ActionName) {
      case 'DeliveryUpdateStatus':
        return factory.DeliveryUpdateStatus(action)
      case 'RatingDelivery':
        return factory.DeliveryTutorialRating(action)
      case 'DeliverySavePoint':
        return factory.DeliverySavePoint(action)
      default:
        return Promise.reject(`no operation for ${String(action.ActionName)}`)
    }
  }
}
