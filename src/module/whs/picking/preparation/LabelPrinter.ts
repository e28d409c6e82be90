import type { App } from '@/app/App'
import type { Printer } from '@/module/whs/shared/printing/print'
import { PrinterChoice } from '@/module/whs/shared/printing/PrinterChoice'

/** A printer of the user's own store. Choosing it needs neither a work store nor the network. */
export class LabelPrinter extends PrinterChoice {
  constructor(app: App) {
    super(app, { store: 'session' })
  }

  /** Without a choice the dialog stays open, and no printer is chosen. */
  override async SelectPrint(printer: Printer | undefined): Promise<void> {
    this.printer = printer
    if (printer) this.close()
  }

  protected override mayOffer(): boolean {
    return true
  }
}
