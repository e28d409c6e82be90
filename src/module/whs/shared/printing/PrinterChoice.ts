import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import type { WindowsPrinter } from '@/module/whs/data/picking/operations/printing'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { WorkStores } from '@/services/session/WorkStores'
import type { ServerLog } from '../serverLog/serverLog'
import { getWorkStore } from '../workStores'
import LinuxPrinterDialog from './LinuxPrinterDialog.vue'
import { print, type BoxPrinter, type Printer, type PrintOutcome, type PrintTerms } from './print'
import ServicePrinterDialog from './ServicePrinterDialog.vue'

export const noPrinters = 'Không load được danh sách máy in hoặc chưa khai báo máy in'

/** Opens a dialog and gives what closes it. */
type Shown = () => () => void

/** Papers that a printer is chosen for. The printers stay on offer until they are printed or the worker closes the dialog. */
export interface PrintJob {
  /** False when another try may bring the papers out. The worker has read how this one ended. */
  print: (printer: Printer) => Promise<boolean>
  /** The job is over. `isPrinted` is false when the worker gave it up, or there was no printer to offer. */
  ended?: (isPrinted: boolean) => unknown
  /** What the worker can do when there is no printer to offer, and the papers aren't offered again. */
  otherwise?: string
}

export interface PrinterRules {
  /** Whose printers of the print service are offered: of the first store that the user works for, or of the session's. */
  store: 'work' | 'session'
  /** Where a list that didn't come is logged. */
  log?: ServerLog
}

/** The printers of a store, to choose from: for one job, or as the screen's printer. */
export class PrinterChoice extends Part {
  /** Printers of the print service. */
  lstPrint: WindowsPrinter[] = []
  lstLinuxPrint: BoxPrinter[] = []
  /** The screen's printer. */
  printer: Printer | undefined
  readonly #rules: PrinterRules
  #job: PrintJob | undefined
  #closeDialog = () => {}

  constructor(app: App, rules: PrinterRules) {
    super(app)
    this.#rules = rules
  }

  get printerName(): string | undefined {
    return typeof this.printer === 'string' ? this.printer : this.printer?.PRINTERNAME
  }

  /** The worker is choosing a printer for papers. */
  get isAsking(): boolean {
    return this.#job !== undefined
  }

  /** Offers the printers behind the store's boxes; where there are none, those of the print service. */
  GetStoreLinuxPrinter(job?: PrintJob): Promise<void> {
    return this.#offer(job, 'GetStoreLinuxPrinter', async () => {
      const strUsername = this.app.root.UserName
      const reply = await this.#factory.GetStoreLinuxPrinter({ strStoreIDs: this.#sessionStore, strUsername })
      if (reply.IsError) this.app.alert(failureText(reply))
      const boxes = reply.IsError ? [] : (reply.lstLinuxPrint ?? [])
      this.lstLinuxPrint = boxes.map((printer) => ({ ...printer, IsPrintLinux: true }))
      return boxes.length > 0
        ? () => this.app.questions.show(LinuxPrinterDialog, { printers: this })
        : this.#listServicePrinters()
    })
  }

  /** Offers only the printers of the print service. */
  GetStorePrinter(job?: PrintJob): Promise<void> {
    return this.#offer(job, 'GetStorePrinter', () => this.#listServicePrinters())
  }

  /** On the screen's printer. Without one, or when that fails, printers are offered. */
  async printAtOnce(job: PrintJob): Promise<void> {
    if (!this.printer || !(await job.print(this.printer))) await this.GetStoreLinuxPrinter(job)
  }

  /** "Xác nhận" in one of the dialogs. Without a job the choice only becomes the screen's printer. */
  async SelectPrint(printer: Printer | undefined): Promise<void> {
    const { IsOnline } = this.app.root
    if (IsOnline && printer) return this.take(printer)
    this.app.alert(IsOnline ? 'Vui lòng chọn máy in.' : 'Cần Online để thao tác chức năng xuất và chia hàng lẻ')
    if (!this.#job) await this.close()
  }

  /** Prints and tells the worker each outcome. True when all is printed. */
  async print(documents: string, printer: Printer, terms: PrintTerms): Promise<boolean> {
    return (await this.printEach(documents, printer, terms)).every(({ isPrinted }) => isPrinted)
  }

  /** The same with one outcome for each request. */
  printEach(documents: string, printer: Printer, terms: PrintTerms): Promise<PrintOutcome[]> {
    const requests = print(this.app, documents, printer, terms).map(async (request) => {
      const outcome = await request
      this.app.alert(outcome.text, outcome.isPrinted ? 'success' : 'refusal')
      return outcome
    })
    return this.app.busy(Promise.all(requests), 'Đang in…')
  }

  async close(isPrinted = false): Promise<void> {
    this.#closeDialog()
    const job = this.#job
    this.#job = undefined
    await job?.ended?.(isPrinted)
  }

  protected async take(printer: Printer): Promise<void> {
    if (!this.#job) this.printer = printer
    else if (!(await this.#job.print(printer))) return
    await this.close(true)
  }

  /** False, and a text for the worker, without a work store. */
  protected mayOffer(): boolean {
    return getWorkStore(this.app) !== null
  }

  /** `list` loads printers and gives what shows them; nothing when there are none. */
  async #offer(job: PrintJob | undefined, step: string, list: () => Promise<Shown | undefined>): Promise<void> {
    this.#job = job
    if (!this.mayOffer()) return this.close()
    const show = await this.app
      .busy(list, 'Đang tải danh sách máy in…')
      .catch((reason) => this.#rules.log?.(noPrinters, reason, step))
    if (show) return void (this.#closeDialog = show())
    this.app.alert(job?.otherwise ? `${noPrinters}\n${job.otherwise}` : noPrinters)
    this.close()
  }

  async #listServicePrinters(): Promise<Shown | undefined> {
    const store = this.#rules.store === 'work' ? this.app.use(WorkStores).checked()[0]!.StoreID : this.#sessionStore
    const { lstPrint } = await this.#factory.GetStorePrinter({ strStoreIDs: Number(store) })
    this.lstPrint = lstPrint
    if (this.lstPrint.length > 0) return () => this.app.questions.show(ServicePrinterDialog, { printers: this })
  }

  get #sessionStore(): number {
    return this.app.root.globals!.STOREINFO!.storeIDField
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
