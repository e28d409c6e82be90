import { erpOperation } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'

/** A sold device whose sticker is to be applied, or was. */
export interface StickerSOInfo {
  SALEORDERID: string
  INPUTIMEIID: number
  SALEORDERTYPEID: number
  IMEI: string
  /** The device. */
  APPLYPRODUCTNAME: string | null
  /** The sticker. */
  PRODUCTNAME: string
  CUSTOMERNAME: string
  CUSTOMERPHONE: string
  SOCREATEDUSER: string
  SOINPUTTIME: string
  /** Rows of all pages. */
  TOTALRECORD: number | string
}

/** One sold sticker (`INPUTPRODUCT…`) of one device, with one product that may replace it (`PRODUCT…`). */
export interface StickerWarrantyInfo {
  IMEI: string
  INPUTPRODUCTID: string
  INPUTPRODUCTNAME: string
  /** Empty: no replacement is declared. */
  PRODUCTID: string
  PRODUCTNAME: string
  INSTOCKQUANTITY: number
  /** 1: the warranty has ended. */
  ISEXPIRY: number
  /** The day on which it ends. */
  ADDMONTH: string
  APPLYPRODUCTNAME: string | null
  CUSTOMERNAME: string
  CUSTOMERPHONE: string
  CUSTOMERID: number
  SALEORDERID: string
  /** When and where the sticker was applied. */
  OUTPRODUCTDATE: string
  STORENAME: string
}

interface OwnPage {
  intStoreID: string
  strUserName?: string
  intRecNum: number
  /** From 1. */
  intPageNum: number
}

interface Receipt {
  strSaleOrderID: string
  intInputIMEIID: number
  strUserName?: string
  intSaleOrderTypeID: number
}

/** One of the two texts is empty. */
interface Lookup {
  strIMEI: string
  strCustomerPhone: string
  strStoreID?: number | string
}

interface WarrantyOrder {
  intStoreID?: number | string
  strOldSaleOrderID: string
  strProductID: string
  strIMEI: string
  strCustomerName: string
  strPhoneNumber: string
  strUserName?: string
  intCustomerID: number
}

export const PhoneStickerService = webService({
  SearchSOInputIMEI: erpOperation<{ intStoreID: string }, StickerSOInfo[]>(
    'LoadSOInputIMEI',
    'rows',
    'Lỗi danh sách đơn hàng chưa dán - PhoneStickerService.SearchSOInputIMEI',
  ),
  SearchSOInputIMEIByUserName: erpOperation<OwnPage, StickerSOInfo[]>(
    'LoadSOInputIMEIByUserName',
    'rows',
    'Lỗi danh sách đơn hàng đã dán - PhoneStickerService.SearchSOInputIMEIByUserName',
  ),
  UpdateReceiveInfo: erpOperation<Receipt, string>(
    'UpdateConfirmReceivedInfo',
    'd',
    'Lỗi cập nhật đơn hàng đã dán - PhoneStickerService.UpdateReceiveInfo',
  ),
  getStickerWarrantyByIMEIPhone: erpOperation<Lookup, StickerWarrantyInfo[]>(
    'GetStickerWarrantyByIMEIPhone',
    'rows',
    'Lỗi tra cứu bảo hành theo IMEI, số điện thoại - PhoneStickerService.searchPhone',
  ),
  createOrder: erpOperation<WarrantyOrder, string>(
    'CreateStickerWarrantyOrderNew',
    'd',
    'Lỗi Tạo đơn hàng ERP - PhoneStickerService.createOrder',
  ),
})
export type PhoneStickerService = InstanceType<typeof PhoneStickerService>
