import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { Turns } from '@/lib/Turns'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { answerOf, consentOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { countRefusal, offlineStep } from '../../shared/orders/OrderJob'
import type { JobProfile } from '../profiles'
import type { HeldOrders } from './HeldOrders'

export type OrderReply = Awaited<ReturnType<PickingProductFactory['GetAllocatedProductBySO']>>

const loading = 'Đang tải đơn hàng…'

/** Asks the server for an order, and holds its warning that somebody else picks it. */
export class OrderLookup extends Part {
  /** Empty: no warning is shown. */
  MessageWarnning = ''
  /** The order that it concerns. */
  SOWarnning = ''
  readonly #gate: Gate
  readonly #held: HeldOrders
  readonly #profile: JobProfile
  readonly #intakes = new Turns()

  constructor(app: App, gate: Gate, held: HeldOrders, profile: JobProfile) {
    super(app)
    this.#gate = gate
    this.#held = held
    this.#profile = profile
  }

  get IsDifferentUser(): boolean {
    return this.MessageWarnning !== ''
  }

  /** Runs one whole intake under the cover, after those before it: a code that was read twice finds its order held. */
  inTurn(intake: () => Promise<void>): Promise<void> {
    return this.app.busy(this.#intakes.take(intake), loading)
  }

  /** What `ask` needs; undefined without a network, and when the intake ends at the gate. */
  async mayAsk(): Promise<UpToDate | undefined> {
    if (this.app.root.IsOnline) return this.#gate.open({ refusal: () => countRefusal(this.app) })
    return void this.app.alert(offlineStep)
  }

  /** Undefined when the picker has read why there is none. */
  async ask(order: string, upToDate: UpToDate): Promise<OrderReply | undefined> {
    const stores = getWorkStore(this.app)
    return stores ? consentOf(this.app, this.#request(order, stores, upToDate), loading) : undefined
  }

  /** The same for several at once. An order that the server refuses is among the answers. */
  async askAll(orders: string[], upToDate: UpToDate): Promise<OrderReply[] | undefined> {
    const stores = getWorkStore(this.app)
    if (!stores) return undefined
    const requests = orders.map((order) => this.#request(order, stores, upToDate))
    const replies = await answerOf(this.app, Promise.all(requests), loading)
    const isTooEarly = replies?.some(({ NONEXEC, Message }) => NONEXEC || Message === 'NONEXEC')
    return isTooEarly ? void this.#gate.notExecuted(null) : replies
  }

  warn(code: string, { MessageWarnning }: OrderReply): void {
    this.MessageWarnning = MessageWarnning ?? ''
    this.SOWarnning = MessageWarnning ? code : ''
  }

  hideWarning(): void {
    this.MessageWarnning = ''
  }

  /** "XÁC NHẬN": the picker joins the other one. The order stays held whatever the server says. */
  async MessageWarnningConfirm(): Promise<void> {
    if (!this.IsDifferentUser) return
    this.hideWarning()
    const picker = { strVoucherConcern: this.SOWarnning, strUsername: this.app.root.UserName }
    const zones = this.#zonesOf(this.SOWarnning)
    const request =
      zones === undefined
        ? this.#factory.AddPickingUser(picker)
        : this.#factory.AddPickingUserForFollowSO({ ...picker, listParentLocationID: zones })
    await consentOf(this.app, request, 'Đang ghi nhận người lấy hàng…')
  }

  #request(strVoucherConcern: string, strStoreIDs: string, upToDate: UpToDate): Promise<OrderReply> {
    const fields = { strVoucherConcern, strStoreIDs, strUsername: this.app.root.UserName }
    const zones = this.#zonesOf(strVoucherConcern)
    return zones === undefined
      ? this.#factory.GetAllocatedProductBySO(fields, upToDate)
      : this.#factory.GetAllocatedProductBySOAndLogPickingUser({ ...fields, listParentLocationID: zones }, upToDate)
  }

  /** With zones, also none, the server records the user as the order's picker there. */
  #zonesOf(order: string): string | undefined {
    return this.#profile.ticks === 'zones' ? this.#held.zonesOf(order) : undefined
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
