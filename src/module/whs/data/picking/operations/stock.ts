import { asRefusal, wifiFailure } from '@/app/failures'
import { operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import { long, tryAgain, type ByUser, type ForOrders, type InStores } from './fields'

/** Why a product was not taken, or not all of it. */
export interface PutAwayProductSkip {
  /** "1" later, "2" sold out, "3" wrong barcode, "4" wrong packs, "5" damaged. */
  ErrorType: '1' | '2' | '3' | '4' | '5'
  ExpiredDate: string | null
  ProductID: string
  LocationID: number
  /** Base64 of a JPEG picture; empty without one. */
  ImageData: string
  Note?: string
  VoucherConcern: string
  /** Not taken. */
  Quantity: number
  CreateUser: string
}

/** A product of a picking code that was parted. */
export interface DividedRow {
  PRODUCTID: string
  PRODUCTNAME: string
  QUANTITYUNIT: string
  /** Divided through the app, and on the light line. */
  QUANTITY: number
  ODDQUANTITY: number
}

/** An unusual event with named values, for the server's history. */
export interface HistoryEntry {
  /** What each of the values is. */
  listParametersTypeName: string[]
  listParameters: string[]
  strAction: string
  CreatedUser: string
}

/** What the server is told and asked about stock beside a pick. */
export const stockOperations = {
  PutAwayProductSkipSaveImg: operation<
    { objPutAwayProductSkipBO: PutAwayProductSkip },
    LogisticApiResponse & { FileName?: string }
  >({ reply: 'text' }),
  /** Asks for a shelf to be filled up. A refusal with "không còn tồn" is as good as a yes. */
  InsertRequestStock: operation<
    {
      intStoreID: number
      LocationID: number
      ProductID: string
      /** Counted on the shelf, in whole units. */ InStockQuantityLocation: number
    },
    LogisticApiResponse
  >({
    path: '/api/Appoffline/SuggestAddProductToLocation',
    empty: 'failed',
    captionPrefix: 'Error: SuggestPickingSOController.',
    failure: wifiFailure,
  }),
  /** Is a product with this IMEI on the shelf? */
  GetPutAwatyProductStock: operation<
    InStores & {
      strProductID: string
      strProductName: string
      FromLocationID: number
      strLocationSymbol: string
      Imei: string
    },
    LogisticApiResponse
  >({ reply: 'text', failure: () => asRefusal('Lấy thông tin tồn kệ thất bại' + tryAgain), ...long }),
  /** Records a shelf count at once. */
  StockCountProductInLocation: operation<
    ByUser & {
      ToLocationID: number
      strLocationSymbol: string
      intToStoreID: number
      strProductID: string
      decQuantity: number
      strProductName: string
    },
    LogisticApiResponse
  >({
    reply: 'text',
    failure: (_, shelf) => asRefusal(notCounted(shelf)),
    ...long,
  }),
  GetPutAwayProductHistory: operation<ForOrders & ByUser, LogisticApiResponse & { Data: DividedRow[] }>({
    reply: 'text',
    lists: ['Data'],
    failure: () => asRefusal('Lấy thông tin lịch sử tác động tồn kệ thất bại' + tryAgain, 'messageError'),
    ...long,
  }),
  /** Is a function switched on for the user? `Message` says so. */
  CheckRunFunctionByConfig: operation<
    ByUser & { strFunction: string; intStoreID: number; intBrandID?: number; intConpanyID?: number },
    { IsError: boolean; Message?: unknown }
  >({ failure: wifiFailure }),
  InsertHistoryUpdatedLog: operation<HistoryEntry, LogisticApiResponse>({
    path: '/api/WHS/InsertHistoryUpdatedLog',
    reply: 'text',
    failure: wifiFailure,
    ...long,
  }),
  /** Writes a failure of the app into the server's log: its text, its details, the step and the screen. */
  WriteLogMessageAppoffline: operation<
    { strMessage: string; strMessageDetail: string; strFunction: string; strModel: string },
    LogisticApiResponse
  >({
    reply: 'text',
    failure: wifiFailure,
    ...long,
  }),
}

/** What the worker reads when a shelf couldn't be counted. */
export function notCounted(shelf: { strProductName: string; strProductID: string; strLocationSymbol: string }): string {
  const { strProductName, strProductID, strLocationSymbol } = shelf
  return (
    `Kiểm kê sản phẩm ${(strProductName ?? '').trim()} (${(strProductID ?? '').trim()}) ` +
    `trên kệ ${strLocationSymbol} không thành công${tryAgain}`
  )
}
