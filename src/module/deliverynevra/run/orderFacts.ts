import type { Point } from '@/device/maps'
import { readDate } from '@/lib/dates'
import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'

/** Where the driver has to go for this order; null when the service knows no coordinates. */
export function stopOf({ isPicking, origin, destination }: DeliverySaleOrder): Point | null {
  const stop = isPicking ? origin : destination
  return stop?.lat && stop.lng ? stop : null
}

export function addressOf(order: DeliverySaleOrder): string {
  return [order.deliveryAddress, order.deliveryWardName, order.deliveryDistrictName].filter(Boolean).join(', ')
}

export function customerOf({ customerGender, customerName }: DeliverySaleOrder): string {
  return `${customerGender === 1 ? 'Anh' : 'Chị'} ${customerName}`
}

/** A date and time of the service, read as the device's own wall clock whatever zone it names. */
export function convertDate(text: string): Date {
  return readDate(text) ?? new Date(NaN)
}
