import type { App } from '@/app/App'
import type { Printer } from '@/module/whs/shared/printing/print'
import { PrinterChoice } from '@/module/whs/shared/printing/PrinterChoice'

const lastChoice = 'cacheprintername'

/** The printer that was chosen last, for whatever job, is the screen's at the next visit. */
export class RememberedPrinter extends PrinterChoice {
  /** A change of printer was asked for: the next choice makes it, whatever that is for. */
  #isChanging = false

  constructor(app: App) {
    super(app, { store: 'work' })
    this.printer = this.app.$localstorage.getTwice<Printer>(lastChoice) ?? undefined
  }

  ChangePrintMachine(): Promise<void> {
    this.#isChanging = true
    return this.GetStoreLinuxPrinter()
  }

  protected override take(printer: Printer): Promise<void> {
    this.app.$localstorage.setTwice(lastChoice, printer)
    if (this.#isChanging) this.printer = printer
    this.#isChanging = false
    return super.take(printer)
  }
}
