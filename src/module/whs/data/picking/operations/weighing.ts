import { asRefusal } from '@/app/failures'
import type { ScaleDevice } from '@/services/phone/Scale'
import { operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import { long, tryAgain, type ByUser, type ForOrders, type InStores } from './fields'

/** One pack on the scale. */
export interface Weighing {
  /** In kilograms. */
  weight: number
  /** Milliseconds since 1970. */
  timeweight: number
  /** Another reading has taken its place; `weight` holds that one, `oldWeightScale` the first. */
  isdeleted: boolean
  oldWeightScale?: number
  isUpdated: boolean
  /** To be weighed again; it doesn't count until then. */
  isupdating: boolean
  /** Made on this device. */
  isnew: boolean
}

interface WeighedProduct {
  productid: string
  /** The sale order. */
  weighingrequesttype: string
  /** The pickup request. */
  weighingrequest: string
}

/** A product with all its packs. */
export interface WeighedPacks extends WeighedProduct {
  /** Basket that they go into. */
  packagenumber: string
  /** `DEVICECONFIGID` and `DEVICECONFIGCATEGORY` of the scale; empty when none was chosen. */
  scaleweighid: string | number
  scaleweightype: string
  createduser: string
  /** In the order in which they were weighed. */
  listWhsWeighing: Weighing[]
}

/** A picked line, for the promotions that depend on it. */
export interface PickedLine {
  /** The pickup request. */
  VOUCHERCONCERN: string
  PRODUCTID: string
  INVENTORYSTATUSID: number
  /** Ordered. */
  QUANTITY: number
  PICKEDQUANTITY: number
  STATUSID: 2
}

/** What an order that falls short means for its promotions. */
export interface Shortfall {
  /** The order can't be packed as it was picked. */
  ISCALLCENTER: boolean
  /** The promotion is for named products, not for the whole bill. */
  ISDEBTPRODUCTPROMOTION: boolean
  LISTMESSAGEDEBTGROVI: {
    REQUESTPICKUPID: string
    SALEORDERID: string
    MESSAGEERROR: string
    LISTMESSAGEDEBTDETAILGROVI: {
      PRODUCTNAME: string
      LOTID: string
      QUANTITY: number
      /** Picked. */ DELIVERYQUANTITY: number
    }[]
  }[]
}

const captionPrefix = 'Error: AppOfflineController.'

/** Weighed goods of online grocery orders, and orders that fall short. */
export const weighingOperations = {
  /** Scales of a store. */
  GetConfigScale: operation<InStores, LogisticApiResponse & { Data: ScaleDevice[] }>({
    reply: 'text',
    lists: ['Data'],
    captionPrefix,
    failure: () => asRefusal('Lấy thông tin thiết bị ngoại vi thất bại' + tryAgain),
    ...long,
  }),
  /** What was weighed before. */
  GetReScale: operation<WeighedProduct, LogisticApiResponse & { Data?: Weighing[] }>({
    reply: 'text',
    lists: ['Data'],
    captionPrefix,
    failure: () => asRefusal('Lấy dữ liệu đã cân thất bại' + tryAgain),
    ...long,
  }),
  FinishGetScale: operation<WeighedPacks, LogisticApiResponse>({
    reply: 'text',
    captionPrefix,
    failure: () => asRefusal('Hoàn tất dữ liệu cân thất bại' + tryAgain),
    ...long,
  }),
  /** For a product that had been weighed before. */
  FinishGetReScale: operation<WeighedPacks, LogisticApiResponse>({
    reply: 'text',
    captionPrefix,
    failure: () => asRefusal('Hoàn tất dữ liệu lấy lại cân thất bại' + tryAgain),
    ...long,
  }),
  /** Checks the promotions of an order that was picked short, and prices it anew. */
  CheckAndCalculatorGROVIDebtSaleOrderDetailBySO: operation<
    { listAllocatedProductBO: PickedLine[]; strRequestPickupID: string },
    LogisticApiResponse & { Data?: Shortfall }
  >({
    reply: 'text',
    failure: (_, { strRequestPickupID }) =>
      asRefusal(
        'Lỗi kiểm tra và tính toán lại giá tiền sản phẩm trong phiếu giao ' +
          `của các mã yêu cầu lấy hàng [${strRequestPickupID}]${tryAgain}`,
      ),
    ...long,
  }),
  /** Leaves the order to the call centre. */
  DebtGROVIOnlinePushSendCallCenterQueue: operation<
    ForOrders &
      ByUser &
      InStores & { strRequestPickupID: string; strPackageNumber: string; Note: string; objDebtGROVI: Shortfall },
    LogisticApiResponse
  >({
    reply: 'text',
    failure: (_, { strRequestPickupID }) =>
      asRefusal(`Lỗi gửi xử lý khi đơn hàng không đủ điều kiện lấy [${strRequestPickupID}]${tryAgain}`),
    ...long,
  }),
}
