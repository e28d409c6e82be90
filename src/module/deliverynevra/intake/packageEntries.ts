/*
 * Spreads orders into one entry per package, which the intake then ticks off by code.
 */
import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'

export interface PackageEntry {
  customerName: string
  saleOrderID: string
  /** From 1. */
  Packageindex: number
  /** The code on the package. */
  PackageConfirm: string
  /**
   * The intake takes the order only once this is true for all its entries.
   */
  isscan: boolean
}

export function packageEntries(orders: DeliverySaleOrder[]): PackageEntry[] {
  // Order SO7 with 2 packages gives `SO7-1` and `SO7-2`.
  return orders.flatMap(({ customerName, saleOrderID, quantityPackage }) =>
    Array.from({ length: quantityPackage }, (_, index) => ({
      customerName,
      saleOrderID,
      Packageindex: index + 1,
      PackageConfirm: `${saleOrderID}-${index + 1}`,
      isscan: false,
    })),
  )
}
