import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { CheckStringNullOrEmpty } from '@/lib/text'
import { NewTime } from '@/module/delivery/shared/newTime/NewTime'
import { Status } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import type { CurrentOrder } from '../current/CurrentOrder'
import { convertDate } from '../run/orderFacts'
import { atTheDoor, onTheWay, toNextSlot, type Option, type OptionGroup } from './moreOptions'
import { nextSlot } from './nextSlot'
import type { StatusWish } from './statusAction'

/** For a new time: the day of the order's slot and those after it. */
const offeredDays = 7

/** The buttons and dialogs in which the driver says what became of the current order. */
export class StatusForm extends Part {
  DeliveryNote = ''
  isChangeTime = false
  /** Which of the two choices asked for a new time. */
  NextStatusID = 0
  /** The sub-page of the further options; it stays until the driver goes back. */
  deliveryFailStep = 0
  newTime: NewTime | null = null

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

  goOn(): Promise<void> {
    this.#clear()
    return this.updateStatus(this.next!.status)
  }

  openOptions(): void {
    this.#clear()
    this.app.popups.turnOn('modalMoreOptions')
  }

  backToOptions(): void {
    this.deliveryFailStep = 0
  }

  async choose(option: Option): Promise<void> {
    if ('page' in option) return void (this.deliveryFailStep = option.page)
    this.DeliveryNote = option.note ?? this.DeliveryNote
    this.isChangeTime = option.isChangeTime ?? false
    this.app.popups.turnOff('modalMoreOptions')
    if (option.status !== Status.newTime && option.status !== Status.late) return this.updateStatus(option.status)
    this.NextStatusID = option.status
    this.newTime = new NewTime(convertDate(this.current.objSaleOrder!.deliveryTime), offeredDays)
    this.app.popups.turnOn('modalChangeTime')
  }

  async updateStatus(statusID: number): Promise<void> {
    const { app, DeliveryNote, isChangeTime } = this
    const wish: StatusWish = { statusID, DeliveryNote, DeliveryTime: null, ReasonChangeTimeID: 0, isChangeTime }
    if (statusID === Status.newTime || statusID === Status.late) {
      if (CheckStringNullOrEmpty(DeliveryNote)) return app.alert('Vui lòng nhập ghi chú')
      wish.statusID = Status.newTime
      wish.ReasonChangeTimeID = statusID === Status.late ? 3 : 2
      wish.DeliveryTime = this.newTime!.date
      if (Number.isNaN(wish.DeliveryTime.getTime())) return app.alert('Vui lòng nhập thời gian giao')
      app.popups.turnOff('modalChangeTime')
    }
    if (DeliveryNote.includes(toNextSlot)) wish.DeliveryTime = nextSlot(new Date())
    await this.record(wish)
  }

  get #isOnTheWay(): boolean {
    return this.current.objSaleOrder!.statusID <= Status.setOff
  }

  #clear(): void {
    this.DeliveryNote = ''
    this.isChangeTime = false
  }
}
