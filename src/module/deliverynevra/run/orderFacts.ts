import type { Point } from '@/device/maps'
import { clockTime, day, readDate } from '@/lib/dates'
import { getDistance } from '@/lib/distance'
import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'

export function sameOrder(
  orders: DeliverySaleOrder[],
  { saleOrderID }: DeliverySaleOrder,
): DeliverySaleOrder | undefined {
  return orders.find((order) => order.saleOrderID === saleOrderID)
}

/** Where the driver has to go for this order; null when the service knows no coordinates. */
export function stopOf({ isPicking, origin, destination }: DeliverySaleOrder): Point | null {
  const stop = isPicking ? origin : destination
  return stop?.lat && stop.lng ? stop : null
}

export function addressOf(order: DeliverySaleOrder): string {
  return [order.deliveryAddress, order.deliveryWardName, order.deliveryDistrictName].filter(Boolean).join(', ')
}

/** 100 m in a straight line, as `getDistance` gives them. */
const nextDoor = 0.15

/** One address may be written in two ways, so the map has to tell them apart too. */
export function areTwoDoors(one: DeliverySaleOrder, other: DeliverySaleOrder): boolean {
  const [from, to] = [stopOf(one), stopOf(other)]
  if (!from || !to || addressOf(one) === addressOf(other)) return false
  return getDistance(from.lat, from.lng, to.lat, to.lng) >= nextDoor
}

export function customerOf({ customerGender, customerName }: DeliverySaleOrder): string {
  return `${customerGender === 1 ? 'Anh' : 'Chị'} ${customerName}`
}

/** A date and time of the service, read as the device's own wall clock whatever zone it names. */
export function convertDate(text: string): Date {
  return readDate(text) ?? new Date(NaN)
}

/** "05/01/2027 14:00" */
export function slotText(deliveryTime: string): string {
  const slot = convertDate(deliveryTime)
  return `${day(slot)} ${clockTime(slot)}`
}
