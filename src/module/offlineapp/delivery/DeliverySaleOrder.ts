import type { Point } from '@/device/maps'

/** The values of an order's `statusID`. */
export const Status = {
  new: 1,
  assigned: 2,
  delivered: 3,
  newTime: 4,
  againLater: 5,
  cancelled: 6,
  putBack: 8,
  setOff: 10,
  arrived: 11,
  /** Like `setOff`; only the service gives it. */
  underWay: 12,
  /** A new time because the delivery is late. Only a choice on the device: it is stored and sent as `newTime`. */
  late: 14,
} as const

/** An order of the driver's run. What else the service sends with it is carried along. */
export interface DeliverySaleOrder {
  saleOrderID: string
  deliveryID: unknown
  statusID: number
  /** The promised slot: date and time without a zone. */
  deliveryTime: string
  deliveryAddress: string
  deliveryWardName?: string | null
  deliveryDistrictName?: string | null
  customerName: string
  /** 1: a man. */
  customerGender: number
  customerPhone: string
  customerNote?: string | null
  /** The staff's note. */
  note?: string | null
  /** Đồng to collect. */
  totalAmount: number
  quantityPackage: number
  /** A pick-up: the stop is `origin`, not `destination`. */
  isPicking: boolean
  origin?: Point | null
  destination?: Point | null
  isCallBeforeDelivery: boolean
  /** Earlier attempts to reach the customer that failed. */
  cannotContact?: number | null
  /** Present when the service already knows the exact point of delivery. */
  deliverylocation?: unknown
  tutorials?: DeliveryTutorial[] | null
  saleOrderDetails?: DeliverySaleOrderDetail[] | null
  /** Account name of whose run it is in (see `PersonalRecords.isOwn`). This and what follows are the device's own. */
  driver?: string
  /** Place in the route, from 1. Absent when the order has left the run, and its row only waits for its actions. */
  index?: number
  /** The driver moved this order last. */
  changed?: boolean
  /** Oldest first. */
  actions?: DeliveryAction[]
  /** So many of them, from the oldest on, were refused and never go again: one behind them may have reached the service. */
  overtaken?: number
  /**
   * Of a delivered order, how much was paid by card. Its row has it, and stays, until the phone has booked the money; in
   * "lstSaleOrderFinal" it remains.
   */
  paidByCard?: number
}

export interface DeliverySaleOrderDetail {
  productName: string
  quantity: number
  quantityUnit: string
  salePrice: number
}

/** How to find the house, as an earlier driver left it. */
export interface DeliveryTutorial {
  id: number | string
  /** 0 or less: none. */
  lat: number
  lng: number
  note: string
  /** Below 1 for a regular customer. */
  distance?: number | null
  rateCount?: number | null
  /** Who gave a thumbs-up: user names framed by commas. */
  listUserRate?: string | null
}

/** One step of the driver that the delivery service doesn't know yet: the body that is posted, as the run recorded it. */
export interface DeliveryAction {
  ActionName: 'DeliveryUpdateStatus' | 'RatingDelivery' | 'DeliverySavePoint'
  /** How often the service refused it. */
  countError?: number
  /** What the service said each time. */
  errorMsg?: unknown[]
  [field: string]: unknown
}

/** After so many refusals an order is given up: its actions only go when the driver takes orders or hands in the money. */
const refusalsAtMost = 5

/** Those that can still reach the service. The first of them decides whether the order is given up. */
export function waitingActions({ actions = [], overtaken }: DeliverySaleOrder): DeliveryAction[] {
  return actions.slice(overtaken)
}

export function hasUnsentActions(order: DeliverySaleOrder): boolean {
  const [first] = waitingActions(order)
  return first !== undefined && (first.countError ?? 0) < refusalsAtMost
}

export function isGivenUp(order: DeliverySaleOrder): boolean {
  return hasActions(order) && !hasUnsentActions(order)
}

/** The service lacks something that the driver did with it. */
export function hasActions({ actions = [] }: DeliverySaleOrder): boolean {
  return actions.length > 0
}

/** Nothing needs its row any more. */
export function isSettled(order: DeliverySaleOrder): boolean {
  return isFinished(order) && !hasActions(order) && order.paidByCard === undefined
}

/** The run is done with it. */
export function isFinished({ statusID }: DeliverySaleOrder): boolean {
  return statusID === Status.delivered || statusID === Status.cancelled
}
