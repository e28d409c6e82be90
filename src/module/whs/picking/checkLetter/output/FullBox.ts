import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import type { OutputRun } from '../../shared/output/OutputRun'
import type { BoxEnd } from '../boxes/BoxFilling'
import type { Walk } from '../walk/Walk'
import type { Vouchers } from './Vouchers'

interface FullBoxParts {
  output: OutputRun
  vouchers: Vouchers
  walk: Pick<Walk, 'boxes' | 'filling'>
}

/** A green box that leaves on a voucher of its own while the walk goes on. Shown by `FullBoxPanel.vue`. */
export class FullBox extends Part {
  /** Its goods show in place of the stop. */
  isFullPackage = false
  readonly #parts: FullBoxParts

  constructor(app: App, parts: FullBoxParts) {
    super(app)
    this.#parts = parts
  }

  /** The output is loaded. `isVouched`: the box has left already, on a voucher whose answer was lost. */
  listed(end: BoxEnd, isVouched: boolean): void {
    this.isFullPackage = this.#parts.output.isLoaded
    if (this.isFullPackage) return
    if (!isVouched) this.app.alert('Không tìm thấy dữ liệu sản phẩm nào cần xuất hàng')
    if (isVouched || end === 'declared') this.#nextBox()
  }

  /** "TẠO PHIẾU XUẤT VÀ QUÉT THÙNG MỚI". However its printing ends, no further pick goes into the box. */
  readonly CreateOutputVoucher = joined(async (): Promise<void> => {
    const { output, vouchers } = this.#parts
    const lines = await output.linesToLeave(true)
    if (!lines || !(await vouchers.createPlain(lines))) return
    this.app.alert('Xuất hàng thành công.', 'success')
    await vouchers.offerPrinters(() => this.#nextBox())
  })

  #nextBox(): void {
    const { boxes, filling } = this.#parts.walk
    this.isFullPackage = false
    boxes.drop()
    void filling.scanBarcodeBox()
  }
}
