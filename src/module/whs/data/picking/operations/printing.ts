import { asRefusal, wifiFailure } from '@/app/failures'
import type { LinuxPrinter } from '@/services/phone/StoreBox'
import { operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import { long, tryAgain, type ByUser, type ForOrders, type InStores } from './fields'

/** A printer of the print service, known by its name. */
export interface WindowsPrinter {
  PRINTERNAME: string
}

interface LinuxPrintersReply extends LogisticApiResponse {
  lstLinuxPrint?: LinuxPrinter[]
}

/** `listObj` holds the print data: the JSON text of a list of documents, by itself or as the only entry of a list. */
interface VoucherReply extends LogisticApiResponse {
  listObj?: string | string[]
}

interface LabelReply {
  Success?: boolean
  IsError?: boolean
  Message?: string
  /** The label's print data. */
  Result?: string
}

/** A document as the print box of a store takes it. */
export interface ConvertedDocument {
  /** What the box asks of those who print. */
  SECRETKEY: string
  DOCTYPE: string
  DATA: string
  /** How `DATA` is encoded; "BASE64" when empty. */
  DOCENCODE?: string | null
  ISLANDSCAPE?: unknown
  ISCROPBLANK?: unknown
  SCALE2FIT?: unknown
  EXTRAPARAM?: string | null
}

/** Printers of the stores, and documents to print. */
export const printingOperations = {
  GetStorePrinter: operation<InStores, LogisticApiResponse & { lstPrint: WindowsPrinter[] }>({
    reply: 'text',
    lists: ['lstPrint'],
  }),
  GetStoreLinuxPrinter: operation<InStores & ByUser, LinuxPrintersReply>({
    path: '/api/Appoffline/GetPrintByLinux',
    reply: 'text',
    lists: ['lstLinuxPrint'],
  }),
  /** The printers whose box also reads the store's scales. */
  GetPrintByLinuxNotConfig: operation<InStores & ByUser, LinuxPrintersReply>({
    reply: 'text',
    lists: ['lstLinuxPrint'],
  }),

  /** Documents of an output voucher. */
  GetInfoPrinter: operation<{ strDevisionCode: string }, VoucherReply>({ reply: 'text' }),
  /** The same for stores of brand 8. */
  GetInfoPrinterYRMO: operation<{ strOutputVoucher: string }, VoucherReply>({ reply: 'text' }),
  GetPrintDataPalletCode: operation<
    {
      strVoucherconcern: string
      strPalletNumber: string
      /** Waiting line that was suggested. */
      strLineSymbol: string
      strUserName: string
      strFullName: string
      /** Codes of the areas picked in, joined by ", ". */
      lstPickingLocationSymbol: string
      /** Id and name of the store that the goods go to. */
      strStoreName: string
    },
    LabelReply
  >({
    query: [
      'strVoucherconcern',
      'strPalletNumber',
      'strLineSymbol',
      'strUserName',
      'strFullName',
      'lstPickingLocationSymbol',
      'strStoreName',
    ],
    empty: 'failed',
    bearerAlways: true,
    captionPrefix: 'Error: WHSController.',
    failure: () => ({
      Success: false,
      ...asRefusal(
        'Lỗi lấy dữ liệu in pallet code. Wifi mất kết nối hoặc kết nối chậm, vui lòng tắt-bật wifi và thử lại.',
        'messageError',
      ),
    }),
  }),
  /** Label of an order that goes back to its supplier, `strNCC`. */
  GetPrintDataSOCode: operation<
    {
      strSOCode: string
      dateRequest: string
      strUserName: string
      strFullname: string
      strStoreName: string
      strNCC: string
    },
    LabelReply
  >({
    query: ['strSOCode', 'dateRequest', 'strUserName', 'strFullname', 'strStoreName', 'strNCC'],
    empty: 'failed',
    bearerAlways: true,
    captionPrefix: 'Error: AppOfflineController.',
    failure: () =>
      asRefusal(
        'Lỗi lấy dữ liệu in SO code. Wifi mất kết nối hoặc kết nối chậm, vui lòng tắt-bật wifi và thử lại.',
        'messageError',
      ),
  }),
  /** Papers of goods that change their store: each with the print data of one document. */
  GetDataPrintVoucherLoadXMLInvoiceBySC: operation<
    ForOrders & InStores & ByUser & { strFullname: string; IsCheckPrint: number; IsPrintLinux: boolean },
    LogisticApiResponse & {
      ListPrintModelSC: { Data: string }[]
      /** Papers for the way inside the group. */
      ListPrintModelLDDNBBySC: { Data: string }[]
    }
  >({
    reply: 'text',
    lists: ['ListPrintModelSC', 'ListPrintModelLDDNBBySC'],
    failure: (_, { strVoucherConcern }) =>
      asRefusal(`Lấy thông tin dữ liệu in biên bản bàn giao không thành công [${strVoucherConcern}]${tryAgain}`),
    ...long,
  }),

  /** Makes documents for a print box out of print data. */
  ConvertDataPrintLinux: operation<
    { strData: string },
    { Success: boolean; Message?: string; Data?: ConvertedDocument[] }
  >({
    lists: ['Data'],
    empty: 'failed',
    captionPrefix: 'Error: WHSController.',
    caption: 'PrintLinuxGROVI',
    failure: () => ({ Success: false, ...wifiFailure() }),
  }),
}
