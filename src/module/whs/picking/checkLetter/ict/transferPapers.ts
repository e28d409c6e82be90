/*
 * Turns transfer ids into a print job: once a printer is given, it fetches the papers for the
 * signed-in user and store, prints them and tells the picker how it went.
 */
import type { App } from '@/app/App'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import { printInTurn, type PrintTerms } from '@/module/whs/shared/printing/print'
import type { PrintJob } from '@/module/whs/shared/printing/PrinterChoice'
import { printFailed } from '../../shared/output/voucherPapers'

const terms: PrintTerms = { printed: 'In thông tin lệnh điều chuyển thành công!', failed: printFailed, unturned: 'A5' }

/** The job of printing transfers, whose ids are joined by commas. Their dispatch papers print beside them without a word. */
export function transferPapers(app: App, ids: string): PrintJob {
  return {
    async print(printer) {
      // The store and the user must be loaded by the time the job prints; both are read then, not
      // when the job is made.
      const { STOREINFO, currentUser } = app.root.globals!
      const request = app.use(PickingProductFactory).GetDataPrintVoucherLoadXMLInvoiceBySC({
        strStoreIDs: STOREINFO!.storeIDField,
        strVoucherConcern: ids,
        strUsername: currentUser!.UserName,
        strFullname: currentUser!.FullName,
        IsCheckPrint: 1,
        IsPrintLinux: true,
      })
      const reply = await consentOf(app, request, 'Đang tải phiếu chuyển kho…')
      // No reply means nothing to print, and the job counts as failed.
      if (!reply) return false
      const transfers = papersIn(reply.ListPrintModelSC)
      if (transfers.length === 0) {
        app.alert(
          `Không lấy được thông tin để in phiếu xuất chuyển kho [${ids}]. Vui lòng thao tác in từng CO, SC - xin cảm ơn!`,
        )
        return true
      }
      // Not awaited yet, so the dispatch papers below can start while the transfers are still
      // printing.
      const run = printInTurn(app, transfers, printer, terms)
      void printInTurn(app, papersIn(reply.ListPrintModelLDDNBBySC), printer, terms)
      // Only the transfers decide the text and the result; the outcome of the dispatch papers is
      // not waited for.
      const { isPrinted, text } = await app.busy(run, 'Đang in…')
      app.alert(text, isPrinted ? 'success' : 'refusal')
      return isPrinted
    },
  }
}

/**
 * Keeps the server's order; an empty list gives an empty list.
 */
function papersIn(models: { Data: string }[]): string[] {
  return models.map(({ Data }) => Data)
}
