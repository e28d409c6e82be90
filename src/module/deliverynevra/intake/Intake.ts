import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { authAPIService, endedSessionText, isJudged } from '@/module/offlineapp/delivery/authAPIService'
import { DeliveryNevraFactory } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import {
  hasUnsentActions,
  isFinished,
  isGivenUp,
  Status,
  type DeliverySaleOrder,
} from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { failsAs, isRefusal } from '@/module/offlineapp/delivery/failsAs'
import { BarcodeScanner } from '@/services/phone/BarcodeScanner'
import type { CurrentOrder } from '../current/CurrentOrder'
import type { RunOrders } from '../list/RunOrders'
import { paymentsWhere } from '../payment/cardSplit'
import type { RefusedOrders } from '../refused/RefusedOrders'
import RefusedOrdersDialog from '../refused/RefusedOrdersDialog.vue'
import { measureOnFoot } from '../route/measureOnFoot'
import { sortSaleOrder, type RoutePlan } from '../route/routePlan'
import { attempt, told } from '../run/attempt'
import { asPoint, type DriverPosition, type Whereabouts } from '../run/DriverPosition'
import { keepsSteps, renewed } from '../run/keptOrders'
import { sameOrder } from '../run/orderFacts'
import { cashOf, RunLedger } from '../run/RunLedger'
import HandedInDialog from './HandedInDialog.vue'
import { packageEntries, type PackageEntry } from './packageEntries'
import PackagesDialog from './PackagesDialog.vue'
import TooLateDialog from './TooLateDialog.vue'

/** While the driver has the money, the question would come with every parcel, and swallow the next code. */
const askAgainAfter = 10 * 60_000

/** Taken with another phone, or given by the office, they aren't in this phone's list yet. */
const ifYours = 'Nếu là hàng của bạn, hãy tải lại tuyến giao.'

/** One order keeps its whole box from being taken. */
const takeOthers = 'Để nhận các đơn khác trong thùng, bấm BỎ QUA rồi quét từng đơn.'

type Offered = { saleOrderID: string; statusID?: number }

/** Takes orders into the run: a box as a whole, an order, or an order package by package. */
export class Intake extends Part {
  /** The orders behind the code that was scanned last. */
  lstPagkeSO: DeliverySaleOrder[] = []
  /** The code of the box that waits for the driver's word. */
  StrrouteIDConfirm: string | null = null
  packages: PackageEntry[] = []
  #closePackages = () => {}
  /** When the driver said last that the money isn't handed in yet. */
  #keptMoneyAt = -Infinity

  constructor(
    app: App,
    private readonly run: RunOrders,
    private readonly current: CurrentOrder,
    private readonly position: DriverPosition,
    private readonly refused: RefusedOrders,
  ) {
    super(app)
  }

