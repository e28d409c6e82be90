import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { DeliveryReplay } from '@/module/offlineapp/delivery/DeliveryReplay'
import { hasActions, isGivenUp, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import type { RunOrders } from '../list/RunOrders'

/** The push gives an order up by itself, so the page looks again and again. */
const lookEvery = 10_000

/** The orders that were given up, because the service goes on refusing what the driver did. Their cash isn't booked. */
export class RefusedOrders extends Part {
  orders: DeliverySaleOrder[] = []

  constructor(
    app: App,
    private readonly run: RunOrders,
  ) {
    super(app)
  }

  async watch(): Promise<void> {
    await this.look().catch(console.warn)
    this.app.life.after(lookEvery, () => void this.watch())
  }

  /** Gives the orders of which the service still lacks something. */
  async look(): Promise<DeliverySaleOrder[]> {
    const left = (await this.run.getSaleOrderFromSqlite()).filter(hasActions)
    // Another try that was cut off tells nothing new.
    this.orders = left.filter((order) => isGivenUp(order) || order.overtaken)
    return left
  }

  /** Sends all that waits, and tries these once more. */
  async retry(): Promise<DeliverySaleOrder[]> {
    await this.app.use(DeliveryReplay).runAnew({ triesGivenUp: true })
    return this.look()
  }
}
