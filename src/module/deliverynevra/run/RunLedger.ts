import type { App } from '@/app/App'
import { exact, sum } from '@/lib/exact'
import { DeliveryNevraFactory } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import { isFinished, isSettled, Status, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { failsAs } from '@/module/offlineapp/delivery/failsAs'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { cardSplit, type PendingCardPayment } from '../payment/cardSplit'
import type { RoutePlan } from '../route/routePlan'
import { statusAction, type StatusChoice } from '../status/statusAction'
import { takeOver } from './takeOver'

/** Đồng for each kilometre. */
const fuelBonus = 2000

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
    this.#records.setObject('objPos', payment)
  }

  /** The orders delivered since money was handed in, in that order. */
  get lstSaleOrderFinal(): DeliverySaleOrder[] {
    return this.#records.getObject('lstSaleOrderFinal') ?? []
  }

  /** The cash that was collected for them. */
  get TotalAmountFinal(): number {
    return cashOf(this.lstSaleOrderFinal)
  }

  /** With those for which there was no room yet. */
  async allDelivered(): Promise<DeliverySaleOrder[]> {
    const unbooked = await this.#unbooked()
    const booked = this.lstSaleOrderFinal
    const isBooked = (code: string) => booked.some(({ saleOrderID }) => saleOrderID === code)
    return [...booked, ...unbooked.filter(({ saleOrderID }) => !isBooked(saleOrderID))]
  }

  /** Their money was handed in. */
  forgetDelivered(): void {
    this.#records.setObject('lstSaleOrderFinal', [])
  }

  /** The run's provisional fuel bonus. */
  get expectDeliveryPoint(): number {
    return this.#records.getObject('expectDeliveryPoint') ?? 0
  }

  /** When the driver set off; null after any other status. */
  get beginDeliveryTime(): Date | null {
    const text = this.#records.getObject<string>('beginDeliveryTime')
    return text ? new Date(text) : null
  }

  set beginDeliveryTime(time) {
    this.#records.setObject('beginDeliveryTime', time)
  }

  /** Starts a new run in place of the old one. Of the old rows only the `kept` ones stay: the service lacks their actions. */
  async prepareMappingData(
    { lstSaleOrder, distance }: RoutePlan,
    oldRows: DeliverySaleOrder[],
    kept: DeliverySaleOrder[],
  ): Promise<void> {
    const driver = this.app.root.UserName
    const isKept = ({ saleOrderID }: DeliverySaleOrder) => kept.some((row) => row.saleOrderID === saleOrderID)
    const rows = lstSaleOrder.filter((order) => !isKept(order)).map((order) => ({ ...order, driver }))
    await this.bookDeliveries()
    // It may fail, or wait for an action that is on its way: until then the old run stays whole.
    await failsAs('DeliveryNevraFactory.MoveSaleOrder', takeOver(this.app, rows))
    this.#records.setObject('expectDeliveryPoint', exact(distance * fuelBonus))
    const factory = this.app.use(DeliveryNevraFactory)
    for (const { saleOrderID } of kept) {
      const place = lstSaleOrder.find((order) => order.saleOrderID === saleOrderID)?.index
      await factory.ChangeSaleOrder(saleOrderID, (stored) => void (stored.index = place))
    }
    const gone = oldRows.filter((row) => !isKept(row))
    await failsAs('DeliveryNevraFactory.DeleteAllSaleOrderFromSqlite', factory.DeleteAllSaleOrderFromSqlite(gone))
    await failsAs('DeliveryNevraFactory.InsertSaleOrderToSqlite', factory.InsertSaleOrderToSqlite(rows))
  }

  /** Records a status on one order and gives the order as it is stored then. A finished order stays as it is. */
  async prepareUpdateStatus(saleOrderID: string, choice: StatusChoice): Promise<DeliverySaleOrder> {
    const isDelivery = choice.statusID === Status.delivered
    // What wasn't booked has taken its card money all the same.
    const payment = isDelivery ? (await this.#unbooked()).reduce(withoutShareOf, this.objPos) : {}
    let isRecorded = false
    const stored = await this.app.use(DeliveryNevraFactory).ChangeSaleOrder(saleOrderID, (order) => {
      if (isFinished(order)) return
      const action = statusAction(order, choice)
      if (isDelivery) {
        const { objInputVoucherBO } = cardSplit(order, payment)
        action.objInputVoucherBO = objInputVoucherBO
        order.paidByCard = objInputVoucherBO.MoneyCard
      }
      order.actions = [...(order.actions ?? []), action]
      order.statusID = choice.statusID
      isRecorded = true
    })
    // After two presses that failed halfway the list may still show a delivered order whose row is gone.
    const known = stored ?? this.lstSaleOrderFinal.find((delivered) => delivered.saleOrderID === saleOrderID)
    if (!known) throw 'Không tìm thấy thông tin đơn hàng.'
    // The driver is told once, and goes on with the next press.
    if (isDelivery)
      await this.bookDeliveries().catch((reason) => {
        if (isRecorded) throw reason
      })
    return known
  }

  /** Books the money of each delivery once. After a write that failed, or an end of the app, the next call goes on. */
  async bookDeliveries(): Promise<void> {
    const factory = this.app.use(DeliveryNevraFactory)
    for (const order of await this.#unbooked()) {
      const { saleOrderID } = order
      const delivered = this.lstSaleOrderFinal
      // This first: without its card money, an order that the list still shows would be asked for in cash.
      if (!delivered.some((other) => other.saleOrderID === saleOrderID))
        this.#records.setObject('lstSaleOrderFinal', [...delivered, { ...order, actions: undefined }])
      this.objPos = withoutShareOf(this.objPos, order)
      const stored = await factory.ChangeSaleOrder(saleOrderID, (row) => void delete row.paidByCard)
      if (stored && isSettled(stored)) await factory.DeleteSaleOrderFromSqlite(saleOrderID)
    }
  }

  async #unbooked(): Promise<DeliverySaleOrder[]> {
    const factory = this.app.use(DeliveryNevraFactory)
    const rows = await failsAs('DeliveryNevraFactory.GetSaleOrderFromSqlite', factory.GetSaleOrderFromSqlite())
    return rows.filter(({ driver, paidByCard }) => paidByCard !== undefined && this.#records.isOwn(driver))
  }
}

export function cashOf(delivered: DeliverySaleOrder[]): number {
  return sum(delivered, ({ totalAmount, paidByCard = 0 }) => totalAmount - paidByCard)
}

/** Once more for the same order, nothing changes. */
function withoutShareOf(payment: PendingCardPayment, order: DeliverySaleOrder): PendingCardPayment {
  return cardSplit(order, payment).left
}