  scanRoute(scanned: string): Promise<void> {
    return attempt(this.app, 'Đang tìm đơn hàng…', async () => {
      await this.#settledRows()
      // The code of a package names its order.
      const RouteID = scanned.split('-')[0]!
      if (await this.#hasCome(RouteID)) return
      const isOrder = RouteID.includes('SO')
      const here = await this.position.recent()
      const orders = (this.lstPagkeSO = await this.app
        .use(DeliveryNevraFactory)
        .ReceiveSaleOrderForDelivery({ RouteID, Username: this.app.root.UserName, Lat: here.lat, Lng: here.lng }))
      if (!orders[0])
        throw `${isOrder ? 'Đơn hàng' : 'Thùng'} ${RouteID} không có dữ liệu hoặc đã được gán cho đại sứ khác. ${ifYours}`
      if (isOrder && orders[0].statusID === Status.assigned && sameOrder(this.run.lstSaleOrder, orders[0]))
        return this.app.alert(`Bạn đã nhận đơn hàng ${orders[0].saleOrderID} rồi.`, 'notice')
      if (!(await this.#plan(here, orders)).valid) this.app.questions.show(TooLateDialog, { order: orders[0] })
      else if (!isOrder) this.StrrouteIDConfirm = RouteID
      else if (orders[0].quantityPackage > 1) {
        this.packages = packageEntries(orders)
        this.#closePackages = this.app.questions.show(PackagesDialog, { intake: this })
      } else await this.AddAndGetSaleOrderForDelivery(orders)
    })
  }

  leaveBox(): void {
    this.StrrouteIDConfirm = null
  }

  /** Takes one package, from the camera unless it was scanned already; the last one takes the order. */
  async packageconfirm(scanned?: string): Promise<void> {
    const code = scanned ?? (await this.app.use(BarcodeScanner).scanBarcode('Quét kiện'))
    if (code === null) return
    const entry = this.packages.find(({ PackageConfirm }) => PackageConfirm === code)
    if (!entry) return this.app.alert('Vui lòng quét kiện đang cần xác nhận!')
    if (entry.isscan) return this.app.alert(`Đã quét kiện ${code} rồi!`)
    entry.isscan = true
    if (!this.packages.every(({ isscan }) => isscan)) return
    this.#closePackages()
    await this.AddAndGetSaleOrderForDelivery(this.packages.slice(0, 1))
  }

  /** Takes these orders, or none to refresh, and starts the run anew with all that the service says belongs to it. */
  AddAndGetSaleOrderForDelivery(offered: Offered[]): Promise<void> {
    return attempt(this.app, 'Đang nhận đơn và xếp tuyến…', () => this.#take(offered))
  }

  async #take(offered: Offered[]): Promise<void> {
    const ledger = this.app.use(RunLedger)
    const oldRows = await this.#settledRows()
    const refusal = offered.map(refusalOf).find(Boolean)
    if (refusal) throw offered.some(canBeTaken) ? `${refusal} ${takeOthers}` : refusal
    const ids = offered.map(({ saleOrderID }) => saleOrderID)
    const codes = this.StrrouteIDConfirm ? [this.StrrouteIDConfirm, ...ids] : ids
    this.leaveBox()
    // Once more for the orders that were given up.
    const refused = oldRows.some(isGivenUp) ? await this.refused.retry() : []
    const here = await this.position.recent()
    const { openIntake } = ledger
    // Until the new run is stored: the answer may get lost, and the app may be closed.
    const taken = (ledger.openIntake = [...openIntake, ...codes])
    const answer = this.app.use(DeliveryNevraFactory).AddAndGetSaleOrderForDelivery({
      Username: this.app.root.UserName,
      Lat: here.lat,
      Lng: here.lng,
      ListSaleOrderID: ids.join(','),
    })
    answer.catch((reason) => {
      if (isRefusal(reason)) ledger.openIntake = openIntake
      // A refresh that gives no run tells nothing of them. Asked for again, it would keep every next code waiting.
      if (offered.length === 0 && isJudged(reason)) ledger.openIntake = []
    })
    const given = await failsAs('DeliveryNevraFactory.AddAndGetSaleOrderForDelivery', answer)
    const kept = refused.filter((order) => keepsSteps(order, sameOrder(given, order)))
    const open = given.filter((served) => !isFinished(served))
    // How far the driver is with an order whose actions the service lacks, only the phone knows.
    const orders = open.map((served) => renewed(sameOrder(kept, served) ?? served, served))
    const plan = await this.#plan(here, orders)
    this.current.clear()
    // Where storing fails, the list shows what is stored all the same.
    await ledger.prepareMappingData(plan, given, oldRows, kept).finally(() => this.run.load())
    ledger.openIntake = []
    // The office may give orders too: a refresh brings them.
    const known = oldRows.map(({ saleOrderID }) => saleOrderID)
    const isNew = ({ saleOrderID }: DeliverySaleOrder) => taken.includes(saleOrderID) || !known.includes(saleOrderID)
    if (plan.lstSaleOrder.some(isNew)) void told(this.app, this.#startAccount())
    const left = refused.length > 0 ? await this.refused.look() : []
    if (left.length > 0) this.app.questions.show(RefusedOrdersDialog, { orders: left })
  }

  /** Looks what came of an intake without an answer: its orders would seem to be another driver's. */
  async #hasCome(code: string): Promise<boolean> {
    const ledger = this.app.use(RunLedger)
    const { openIntake } = ledger
    if (openIntake.length === 0) return false
    await this.#take([]).catch((reason) => {
      // Once the service has looked, the scanned code goes on: what it says to a refresh isn't about that.
      if (ledger.openIntake.length > 0) throw reason
    })
    return openIntake.includes(code) && isAnyOf(openIntake, this.run.lstSaleOrder)
  }

  /** The table, not the list: a delivered order has left the list while its action still waits in its row. */
  async #settledRows(): Promise<DeliverySaleOrder[]> {
    const rows = await this.run.getSaleOrderFromSqlite()
    if (rows.some(hasUnsentActions))
      throw this.app.use(authAPIService).sessionHasEnded
        ? endedSessionText
        : 'Có dữ chưa đồng bộ lên hệ thống. Vui lòng thử lại sau.'
    return rows
  }

  /** New orders start a new account. The old one is forgotten only when the driver says that its money was handed in. */
  async #startAccount(): Promise<void> {
    const ledger = this.app.use(RunLedger)
    const { lstSaleOrder } = this.run
    ledger.objPos = paymentsWhere(ledger.objPos, (ids) =>
      lstSaleOrder.some(({ saleOrderID }) => ids.includes(saleOrderID)),
    )
    const delivered = await ledger.allDelivered()
    const [amount, count] = [cashOf(delivered), delivered.length]
    if (amount > 0 && Date.now() - this.#keptMoneyAt < askAgainAfter) return
    const isSettled = amount === 0 || (await this.app.questions.ask(HandedInDialog, { amount, count }))
    if (!isSettled) this.#keptMoneyAt = Date.now()
    else if (count > 0) await ledger.forgetDelivered()
  }

  #plan(here: Whereabouts, orders: DeliverySaleOrder[]): Promise<RoutePlan> {
    const plan = sortSaleOrder(asPoint(here), orders, (points) => measureOnFoot(this.app, points), new Date())
    return failsAs('sortSaleOrder', plan)
  }
}

/** Why this order can't be taken; empty when it can. */
function refusalOf({ saleOrderID, statusID }: Offered): string {
  if (statusID === Status.assigned) return `Đơn hàng ${saleOrderID} đã gán nhân viên, không được nhận. ${ifYours}`
  return statusID === Status.cancelled ? `Đơn hàng ${saleOrderID} đã hủy, không được nhận.` : ''
}

function canBeTaken(order: Offered): boolean {
  return order.statusID !== Status.delivered && !refusalOf(order)
}

function isAnyOf(codes: string[], orders: DeliverySaleOrder[]): boolean {
  return orders.some(({ saleOrderID }) => codes.includes(saleOrderID))
}
