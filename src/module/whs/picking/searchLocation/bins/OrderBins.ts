import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { BarcodeScanner } from '@/services/phone/BarcodeScanner'
import { boxCodeRefusal } from '../../shared/boxes/boxCode'
import { codeOf, type HeldOrders, type OrderEntry } from '../job/HeldOrders'
import type { Destination } from '../walk/ScanWalk'

export function hasBin({ listPackageNumber }: OrderEntry, bin: string): boolean {
  return listPackageNumber.some((one) => one.trim() === bin)
}

/** The green bins of the held orders. Each serves one order, which fills the one that it got last. */
export class OrderBins extends Part implements Destination {
  readonly #held: HeldOrders

  constructor(app: App, held: HeldOrders) {
    super(app)
    this.#held = held
  }

  packageOf(order: string): string | undefined {
    return this.#held.entryOf(order)?.listPackageNumber.at(-1)?.trim()
  }

  expect(order: string): void {
    if (!this.packageOf(order)) this.app.alert(`Đơn hàng ${order} bị mất dữ liệu thùng xanh, vui lòng tắt app thử lại!`)
  }

  /** An order that has lost its bin takes the one that is scanned. */
  prove(scanned: string, order: string): boolean {
    const bin = this.packageOf(order)
    if (!bin) return this.#mayJoin(scanned, order) && this.add(scanned, order)
    const malformed = `Mã thùng xanh ${scanned} bị sai định dạng. Vui lòng kiểm tra lại barcode thùng xanh!`
    const foreign = `Thùng xanh ${scanned} vừa quét không thuộc đơn hàng ${order}, vui lòng kiểm tra lại!`
    return this.#passes(boxCodeRefusal(scanned, malformed) ?? (scanned === bin ? undefined : foreign))
  }

  /** A bin for the order, from the camera unless it was `scanned` already; null when the picker has read why it can't be used. */
  async scanNew(order: string, scanned?: string): Promise<string | null> {
    const bin = scanned ?? (await this.app.use(BarcodeScanner).scanBarcode('Quét thùng xanh')) ?? ''
    return this.#mayJoin(bin, order) ? bin : null
  }

  /** Stored at once: after a restart the goods must not be booked into the bin before. */
  add(bin: string, order: string): true {
    this.#held.entryOf(order)!.listPackageNumber.push(bin)
    this.#held.store()
    return true
  }

  #mayJoin(bin: string, order: string): boolean {
    return this.#passes(boxCodeRefusal(bin) ?? this.#CheckPackageNumberInSO(order, bin))
  }

  #CheckPackageNumberInSO(order: string, bin: string): string | undefined {
    const owner = this.#held.entries.findLast((entry) => hasBin(entry, bin))
    if (!owner) return undefined
    const belongs = codeOf(owner) === order ? 'đã thuộc' : 'thuộc'
    return `Mã thùng xanh ${bin} ${belongs} đơn hàng ${codeOf(owner)}, vui lòng quét mã thùng xanh khác!`
  }

  #passes(refusal: string | undefined): boolean {
    if (refusal) this.app.alert(refusal)
    return !refusal
  }
}
