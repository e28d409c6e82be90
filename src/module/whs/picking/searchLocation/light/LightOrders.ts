import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { tellToScanAgain } from '../../shared/orders/tellToScanAgain'
import { orderOf } from '../../shared/run/pickDetails'
import { codeInBarcode } from '../job/HeldOrders'
import type { SaleOrderJob } from '../job/SaleOrderJob'
import { slotCount, slotOf } from './slots'
import type { SlotTable } from './SlotTable'

/** The orders of a job by light: each takes a slot as it comes in, and frees it as it leaves. */
export class LightOrders extends Part {
  /** Codes scanned in this visit, each with the orders that it stood for. */
  readonly #listPickingSO = new Map<string, string[]>()
  readonly #job: SaleOrderJob
  readonly #slots: SlotTable

  constructor(app: App, job: SaleOrderJob, slots: SlotTable) {
    super(app)
    this.#job = job
    this.#slots = slots
  }

  /** Goes on with the orders and slots that the device remembers. */
  async Initialize(): Promise<void> {
    this.#job.step = 1
    await this.#job.Initialize(async () => {
      const { codes } = this.#job.held
      if (codes.length > 0) this.#slots.restore(codes)
      else this.#slots.reset()
    })
  }

  /** A code may stand for several orders. */
  GetAllocatedProductBySO(barcode: string): Promise<void> {
    const { lookup, lines, held } = this.#job
    const code = codeInBarcode(barcode)
    return lookup.inTurn(async () => {
      const isFull = !this.#slots.hasRoom || held.listSO.length >= slotCount
      const noRoom = `Không còn vị trí không thể lấy thêm đơn hàng ${barcode}! Vui lòng không đi lấy đơn hàng ${barcode}`
      const lost = await lines.missing(held.codes)
      if (isFull && lost.length === 0) return this.app.alert(noRoom)
      const upToDate = await lookup.mayAsk()
      if (!upToDate) return
      const known = (this.#listPickingSO.get(code) ?? [code]).filter((order) => held.codes.includes(order))
      if (known.length > 0 && !known.some((order) => lost.includes(order)))
        return this.app.alert('Đã quét mã đơn hàng ' + code)
      const reply = await lookup.ask(code, upToDate)
      if (!reply) return
      const orders = (reply.VoucherConcern ?? code).split(',').flatMap((order) => order.trim() || [])
      // Orders that have only lost their lines keep their place on the list, and their light.
      const areBack = orders.some((order) => lost.includes(order))
      if (isFull && !areBack) return this.app.alert(noRoom)
      // A later visit doesn't know a common code again: unless its orders are back, they join the list once more.
      const added = areBack ? orders.filter((order) => !held.codes.includes(order)) : orders
      const hasLight = (order: string) => areBack && slotOf(this.#slots.lstbluetoothSO, order)
      this.#slots.checkSO((reply.Result ?? []).filter((line) => !hasLight(orderOf(line))))
      if (!(await this.#job.accept(code, reply, added, orders))) return
      this.#listPickingSO.set(code, orders)
      for (const order of orders) if (!held.codes.includes(order)) this.#slots.RemoveBluetoothSO(order)
    })
  }

  MessageWarnningConfirm(): Promise<void> {
    return this.#job.lookup.MessageWarnningConfirm()
  }

  /** "BỎ QUA" of the warning: all lights go out, and all orders are dropped. Those still to be picked are named. */
  async MessageWarnningCancel(): Promise<void> {
    const { held, lines, lookup } = this.#job
    this.#slots.putOutAll()
    const leftToOthers = this.#listPickingSO.get(lookup.SOWarnning) ?? []
    const own = new Set(held.codes.filter((order) => !leftToOthers.includes(order) && !lines.arePicked(order)))
    if (await this.#job.dropAll()) {
      this.#reset()
      tellToScanAgain(this.app, [...own])
    }
    lookup.hideWarning()
  }

  async ClearAllByVoucherConcern(code: string): Promise<void> {
    if (await this.#job.ClearAllByVoucherConcern(code)) this.#slots.RemoveBluetoothSO(code)
  }

  /** "HOÀN TẤT LẤY HÀNG" */
  async ClearAll(): Promise<void> {
    if (await this.#job.ClearAll()) this.#reset()
  }

  /** No order is held: each code may be scanned again, also one whose orders come back one by one. */
  #reset(): void {
    this.#listPickingSO.clear()
    this.#slots.reset()
  }
}
