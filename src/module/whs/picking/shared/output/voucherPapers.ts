/*
 * Makes the print job for one voucher: it fetches the voucher's documents from the server by its
 * code, then passes them to the given `PrinterChoice` with the texts to show.
 */
import type { App } from '@/app/App'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import { documentsOf, printAtPos, type PrintTerms } from '@/module/whs/shared/printing/print'
import type { PrinterChoice, PrintJob } from '@/module/whs/shared/printing/PrinterChoice'

export const printFailed = 'Lỗi in lệnh chia'

export interface PaperRules extends Pick<PrintTerms, 'unturned'> {
  /** Whose papers they are, where a screen tells them apart. */
  layout?: 'GROVI' | 'YRMO'
}

/** The job of printing an output voucher. */
export function voucherPapers(
  app: App,
  printers: PrinterChoice,
  code: string | undefined,
  { layout, ...terms }: PaperRules = {},
): PrintJob {
  // Without a code `otherwise` is empty too, so `printAtPos` is offered only for a known voucher.
  return {
    otherwise: code && printAtPos,
    async print(printer) {
      if (!code) {
        app.alert('Không tìm thấy thông tin phiếu xuất. Vui lòng xuất hàng trước khi in.')
        return true
      }
      const factory = app.use(PickingProductFactory)
      // Only 'YRMO' has its own request; 'GROVI' shares the usual one and differs just in the
      // failure text.
      const request =
        layout === 'YRMO'
          ? factory.GetInfoPrinterYRMO({ strOutputVoucher: code })
          : factory.GetInfoPrinter({ strDevisionCode: code })
      const failed = 'Lỗi lấy thông tin máy in hoặc không gọi được Service' + (layout ? ` (${layout})` : '')
      const reply = await consentOf(app, request, 'Đang tải phiếu xuất…', () => failed)
      const texts = { printed: 'In phiếu xuất thành công', failed: printFailed }
      // Without a reply the job yields false and nothing is printed.
      return reply !== undefined && printers.print(documentsOf(reply.listObj), printer, { ...texts, ...terms })
    },
  }
}
