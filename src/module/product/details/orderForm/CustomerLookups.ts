import { Part } from '@/app/Part'
import { Latest } from '@/lib/Latest'
import { CustomerService, type Company } from '@/module/common/shared/lookups'
import { failed } from '@/services/servers/failed'
import type { CustomerInfo } from '../../shared/order/CustomerInfo'
import { invalidTax } from './customerRules'

const shortestTaxNumber = 8

/**
 * Fills a customer in from the phone number, and a company from its tax number. An answer leaves what the seller has
 * changed since it was asked for, and says nothing once the number is another one.
 */
export class CustomerLookups extends Part {
  /** The tax number was not refused. */
  isValidTax = true
  readonly #customer = new Latest()
  readonly #company = new Latest()

  async FillBoxFullName(customer: CustomerInfo): Promise<void> {
    const asked = { ...customer }
    const strMobile = asked.PhoneNumber
    if (!strMobile) return
    const found = await this.#customer.take(this.app.use(CustomerService).GetCustomerInfo({ strMobile }))
    if (found === failed || !found?.FULLNAME || customer.PhoneNumber !== strMobile) return
    fill(customer, asked, {
      PhoneNumber: found.MAINMOBILE?.trim(),
      Gender: found.GENDER,
      FullName: found.FULLNAME,
      Address: found.ADDRESS,
      DeliveryAdrress: found.ADDRESS,
    })
  }

  async FillCompanyInfo(customer: CustomerInfo): Promise<void> {
    const asked = { ...customer }
    this.isValidTax = true
    const company = await this.checkTaxNumber(customer)
    if (!company?.COMPANYNAME || customer.Taxid !== asked.Taxid) return
    fill(customer, asked, {
      PhoneNumber: company.MAINPHONE?.trim(),
      CompanyName: company.COMPANYNAME,
      CompanyAddress: company.ADDRESS,
      Address: company.ADDRESS,
      DeliveryAdrress: company.ADDRESS,
    })
  }

  /** Tells the seller of a number that is too short or refused; else gives its company, if that is known. */
  async checkTaxNumber({ Taxid = '' }: CustomerInfo): Promise<Company | null> {
    const isTooShort = Taxid.length < shortestTaxNumber
    const company = await this.#company.take(
      isTooShort ? Promise.resolve(null) : this.app.use(CustomerService).GetInfoCompanyByTaxCode({ strTaxCode: Taxid }),
    )
    // A number that nobody could check isn't refused.
    if (company === failed) return null
    if (!isTooShort && company?.TAXNO !== 'NOTVALID') return company
    this.isValidTax = false
    this.app.alert(invalidTax)
    return null
  }
}

/** `asked`: the customer as it was when the answer was asked for. */
function fill(customer: CustomerInfo, asked: CustomerInfo, found: Partial<CustomerInfo>): void {
  const fields = Object.keys(found) as (keyof CustomerInfo)[]
  const untouched = fields.filter((field) => customer[field] === asked[field])
  Object.assign(customer, Object.fromEntries(untouched.map((field) => [field, found[field]])))
}
