import type { App } from '@/app/App'
import { belongingTo } from '@/app/belongingTo'
import { Part } from '@/app/Part'
import { Status } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import type { CurrentOrder } from '../current/CurrentOrder'
import { convertDate, customerOf } from '../run/orderFacts'
import ChangeTimeDialog from './ChangeTimeDialog.vue'
import { atTheDoor, onTheWay, refusalPage, toNextSlot, type OptionGroup } from './moreOptions'
import MoreOptionsDialog from './MoreOptionsDialog.vue'
import { nextSlot } from './nextSlot'
import type { StatusWish } from './statusAction'

/** The buttons and dialogs in which the driver says what became of the current order. */
export class StatusForm extends Part {
  /** The sub-page of the further options; it stays until the driver goes back, or an order is opened. */
  deliveryFailStep = belongingTo(
    () => this.current.way,
    () => 0,
  )

  constructor(
    app: App,
    private readonly current: CurrentOrder,
    private readonly record: (wish: StatusWish) => Promise<void>,
  ) {
    super(app)
  }

  /** The usual next step of the current order. */
  get next(): { text: string; status: number } | undefined {
    const statusID = this.current.objSaleOrder!.statusID
    if (statusID < Status.setOff) return { text: 'Bắt đầu đi và gửi SMS', status: Status.setOff }
    if (statusID === Status.setOff || statusID === Status.underWay)
      return { text: 'Đến nhà khách', status: Status.arrived }
    return statusID === Status.arrived ? { text: 'GIAO XONG', status: Status.delivered } : undefined
  }

  get options(): OptionGroup[] {
    return this.#isOnTheWay ? onTheWay : atTheDoor(this.current.objSaleOrder!)[this.deliveryFailStep]!
  }

  get isOnSubPage(): boolean {
    return !this.#isOnTheWay && this.deliveryFailStep > 0
  }

  /** Goods that all go back aren't delivered: the driver would owe their money. */
  goOn(): Promise<void> {
    const { status } = this.next!
    if (status !== Status.delivered || !this.current.isGivenBack) return this.updateStatus(status)
    this.deliveryFailStep = refusalPage
    return this.openOptions()
  }

  /** "Chức năng khác" */
  async openOptions(): Promise<void> {
    const { questions } = this.app
    const chosen = await questions.ask(MoreOptionsDialog, { form: this })
    if (!chosen) return
    const { status, note = '', isChangeTime = false } = chosen
    if (status !== Status.newTime && status !== Status.late)
      return this.updateStatus(status, { DeliveryNote: note, isChangeTime })
    const { statusID, deliveryTime } = this.current.objSaleOrder!
    // An order that was moved to a wrong day can be brought back.
    const firstDay = statusID === Status.newTime ? new Date() : convertDate(deliveryTime)
    const given = await questions.ask(ChangeTimeDialog, { firstDay, note })
    const ReasonChangeTimeID = status === Status.late ? 3 : 2
    if (given) await this.updateStatus(Status.newTime, { ...given, ReasonChangeTimeID })
  }

  /** All orders that are delivered together are cancelled at once. */
  confirmCancel(): Promise<boolean> {
    const { together, objSaleOrder } = this.current
    return this.app.confirm(`Hủy giao ${together.length} đơn của ${customerOf(objSaleOrder!)}?`)
  }

  /** `more`: what the driver said besides. */
  async updateStatus(statusID: number, more?: Partial<StatusWish>): Promise<void> {
    const nothing = { DeliveryNote: '', DeliveryTime: null, ReasonChangeTimeID: 0, isChangeTime: false }
    const wish: StatusWish = { statusID, ...nothing, ...more }
    if (wish.DeliveryNote.includes(toNextSlot)) wish.DeliveryTime = nextSlot(new Date())
    await this.record(wish)
  }

  get #isOnTheWay(): boolean {
    return this.current.objSaleOrder!.statusID <= Status.setOff
  }
}
