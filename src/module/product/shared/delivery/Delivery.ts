import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { isToday, readServerDate } from '@/lib/dates'
import { Latest } from '@/lib/Latest'
import { failed } from '@/services/servers/failed'
import type { CustomerInfo } from '../order/CustomerInfo'
import { SalesSession } from '../SalesSession'
import { ShoppingCartService, type DeliveryQuery, type SuggestTimeDelivery } from '../servers/ShoppingCartService'
import { fullAddress } from './fullAddress'

/** An entry of the list of hours. */
export interface HourChoice {
  hour: number
  isBusy: boolean
}

/** How and when the goods reach the customer: what `DeliveryPanel` shows. Each page words its own questions. */
export abstract class Delivery extends Part {
  abstract CustomerInfo: CustomerInfo
  /** The delivery types on offer. */
  abstract readonly types: number[]
  abstract readonly hours: HourChoice[]
  /** What the two lists of the time show, and take. */
  abstract hour: number
  abstract minute: number

  SuggestTimeDelivery: SuggestTimeDelivery | null = null
  /** The time that the last answer suggests. */
  protected selectedhour = 0
  protected selectedminute = 0
  private isAskingEarliest = false
  private hasFailed = false
  readonly #latest = new Latest()

  get warning(): string {
    if (this.hasFailed) return networkText
    return this.isAskingEarliest ? '' : (this.SuggestTimeDelivery?.WARNINGNOTE ?? '')
  }

  protected get session(): SalesSession {
    return this.app.use(SalesSession)
  }

  /** For every change of what the hours depend on. */
  abstract GetSuggestTimeDelivery(): Promise<void>

  /** The seller chose a type by which the goods are delivered. */
  deliveryChosen(): Promise<void> {
    return this.GetSuggestTimeDelivery()
  }

  /** The hours at which the store itself delivers to the customer's address. */
  protected async askStoreHours(): Promise<void> {
    const fields = { iStoreID: this.session.outputStore, strCustomerAddress: fullAddress(this.CustomerInfo) }
    if (!fields.iStoreID || !fields.strCustomerAddress) return
    this.isAskingEarliest = false
    const answer = await this.#latest.take(this.app.use(ShoppingCartService).GetDeliveryTimeDefault(fields))
    this.hasFailed = answer === failed
    if (!answer || answer === failed) return
    this.SuggestTimeDelivery = answer
    this.selectedhour = this.selectedminute = 0
  }

  /** How early the after-sales service can deliver. `notToday`: the hour and minute to suggest for another day. */
  protected async askEarliest(query: DeliveryQuery, notToday: number): Promise<void> {
    this.session.ISERRORDELIVERY = false
    if (!query.dVolumeOrder || !query.iStoreID) return
    this.isAskingEarliest = true
    const answer = await this.#latest.take(this.app.use(ShoppingCartService).GetSuggestTimeDelivery(query))
    this.isAskingEarliest = false
    this.hasFailed = answer === failed
    if (!answer || answer === failed) return
    const earliest = readServerDate(answer.DELIVERYTIMEEARLIEST)
    const isSameDay = earliest !== null && isToday(earliest)
    this.SuggestTimeDelivery = answer
    this.selectedhour = isSameDay ? earliest.getHours() : notToday
    this.selectedminute = isSameDay ? earliest.getMinutes() : notToday
    this.session.ISERRORDELIVERY = answer.ISERROR === true
  }
}
