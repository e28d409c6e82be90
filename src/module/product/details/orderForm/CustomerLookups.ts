import { Part } from '@/app/Part'
import { Latest } from '@/lib/Latest'
import { CustomerService, type Company } from '@/module/common/shared/lookups'
import { failed } from '@/services/servers/failed'
import type { CustomerInfo } from '../../shared/order/CustomerInfo'
import { invalidTax } from './customerRules'

const shortestTaxNumber = 8

/** Fills a customer in from the phone number, and a company from its tax number. */
export class CustomerLookups extends Part {
  /** The tax number was not refused. */
  isValidTax = true
  readonly #customer = new Latest()
  readonly #company = new Latest()

  async FillBoxFullName(customer: CustomerInfo): Promise<void> {
    const strMobile = customer.PhoneNumber
    if (!strMobile) return
    const found = await this.#customer.take(this.app.use(CustomerService).GetCustomerInfo({ strMobile }))
    if (found === failed || !found?.FULLNAME) return
    customer.PhoneNumber = found.MAINMOBILE
    customer.Gender = found.GENDER
    customer.FullName = found.FULLNAME
    customer.DeliveryAdrress = customer.Address = found.ADDRESS
  }

  async FillCompanyInfo(customer: CustomerInfo): Promise<void> {
    this.isValidTax = true
    const company = await this.checkTaxNumber(customer)
    if (!company?.COMPANYNAME) return
    customer.PhoneNumber = company.MAINPHONE
    customer.CompanyName = company.COMPANYNAME
    customer.DeliveryAdrress = customer.CompanyAddress = customer.Address = company.ADDRESS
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
