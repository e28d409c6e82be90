/*
 * Leads one faulty sale through the customer rules, mending a single fault per step, so the order
 * of the rules is tested along with their messages. The steps work on one changing object, and
 * each relies on the mends before it.
 */
import { expect, test } from 'vitest'
import { newCustomer, type CustomerInfo } from '../../shared/order/CustomerInfo'
import { CheckValidCustomerInfo, type Findings } from './customerRules'

/** Each step is the message that is due, and what mends it. */
type Step = [message: string, mend: Partial<CustomerInfo & Findings>]

/**
 * A mend may bring on the next fault: '7' is a name but has a digit, and ' A ' trims to one
 * letter. Twelve digits fail like the initial nine, while an empty number passes.
 */
const person: Step[] = [
  ['Tồn kho không đủ bán.', { stock: 1 }],
  ['Vui lòng nhập họ tên.', { FullName: '7' }],
  ['Họ và tên không được chứa chữ số.', { FullName: ' A ' }],
  ['Họ và tên phải ít nhất 2 kí tự.', { FullName: 'An' }],
  ['Vui lòng nhập số điện thoại từ 10 đến 11 số.', { PhoneNumber: '012345678901' }],
  ['Vui lòng nhập số điện thoại từ 10 đến 11 số.', { PhoneNumber: '' }],
]
const delivery: Step[] = [
  ['Vui lòng nhập địa chỉ nhận hàng.', { deliveryRefusal: '' }],
  ['Vui lòng chọn đầy đủ tỉnh/thành, quận/huyện, phường/xã.', { WardBO: { WARDID: 1, WARDNAME: 'Phường 1' } }],
]
const company: Step[] = [
  ['Vui lòng nhập mã số thuế.', { Taxid: '1' }],
  ['Mã số thuế không hợp lệ, vui lòng kiểm tra lại.', { isValidTax: true }],
  ['Vui lòng nhập tên công ty.', { CompanyName: 'Sao Mai' }],
  ['Vui lòng nhập địa chỉ công ty.', { CompanyAddress: '45 Lê Lợi' }],
]

test.each([
  { DeliveryType: 1, steps: [...person, ...company] },
  { DeliveryType: 41, steps: [...person, ...delivery] },
])('a company with delivery type $DeliveryType is told one fault after the other', ({ DeliveryType, steps }) => {
  const findings = { stock: 0, isValidTax: false, deliveryRefusal: 'Vui lòng nhập địa chỉ nhận hàng.' }
  // The sale carries the findings too, so it serves as both arguments and a mend can change
  // either.
  const sale = { ...newCustomer(), DeliveryType, IsCompany: true, PhoneNumber: '012345678', ...findings }
  for (const [message, mend] of steps) {
    expect(CheckValidCustomerInfo(sale, sale)).toBe(message)
    Object.assign(sale, mend)
  }
  // Company faults remain in the delivered sale and the delivery refusal in the other, so an empty
  // message also shows that neither type checks the other's rules.
  expect(CheckValidCustomerInfo(sale, sale)).toBe('')
})
