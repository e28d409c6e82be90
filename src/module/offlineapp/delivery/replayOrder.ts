import type { App } from '@/app/App'
import { DeliveryNevraFactory } from './DeliveryNevraFactory'
import { isSettled, type DeliveryAction, type DeliverySaleOrder } from './DeliverySaleOrder'
import { countRefusal, sendAction } from './sendAction'

/** An action that the service has taken. */
interface Taken {
  /** How many before it were refused. They never go any more. */
  overtook: number
  sent: string
}

/**
 * Sends what the driver did with an order, in its order. An action that is refused may hold back those behind it. Once one
 * behind it may have reached the service, it never goes again, because it would undo that.
 */
export async function replayOrder(app: App, order: DeliverySaleOrder, holdsBack: boolean): Promise<void> {
  const factory = app.use(DeliveryNevraFactory)
  const { saleOrderID } = order
  /** Still in the stored order, because that couldn't be written. */
  let taken: Taken[] = []

  /** Stores the order without them. */
  async function store(change?: (left: DeliverySaleOrder) => void): Promise<void> {
    const stored = await factory.ChangeSaleOrder(saleOrderID, (current) => {
      for (const one of taken) drop(current, one)
      change?.(current)
      order = current
    })
    if (!stored) order.actions = []
    taken = []
  }

  /** The same. Whether or not that works, `order` is what is left; false when it wasn't even read. */
  async function settle(change?: (left: DeliverySaleOrder) => void): Promise<boolean> {
    const before = order
    await store(change).catch((failure) => console.warn('a delivery order was not stored:', failure))
    return order !== before
  }

  let place = order.overtaken ?? 0
  for (let next = order.actions?.[place]; next; next = order.actions?.[place]) {
    const { overtaken = 0 } = order
    // Stored before it goes out: whatever happens then, those before it stay behind.
    if (place > overtaken) await store((left) => void (left.overtaken = place))
    const sent = JSON.stringify(next)
    const outcome = await sendAction(app, order, next)
    if (outcome === 'unjudged') return
    if (outcome === 'accepted') {
      logDropped(app, order, place)
      taken.push({ overtook: place, sent })
      drop(order, taken.at(-1)!)
      place = 0
      // An order that wasn't read may have actions that this pass doesn't know.
      if ((await settle()) && isSettled(order)) await factory.DeleteSaleOrderFromSqlite(saleOrderID)
    } else {
      await settle((left) => {
        const refused = left.actions?.[place]
        if (refused && JSON.stringify(refused) === sent) countRefusal(refused, outcome.refusal)
        left.overtaken = overtaken
      })
      if (holdsBack) return
      place++
    }
  }
}

/** An action that the driver changed while it was on its way stays, and goes again as it is now. */
function drop(order: DeliverySaleOrder, { overtook, sent }: Taken): void {
  const left = order.actions?.slice(overtook) ?? []
  if (JSON.stringify(left[0]) === sent) left.shift()
  order.actions = left
  order.overtaken = 0
}

function logDropped({ errorLog }: App, { saleOrderID, actions = [] }: DeliverySaleOrder, overtaken: number): void {
  for (const { errorMsg, ...action } of actions.slice(0, overtaken) as DeliveryAction[])
    errorLog.AddErrorLocal(`Thao tác giao hàng bị bỏ: ${saleOrderID}`, JSON.stringify(errorMsg), JSON.stringify(action))
}
