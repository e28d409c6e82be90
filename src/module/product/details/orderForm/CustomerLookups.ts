import { Part } from '@/app/Part'
import { CustomerService, type Company } from '@/module/common/shared/lookups'
import { failed, type Failed } from '@/services/servers/failed'
import type { CustomerInfo } from '../../shared/order/CustomerInfo'
import { invalidTax } from './customerRules'

const shortestTaxNumber = 8

/** What a customer is looked up by. */
type NumberField = 'PhoneNumber' | 'Taxid'

/**
 * Fills a customer in from the phone number, and a company from its tax number. An answer leaves what the seller has
 * changed since it was asked for, and says nothing once the number is another one.
 */
export class CustomerLookups extends Part {
  /** The tax number was not refused. */
  isValidTax = true
  /** The customer as the last answer or "Lấy lại khách hàng cũ" has given it. */
  filledIn?: CustomerInfo
  /** The latest question about each number until its answer: whether a sale may go on with that. */
  readonly #open = new Map<NumberField, Promise<boolean>>()

  /** Whether a sale may go on with all answers that are on their way; null when there are none. */
  get awaited(): Promise<boolean> | null {
    if (this.#open.size === 0) return null
    return Promise.all(this.#open.values()).then((answers) => !answers.includes(false))
  }

  async FillBoxFullName(customer: CustomerInfo): Promise<void> {
    const asked = { ...customer }
    const strMobile = asked.PhoneNumber
    if (!strMobile) return
    await this.#ask(customer, 'PhoneNumber', this.app.use(CustomerService).GetCustomerInfo({ strMobile }), (found) => {
      if (found?.FULLNAME)
        this.#fill(customer, asked, 'PhoneNumber', {
          PhoneNumber: found.MAINMOBILE?.trim(),
          Gender: found.GENDER,
          FullName: found.FULLNAME,
          Address: found.ADDRESS,
          DeliveryAdrress: found.ADDRESS,
        })
      return true
    })
  }

  async FillCompanyInfo(customer: CustomerInfo): Promise<void> {
    const asked = { ...customer }
    this.isValidTax = true
    await this.checkTaxNumber(customer, (company) => {
      if (company.COMPANYNAME)
        this.#fill(customer, asked, 'Taxid', {
          PhoneNumber: company.MAINPHONE?.trim(),
          CompanyName: company.COMPANYNAME,
          CompanyAddress: company.ADDRESS,
          Address: company.ADDRESS,
          DeliveryAdrress: company.ADDRESS,
        })
    })
  }

  /** Tells the seller of a number that is too short or refused. One that nobody could check isn't refused. */
  async checkTaxNumber(customer: CustomerInfo, take?: (company: Company) => void): Promise<void> {
    const { Taxid: strTaxCode = '' } = customer
    const isTooShort = strTaxCode.length < shortestTaxNumber
    const request = isTooShort
      ? Promise.resolve(null)
      : this.app.use(CustomerService).GetInfoCompanyByTaxCode({ strTaxCode })
    await this.#ask(customer, 'Taxid', request, (company) => {
      const isRefused = isTooShort || company?.TAXNO === 'NOTVALID'
      if (isRefused) {
        this.isValidTax = false
        this.app.alert(invalidTax)
      } else if (company) take?.(company)
      return !isRefused
    })
  }

  /** `take` gets the answer, unless the number was changed or asked about again meanwhile. */
  #ask<Answer>(
    customer: CustomerInfo,
    field: NumberField,
    request: Promise<Answer | Failed>,
    take: (answer: Answer) => boolean,
  ): Promise<boolean> {
    const number = customer[field]
    const answered: Promise<boolean> = request.then((answer) => {
      if (this.#open.get(field) !== answered) return true
      this.#open.delete(field)
      return customer[field] !== number || (answer !== failed && take(answer))
    })
    this.#open.set(field, answered)
    return answered
  }

  /**
   * `asked`: the customer as it was when the answer was asked for. The street of a delivery belongs to the chosen ward: it
   * also stays when the seller has typed it, or when it came with this number.
   */
  #fill(customer: CustomerInfo, asked: CustomerInfo, number: NumberField, found: Partial<CustomerInfo>): void {
    const { filledIn } = this
    const { DeliveryAdrress: street } = asked
    const keepsStreet = street && (street !== filledIn?.DeliveryAdrress || asked[number] === filledIn[number])
    const isOpen = (field: keyof CustomerInfo) =>
      customer[field] === asked[field] && !(field === 'DeliveryAdrress' && keepsStreet)
    const fields = (Object.keys(found) as (keyof CustomerInfo)[]).filter(isOpen)
    Object.assign(customer, Object.fromEntries(fields.map((field) => [field, found[field]])))
    this.filledIn = { ...asked, ...found }
  }
}
