import type { App } from '@/app/App'
import { exact, sum } from '@/lib/exact'
import { DeliveryNevraFactory } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import { isFinished, Status, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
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

  /** What was collected for them. */
  get TotalAmountFinal(): number {
    return sum(this.lstSaleOrderFinal, ({ totalAmount }) => totalAmount)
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
    let bookMoney = () => {}
    const stored = await this.app.use(DeliveryNevraFactory).ChangeSaleOrder(saleOrderID, (order) => {
      if (isFinished(order)) return
      const action = statusAction(order, choice)
      if (choice.statusID === Status.delivered) {
        const before = { ...order }
        const { objInputVoucherBO, left } = cardSplit(order, this.objPos)
        action.objInputVoucherBO = objInputVoucherBO
        bookMoney = () => this.#bookDelivered(before, left)
      }
      order.actions = [...(order.actions ?? []), action]
      order.statusID = choice.statusID
    })
    if (!stored) throw 'Không tìm thấy thông tin đơn hàng.'
    // Only now: after a write that failed, the next press has to find the card money still there.
    bookMoney()
    return stored
  }

  #bookDelivered(order: DeliverySaleOrder, cardMoneyLeft: PendingCardPayment): void {
    this.objPos = cardMoneyLeft
    const delivered = this.lstSaleOrderFinal
    if (!delivered.some(({ saleOrderID }) => saleOrderID === order.saleOrderID))
      this.#records.setObject('lstSaleOrderFinal', [...delivered, order])
  }
}
