import { asRefusal, wifiFailure } from '@/app/failures'
import { readList, withLists } from '@/services/servers/listIn'
import { operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import type { Once } from '@/services/servers/UnansweredWrites'
import { long, type ByUser, type ForOrders } from './fields'

interface InPackage {
  /** Code of a green box or pallet. */
  strPackageNumber: string
}

interface PalletReply {
  Success?: boolean
  IsError?: boolean
  Message?: string
}

/** A pallet of an order. `LINEID` 0 or less: on no line. */
export interface OrderPallet {
  PACKAGENUMBER: string
  LINEID?: number | null
  CREATEDUSER?: string | null
}

/** How a product of a picking code is parted into packages. */
export interface DividedProduct {
  ProductID: string
  ProductName: string
  Quantity: number
  QuantityUnit: string
  lstDetail: DividedPackage[]
}

export interface DividedPackage {
  Quantity: number
  QuantityUnit: string
  /** Its paper was never printed. */
  IsPrintNew: boolean
  lstProduct: DividedOrderLine[]
}

export interface DividedOrderLine {
  VOUCHERCONCERN: string
  QuantityUnitID: number
  QuantityUnit: string
  LOCATIONSYMBOL: string
  /** The first one counts. */
  ListExchangeUnitBO: {
    PRODUCTID: string
    LOTID: string
    QUANTITY: number
    DIVIDEDQUANTITY: number
    EXCHANGEQUANTITYUNITID: number
    EXCHANGEQUANTITY: number
    EXCHANGEQUANTITYUNITNAME: string
    ROOTPRODUCTID: string
    PRODUCTNAME: string
  }[]
}

/** One order's share of a package whose paper is printed. */
export interface ProductDividedPackage {
  VoucherConcern: string
  ProductID: string
  PackageNumber: string
  QuantityUnitID: number
  Quantity: number
  DividedQuantity: number
  ExchangeQuantityUnitID: number
  ExchangeQuantity: number
  ExchangeQuantityUnit: string
  RootProductID: string
  UserName: string
  StoreID: number
  /** Parted in whole units. */
  IsDivideRound: boolean
  listStoreID: number
  ProductName: string
  LocationSymbol: string
  Fullname: string
  Quantityunit: string
  IsPrintNew: boolean
}

/** Green boxes, pallets and parted packages. */
export const packageOperations = {
  /** `Result` has a row for each order that the package serves now; none: it is free. */
  CheckPackageStatusNew: operation<
    InPackage & ForOrders & ByUser & { requestPickupType?: number },
    LogisticApiResponse & { Result?: { PACKAGENUMBER: string; VOUCHERCONCERN: string }[] }
  >({ reply: 'text', lists: ['Result'], failure: wifiFailure }),
  /** The orders of a green box, of which the first counts. An empty box may have a row without one. */
  GetPackageVoucherConcernByPackageNumber: operation<
    InPackage,
    LogisticApiResponse & { t: { VOUCHERCONCERN: string | null }[] }
  >({
    reply: 'text',
    lists: ['t'],
    empty: 'failed',
    failure: wifiFailure,
  }),
  /** Gives an online order its basket. */
  AssignPackageToSO: operation<ForOrders & InPackage & ByUser & { strRequestPickupID: string }, LogisticApiResponse>({
    reply: 'text',
    failure: wifiFailure,
  }),
  /** Gives an order a package. */
  WHSPakagePrintedInsert: operation<
    InPackage & ForOrders & ByUser & { intPackageType: number; intStoreID: number },
    LogisticApiResponse
  >({
    reply: 'text',
    failure: wifiFailure,
    // The server may have packed the answer once more.
    take: (answer: LogisticApiResponse | string) => (typeof answer === 'string' ? JSON.parse(answer) : answer),
  }),

  /** `Result` is the new pallet code; empty when none was made. */
  CreatePalletCode: operation<
    { strVoucherConcern: string; intStoreID: number; intLineID: number; strUserName: string },
    PalletReply & { Result?: string }
  >({
    query: ['strVoucherConcern', 'intStoreID', 'intLineID', 'strUserName'],
    empty: 'failed',
    bearerAlways: true,
    captionPrefix: 'Error: WHSController.',
    failure: (failed) =>
      asRefusal(
        (failed ? '' : 'Lỗi tạo mã pallet code. ') +
          'Wifi mất kết nối hoặc kết nối chậm, vui lòng tắt-bật wifi và thử lại!',
        'messageError',
      ),
  }),
  /** Brings a pallet to a waiting line. `Result` 0, as number or text: it was not recorded. */
  AddExistsPalletCode: operation<
    { strVoucherConcern: string; strPalletCode: string; intLineID: number; strUserName: string },
    PalletReply & { Result?: number | string }
  >({
    query: ['strVoucherConcern', 'strPalletCode', 'intLineID', 'strUserName'],
    empty: 'failed',
    bearerAlways: true,
    captionPrefix: 'Error: WHSController.',
    failure: () => ({
      Success: false,
      ...asRefusal(
        'Lỗi ghi nhận pallet code ra line. Wifi mất kết nối hoặc kết nối chậm, vui lòng tắt-bật wifi và thử lại!',
        'messageError',
      ),
    }),
  }),
  GetVoucherConcernPalletCode: operation<ForOrders, LogisticApiResponse & { Data: OrderPallet[] }>({
    reply: 'text',
    lists: ['Data'],
    ...long,
  }),
  /** `Result`: the pallet has passed its check. */
  GetDataPackageQC: operation<
    { PackageNumber: string; Voucherconcern: string; strUsername: string },
    LogisticApiResponse & { Result?: boolean }
  >({
    empty: 'failed',
    bearerAlways: true,
    captionPrefix: 'Error: WHSController.',
    failure: () =>
      asRefusal(
        'Lỗi lấy thông tin Pallet đã QC. Wifi mất kết nối hoặc kết nối chậm, vui lòng tắt-bật wifi và thử lại.',
        'messageError',
      ),
  }),

  GetProductDividedPackage: operation<
    { intPickingCode: string; strProductID: string; pickeduser: string; storeid: number },
    LogisticApiResponse & { Data: DividedProduct[] }
  >({
    lists: ['Data'],
    take: (reply: LogisticApiResponse & { Data: DividedProduct[] }) => ({
      ...reply,
      Data: reply.Data.map((product) => ({
        ...product,
        lstDetail: readList<DividedPackage>(product.lstDetail).map((one) => withLists(one, 'lstProduct')),
      })),
    }),
    failure: wifiFailure,
    ...long,
  }),
  /** Records the shares; `Data` is the print data of their papers. */
  AddProductDividedPackage: operation<ProductDividedPackage[], LogisticApiResponse & { Data?: string }, Once>(long),
}
