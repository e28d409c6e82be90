import type { App } from '@/app/App'
import { readDate } from '@/lib/dates'
import { EvidenceStore } from './evidence/EvidenceStore'
import { isSameOrder, type DeliveryRow } from './portal/rows'
import { StoredDeliveries } from './StoredDeliveries'

/** The steps of a driver that the portal can't know yet, since their evidence waits on the device. */
export class WaitingSteps {
  constructor(readonly app: App) {}

  /** The orders that such a step has brought to their status, as they are kept on the device. A colleague's has not. */
  async orders(): Promise<DeliveryRow[]> {
    const records = await this.app
      .use(EvidenceStore)
      .readAll('delivery')
      .catch(() => [])
    const steps = records.filter(({ StatusID }) => Number(StatusID) > 0)
    const isAhead = ({ SALEORDERID, DELIVERYID, STATUSID }: DeliveryRow) =>
      steps.some(
        (step) =>
          isSameOrder(step.SaleOrderID, SALEORDERID) &&
          step.DeliveryID === DELIVERYID &&
          Number(step.StatusID) === Number(STATUSID),
      )
    return this.app.use(StoredDeliveries).all().filter(isAhead)
  }
}

/**
 * The portal's order with its steps among `waiting`, so that none is recorded twice. An order that the portal has
 * ended, by a cancellation for one, stays as it is.
 */
export function withWaitingSteps(order: DeliveryRow, waiting: DeliveryRow[]): DeliveryRow {
  const kept = waiting.findLast(
    ({ SALEORDERID, DELIVERYID }) => isSameOrder(SALEORDERID, order.SALEORDERID) && DELIVERYID === order.DELIVERYID,
  )
  if (!kept || order.ISFINAL === 1) return order
  const { STATUSID, STATUSNAME, NEXTSTATUSID, NEXTSTATUSNAME, ISFINAL, DELIVERYUSERNOTE } = kept
  const steps = { STATUSID, STATUSNAME, NEXTSTATUSID, NEXTSTATUSNAME, ISFINAL, DELIVERYUSERNOTE }
  const isNewTime = kept.DELIVERYTIME && !readDate(kept.DELIVERYTIME)
  return { ...order, ...steps, ...(isNewTime && { DELIVERYTIME: kept.DELIVERYTIME }) }
}
