import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { AllocatedProduct } from '@/module/whs/data/picking/records'
import type { LightLink } from './LightLink'
import { confirmationText, offText } from './lightTexts'
import { freed, isFree, lstbluetoothSOInit, placed, type Slot } from './slots'

const storedSlots = 'lstbluetoothSO'

/** Which order is tied to which light. The device remembers it; each order waits until its light is confirmed. */
export class SlotTable extends Part {
  /** Empty until the job is loaded. */
  lstbluetoothSO: Slot[] = []
  /** Slots whose confirmation the picker did without, until orders are asked about again. */
  dismissed: number[] = []
  /** What was last sent about confirmations. */
  #MessagebluetoothSOconfirm = ''
  readonly #link: LightLink

  constructor(app: App, link: LightLink) {
    super(app)
    this.#link = link
  }

  /** Those that wait. */
  get lstSOConfirm(): Slot[] {
    return this.lstbluetoothSO.filter(
      (slot) => !isFree(slot) && !slot.IsConfirm && !this.dismissed.includes(slot.Index),
    )
  }

  get hasRoom(): boolean {
    return this.lstbluetoothSO.some(isFree)
  }

  /** As the device remembers it for the `held` orders. Others were removed on a screen that knows no slots. */
  restore(held: string[]): void {
    const stored = this.app.$localstorage.getTwice<Slot[]>(storedSlots)
    const table = stored?.length ? stored : lstbluetoothSOInit()
    const gone = table.map(({ VoucherConcern }) => VoucherConcern).filter((order) => !held.includes(order))
    this.lstbluetoothSO = gone.reduce((slots, order) => freed(slots, order), table)
    this.#askToConfirm()
  }

  /** Frees all slots. */
  reset(): void {
    this.#store(lstbluetoothSOInit())
  }

  /** Gives the orders of these lines their slots. */
  checkSO(lines: AllocatedProduct[]): void {
    this.#store(placed(this.lstbluetoothSO, lines))
    this.#askToConfirm()
  }

  /** The controller's answer. */
  SOConfirm(index: number): void {
    const slot = this.lstbluetoothSO.find(({ Index }) => Index === index)
    // A free slot that counted as confirmed would never ask about its next order.
    if (!slot || isFree(slot)) return
    slot.IsConfirm = true
    this.#store(this.lstbluetoothSO)
  }

  /** "Bỏ xác nhận": the order keeps its light. */
  async SOCancelConfirm({ Index, VoucherConcern }: Slot): Promise<void> {
    if (!(await this.app.confirm(`Bạn có hủy xác nhận đơn hàng ${VoucherConcern} với đèn số ${Index}`))) return
    this.dismissed.push(Index)
    this.#MessagebluetoothSOconfirm = offText([Index])
    this.send()
  }

  RemoveBluetoothSO(order: string): void {
    this.#store(freed(this.lstbluetoothSO, order))
  }

  /** Also for a controller that was plugged in again. */
  send(): void {
    if (this.#MessagebluetoothSOconfirm) void this.#link.TransferData(this.#MessagebluetoothSOconfirm)
  }

  /** Doesn't wait for the controller. */
  putOutAll(): void {
    void this.#link.TransferData(offText(lstbluetoothSOInit().map(({ Index }) => Index)))
  }

  #askToConfirm(): void {
    this.dismissed = []
    this.#MessagebluetoothSOconfirm = confirmationText(this.lstSOConfirm)
    this.send()
  }

  #store(slots: Slot[]): void {
    this.lstbluetoothSO = slots
    this.app.$localstorage.setTwice(storedSlots, slots)
  }
}
