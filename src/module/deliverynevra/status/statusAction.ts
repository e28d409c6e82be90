import { Status, type DeliveryAction, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import type { Whereabouts } from '../run/DriverPosition'

/** What the driver chose. */
export interface StatusWish {
  statusID: number
  DeliveryNote: string
  /** The new time of delivery, if there is one. */
  DeliveryTime: Date | null
  /** 2: the customer asked for a new time; 3: the delivery is late; else 0. */
  ReasonChangeTimeID: number
  /** The order moves to a later slot. */
  isChangeTime: boolean
}

/** The same with who chose it, where and when. */
export interface StatusChoice extends StatusWish {
  user: string
  where: Whereabouts
  when: Date
  /** The estimate of the way to the customer, if there is one. */
  minutes: number | undefined
}

/** The statuses that come with a stamp of the driver's position, and its type. */
const stampTypes: Record<number, number> = {
  [Status.setOff]: 1,
  [Status.arrived]: 2,
  [Status.cancelled]: 2,
  [Status.delivered]: 3,
}

/** What tells the service of an order's new status; without the money. */
export function statusAction(order: DeliverySaleOrder, choice: StatusChoice): DeliveryAction {
  const { statusID, where, when } = choice
  const DeliveryID = order.deliveryID
  const TypeID = stampTypes[statusID]
  return {
    ActionName: 'DeliveryUpdateStatus',
    StatusID: statusID,
    SaleOrderID: order.saleOrderID,
    DeliveryID,
    DeliveryNote: choice.DeliveryNote,
    DeliveryTime: choice.DeliveryTime,
    DeliveryAddress: order.deliveryAddress,
    DeliveryUser: choice.user,
    DeliveryUpdatedDate: when,
    TicketCost: 0,
    ReasonChangeTimeID: choice.ReasonChangeTimeID,
    lstSaleorderDuplicate: null,
    ImageBOList: TypeID ? [{ ...where, ImageData: null, DeliveryID, Filename: null, ShotTime: when, TypeID }] : [],
    ...where,
    isChangeTime: choice.isChangeTime,
    ...(statusID === Status.setOff && { intTimeMove: choice.minutes }),
  }
}
