import type { App } from '@/app/App'
import { boxDay, clockTime } from '@/lib/dates'
import { exact, sum } from '@/lib/exact'
import { DeliveryNevraFactory } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import { isFinished, Status, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { failsAs } from '@/module/offlineapp/delivery/failsAs'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { cardSplit, type PendingCardPayment } from '../payment/cardSplit'
import { groupOf, type RoutePlan } from '../route/routePlan'
import { statusAction, type StatusChoice } from '../status/statusAction'
import { renewed } from './keptOrders'
import { sameOrder } from './orderFacts'
import { codeOf, takeOver } from './takeOver'

/** Đồng for each kilometre. */
const fuelBonus = 2000

const notFound = 'Không tìm thấy thông tin đơn hàng.'

/**
 * What the device keeps of a run: its orders' rows, and the money that goes with them in local storage. It is a service
 * and no part of the screen, so that leaving the page never parts a row from its money.
 */
export class RunLedger {
  readonly #records: PersonalRecords

  constructor(readonly app: App) {
    this.#records = app.use(PersonalRecords)
  }

  get objPos(): PendingCardPayment {
    return this.#records.getObject('objPos') ?? {}
  }

  set objPos(payment) {
    if (payment.card) this.#records.setObject('objPos', payment)
    // So that an older one doesn't come back where there was no room for a newer.
    else this.#records.remove('objPos')
  }

  /** The orders delivered since money was handed in, in that order, as far as there was room to book them. */
  get lstSaleOrderFinal(): DeliverySaleOrder[] {
    return this.#records.saved.getObject('lstSaleOrderFinal') ?? []
  }

  /** All of them: the rows of the others keep their money. */
  async allDelivered(): Promise<DeliverySaleOrder[]> {
    const unbooked = await this.#unbooked()
    const booked = this.lstSaleOrderFinal
    return [...booked, ...unbooked.filter((order) => !isBooked(booked, order))]
  }

  /** Their money was handed in. */
  async forgetDelivered(): Promise<void> {
    await this.app.use(DeliveryNevraFactory).SettleMoney(await this.#unbooked())
    this.#records.saved.remove('lstSaleOrderFinal')
  }

  /** Codes of boxes and orders that the service may have given to the driver: nothing has told what came of it. */
  get openIntake(): string[] {
    return this.#records.getObject('openIntake') ?? []
  }

  set openIntake(codes) {
    this.#records.setObject('openIntake', codes)
  }

  /** Codes of the run's orders that the driver has opened, the latest last. */
  get opened(): string[] {
    return this.#records.getObject('openedOrders') ?? []
  }

  set opened(codes) {
    this.#records.setObject('openedOrders', codes)
  }

  /** The run's provisional fuel bonus. */
  get expectDeliveryPoint(): number {
    return this.#records.getObject('expectDeliveryPoint') ?? 0
  }

  /** When the driver set off; null after any other status, until an order under way is opened. */
  get beginDeliveryTime(): Date | null {
    const text = this.#records.getObject<string>('beginDeliveryTime')
    return text ? new Date(text) : null
  }

  set beginDeliveryTime(time) {
    this.#records.setObject('beginDeliveryTime', time)
  }

  /**
   * Starts a new run in place of the old one. Of the old rows only the `kept` ones stay, whose actions the service lacks,
   * and those that keep money. `given`: all that the service has of the run.
   */
  async prepareMappingData(
    { lstSaleOrder, distance }: RoutePlan,
    given: DeliverySaleOrder[],
    oldRows: DeliverySaleOrder[],
    kept: DeliverySaleOrder[],
  ): Promise<void> {
    const driver = this.app.root.UserName
    await this.bookDeliveries()
    const staying = [...kept, ...(await this.#unbooked())]
    const rows = lstSaleOrder.filter((order) => !sameOrder(staying, order)).map((order) => ({ ...order, driver }))
    // It may fail, or wait for an action that is on its way: until then the old run stays whole.
    await failsAs('DeliveryNevraFactory.MoveSaleOrder', takeOver(this.app, rows))
    this.#records.setObject('expectDeliveryPoint', exact(distance * fuelBonus))
    const factory = this.app.use(DeliveryNevraFactory)
    for (const order of kept) {
      const index = sameOrder(lstSaleOrder, order)?.index
      await factory.ChangeSaleOrder(
        order.saleOrderID,
        (stored) => void Object.assign(stored, renewed(stored, sameOrder(given, order)), { index }),
      )
    }
    const gone = oldRows.filter((row) => !sameOrder(staying, row))
    await failsAs('DeliveryNevraFactory.InsertSaleOrderToSqlite', factory.InsertSaleOrderToSqlite(rows, gone))
  }

  /**
   * Records a status on one of the user's orders and gives it as it is stored then. A finished one stays as it is, and so
   * does one that is as far on its way already: another order of the customer may have come to it since.
   */
  async prepareUpdateStatus(saleOrderID: string, choice: StatusChoice): Promise<DeliverySaleOrder> {
    const isDelivery = choice.statusID === Status.delivered
    // After an end of the app, rows may have taken card money that is still noted.
    const payment = isDelivery ? (await this.#unbooked()).reduce(withoutShareOf, this.objPos) : {}
    const stored = await this.app.use(DeliveryNevraFactory).ChangeSaleOrder(saleOrderID, (order) => {
      if (!this.#records.isOwn(order.driver)) throw notFound
      if (isFinished(order) || (order.statusID === choice.statusID && groupOf(order) === 'underWay')) return
      const action = statusAction(order, choice)
      if (isDelivery) {
        const { objInputVoucherBO } = cardSplit(order, payment)
        action.objInputVoucherBO = objInputVoucherBO
        order.paidByCard = objInputVoucherBO.MoneyCard
      }
      order.actions = [...(order.actions ?? []), action]
      order.statusID = choice.statusID
      if (choice.DeliveryTime) order.deliveryTime = asSlot(choice.DeliveryTime)
    })
    if (!stored) throw notFound
    // The row keeps its money until it is booked, which the driver needn't wait for.
    if (isDelivery) await this.bookDeliveries().catch(console.warn)
    return stored
  }

  /** Books the money of each delivery once. What finds no room, or is cut off, is booked by a later call. */
  async bookDeliveries(): Promise<void> {
    for (const order of await this.#unbooked()) {
      this.objPos = withoutShareOf(this.objPos, order)
      const delivered = this.lstSaleOrderFinal
      try {
        if (!isBooked(delivered, order))
          this.#records.saved.setObject('lstSaleOrderFinal', [...delivered, { ...order, actions: undefined }])
      } catch (reason) {
        console.warn('a delivery keeps its money in its row:', reason)
        continue
      }
      await this.app.use(DeliveryNevraFactory).SettleMoney([order])
    }
  }

  async #unbooked(): Promise<DeliverySaleOrder[]> {
    const factory = this.app.use(DeliveryNevraFactory)
    const rows = await failsAs('DeliveryNevraFactory.GetSaleOrderFromSqlite', factory.GetSaleOrderFromSqlite())
    return rows.filter(({ driver, paidByCard }) => paidByCard !== undefined && this.#records.isOwn(driver))
  }
}

/** As the service writes it: orders of one slot have equal texts. */
export function asSlot(time: Date): string {
  return `${boxDay(time)}T${clockTime(time)}:00`
}

export function cashOf(delivered: DeliverySaleOrder[]): number {
  return sum(delivered, ({ totalAmount, paidByCard = 0 }) => totalAmount - paidByCard)
}

function isBooked(booked: DeliverySaleOrder[], delivered: DeliverySaleOrder): boolean {
  return booked.some((order) => codeOf(order) === codeOf(delivered))
}

/** Once more for the same order, nothing changes. */
function withoutShareOf(payment: PendingCardPayment, order: DeliverySaleOrder): PendingCardPayment {
  return cardSplit({ ...order, saleOrderID: codeOf(order) }, payment).left
}
