import type { CustomerInfo } from '../order/CustomerInfo'

/** The street, then the ward, district and province that were chosen. A place that the text names isn't added again. */
export function fullAddress({ DeliveryAdrress, WardBO, DistrictBO, ProvinceBO }: Partial<CustomerInfo>): string {
  const named = (DeliveryAdrress ?? '').split(',').map((part) => part.trim().toLowerCase())
  const places = [WardBO?.WARDNAME, DistrictBO?.DISTRICTNAME, ProvinceBO?.PROVINCENAME]
  return [DeliveryAdrress, ...places.filter((name) => name && !named.includes(name.trim().toLowerCase()))]
    .filter(Boolean)
    .join(', ')
}
