import { isDelivered, type CustomerInfo } from '../../shared/order/CustomerInfo'

export const shortStock = 'Tồn kho không đủ bán.'
export const invalidTax = 'Mã số thuế không hợp lệ, vui lòng kiểm tra lại.'

/** What is known about a sale besides the customer. */
export interface Findings {
  /** Of the store that the goods leave from. */
  stock: number
  isValidTax: boolean
  /** Why the goods can't be delivered so; empty when they can. */
  deliveryRefusal: string
}

/** The message of the first rule that is broken; empty when the sale may go into the cart. */
export function CheckValidCustomerInfo(customer: CustomerInfo, findings: Findings): string {
  const { Quantity, FullName, PhoneNumber } = customer
  if (findings.stock < Quantity) return shortStock
  if (!FullName?.trim()) return 'Vui lòng nhập họ tên.'
  if (/\d/.test(FullName)) return 'Họ và tên không được chứa chữ số.'
  if (FullName.trim().length < 2) return 'Họ và tên phải ít nhất 2 kí tự.'
  if (PhoneNumber && ![10, 11].includes(PhoneNumber.length)) return 'Vui lòng nhập số điện thoại từ 10 đến 11 số.'
  if (isDelivered(customer)) return findings.deliveryRefusal || checkPlace(customer)
  return customer.IsCompany ? checkCompany(customer, findings.isValidTax) : ''
}

function checkPlace({ WardBO }: CustomerInfo): string {
  return WardBO ? '' : 'Vui lòng chọn đầy đủ tỉnh/thành, quận/huyện, phường/xã.'
}

function checkCompany({ Taxid, CompanyName, CompanyAddress }: CustomerInfo, isValidTax: boolean): string {
  if (!Taxid) return 'Vui lòng nhập mã số thuế.'
  if (!isValidTax) return invalidTax
  if (!CompanyName) return 'Vui lòng nhập tên công ty.'
  return CompanyAddress ? '' : 'Vui lòng nhập địa chỉ công ty.'
}
