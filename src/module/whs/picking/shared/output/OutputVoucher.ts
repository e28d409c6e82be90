import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import type { OutputLine } from '@/module/whs/data/picking/records'
import { PrinterChoice } from '@/module/whs/shared/printing/PrinterChoice'
import { createVoucher, type VoucherFields } from './createVoucher'
import type { OutputRun } from './OutputRun'
import { voucherMade } from './outputTexts'
import { voucherPapers } from './voucherPapers'

export interface VoucherRules {
  /** Printers are offered also when the server named no voucher. */
  printerAlways: boolean
}

/** The end of an output on a voucher, and its papers. */
export class OutputVoucher extends Part {
  /** The last voucher. */
  DevisionCode: string | undefined
  readonly printers = new PrinterChoice(this.app, { store: 'work' })
  readonly #output: OutputRun
  readonly #rules: VoucherRules

  constructor(app: App, output: OutputRun, rules: VoucherRules) {
    super(app)
    this.#output = output
    this.#rules = rules
  }

  /** "TẠO PHIẾU XUẤT". One voucher at a time: a second press joins the first. */
  readonly CreateOutputVoucher = joined(async (): Promise<void> => {
    const { printerAlways } = this.#rules
    const { outputLocation } = this.#output
    // The place of the last voucher stays in its box, and the rest may go to another truck.
    const question = `Xác nhận tạo phiếu xuất hàng? Vị trí chờ lên xe: ${outputLocation}`
    const lines = await this.#output.linesToLeave(outputLocation !== '', question)
    if (!lines || !(await this.create(lines, this.#output.listAgainLater))) return
    if (printerAlways || this.DevisionCode) await this.offerPrinters()
    if (!this.printers.isAsking) this.app.alert(voucherMade, 'success')
  })

  /** True when the server has put the lines on a voucher; the output is empty then. */
  async create(listOutputProduct: OutputLine[], notExecuted: () => unknown, move?: VoucherFields): Promise<boolean> {
    const output = this.#output
    const steps = { notExecuted, listAgain: () => output.OutputProducts() }
    const voucher = await createVoucher(this.app, output, { listOutputProduct, ...move }, steps)
    if (voucher) this.DevisionCode = voucher.DevisionCode
    return voucher !== undefined
  }

  /** Offers the printers of the print service for the last voucher. */
  async offerPrinters(): Promise<void> {
    await this.printers.GetStorePrinter(voucherPapers(this.app, this.printers, this.DevisionCode))
  }
}
