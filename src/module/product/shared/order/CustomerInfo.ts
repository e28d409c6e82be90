import type { District, Province, Ward } from '@/module/common/shared/lookups'

export const pickUp = 1
export const storeDelivery = 2
export const afterSalesDelivery = 41

/** The customer and the delivery of a sale. What the seller has not touched is absent. */
export interface CustomerInfo {
  /** Of the product that is being added. */
  Quantity: number
  /** The invoice goes to a company. */
  IsCompany: boolean
  Taxid?: string
  CompanyName?: string
  CompanyAddress?: string
  PhoneNumber?: string
  /** 1 "Anh", 0 "Chị". */
  Gender?: number
  FullName?: string
  DeliveryType: number
  /** 1 motorbike, 2 truck. */
  VehiclesType: number
  Address?: string
  /** House number and street. */
  DeliveryAdrress?: string
  ProvinceBO?: Province
  DistrictBO?: District
  WardBO?: Ward
  /** An ISO time. */
  DELIVERYDATE: string
  /** -1 when only the day or the minutes were chosen. */
  TimeTo: number
  /** -1 until anything of the time is chosen. */
  Minute: number
  Note?: string
}

export function newCustomer(): CustomerInfo {
  const now = new Date()
  return {
    Quantity: 1,
    IsCompany: false,
    DeliveryType: pickUp,
    VehiclesType: 1,
    DELIVERYDATE: now.toISOString(),
    TimeTo: now.getHours() + 4,
    Minute: -1,
  }
}

export function isDelivered({ DeliveryType }: CustomerInfo): boolean {
  return DeliveryType === storeDelivery || DeliveryType === afterSalesDelivery
}
