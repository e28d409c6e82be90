import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { isFinished, Status } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import type { CurrentOrder } from '../current/CurrentOrder'
import type { RunOrders } from '../list/RunOrders'
import { attempt } from '../run/attempt'
import type { DriverPosition } from '../run/DriverPosition'
import { asSlot, RunLedger } from '../run/RunLedger'
import type { StatusChoice, StatusWish } from './statusAction'

/** Records a status on the current order and on those that are delivered with it, once on each. */
export class StatusRecorder extends Part {
  #isRecording = false
  /** Of a change that failed halfway: the orders that have it, and are skipped when the driver asks for it again. */
  #begun = { wish: '', written: new Set<string>() }

  constructor(
    app: App,
    private readonly run: RunOrders,
    private readonly current: CurrentOrder,
    private readonly position: DriverPosition,
    /** Every order has the status now. */
    private readonly recorded: (choice: StatusChoice) => void,
  ) {
    super(app)
  }

  async record(wish: StatusWish): Promise<void> {
    if (this.#isRecording) return
    this.#isRecording = true
    await attempt(this.app, 'Đang ghi nhận trạng thái…', async () =>
      this.recorded(await this.#updateStatusSqlite(wish)),
    )
    this.#isRecording = false
  }

  async #updateStatusSqlite(wish: StatusWish): Promise<StatusChoice> {
    const { app, current } = this
    const where = await this.position.recent()
    const choice = { ...wish, where, user: app.root.UserName, when: new Date(), minutes: current.way?.time }
    const asked = JSON.stringify(wish)
    if (this.#begun.wish !== asked) this.#begun = { wish: asked, written: new Set() }
    const { written } = this.#begun
    const ledger = app.use(RunLedger)
    for (const order of current.together.filter(({ saleOrderID }) => !written.has(saleOrderID))) {
      this.run.follow(order, await ledger.prepareUpdateStatus(order.saleOrderID, choice))
      written.add(order.saleOrderID)
      if (isFinished(order)) current.followPayment()
    }
    written.clear()
    // Not one by one: what lies in two slots isn't delivered together, and after a failure one would be left behind.
    if (wish.DeliveryTime) this.run.moveTo(asSlot(wish.DeliveryTime), current.together)
    ledger.beginDeliveryTime = wish.statusID === Status.setOff ? choice.when : null
    return choice
  }
}
