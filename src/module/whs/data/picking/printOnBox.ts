import type { App } from '@/app/App'
import { isUnreachable } from '@/device/httpDevices'
import { readNumber } from '@/lib/readJson'
import { StoreBox, type LinuxPrinter } from '@/services/phone/StoreBox'
import type { ConvertedDocument } from './operations/printing'

export type BoxPrint = { Success: true } | { Success: false; Message?: string }

interface BoxReply {
  /** 0: printed. */
  responseCode?: number | string
  responseMessage?: string
  /** Why the sender of iOS did not get through. */
  Message?: string
}

/** Has the print box of a store print documents. Never rejects. */
export async function printOnBox(app: App, documents: ConvertedDocument[], printer: LinuxPrinter): Promise<BoxPrint> {
  const body = {
    apiSecretKey: documents[0]!.SECRETKEY,
    printArr: documents.map((document) => ({
      printerName: printer.PRINTERSHORTNAME,
      docType: document.DOCTYPE,
      docData: document.DATA,
      docEncode: document.DOCENCODE || 'BASE64',
      isLandscape: bit(document.ISLANDSCAPE),
      cropBlank: bit(document.ISCROPBLANK),
      scale2Fit: bit(document.SCALE2FIT),
      extraParam: document.EXTRAPARAM ?? '',
    })),
  }
  try {
    const reply = ((await app.use(StoreBox).post(printer, 'printArr', body)) ?? {}) as BoxReply
    // The sender of iOS answers some posts with a word of its own in place of the box's answer.
    const isPrinted =
      readNumber(reply.responseCode) === 0 ||
      (app.root.OSId === 1 && reply.responseCode === undefined && !reply.Message?.trim())
    return isPrinted ? { Success: true } : { Success: false, Message: reply.responseMessage || reply.Message }
  } catch (reason) {
    const Message = isUnreachable(reason)
      ? 'Không kết nối được máy in. Vui lòng mở máy chính và mở phần mềm bán hàng !'
      : 'Lỗi in: ' + JSON.stringify(reason)
    return { Success: false, Message }
  }
}

/** The box counts only a real `true`. */
function bit(value: unknown): 0 | 1 {
  return value === true ? 1 : 0
}
