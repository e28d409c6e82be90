import { sum } from '@/lib/exact'
import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'

export interface Slot {
  deliveryTime: string
  orders: DeliverySaleOrder[]
  countPackage: number
}

/** The orders by their slot, as they follow each other. */
export function slotsOf(lstSaleOrder: DeliverySaleOrder[]): Slot[] {
  return [...new Set(lstSaleOrder.map(({ deliveryTime }) => deliveryTime))].map((deliveryTime) => {
    const orders = lstSaleOrder.filter((order) => order.deliveryTime === deliveryTime)
    return { deliveryTime, orders, countPackage: sum(orders, ({ quantityPackage }) => quantityPackage) }
  })
}
