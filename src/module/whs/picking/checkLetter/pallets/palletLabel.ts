/*
 * Makes a print job that fetches a pallet's label from the server and passes it on to the printer.
 * The label's facts are read when the job is made, while the request goes out only when `print`
 * runs.
 */
import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { PrinterChoice, PrintJob } from '@/module/whs/shared/printing/PrinterChoice'
import type { OrderJob } from '../../shared/orders/OrderJob'
import { printFailed } from '../../shared/output/voucherPapers'

export interface Label {
  job: OrderJob
  code: string
  /** The waiting line that was suggested; empty without one. */
  line: string
  /** Codes of the areas picked in. */
  areas: string[]
}

/** The job of printing a pallet's label. `printed` follows only when it came out. */
export function palletLabel(app: App, printers: PrinterChoice, label: Label, printed: () => unknown): PrintJob {
  const { job, code, line, areas } = label
  // The order needs at least one entry in its list: an empty one throws here, before there is a
  // job.
  const { VoucherConcern, StoreID, StoreName } = job.listSO[0]!
  return {
    async print(printer) {
      // Areas A and B are sent as "A, B". A store without a name is sent as its number alone,
      // without a dash.
      const request = app.use(PickingProductFactory).GetPrintDataPalletCode({
        strVoucherconcern: VoucherConcern,
        strPalletNumber: code,
        strLineSymbol: line,
        strUserName: app.root.UserName,
        strFullName: app.root.globals!.currentUser!.FullName,
        lstPickingLocationSymbol: areas.join(', '),
        strStoreName: [StoreID, StoreName].filter(Boolean).join(' - '),
      })
      const reply = await answerOf(app, request, 'Đang tải tem pallet…')
      // A refusal is shown here. With no reply at all nothing is added, but both cases give false
      // before the printer is called.
      if (reply && !reply.Success) app.alert(failureText(reply))
      if (!reply?.Success) return false
      const texts = { printed: `In pallet code [${code}] thành công`, failed: printFailed }
      return printers.print(reply.Result ?? '', printer, { ...texts, unturned: 'A5' })
    },
    ended: (isPrinted) => isPrinted && printed(),
  }
}
