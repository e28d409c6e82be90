import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { sampleRuns } from '@practice/deliveryRun/sampleRuns'

/** An order of a driver's run, with what matters to the test. */
export function deliveryOrder(given: Partial<DeliverySaleOrder> = {}): DeliverySaleOrder {
  return { ...sampleRuns()[0]!.order, ...given }
}
