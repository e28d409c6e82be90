import { FailedRequest } from '@/app/Http'
import { inFramedList } from '@/lib/framedList'
import type { LinuxPrinter } from '@/services/phone/StoreBox'
import { logisticsService } from '@/services/servers/logisticsApi'
import { lookupOperations } from '@/services/servers/lookups'
import { areaOperations } from './operations/areas'
import { restartText } from './operations/fields'
import { orderOperations } from './operations/orders'
import { outputOperations } from './operations/output'
import { packageOperations } from './operations/packages'
import { pendingWorkOperations } from './operations/pendingWork'
import { preparationOperations } from './operations/preparation'
import { printingOperations } from './operations/printing'
import { stockOperations } from './operations/stock'
import { suggestionOperations } from './operations/suggestions'
import { weighingOperations } from './operations/weighing'
import { printOnBox, type BoxPrint } from './printOnBox'

/** Stores whose documents go to the second print service. */
const storeExperimentPrint =
  ',4014,4015,4016,8056,6612,6012,7939,4173,1522,6847,6606,3303,3841,4287,4669,5728,6948,4732,4956,6320,6688,6689,7122,7242,7243,7210,3240,3241,3242,' +
  '2776,6502,4285,5162,4568,7581,7234,7235,7236,7305,7642,7859,6655,6660,6658,6791,7103,7925,9814,'

const emptyConversion =
  'Lỗi chuyển file PDF in Linux (dữ liệu data trả về bị rỗng). Vui lòng liên hệ IT để được hỗ trợ!'

/**
 * What the picking screens ask of the server at once. An answer that refuses (`IsError`) is a success of the call; only a
 * request that brought no answer rejects, with something that `failureText` reads.
 */
export class PickingProductFactory extends logisticsService(
  {
    ...orderOperations,
    ...pendingWorkOperations,
    ...suggestionOperations,
    ...areaOperations,
    ...outputOperations,
    ...packageOperations,
    ...printingOperations,
    ...stockOperations,
    ...lookupOperations,
    ...preparationOperations,
    ...weighingOperations,
  },
  { captionPrefix: 'Error: WHSService.', failure: () => restartText, empty: 'unreadable' },
) {
  /** Prints one document on a printer of the print service. "succeed", or what the service says went wrong. */
  async Print(document: unknown, PrinterName: string): Promise<string | undefined> {
    const { config, root, http, errorLog } = this.app
    const isSecond = inFramedList(storeExperimentPrint, root.globals?.STOREINFO?.storeIDField)
    const body = JSON.stringify({
      strData: JSON.stringify([document]),
      lstPrinter: [{ ReportID: 0, NumberOfCopy: 1, PrinterName }],
      objCompany: {},
      strEncryptedColumn: '',
    })
    const reply = await http
      .PostDataAjax(isSecond ? config.PrinterServiceAlternateAddress + 'Print' : config.UrlPrinterService, body)
      .catch((reason: unknown) => {
        errorLog.AddErrorLocal(
          'Error: WHSService.Print',
          reason instanceof FailedRequest ? reason.responseText : String(reason),
          body,
        )
        throw restartText
      })
    if (!reply) throw restartText
    return (reply as { d?: string }).d || undefined
  }

  /**
   * Prints documents, given as one text, on a printer behind a box of the store. Rejects only when the server didn't
   * convert them; what the box did is in the answer.
   */
  async PrintLinuxGROVI(strData: string, printer: LinuxPrinter): Promise<BoxPrint> {
    const { Success, Message, Data } = await this.ConvertDataPrintLinux({ strData })
    if (Success === false) return { Success, Message }
    return Data?.length ? printOnBox(this.app, Data, printer) : { Success: false, Message: emptyConversion }
  }
}
