import { afterSalesDelivery, isDelivered, type CustomerInfo } from '../order/CustomerInfo'

/** What is known about the time of a delivery. */
interface TimeFindings {
  time: Date
  /** Says the after-sales service. */
  cannotMeet: boolean
  isOffered: boolean
}

/** Why the goods can't be delivered so; empty when they can, or are picked up. */
export function CheckDeliveryInfo(customer: CustomerInfo, { time, cannotMeet, isOffered }: TimeFindings): string {
  if (!isDelivered(customer)) return ''
  if (!customer.DeliveryAdrress) return 'Vui lòng nhập địa chỉ nhận hàng.'
  const isRefused = cannotMeet && customer.DeliveryType === afterSalesDelivery
  if (isRefused || time.getTime() <= Date.now()) return 'Thời gian giao hàng phải lớn hơn thời gian hiện tại.'
  return isOffered ? '' : 'Vui lòng chọn thời gian giao hàng.'
}

/** The day of a delivery from an ISO time, or from "dd-MM-yyyy" as older releases left it in a cart; else today. */
export function deliveryDate(text: string | null): Date {
  const dashed = /^(\d\d)-(\d\d)-(\d{4})$/.exec(text ?? '')
  const date = new Date(dashed ? `${dashed[3]}-${dashed[2]}-${dashed[1]}T00:00` : (text ?? NaN))
  return Number.isNaN(date.getTime()) ? new Date() : date
}
