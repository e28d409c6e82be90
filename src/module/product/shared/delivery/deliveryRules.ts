import { afterSalesDelivery, isDelivered, type CustomerInfo } from '../order/CustomerInfo'

/** Why the goods can't be delivered so; empty when they can, or are picked up. `cannotMeet`: says the after-sales service. */
export function CheckDeliveryInfo(customer: CustomerInfo, time: Date, cannotMeet: boolean): string {
  if (!isDelivered(customer)) return ''
  if (!customer.DeliveryAdrress) return 'Vui lòng nhập địa chỉ nhận hàng.'
  const isRefused = cannotMeet && customer.DeliveryType === afterSalesDelivery
  return isRefused || time.getTime() <= Date.now() ? 'Thời gian giao hàng phải lớn hơn thời gian hiện tại.' : ''
}

/** What the seller has picked. */
export function pickedTime({ DELIVERYDATE, TimeTo, Minute }: CustomerInfo): Date | null {
  const date = deliveryDate(DELIVERYDATE)
  return Minute < 0 ? null : new Date(date.setHours(TimeTo < 0 ? date.getHours() : TimeTo, Minute, 0, 0))
}

/** The day of a delivery from an ISO time, or from "dd-MM-yyyy" as older releases left it in a cart; else today. */
export function deliveryDate(text: string | null): Date {
  const dashed = /^(\d\d)-(\d\d)-(\d{4})$/.exec(text ?? '')
  const date = new Date(dashed ? `${dashed[3]}-${dashed[2]}-${dashed[1]}T00:00` : (text ?? NaN))
  return Number.isNaN(date.getTime()) ? new Date() : date
}
