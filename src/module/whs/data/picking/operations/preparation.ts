import { wifiFailure } from '@/app/failures'
import { withLists } from '@/services/servers/listIn'
import { operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import type { Once } from '@/services/servers/UnansweredWrites'
import type { UpToDate } from '../../UpToDate'
import { long, type ByUser, type ForOrders, type InAreas, type InStores } from './fields'
import { suggested, type PreparationLine, type SuggestionReply } from './suggestions'

/** What products are prepared for. */
export interface PickingType {
  PICKINGTYPEID: number
  PICKINGTYPENAME: string
  /** Name of its icon. */
  VOUCHERCODE: string
  /** "REPAYSUPPLIER": goods go back to their supplier; else sets are put together. */
  GETDATA: string
}

export interface PreparationRequest {
  PICKINGID: number
  PICKINGNAME: string
  CREATEDDATE: string
  CREATEDUSER: string
  FULLNAME: string
  /** 1 new, 2 being picked, 3 picked. */
  STATUSID: number
}

/** A set of products that is sold as one. */
export interface ProductCombo {
  PRODUCTID: string
  PRODUCTNAME: string
  IMGURL: string | null
  /** How many to make. */
  QUANTITY: number
  LISTPICKINGDETAILBO: PickingDetail[]
}

/** A product of a request: part of a set, or a line of an order that goes back. The server's other members stay with it. */
export interface PickingDetail {
  PICKINGTYPEID?: number
  PICKINGNAME?: string
  PRODUCTTYPEID?: number
  /** 0: the request is new. */
  PICKINGID?: number
  STOREID?: number
  CREATEDUSER?: string
  /** The order, or the set's product. */
  VOUCHERCONCERN?: string
  INVENTORYSTATUSID?: number
  GETDATA?: string
  QUANTITY?: number
  /** `QUANTITY` in base units. */
  BASEQUANTITY?: number
  /** Of this product in one set, and base units in one of it. */
  MASTERQUANTITY?: number
  EXCHANGEQUANTITY?: number
}

/** One product of an order that goes back to its supplier. */
export interface ReturnOrderLine extends PickingDetail {
  VOUCHERCONCERN: string
  INPUTTIME: string
  CUSTOMERID: string | number
  CUSTOMERNAME: string
  /** 1 not prepared, 2 being prepared, 3 prepared. */
  STATUSID: number
  /** 0 or less: there is no request for the order yet. */
  PICKINGID: number
  /** Who picked it. */
  PICKUSER: string | null
  FULLNAME: string | null
  STORENAME: string | null
  QUANTITY: number
}

/** An area of a request. */
export interface PreparationArea {
  LOCATIONID: number
  /** With "/" and the store. */
  LOCATIONSYMBOL: string
  /** Who picks in it. */
  USERLOCK?: string | null
  FULLNAME?: string | null
  /** Products left to pick, and all. */
  PICKSKU: number
  TOTALSKU: number
  /** On the first row: the same over all areas. */
  TOTALPICKSKU?: number
  TOTALALLAREASKU?: number
}

/** Requests to prepare products: for sets, or to be returned to their supplier. Dates are ISO texts in UTC. */
export const preparationOperations = {
  GetPickingType: operation<Record<string, never>, LogisticApiResponse & { dtPickingType: PickingType[] }>({
    lists: ['dtPickingType'],
    failure: wifiFailure,
    ...long,
  }),
  /** Requests of a day; `intStatusID` "-1" is any. */
  GetPicking: operation<
    ByUser & { dteSearch: string; intStatusID: string; intPickingTypeID: number; intStoreID: number },
    LogisticApiResponse & { dtPicking: PreparationRequest[] }
  >({ lists: ['dtPicking'], failure: wifiFailure, ...long }),
  DeletePicking: operation<{ intPickingID: number; strDeletedUser: string }, LogisticApiResponse, Once>({
    failure: wifiFailure,
    ...long,
  }),
  GetInfoProductCombo: operation<
    { strProductID: string; intStoreID: number },
    LogisticApiResponse & { objPRODUCTCOMBOBO?: ProductCombo }
  >({
    take: ({ objPRODUCTCOMBOBO, ...reply }: LogisticApiResponse & { objPRODUCTCOMBOBO?: ProductCombo }) => ({
      ...reply,
      objPRODUCTCOMBOBO: objPRODUCTCOMBOBO && withLists(objPRODUCTCOMBOBO, 'LISTPICKINGDETAILBO'),
    }),
    failure: wifiFailure,
    ...long,
  }),
  /** Makes a request. An answer without its id, or with 0 or less, refuses too, and doesn't say why. */
  InsertPickingDetail: operation<
    { ListPickingDetailBO: PickingDetail[]; ListCombo: ProductCombo[] },
    LogisticApiResponse & { longPickingID?: number },
    Once
  >({
    take: (answer: LogisticApiResponse & { longPickingID?: number }) =>
      answer.IsError || answer.longPickingID! > 0 ? answer : { ...answer, IsError: true, Message: '' },
    failure: wifiFailure,
    ...long,
  }),
  /** Orders that go back. */
  GetSOPicking: operation<
    InStores & {
      strPickingName: string
      strOrderTypeIDs: string
      strVoucherConcern?: string
      dteFromDate: string
      dteToDate: string
    },
    LogisticApiResponse & { t: ReturnOrderLine[] }
  >({ reply: 'text', lists: ['t'], failure: wifiFailure, ...long }),
  GetPickingArea: operation<
    ForOrders & InStores & { strPickingID: string | number; strZoneType: string },
    LogisticApiResponse & { Result?: PreparationArea[]; /** 0: the store has none. */ intOutputLocationID?: number },
    UpToDate
  >({ reply: 'text', lists: ['Result'], failure: wifiFailure, ...long }),
  /** Keeps areas for the user and says what to take there. */
  StartPickingByParentLocationIDs: operation<
    ForOrders & InStores & ByUser & InAreas & { strPickingID: string | number; strZoneType: string },
    Omit<SuggestionReply, 'objLocation'> & { objLocation?: PreparationLine[] },
    UpToDate
  >({ ...suggested, failure: wifiFailure, ...long }),
  CompletePickingByPickingID: operation<ForOrders & ByUser & { strPickingID: string | number }, LogisticApiResponse>({
    reply: 'text',
    failure: wifiFailure,
    ...long,
  }),
}
