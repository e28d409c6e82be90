import type { App } from '@/app/App'
import { joined } from '@/lib/joined'
import { Turns } from '@/lib/Turns'
import { DatabaseFile } from '../database/DatabaseFile'
import { DeliveryNevraFactory } from './DeliveryNevraFactory'
import { hasUnsentActions, isGivenUp } from './DeliverySaleOrder'
import { replayOrder } from './replayOrder'

/** Tells the delivery service what the driver did, each order's actions in their order. */
export class DeliveryReplay {
  readonly #passes = new Turns()

  constructor(readonly app: App) {}

  readonly run = joined(() => this.runAnew())

  /**
   * A pass of its own, after the one under way: that one doesn't know what was recorded since it began. It may also try
   * the orders that were given up. Then no refused action holds back those behind it.
   */
  runAnew({ triesGivenUp = false } = {}): Promise<void> {
    return this.#passes.take(async () => {
      // One spoilt page would keep every order's actions here. What can still be read is sent even if nothing new comes.
      await this.app.use(DatabaseFile).ensure('DeliveryApp.db').catch(console.warn)
      const orders = await this.app.use(DeliveryNevraFactory).GetSaleOrderFromSqlite()
      const due = [...orders.filter(hasUnsentActions), ...(triesGivenUp ? orders.filter(isGivenUp) : [])]
      for (const order of due) await replayOrder(this.app, order, !triesGivenUp).catch(console.error)
    })
  }

  /** For work on the stored orders that no action may be on its way for. */
  betweenPasses<Outcome>(work: () => Promise<Outcome>): Promise<Outcome> {
    return this.#passes.take(work)
  }
}
