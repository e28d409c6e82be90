import type { App } from '@/app/App'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import { documentsOf, type PrintTerms } from '@/module/whs/shared/printing/print'
import type { PrinterChoice, PrintJob } from '@/module/whs/shared/printing/PrinterChoice'

export const printFailed = 'Lỗi in lệnh chia'

export interface PaperRules extends Pick<PrintTerms, 'unturned' | 'failsWhenEmpty'> {
  /** The printer dialog closes also when the voucher has no papers. */
  closeWhenEmpty?: boolean
  /** Whose papers they are, where a screen tells them apart. */
  layout?: 'GROVI' | 'YRMO'
}

/** The job of printing an output voucher. */
export function voucherPapers(
  app: App,
  printers: PrinterChoice,
  code: string | undefined,
  { closeWhenEmpty, layout, ...terms }: PaperRules,
): PrintJob {
  async function papers() {
    if (!code) return void app.alert('Không tìm thấy thông tin phiếu xuất. Vui lòng xuất hàng trước khi in.')
    const factory = app.use(PickingProductFactory)
    const request =
      layout === 'YRMO'
        ? factory.GetInfoPrinterYRMO({ strOutputVoucher: code })
        : factory.GetInfoPrinter({ strDevisionCode: code })
    const failed = 'Lỗi lấy thông tin máy in hoặc không gọi được Service' + (layout ? ` (${layout})` : '')
    return consentOf(app, request, 'Đang tải phiếu xuất…', () => failed)
  }
  return {
    async print(printer) {
      const reply = await papers()
      if (!reply) return printers.close()
      const texts = { printed: 'In phiếu xuất thành công', failed: printFailed }
      await printers.print(documentsOf(reply.listObj), printer, { ...texts, ...terms })
      if (closeWhenEmpty) printers.close()
    },
  }
}
