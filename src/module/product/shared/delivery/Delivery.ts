import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { addHours, isToday, readDate } from '@/lib/dates'
import { Latest } from '@/lib/Latest'
import { failed } from '@/services/servers/failed'
import { withLists } from '@/services/servers/listIn'
import { afterSalesDelivery, isDelivered, type CustomerInfo } from '../order/CustomerInfo'
import { SalesSession } from '../SalesSession'
import { ShoppingCartService, type DeliveryQuery, type SuggestTimeDelivery } from '../servers/ShoppingCartService'
import { CheckDeliveryInfo, deliveryDate, pickedTime } from './deliveryRules'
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

  SuggestTimeDelivery: SuggestTimeDelivery | null = null
  /** These hours are the after-sales service's. */
  private areAfterSales = false
  /** When the after-sales service can deliver, if that is still today. */
  protected earliest: Date | null = null
  /** Its last answer said that it can't meet the wanted time. */
  private cannotMeet = false
  /** What was warned of is not about this delivery. */
  private isWarningOld = false
  private hasFailed = false
  readonly #latest = new Latest()

  /**
   * When the goods are to arrive, as it is shown and sent: what the seller has picked, or else the earliest time of
   * today, or else the full hour four hours after the form was opened.
   */
  get time(): Date {
    const opened = deliveryDate(this.CustomerInfo.DELIVERYDATE)
    return pickedTime(this.CustomerInfo) ?? this.earliest ?? new Date(addHours(opened, 4).setMinutes(0, 0, 0))
  }
  set time(time: Date) {
    const DELIVERYDATE = time.toISOString()
    Object.assign(this.CustomerInfo, { DELIVERYDATE, TimeTo: time.getHours(), Minute: time.getMinutes() })
  }

  get hour(): number {
    return this.time.getHours()
  }
  set hour(hour: number) {
    this.time = new Date(new Date(this.time).setHours(hour))
  }

  get minute(): number {
    return this.time.getMinutes()
  }
  set minute(minute: number) {
    this.moveTo(new Date(new Date(this.time).setMinutes(minute)))
  }

  /** Another day, at the same time. */
  chooseDay(date: Date): void {
    this.moveTo(new Date(new Date(date).setHours(this.hour, this.minute)))
    void this.GetSuggestTimeDelivery()
  }

  /** An hour that nobody has chosen yet stays so. */
  private moveTo(time: Date): void {
    const { isHourChosen } = this
    this.time = time
    if (!isHourChosen) this.CustomerInfo.TimeTo = -1
  }

  /** By the seller, or by the after-sales service as its earliest. */
  get isHourChosen(): boolean {
    const { TimeTo, Minute } = this.CustomerInfo
    return TimeTo >= 0 && (Minute >= 0 || this.earliest !== null)
  }

  /** Why the goods can't be delivered so; empty when they can, or are picked up. */
  check(): string {
    const refusal = CheckDeliveryInfo(this.CustomerInfo, this.time, this.cannotMeet)
    return refusal || (this.isOffered ? '' : 'Vui lòng chọn thời gian giao hàng.')
  }

  get warning(): string {
    if (this.hasFailed) return networkText
    return this.isWarningOld ? '' : (this.SuggestTimeDelivery?.WARNINGNOTE ?? '')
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

  /** The seller tapped the type that was chosen already: something of it may be missing. */
  async chosenAgain(): Promise<void> {}

  /** As far as is known: until the hours of the chosen type come, the page still shows the other's. */
  get isOffered(): boolean {
    const { DeliveryType } = this.CustomerInfo
    const isAfterSales = DeliveryType === afterSalesDelivery
    if (!isDelivered(this.CustomerInfo) || this.areAfterSales !== isAfterSales) return true
    // Its hours may be those of another day. What the seller has picked stands, and so does its own earliest time.
    if (isAfterSales) return this.isHourChosen
    const hours = this.hours.map(({ hour }) => hour)
    return hours.length === 0 || (this.hour >= Math.min(...hours) && this.hour <= Math.max(...hours))
  }

  /** The hours at which the store itself delivers to the customer's address. */
  protected async askStoreHours(): Promise<void> {
    const fields = { iStoreID: this.session.outputStore, strCustomerAddress: fullAddress(this.CustomerInfo) }
    if (!fields.iStoreID || !fields.strCustomerAddress) return
    this.isWarningOld = false
    const answer = await this.#latest.take(this.app.use(ShoppingCartService).GetDeliveryTimeDefault(fields))
    this.hasFailed = answer === failed
    if (!answer || answer === failed) return
    this.show(answer, false)
    this.earliest = null
  }

  /** How early the after-sales service can deliver. */
  protected async askEarliest(query: DeliveryQuery): Promise<void> {
    if (!query.dVolumeOrder || !query.iStoreID) return
    this.isWarningOld = true
    const answer = await this.#latest.take(this.app.use(ShoppingCartService).GetSuggestTimeDelivery(query))
    this.hasFailed = answer === failed
    if (answer === failed) return
    this.cannotMeet = answer?.ISERROR === true
    if (!answer) return
    this.isWarningOld = false
    const earliest = readDate(answer.DELIVERYTIMEEARLIEST)
    this.show(answer, true)
    this.earliest = earliest && isToday(earliest) ? earliest : null
  }

  private show(answer: SuggestTimeDelivery, areAfterSales: boolean): void {
    this.SuggestTimeDelivery = withLists(answer, 'LSTSUGGESTTIME')
    this.areAfterSales = areAfterSales
  }
}
