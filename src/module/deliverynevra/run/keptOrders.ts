import { isSame } from '@/lib/isSame'
import {
  isFinished,
  Status,
  type DeliveryAction,
  type DeliverySaleOrder,
} from '@/module/offlineapp/delivery/DeliverySaleOrder'

/**
 * Whether an order that was refused keeps what the driver did with it. `served`: the order as the service has it now;
 * undefined when it isn't the driver's any more.
 */
export function keepsSteps(order: DeliverySaleOrder, served: DeliverySaleOrder | undefined): boolean {
  const { actions = [], index, statusID } = order
  const isAsDone = served?.statusID === statusID
  // It was booked: what is refused now only lost its answer.
  if (isAsDone && isFinished(order)) return false
  if (actions.some(({ objInputVoucherBO }) => objInputVoucherBO)) return true
  // It leaves the run now, and is named. The next time it has no place there any more.
  if (!served || isFinished(served)) return index !== undefined
  return actions.some(isKnownHereOnly) || (!isAsDone && isSame(order, served, ['deliveryID']))
}

/** A new time, a rating or a saved point: more than how far the driver is with the order. */
function isKnownHereOnly({ ActionName, DeliveryTime }: DeliveryAction): boolean {
  return ActionName !== 'DeliveryUpdateStatus' || Boolean(DeliveryTime)
}

/** An order that keeps its steps, with all else as the service has it now. A delivered one stays as it was paid. */
export function renewed(order: DeliverySaleOrder, served: DeliverySaleOrder | undefined): DeliverySaleOrder {
  if (!served || isFinished(served) || order.statusID === Status.delivered) return order
  const { statusID, driver, actions, overtaken } = order
  const { deliveryTime } = actions?.some(({ DeliveryTime }) => DeliveryTime) ? order : served
  return { ...served, deliveryTime, statusID, driver, actions, overtaken }
}
