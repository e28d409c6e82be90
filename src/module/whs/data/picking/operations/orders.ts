import { asRefusal, wifiFailure } from '@/app/failures'
import { withLists } from '@/services/servers/listIn'
import { operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import type { UpToDate } from '../../UpToDate'
import type { AllocatedProduct, AreaRow, OrderRecord } from '../records'
import { long, restartText, type ByUser, type ForOrders, type InAreas, type InStores } from './fields'
import type { OutputReply } from './output'
import { suggested, type SuggestionReply } from './suggestions'

interface OrderReply extends LogisticApiResponse {
  Result?: AllocatedProduct[]
  /** Where the goods of the orders are brought. */
  intOutputLocationID?: number
  /** Not empty: somebody else already picks the order. */
  MessageWarnning?: string
}

export interface AreasReply extends LogisticApiResponse {
  Result?: AreaRow[]
  objStoreCageBO?: OrderRecord[]
  intOutputLocationID?: number
  /** 15: goods that change their store. */
  OrderTypeID?: number
}

/** Settings of picking with locked areas. User and store lists are framed by commas; ",-1," is everyone. */
export interface LockedAreasReply extends AreasReply {
  /** Who checks pallets and who confirms the check, in which stores. */
  strQCPalletUsers?: string
  strQCPalleConfirmtUsers?: string
  strQCPalletStoreIDs?: string
  strICTStoreID?: string
  /** All areas of the order are finished; read for the stores of `strICTStoreID`. */
  isDoneAll?: boolean
  strListBranchStoreID?: string
  /** Stores whose moves to a waiting line are queued. */
  strMoveToLineQueueSTOREIDs?: string
  isPrintPalletCode?: boolean
  /** Main groups for the stores of brand 8. */
  strMainGroupIDYRMOConfig?: string
  isTransitment?: boolean
  /** Brands and stores that pick named batches. */
  lstBatchNoBrandIDs?: string
  lstBatchNoStoreIDs?: string
  /** Second waiting lines are scanned. */
  IsScanSubLine?: boolean
  /** "FROMORDERSUPERSPEED": an express order. */
  requestRouteType?: string
  /** The order must be picked in full. */
  isOmni?: boolean
  isStoreEcommerce?: boolean
  isStoreAffiliate?: boolean
  /** Who sees the affiliate mode. */
  strUserAffiliateButton?: string
  isDonePickAll?: boolean
  /** The pallet asked about already stands on a waiting line. */
  IsMoveToLine?: boolean
}

export interface LockedAllocationReply extends SuggestionReply {
  /** Not empty: the worker reads it as it is. */
  NonMessageExchange?: string
  listProductBO?: {
    PRODUCTID: string
    PRODUCTWEIGHT: number
    PRODUCTSIZE: number
    LOTID: string
    CONTENTNOTIFYCATION: string
  }[]
  listInventoryStatus?: { INVENTORYSTATUSID: number; INVENTORYSTATUSNAME: string }[]
  /** Green boxes that are open for the orders. */
  listWHSPACKAGE?: { PACKAGENUMBER: string; TOTALWEIGHT: number; TOTALSIZE: number; ISACTIVESEAL: number }[]
  /** Products are confirmed by their barcode. */
  isRequiredBarcode?: boolean
  /** JSON text of { lststoreids, listusers }: for whom the number of green boxes is limited. */
  strblockoutpackage?: string
}

/** A product of orders with what is left to pick. */
export interface UnpickedProduct {
  PRODUCTNAME: string
  /** "True": it can't be left out. */
  ISMUSTHAVE: string
  INVENTORYSTATUSNAME: string
  QUANTITY: number
  PICKEDQUANTITY: number
  /** Its pick shelf and the stock there. */
  LOCATIONSYMBOL: string
  INSTOCKQUANTITY: number
  /** Stock on its reserve shelf. */
  FROMLOCATIONINSTOCKQUANTITY: number
}

/** An order that the server has given to the user. */
export interface AssignedOrder {
  VOUCHERCONCERN: string
  /** Letters of its zones, joined by ",". */
  LISTLOCATIONID: string | null
}

/** Product groups of a picking code; 0 in `STATUSID` is finished. */
export interface MainGroup {
  MAINGROUPID: number
  MAINGROUPNAME: string
  STATUSID: number
  TOTAL: number
  DONETOTAL: number
}

export interface SubGroup {
  SUBGROUPID: number
  SUBGROUPNAME: string
  MAINGROUPID: number
  /** Its area. */
  LOCATIONID: number
  LOCATIONSYMBOL: string
  /** 2 is shown red. */
  STATUSID: number
  TOTAL: number
  DONETOTAL: number
  /** Who picks it, and since when. Some servers write a user name as number. */
  PICKINGUSER: string | number | null
  PICKINGFULLNAME: string | null
  PICKINGTIMED: string | null
}

interface SubGroupsReply extends LogisticApiResponse {
  lstMainGroup: MainGroup[]
  /** Missing, it says nothing of the picking code; an empty one says that there is nothing to pick. */
  lstSubGroup?: SubGroup[]
  /** The orders of the picking code, for the next two operations. */
  lstVoucher?: string
  intOutputLocationID?: number
}

/** How a picker takes orders in: by code, by area, by product group, or as the server suggests them. */
export const orderOperations = {
  /** Looks orders up; gives their output lines too. A picking code stands for the orders in `VoucherConcern`. */
  GetAllocatedProductBySO: operation<
    ForOrders & InStores & ByUser,
    OrderReply & OutputReply & { objStoreCageBO?: OrderRecord; VoucherConcern?: string },
    UpToDate
  >({ reply: 'text', lists: ['Result', 'ListOutputProduct', 'ListWarning'] }),
  /** The same for areas already chosen; records the user as picker of the order. */
  GetAllocatedProductBySOAndLogPickingUser: operation<ForOrders & InStores & ByUser & InAreas, OrderReply, UpToDate>({
    reply: 'text',
    lists: ['Result'],
  }),
  /** Records the user as one more picker of an order. */
  AddPickingUser: operation<ForOrders & ByUser, LogisticApiResponse>({
    reply: 'text',
    failure: (failed) => asRefusal('Lỗi khi ghi log nhân viên đi lấy hàng. ' + (failed?.responseText ?? '')),
  }),
  AddPickingUserForFollowSO: operation<ForOrders & ByUser & InAreas, LogisticApiResponse>({
    reply: 'text',
    failure: (failed) =>
      asRefusal('Lỗi khi ghi log nhân viên đi lấy hàng theo thùng xanh SO mới. ' + (failed?.responseText ?? '')),
  }),
  /** Orders assigned to the user. */
  GetVoucherConcernForUser: operation<ByUser, LogisticApiResponse & { t: AssignedOrder[] }, UpToDate>({
    reply: 'text',
    lists: ['t'],
    failure: wifiFailure,
  }),

  GetAllocatedProductGroupByParentLocation: operation<ForOrders & InStores, AreasReply, UpToDate>({
    reply: 'text',
    lists: ['Result', 'objStoreCageBO'],
  }),
  /** The areas with who picks in them. `strPackageNumber` is the pallet that is being filled, if any. */
  GetAllocatedProductGroupByParentLocationv1: operation<
    ForOrders & InStores & ByUser & { strPackageNumber: string },
    LockedAreasReply,
    UpToDate
  >({ reply: 'text', lists: ['Result', 'objStoreCageBO'] }),

  GetAllocatedProductByParentLocationID: operation<ForOrders & InStores & ByUser & InAreas, SuggestionReply, UpToDate>({
    ...suggested,
    ...long,
  }),
  /** Also keeps the areas for the user, until they are unlocked. */
  GetAllocatedProductByParentLocationIDv1: operation<
    ForOrders & InStores & ByUser & InAreas,
    LockedAllocationReply,
    UpToDate
  >({
    ...suggested,
    lists: [...suggested.lists, 'listProductBO', 'listInventoryStatus', 'listWHSPACKAGE'],
    ...long,
  }),
  GetProductInstockBySC: operation<
    ForOrders & InStores & InAreas,
    LogisticApiResponse & { dtbAllocatedProduct?: UnpickedProduct[] },
    UpToDate
  >({ reply: 'text', lists: ['dtbAllocatedProduct'] }),

  /** What is picked under a picking code: `intIsOdd` 1 single items, 0 full cartons. */
  DetectOtionOddEvenOfPickingCode: operation<
    ForOrders,
    LogisticApiResponse & { intPickingType?: number; intIsOdd?: number }
  >({
    reply: 'text',
    failure: wifiFailure,
    ...long,
  }),
  GetAllocatedProductGroupBySubGroup: operation<
    ForOrders & InStores & ByUser & { intPickingType: number },
    SubGroupsReply,
    UpToDate
  >({
    reply: 'text',
    lists: ['lstMainGroup'],
    take: (reply: SubGroupsReply) => ((reply.lstSubGroup ?? null) === null ? reply : withLists(reply, 'lstSubGroup')),
    ...long,
  }),
  /** `strSubGroupID`: ids of sub-groups in the order of their texts, framed by commas. */
  GetAllocatedProductBySubGroup: operation<
    ForOrders & InStores & ByUser & { strSubGroupID: string },
    SuggestionReply,
    UpToDate
  >(suggested),
  /** Says who picks a sub-group; an empty `strMarkUserName`: nobody any more. */
  MarkAllocatedProductBySubGroupID: operation<
    ForOrders & ByUser & { strSubGroupID: string; strMarkUserName: string },
    LogisticApiResponse
  >({ reply: 'text' }),

  /** The next online order. A `MessageDetail` with "unique constraint": somebody else has just got it. */
  SuggestPickingSO: operation<
    { UserName: string; StoreID: string },
    LogisticApiResponse & { Result?: { SALEORDERID: string; REQUESTPICKUPID: string; PACKAGENUMBER: string }[] },
    UpToDate
  >({ lists: ['Result'], empty: 'failed', failure: wifiFailure }),
  /** The next request of a distribution centre. `requestPickupType`: 0 ordinary, 300 express, 301 affiliate. */
  SuggestPickingRPForDC: operation<
    { StoreID: number; UserName: string; requestPickupType: number },
    LogisticApiResponse & { Data?: { SALEORDERID: string; REQUESTPICKUPID: string } }
  >({ failure: () => asRefusal(restartText), ...long }),
  GetConfigPickingProductSymbol: operation<
    InStores & ByUser,
    LogisticApiResponse & {
      /** Pickers start from suggested requests, not from an order code. */
      isPickingRP?: boolean
      /** Goods may stay outside green boxes. */
      isNotPutInPackageNumber?: boolean
      isStoreEcommerce?: boolean
      isStoreAffiliate?: boolean
      /** Kinds of requests whose online orders go to a waiting line, framed by commas. */
      strRequestPickupTypeOnlineChangeToLine?: string
      /** The pallet code is scanned again at the waiting line. */
      isCheckPalletCode?: boolean
    }
  >({ failure: () => asRefusal(restartText), ...long }),
}
