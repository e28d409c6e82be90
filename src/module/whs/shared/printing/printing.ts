import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { ReactiveState } from '@/app/ReactiveState'
import type { WindowsPrinter } from '@/module/whs/data/picking/operations/printing'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { LinuxPrinter } from '@/services/phone/StoreBox'
import { WorkStores } from '@/services/session/WorkStores'
import { getWorkStore } from '../workStores'

/** A printer behind a box of the store. */
export type BoxPrinter = LinuxPrinter & { IsPrintLinux: true }

/** A printer as it was chosen: by its name one of the print service, or one behind a box. */
export type Printer = string | BoxPrinter

export interface PrintTerms {
  /** What the worker reads when it is printed, and when it isn't for a reason without a text of its own. */
  printed: string
  failed: string
  /** Paper size whose documents the print service gets with `PaperOrientation` false. */
  unturned?: 'A4' | 'A5'
}

/** How one request to print ended, with the text for the worker. */
export interface PrintOutcome {
  isPrinted: boolean
  text: string
}

/**
 * Prints documents, given as the JSON text of a list: on the print service each by a request of its own, all at once; on
 * a box together. One outcome for each request.
 */
export function print(app: App, documents: string, printer: Printer, terms: PrintTerms): Promise<PrintOutcome>[] {
  const factory = app.use(PickingProductFactory)
  if (typeof printer !== 'string') {
    const outcome = factory.PrintLinuxGROVI(documents, printer).then(
      ({ Success, ...reason }) => ({
        isPrinted: Success,
        text: Success ? terms.printed : failureText(reason) || terms.failed,
      }),
      (failure) => ({ isPrinted: false, text: failureText(failure) }),
    )
    return [outcome]
  }
  const records = reportRecords(documents)
  if (!records) return [Promise.resolve({ isPrinted: false, text: terms.failed })]
  return records.map((document) => {
    const isUnturned = terms.unturned !== undefined && document.PaperSize === terms.unturned
    return factory.Print(isUnturned ? { ...document, PaperOrientation: false } : document, printer).then(
      (answer) => ({ isPrinted: answer === 'succeed', text: answerText(answer, terms) }),
      () => ({ isPrinted: false, text: 'Không kết nối được máy in. Vui lòng truy cập vào POS để in.' }),
    )
  })
}

/** Undefined when the print data is no list of records. */
function reportRecords(documents: string): { PaperSize?: string }[] | undefined {
  try {
    const records: unknown = JSON.parse(documents)
    return Array.isArray(records) && records.every((record) => record instanceof Object) ? records : undefined
  } catch {
    return undefined
  }
}

/** What an answer of the print service means. */
function answerText(answer: string | undefined, { printed, failed }: PrintTerms): string {
  if (answer === 'succeed') return printed
  if (answer?.includes('Invalid printer')) return 'Không kết nối được với máy in'
  if (answer?.includes('CrystalReports')) return 'File CrystalReports bị lỗi'
  return failed
}

/** The documents of an answer, which names them by themselves or as the only entry of a list; empty when it has none. */
export function documentsOf(listObj: string | string[] | undefined): string {
  return (Array.isArray(listObj) ? listObj[0] : listObj) ?? ''
}

/** The printers of a store, to choose from in the dialogs "modalLinuxPrinter" and "modalPrint" (`PrinterDialog.vue`). */
export class PrinterChoice extends ReactiveState {
  /** Printers of the print service. */
  lstPrint: WindowsPrinter[] = []
  lstLinuxPrint: BoxPrinter[] = []
  readonly #app: App
  readonly #store: 'work' | 'session'

  /** `store`: whose printers of the print service are offered, the first store that the user works for or the session's. */
  constructor(app: App, store: 'work' | 'session') {
    super()
    this.#app = app
    this.#store = store
  }

  /** Offers the printers behind the store's boxes; where there are none, those of the print service. */
  async GetStoreLinuxPrinter(): Promise<void> {
    if (getWorkStore(this.#app) === null) return
    const { STOREINFO, currentUser } = this.#app.root.globals!
    const reply = await this.#ask(() =>
      this.#factory.GetStoreLinuxPrinter({ strStoreIDs: STOREINFO!.storeIDField, strUsername: currentUser!.UserName }),
    )
    if (!reply) return
    if (reply.IsError) this.#app.alert(failureText(reply))
    this.lstLinuxPrint = reply.IsError
      ? []
      : (reply.lstLinuxPrint ?? []).map((printer) => ({ ...printer, IsPrintLinux: true }))
    if (this.lstLinuxPrint.length === 0) await this.GetStorePrinter()
    else this.#app.popups.turnOn('modalLinuxPrinter')
  }

  /** Offers the printers of the print service. False, and a text for the worker, when there are none. */
  async GetStorePrinter(): Promise<boolean> {
    const store =
      this.#store === 'session'
        ? this.#app.root.globals!.STOREINFO!.storeIDField
        : this.#app.use(WorkStores).checked()[0]?.StoreID
    if (store === undefined) return getWorkStore(this.#app) !== null
    const printers = await this.#ask(
      async () =>
        JSON.parse(
          (await this.#factory.GetStorePrinter({ strStoreIDs: Number(store) })).lstPrint || '[]',
        ) as WindowsPrinter[],
    )
    if (!printers) return false
    this.lstPrint = printers
    if (this.lstPrint.length > 0) this.#app.popups.turnOn('modalPrint')
    else this.#app.alert(noPrinters)
    return this.lstPrint.length > 0
  }

  /** For "Xác nhận" in one of the dialogs: can this printer be used now? If not, the dialogs close with a text. */
  accepts(printer: Printer | undefined): printer is Printer {
    if (printer && this.#app.root.IsOnline) return true
    this.#app.alert(
      this.#app.root.IsOnline ? 'Vui lòng chọn máy in.' : 'Cần Online để thao tác chức năng xuất và chia hàng lẻ',
    )
    this.close()
    return false
  }

  /**
   * Prints and tells the worker each outcome. The dialogs close as the documents leave; when a box refuses them they stay
   * open, to try again. True when all is printed.
   */
  async print(documents: string, printer: Printer, terms: PrintTerms): Promise<boolean> {
    const requests = print(this.#app, documents, printer, terms).map(async (request) => {
      const { isPrinted, text } = await request
      if (isPrinted) this.close()
      this.#app.alert(text, isPrinted ? 'success' : 'refusal')
      return isPrinted
    })
    if (typeof printer === 'string' && requests.length > 0) this.close()
    // With nothing to print the dialog stays. A new list takes its choice back: "Xác nhận" without one is the way out.
    if (requests.length === 0) this.lstPrint = [...this.lstPrint]
    return requests.length > 0 && (await Promise.all(requests)).every(Boolean)
  }

  close(): void {
    this.#app.popups.turnOff('modalPrint')
    this.#app.popups.turnOff('modalLinuxPrinter')
  }

  /** The answer; undefined, and a text for the worker, when there was none. */
  async #ask<Reply>(request: () => Promise<Reply>): Promise<Reply | undefined> {
    try {
      return await this.#app.busy(request, 'Đang tải danh sách máy in…')
    } catch {
      this.#app.alert(noPrinters)
      return undefined
    }
  }

  get #factory(): PickingProductFactory {
    return this.#app.use(PickingProductFactory)
  }
}

const noPrinters = 'Không load được danh sách máy in hoặc chưa khai báo máy in'
