import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { Turns } from '@/lib/Turns'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { countRefusal, offlineStep } from '../../shared/orders/OrderJob'

export type OrderReply = Awaited<ReturnType<PickingProductFactory['GetAllocatedProductBySO']>>

const loading = 'Đang tải đơn hàng…'

/** Asks the server for an order, and holds its warning that somebody else picks it. */
export class OrderLookup extends Part {
  /** Empty: no warning is shown. */
  MessageWarnning = ''
  /** The order that it concerns. */
  SOWarnning = ''
  readonly #gate: Gate
  readonly #intakes = new Turns()

  constructor(app: App, gate: Gate) {
    super(app)
    this.#gate = gate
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

  /** Undefined when the picker has read why there is none. With `zones` the server records them as the order's picker. */
  async ask(strVoucherConcern: string, upToDate: UpToDate, zones?: string): Promise<OrderReply | undefined> {
    const strStoreIDs = getWorkStore(this.app)
    if (!strStoreIDs) return undefined
    const strUsername = this.app.root.UserName
    const fields = { strVoucherConcern, strStoreIDs, strUsername }
    const request =
      zones === undefined
        ? this.#factory.GetAllocatedProductBySO(fields, upToDate)
        : this.#factory.GetAllocatedProductBySOAndLogPickingUser({ ...fields, listParentLocationID: zones }, upToDate)
    return consentOf<OrderReply>(this.app, request, loading)
  }

  warn(code: string, { MessageWarnning }: OrderReply): void {
    this.MessageWarnning = MessageWarnning ?? ''
    this.SOWarnning = MessageWarnning ? code : ''
  }

  hideWarning(): void {
    this.MessageWarnning = ''
  }

  /** "XÁC NHẬN": the picker joins the other one, in the order's `zones` if it has any. It stays held whatever the server says. */
  async MessageWarnningConfirm(zones?: string): Promise<void> {
    if (!this.IsDifferentUser) return
    this.hideWarning()
    const picker = { strVoucherConcern: this.SOWarnning, strUsername: this.app.root.UserName }
    const request =
      zones === undefined
        ? this.#factory.AddPickingUser(picker)
        : this.#factory.AddPickingUserForFollowSO({ ...picker, listParentLocationID: zones })
    await consentOf(this.app, request, 'Đang ghi nhận người lấy hàng…')
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
