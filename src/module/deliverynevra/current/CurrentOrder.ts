import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { sum } from '@/lib/exact'
import { Status, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import type { RunOrders } from '../list/RunOrders'
import { cardSplit } from '../payment/cardSplit'
import type { ProductChoice } from '../payment/ProductChoice'
import { groupOf } from '../route/routePlan'
import type { DriverPosition } from '../run/DriverPosition'
import { areTwoDoors } from '../run/orderFacts'
import { RunLedger } from '../run/RunLedger'
import { WayToCustomer } from './WayToCustomer'

/** The driver is to set off before calling: the customer's number shows only so long after that. */
const phoneAfterSettingOff = 120_000
/** The same for an order that is opened again. */
const phoneAfterReopening = 118_800

/** The order that the driver is delivering, with the same customer's other orders of that slot and door. */
export class CurrentOrder extends Part {
  objSaleOrder: DeliverySaleOrder | null = null
  way: WayToCustomer | null = null
  /** What the customer has paid of it at a card terminal. */
  paidByCard = 0
  showMap = true
  showPhone = false
  #cancelPhone = () => {}

  constructor(
    app: App,
    private readonly run: RunOrders,
    private readonly position: DriverPosition,
    private readonly products: ProductChoice,
    private readonly isShown: () => boolean,
  ) {
    super(app)
  }

  /** A customer is known by the phone number, so an order without one stands alone. */
  get lstDuplicateSaleOrder(): DeliverySaleOrder[] {
    const current = this.objSaleOrder
    return this.run.lstSaleOrder.filter(
      (order) =>
        current?.customerPhone &&
        order !== current &&
        order.customerPhone === current.customerPhone &&
        order.deliveryTime === current.deliveryTime &&
        !areTwoDoors(order, current),
    )
  }

  /** Where the driver is on the way to, or at the door: of several orders the one that was opened last. */
  get underWay(): DeliverySaleOrder | undefined {
    const { opened } = this.app.use(RunLedger)
    const place = ({ saleOrderID }: DeliverySaleOrder) => opened.indexOf(saleOrderID)
    return this.run.lstSaleOrder
      .filter((order) => groupOf(order) === 'underWay')
      .sort((one, other) => place(other) - place(one))[0]
  }

  /** What is delivered at once, in the order in which a status is recorded: the current order last. */
  get together(): DeliverySaleOrder[] {
    return this.objSaleOrder ? [...this.lstDuplicateSaleOrder, this.objSaleOrder] : []
  }

  /** To be paid for what is delivered at once, less what the customer gives back. */
  get TotalAmountChange(): number {
    return sum(this.together, (order) => order.totalAmount - this.products.priceChange(order))
  }

  /** The customer keeps nothing of what is delivered at once. */
  get isGivenBack(): boolean {
    return this.together.every(this.products.isGivenBack)
  }

  /** In cash. */
  get toCollect(): number {
    return Math.max(0, this.TotalAmountChange - this.paidByCard)
  }

  /** Takes over the card payment that is noted now. */
  followPayment(): void {
    let payment = this.app.use(RunLedger).objPos
    this.paidByCard = sum(this.together, (order) => {
      const { objInputVoucherBO, left } = cardSplit(order, payment)
      payment = left
      return objInputVoucherBO.MoneyCard
    })
  }

  /** Makes this order of the list the current one, or the first. False when there is none. */
  prepareDelivery(order = this.run.lstSaleOrder[0]): boolean {
    this.clear()
    if (!order) return false
    this.objSaleOrder = order
    this.#noteOpened(order)
    this.followPayment()
    this.showMap = true
    if (order.statusID === Status.arrived) this.hasArrived()
    this.way = new WayToCustomer(this.app, this.position, order, this.isShown)
    if (order.statusID === Status.setOff) {
      // The delivery of another customer has emptied it.
      const begun = (this.app.use(RunLedger).beginDeliveryTime ??= new Date())
      this.#showPhoneAfter(begun.getTime() + phoneAfterReopening - Date.now())
    }
    return true
  }

  clear(): void {
    this.way?.end()
    this.#cancelPhone()
    this.objSaleOrder = this.way = null
    this.showPhone = false
  }

  hasSetOff(): void {
    this.#showPhoneAfter(phoneAfterSettingOff)
  }

  /** At the door the driver needs no map, and may call. */
  hasArrived(): void {
    this.showMap = false
    this.showPhone = true
  }

  hideshowMap(): void {
    this.showMap = !this.showMap
  }

  Call(): void {
    this.app.device.webView.openOutside('tel:' + this.objSaleOrder!.customerPhone)
  }

  #noteOpened({ saleOrderID }: DeliverySaleOrder): void {
    const ledger = this.app.use(RunLedger)
    const isInRun = (code: string) => this.run.lstSaleOrder.some((order) => order.saleOrderID === code)
    const others = ledger.opened.filter((code) => code !== saleOrderID && isInRun(code))
    ledger.opened = [...others, saleOrderID]
  }

  #showPhoneAfter(ms: number): void {
    if (ms <= 0) this.showPhone = true
    else this.#cancelPhone = this.app.life.after(ms, () => (this.showPhone = true))
  }
}
