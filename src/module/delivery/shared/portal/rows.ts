import { exact } from '@/lib/exact'

/** An order that a store brings to a customer's home. */
export interface DeliveryRow {
  /** May have blanks around it. */
  SALEORDERID: string
  DELIVERYID: number
  STATUSID: number
  STATUSNAME: string
  COLOR?: string | null
  /** The step that follows; 0: none. */
  NEXTSTATUSID: number
  NEXTSTATUSNAME: string
  /** 1: finished. */
  ISFINAL: number
  /** A server date, or as the driver has agreed on it: "8:0 24-12-2020". */
  DELIVERYTIME: string | null
  DELIVERYADDRESS: string | null
  /** HTML. */
  PRODUCTNAME: string
  /** The store that hands out the goods. */
  ERPOUTPUTSTOREID: number
  ERPOUTPUTSTORENAME: string
  /** Who delivers, and who sold: "user-name-phone;" for each. */
  USERDELIVERY: string | null
  STAFFUSER: string | null
  CONTACTNAME: string
  CONTACTPHONE: string
  TOTALAMOUNT: number
  TOTALPAID: number
  DELIVERYUSERNOTE?: string | null
  ERPNOTE?: string | null
  COORDINATORNOTE?: string | null
  /** Anything but 0. */
  ISEXISTS?: number
}

/** A sale order that is not in the delivery system. */
export interface OutsideOrder {
  ISEXISTS: 0
  SALEORDERID?: string
  ISDELETED: number
  /** 0: not paid. */
  ISINCOME: number
  ISREVIEWED: number
  DELIVERYTYPENAME: string
  SALEORDERTYPENAME: string
  OUTPUTSTOREID: number
  STOREOUTPUTNAME: string
}

/** What the portal knows of a code; of an unknown one, nothing. */
export type OrderDetail = DeliveryRow | OutsideOrder | { ISEXISTS?: undefined; SALEORDERID?: undefined }

export type OtherStatus = Pick<DeliveryRow, 'STATUSID' | 'STATUSNAME'>
/** What follows a status. */
export type Successor = Pick<DeliveryRow, 'NEXTSTATUSID' | 'NEXTSTATUSNAME' | 'ISFINAL'>
export type StatusRow = OtherStatus & Successor

export interface DeliveryUser {
  Username: string
  Fullname: string
  DepartmentName: string
  /** 1: at work. */
  IsTimeKeeping: number
}

export interface HistoryRow {
  UPDATEDDATE: string
  STATUSNAME: string
  FULLNAME: string
  MOBI: string
}

export interface PhotoRow {
  TYPEID: number
  IMAGENAME: string
  /** Host and path, without a scheme. */
  IMAGEPATH: string
}

/** The statuses that the app knows by number; the portal may have more. */
export const Status = {
  unassigned: 1,
  assigned: 2,
  setOff: 10,
  arrived: 11,
  delivered: 3,
  postponed: 4,
  cancelled: 6,
} as const

export function isSameOrder(one: unknown, other: unknown): boolean {
  return Boolean(one) && String(one).trim() === String(other).trim()
}

/** Without the blanks around it. Empty for a row of the list that came without one: such an order is only shown. */
export function codeOf({ SALEORDERID }: DeliveryRow): string {
  return SALEORDERID?.trim() ?? ''
}

export function isDelivery(order: OrderDetail): order is DeliveryRow {
  return order.ISEXISTS !== 0 && Boolean(order.SALEORDERID)
}

/** The route of an order's own page. */
export function detailPath(code: string): string {
  return '/delivery/' + encodeURIComponent(code.trim())
}

/** What the customer still has to pay. */
export function debtOf({ TOTALAMOUNT, TOTALPAID }: DeliveryRow): number {
  return exact(TOTALAMOUNT - TOTALPAID)
}
