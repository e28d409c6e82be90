import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { ReactiveState } from '@/app/ReactiveState'
import { joined } from '@/lib/joined'
import type { WindowsPrinter } from '@/module/whs/data/picking/operations/printing'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { OutputLine } from '@/module/whs/data/picking/records'
import { answerOf } from '@/module/whs/shared/answerOf'
import { documentsOf, PrinterChoice } from '@/module/whs/shared/printing/printing'
import type { OutputRun } from './OutputRun'

/** What a voucher's request may hold beside its lines, their place and the user. */
type FurtherFields = Partial<Parameters<PickingProductFactory['CreateOutputVoucher']>[0]>

export const voucherMade = 'Tạo phiếu xuất thành công.'

export interface VoucherRules {
  /** The server has to catch up first. The screen sees to it that the list is loaded again. */
  notExecuted: () => unknown
  /** Printers are offered also when the server named no voucher. */
  printerAlways: boolean
  /** The printer dialog closes also when the voucher has no papers. */
  closeWhenEmpty: boolean
}

/** The end of an output on a voucher, and its papers, for which `VoucherPrinters.vue` offers the printers. */
export class OutputVoucher extends ReactiveState {
  /** The last voucher. */
  DevisionCode: string | undefined
  readonly printers: PrinterChoice
  readonly #app: App
  readonly #output: OutputRun
  readonly #rules: VoucherRules

  constructor(app: App, output: OutputRun, rules: VoucherRules) {
    super()
    this.#app = app
    this.#output = output
    this.#rules = rules
    this.printers = new PrinterChoice(app, 'work')
  }

  /** "TẠO PHIẾU XUẤT". One voucher at a time: a second press joins the first. */
  readonly CreateOutputVoucher = joined(async (): Promise<void> => {
    const { notExecuted, printerAlways } = this.#rules
    const lines = await this.#output.linesToLeave(this.#output.outputLocation !== '', 'Xác nhận tạo phiếu xuất hàng?')
    if (!lines || !(await this.create(lines, notExecuted))) return
    if (printerAlways || this.DevisionCode) await this.printers.GetStorePrinter()
    else this.#app.alert(voucherMade, 'success')
  })

  /** True when the server has put the lines on a voucher; the output is empty then. */
  async create(listOutputProduct: OutputLine[], notExecuted: () => unknown, further?: FurtherFields): Promise<boolean> {
    const request = this.#factory.CreateOutputVoucher({
      strLocationSymbol: this.#output.outputLocation,
      listOutputProduct,
      strUsername: this.#app.root.UserName,
      ...further,
    })
    const reply = await answerOf(this.#app, request, 'Đang chờ máy chủ xuất hàng…')
    if (!reply) return false
    if (reply.IsError) {
      if (reply.Message === 'NONEXEC') notExecuted()
      else this.#app.alert(failureText(reply))
      return false
    }
    this.#output.clear()
    this.DevisionCode = reply.DevisionCode
    return true
  }

  /** "Xác nhận" in the printer dialog: prints the last voucher. */
  async SelectPrint(printer?: WindowsPrinter): Promise<void> {
    const name = printer?.PRINTERNAME
    if (!this.printers.accepts(name)) return
    try {
      void this.printers.print(await this.#papers(), name, {
        printed: 'In phiếu xuất thành công',
        failed: 'Lỗi in lệnh chia',
      })
      if (this.#rules.closeWhenEmpty) this.printers.close()
    } catch (reason) {
      this.#app.alert(String(reason))
      this.printers.close()
    }
  }

  /** Rejects with a text for the worker. */
  async #papers(): Promise<string> {
    if (!this.DevisionCode) throw 'Không tìm thấy thông tin phiếu xuất. Vui lòng xuất hàng trước khi in.'
    const reply = await this.#app
      .busy(this.#factory.GetInfoPrinter({ strDevisionCode: this.DevisionCode }), 'Đang tải phiếu xuất…')
      .catch(() => {
        throw 'Lỗi lấy thông tin máy in hoặc không gọi được Service'
      })
    if (reply.IsError) throw failureText(reply)
    return documentsOf(reply.listObj)
  }

  get #factory(): PickingProductFactory {
    return this.#app.use(PickingProductFactory)
  }
}
