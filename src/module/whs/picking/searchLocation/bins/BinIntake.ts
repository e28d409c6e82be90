import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import { codeInBarcode } from '../job/HeldOrders'
import type { SaleOrderJob } from '../job/SaleOrderJob'
import { goTogether, printTypeOf, readOrderBarcode } from './orderBarcode'
import { hasBin, type OrderBins } from './OrderBins'

/** Takes an order in by its barcode and a first bin, or by a bin that already holds some of it. */
export class BinIntake extends Part {
  /** The order that waits for its first bin. */
  SaleOrderID: string | null = null
  /** What follows once the order that is being taken in is held for good, or was left to another picker. */
  #settled: (() => void) | undefined
  readonly #job: SaleOrderJob
  readonly #bins: OrderBins

  constructor(app: App, job: SaleOrderJob, bins: OrderBins) {
    super(app)
    this.#job = job
    this.#bins = bins
  }

  ScanSO(text: string, settled?: () => void): Promise<void> {
    return this.#job.lookup.inTurn(() => {
      this.#settled = settled
      return text.includes('SO') ? this.#byBarcode(text) : this.#GetPackageVoucherConcernByPackageNumber(text)
    })
  }

  /** The first bin, from the camera unless it was scanned already. */
  async ScanPackageNumber(scanned?: string): Promise<void> {
    const order = this.SaleOrderID
    const bin = order && (await this.#bins.scanNew(order, scanned))
    if (!bin || this.SaleOrderID !== order) return
    this.#job.held.entryOf(order)!.listPackageNumber.push(bin)
    this.SaleOrderID = null
    await this.#job.lookup.inTurn(() => this.#GetAllocatedProductBySO(order))
  }

  /** The arrow, while the first bin is awaited: the order isn't held, and can be taken in again. */
  leaveBin(): void {
    this.#job.held.drop(this.SaleOrderID!)
    this.SaleOrderID = null
  }

  async MessageWarnningConfirm(): Promise<void> {
    await this.#job.lookup.MessageWarnningConfirm()
    this.#settled?.()
  }

  async MessageWarnningCancel(): Promise<void> {
    const isGone = await this.#job.drop(this.#job.lookup.SOWarnning)
    this.#job.lookup.hideWarning()
    if (isGone) this.#settled?.()
  }

  async #byBarcode(text: string): Promise<void> {
    const { held, lines } = this.#job
    const barcode = readOrderBarcode(text)
    if (!barcode) return this.#refuse(`Mã ${text} không đúng định dạng`)
    const { code, zones } = barcode
    // The first order sets it for all. One that has only lost its lines goes with them already.
    const printType = held.listSO.length === 0 ? barcode.printType : printTypeOf(held.entries)
    if (held.listSO.length > 0 && !held.entryOf(code) && !goTogether(printType, barcode.printType))
      return this.#refuse(`Đơn hàng ${code} thuộc khu lấy hàng khác không thể lấy chung`)
    if (!code.includes('SO')) return this.#refuse(`Mã ${code} không phải đơn hàng`)
    if (await lines.areThere(code)) return this.#refuse(`Đơn hàng ${code} đã có trong danh sách lấy hàng`)
    if (!held.entryOf(code))
      held.listSO.push({ SaleOrderID: code, listParentLocationID: zones, printType, listPackageNumber: [] })
    this.#job.step = 1
    // An order that has only lost its lines keeps its bins.
    if (this.#bins.packageOf(code)) await this.#GetAllocatedProductBySO(code)
    else this.SaleOrderID = code
  }

  async #GetPackageVoucherConcernByPackageNumber(bin: string): Promise<void> {
    const { held, lines } = this.#job
    const reply = await consentOf(
      this.app,
      this.app.use(PickingProductFactory).GetPackageVoucherConcernByPackageNumber({ strPackageNumber: bin }),
      'Đang tìm đơn hàng của thùng xanh…',
      () => `Lỗi lấy thông tin mã đơn hàng khi quét thùng xanh (${bin})`,
    )
    if (!reply) return
    const order = reply.t[0]?.VOUCHERCONCERN?.trim()
    if (!order)
      return this.app.alert(
        `Thùng xanh ${bin} không chứa đơn hàng nào. Vui lòng kiểm tra lại mã thùng vừa quét, xin cảm ơn!`,
      )
    const entry = held.entryOf(order)
    const hasLines = await lines.areThere(order)
    if (!entry)
      held.listSO.push({ SaleOrderID: order, listParentLocationID: -1, printType: -1, listPackageNumber: [bin] })
    else if (!hasBin(entry, bin)) this.#bins.add(bin, order)
    else if (hasLines) this.#refuse(`Thùng xanh ${bin} chứa đơn hàng ${order} đã có trong danh sách lấy hàng`)
    if (!hasLines) await this.#GetAllocatedProductBySO(order)
  }

  /** When this fails, the order stays on the list without lines. */
  async #GetAllocatedProductBySO(order: string): Promise<void> {
    const { lookup } = this.#job
    const code = codeInBarcode(order)
    const upToDate = await lookup.mayAsk()
    const reply = upToDate && (await lookup.ask(code, upToDate))
    if (reply && (await this.#job.accept(code, reply)) && !lookup.IsDifferentUser) this.#settled?.()
  }

  #refuse(reason: string): void {
    this.app.alert(reason + ', vui lòng kiểm tra lại!')
  }
}
