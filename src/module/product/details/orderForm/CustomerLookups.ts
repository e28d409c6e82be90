import { Part } from '@/app/Part'
import { barePhoneNumber } from '@/lib/text'
import { CustomerService, type Company } from '@/module/common/shared/lookups'
import { failed, type Failed } from '@/services/servers/failed'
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
  /** The street of a delivery as an answer or "Lấy lại khách hàng cũ" has written it. Another one was typed. */
  #givenStreet?: string
  /** The company that was found last. Another number or street is the buyer's own. */
  #company?: Pick<Company, 'MAINPHONE' | 'ADDRESS'>
  /** The number that stands there with a buyer's address. Once it is another one, that address is nobody's. */
  #addressOf?: string
  /** The latest question about each number until its answer: whether a sale may go on with that. */
  readonly #open = new Map<'PhoneNumber' | 'Taxid', Promise<boolean | Failed>>()

  /** Whether a sale may go on with all answers that are on their way, `failed` without one; null when there are none. */
  get awaited(): Promise<boolean | Failed> | null {
    if (this.#open.size === 0) return null
    return Promise.all(this.#open.values()).then((answers) =>
      answers.includes(failed) ? failed : !answers.includes(false),
    )
  }

  /** "Lấy lại khách hàng cũ": what was asked or found about the one before says nothing of this customer. */
  startWith({ DeliveryAdrress, PhoneNumber, IsCompany, CompanyAddress }: CustomerInfo): void {
    this.#open.clear()
    this.isValidTax = true
    this.#givenStreet = DeliveryAdrress
    this.#addressOf = PhoneNumber
    // Only its company's answer tells whose number and street they are.
    this.#company = IsCompany ? { MAINPHONE: PhoneNumber, ADDRESS: CompanyAddress } : undefined
  }

  async FillBoxFullName(customer: CustomerInfo): Promise<void> {
    customer.PhoneNumber &&= barePhoneNumber(customer.PhoneNumber)
    const asked = { ...customer }
    const strMobile = asked.PhoneNumber
    if (!strMobile) return
    await this.#ask(customer, 'PhoneNumber', this.app.use(CustomerService).GetCustomerInfo({ strMobile }), (found) => {
      if (!found?.FULLNAME) return true
      this.#fill(customer, asked, {
        PhoneNumber: found.MAINMOBILE?.trim() || strMobile,
        Gender: found.GENDER,
        FullName: found.FULLNAME,
        Address: found.ADDRESS,
      })
      this.#addressOf = customer.PhoneNumber
      return true
    })
  }

  async FillCompanyInfo(customer: CustomerInfo): Promise<void> {
    const asked = { ...customer }
    this.isValidTax = true
    await this.checkTaxNumber(customer, ({ COMPANYNAME: CompanyName, ADDRESS: Address, MAINPHONE }) => {
      const { PhoneNumber, DeliveryAdrress: street, WardBO } = customer
      const isSame = customer.CompanyName === CompanyName && customer.CompanyAddress === Address
      const isNobodys = this.#addressOf && PhoneNumber !== this.#addressOf
      if (!isSame) {
        const ownPhone = PhoneNumber === this.#company?.MAINPHONE?.trim() ? undefined : PhoneNumber
        const found = { PhoneNumber: MAINPHONE?.trim() || ownPhone, CompanyName, CompanyAddress: Address, Address }
        // Once its ward is chosen the goods go to a street, unless it is that of the company that is replaced.
        const isCompanys = [this.#company?.ADDRESS, customer.CompanyAddress].includes(street)
        const isSettled = street && WardBO && !isCompanys && !isNobodys
        this.#fill(customer, asked, found, isSettled ? street : Address)
        this.#addressOf = isSettled ? customer.PhoneNumber : undefined
      } else if (isNobodys) {
        this.#fill(customer, asked, { Address })
        this.#addressOf = undefined
      }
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
      } else if (company?.COMPANYNAME) {
        take?.(company)
        this.#company = company
      }
      return !isRefused
    })
  }

  /** `take` gets the answer, unless the number was changed or asked about again meanwhile. */
  #ask<Answer>(
    customer: CustomerInfo,
    field: 'PhoneNumber' | 'Taxid',
    request: Promise<Answer | Failed>,
    take: (answer: Answer) => boolean,
  ): Promise<boolean | Failed> {
    const number = customer[field]
    const answered: Promise<boolean | Failed> = request.then((answer) => {
      if (this.#open.get(field) !== answered) return true
      this.#open.delete(field)
      if (customer[field] !== number) return true
      return answer === failed ? failed : take(answer)
    })
    this.#open.set(field, answered)
    return answered
  }

  /** `asked`: the customer as it was when the answer was asked for. The goods go to `street`. */
  #fill(customer: CustomerInfo, asked: CustomerInfo, found: Partial<CustomerInfo>, street = found.Address): void {
    const given = { ...found }
    const { DeliveryAdrress: former } = customer
    // A typed street stays: it belongs to the chosen ward.
    if (former === asked.DeliveryAdrress && (!former || former === this.#givenStreet)) {
      given.DeliveryAdrress = this.#givenStreet = street
      if (former && former !== street) customer.WardBO = undefined
    }
    const fields = Object.keys(given) as (keyof CustomerInfo)[]
    const untouched = fields.filter((field) => customer[field] === asked[field])
    Object.assign(customer, Object.fromEntries(untouched.map((field) => [field, given[field]])))
  }
}
