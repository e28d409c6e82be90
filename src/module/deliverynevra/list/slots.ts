/*
 * Groups orders by delivery time and totals the packages of each group.
 */
import { sum } from '@/lib/exact'
import { bundles } from '@/lib/lists'
import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'

export interface Slot {
  deliveryTime: string
  orders: DeliverySaleOrder[]
  /**
   * Packages, not orders: two orders with 2 and 3 packages give 5.
   */
  countPackage: number
}

/** The orders by their slot, as they follow each other. */
export function slotsOf(lstSaleOrder: DeliverySaleOrder[]): Slot[] {
  // The first order's time stands for its whole group.
  return bundles(lstSaleOrder, (order) => order.deliveryTime).map((orders) => ({
    deliveryTime: orders[0]!.deliveryTime,
    orders,
    countPackage: sum(orders, ({ quantityPackage }) => quantityPackage),
  }))
}
