import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { ReactiveState } from '@/app/ReactiveState'
import { joined } from '@/lib/joined'
import type { OutputReply } from '@/module/whs/data/picking/operations/output'
import type { WindowsPrinter } from '@/module/whs/data/picking/operations/printing'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { OutputLine } from '@/module/whs/data/picking/records'
import type { SyncGate } from '@/module/whs/shared/gates/SyncGate'
import { documentsOf, PrinterChoice } from '@/module/whs/shared/printing/printing'
import { getWorkStore } from '@/module/whs/shared/workStores'

export interface OutputRules {
  gate: Pick<SyncGate, 'queueEmpty'>
  /** Codes of the orders on the screen. */
  orders: () => string[]
  /** Asks the server for the orders' output lines; `strStoreIDs` are the stores that the user works for. */
  load: (orders: string[], strStoreIDs: string) => Promise<OutputReply>
  /** The server has to catch up first. The screen sees to it that the list is loaded again, also after a voucher. */
  notExecuted: (asked: 'list' | 'voucher') => void
  /** Printers are offered also when the server named no voucher. */
  printerAlways: boolean
  /** The printer dialog closes also when the voucher has no papers. */
  closeWhenEmpty: boolean
}

/** The way out of picked goods: what can leave, the voucher for it, and its papers. Shown by `OutputList.vue`. */
export class OutputVoucher extends ReactiveState {
  listOutputProduct: OutputLine[] = []
  /** What can't leave. */
  listWarning: OutputLine[] = []
  /** The box that ticks all lines. */
  isCheckAll = true
  /** Where the goods wait for the truck, as it was scanned. */
  outputLocation = ''
  IsfocusOutputLocation = false
  /** The last voucher. */
  DevisionCode: string | undefined
  readonly printers: PrinterChoice
  readonly #app: App
  readonly #rules: OutputRules

  constructor(app: App, rules: OutputRules) {
    super()
    this.#app = app
    this.#rules = rules
    this.printers = new PrinterChoice(app, 'work')
  }

  /** True when the list is there. */
  async OutputProducts(): Promise<boolean> {
    const { gate, orders, load, notExecuted } = this.#rules
    if (!(await gate.queueEmpty())) return false
    const strStoreIDs = getWorkStore(this.#app)
    if (strStoreIDs === null) return false
    const codes = orders()
    if (codes.length === 0) return this.#refuse('Không có lệnh chia nào để xuất hàng.')
    const reply = await this.#ask(() => load(codes, strStoreIDs))
    if (reply?.NONEXEC) notExecuted('list')
    if (!reply || reply.NONEXEC) return false
    if (reply.IsError) return this.#refuse(reply.Message)
    this.listOutputProduct = (reply.ListOutputProduct ?? []).map((line) => ({ ...line, IsCheck: true }))
    this.listWarning = reply.ListWarning ?? []
    this.isCheckAll = true
    this.IsfocusOutputLocation = true
    return true
  }

  /** After the box that ticks all lines has changed. */
  checkAllOutput(): void {
    for (const line of this.listOutputProduct) line.IsCheck = this.isCheckAll
  }

  /** One voucher at a time: a second press joins the first. */
  readonly CreateOutputVoucher = joined(async (): Promise<void> => {
    const { notExecuted, printerAlways } = this.#rules
    if (!this.outputLocation) return void this.#refuse('Vui lòng nhập vị trí chờ lên xe.')
    if (!(await this.#app.confirm('Xác nhận tạo phiếu xuất hàng?'))) return
    const listOutputProduct = this.listOutputProduct.filter(({ IsCheck }) => IsCheck)
    if (listOutputProduct.length === 0) return void this.#refuse('Không có sản phẩm nào cần xuất.')
    const strUsername = this.#app.root.globals!.currentUser!.UserName
    const reply = await this.#ask(() =>
      this.#factory.CreateOutputVoucher({ strLocationSymbol: this.outputLocation, listOutputProduct, strUsername }),
    )
    if (!reply) return
    if (reply.IsError) return reply.Message === 'NONEXEC' ? notExecuted('voucher') : void this.#refuse(reply.Message)
    this.clear()
    this.DevisionCode = reply.DevisionCode
    if (!printerAlways && !reply.DevisionCode) this.#app.alert('Tạo phiếu xuất thành công.', 'success')
    else await this.printers.GetStorePrinter()
  })

  clear(): void {
    this.listOutputProduct = []
    this.listWarning = []
    this.IsfocusOutputLocation = false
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
      this.#refuse(String(reason))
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

  /** The answer; undefined, and a text for the worker, when there was none. */
  async #ask<Reply>(request: () => Promise<Reply>): Promise<Reply | undefined> {
    try {
      return await this.#app.busy(request, 'Đang chờ máy chủ xuất hàng…')
    } catch (reason) {
      this.#refuse(failureText(reason))
      return undefined
    }
  }

  #refuse(text = ''): false {
    this.#app.alert(text)
    return false
  }

  get #factory(): PickingProductFactory {
    return this.#app.use(PickingProductFactory)
  }
}
