import type { App } from '@/app/App'
import { joined } from '@/lib/joined'
import { Turns } from '@/lib/Turns'
import { DatabaseFile } from '../database/DatabaseFile'
import { DeliveryNevraFactory } from './DeliveryNevraFactory'
import {
  hasUnsentActions,
  isGivenUp,
  isSettled,
  type DeliveryAction,
  type DeliverySaleOrder,
} from './DeliverySaleOrder'
import { retryGivenUp } from './retryGivenUp'
import { countRefusal, sendAction } from './sendAction'

/** Tells the delivery service what the driver did, each order's actions in their order. */
export class DeliveryReplay {
  readonly #passes = new Turns()

  constructor(readonly app: App) {}

  readonly run = joined(() => this.runAnew())

  /**
   * A pass of its own, after the one under way: that one doesn't know what was recorded since it began. It may also try
   * the orders that were given up.
   */
  runAnew({ triesGivenUp = false } = {}): Promise<void> {
    return this.#passes.take(async () => {
      // One spoilt page would keep every order's actions here. What can still be read is sent even if nothing new comes.
      await this.app.use(DatabaseFile).ensure('DeliveryApp.db').catch(console.warn)
      const orders = await this.app.use(DeliveryNevraFactory).GetSaleOrderFromSqlite()
      for (const order of orders.filter(hasUnsentActions)) await this.#replay(order).catch(console.error)
      if (!triesGivenUp) return
      for (const order of orders.filter(isGivenUp)) await retryGivenUp(this.app, order).catch(console.error)
    })
  }

  /** For work on the stored orders that no action may be on its way for. */
  betweenPasses<Outcome>(work: () => Promise<Outcome>): Promise<Outcome> {
    return this.#passes.take(work)
  }

  async #replay(order: DeliverySaleOrder): Promise<void> {
    const factory = this.app.use(DeliveryNevraFactory)
    const { saleOrderID } = order
    /** Accepted by the service, but still in the stored order because that couldn't be written. */
    let accepted: string[] = []

    /** Stores the order without them. Whether or not that works, `order` is what is left; false when it wasn't even read. */
    async function settle(change?: (left: DeliveryAction[]) => void): Promise<boolean> {
      let isRead = false
      dropAccepted(order, accepted.slice(-1))
      try {
        const stored = await factory.ChangeSaleOrder(saleOrderID, (current) => {
          dropAccepted(current, accepted)
          change?.(current.actions ?? [])
          order = current
          isRead = true
        })
        if (!stored) order.actions = []
        accepted = []
      } catch (failure) {
        console.warn('a delivery order was not stored:', failure)
      }
      return isRead
    }

    for (let next = order.actions?.[0]; next; next = order.actions?.[0]) {
      const sent = JSON.stringify(next)
      const outcome = await sendAction(this.app, order, next)
      if (outcome === 'unjudged') return
      if (outcome !== 'accepted') {
        await settle(([first]) => {
          if (first && JSON.stringify(first) === sent) countRefusal(first, outcome.refusal)
        })
        return
      }
      accepted.push(sent)
      // An order that wasn't read may have actions that this pass doesn't know.
      if ((await settle()) && isSettled(order)) await factory.DeleteSaleOrderFromSqlite(saleOrderID)
    }
  }
}

/** An action that the driver changed while it was on its way stays, and goes again as it is now. */
function dropAccepted({ actions = [] }: DeliverySaleOrder, accepted: string[]): void {
  for (const sent of accepted) if (JSON.stringify(actions[0]) === sent) actions.shift()
}
