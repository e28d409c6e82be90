import { webService } from '@/services/servers/webServices'
import { divisionOperation, type DivisionReply } from '../shared/divisionOperation'

export interface LightLine {
  LINEID: number
  LINENAME: string
}

/** 1: an order has been open for more than 10 minutes, 2: for more than 15. */
interface Warned {
  WARNINGLEVEL: number
}

export interface Zone extends Warned {
  ZONEID: number
  ZONENAME: string
  MESSAGE: string | null
  /** HTML, like the next. */
  VALUESZONE: string | null
  COMPLETEVALUESZONE: string | null
  USERNAME: string | null
}

export interface LineZones {
  LINENAME: string | null
  MESSAGE: string | null
  lstZoneModel: Zone[] | null
}

export interface LightOrder extends Warned {
  VOUCHERCONCERN: string
  /** 1: complete. */
  ISFINAL: number
  LISTZONE: string[] | null
}

export interface LineOrders {
  LINENAME: string | null
  lstVoucherconcern: LightOrder[] | null
}

export interface FreshRow {
  /** The shop that it went to. */
  PICKUPORDER: string
  /** A server date. */
  DIVISIONDATE: string
  PRODUCTNAME: string
  QUANTITYUNITNAME: string
  QUANTITY: number
  DIVISIONQUANTITY: number
  /** Rows of the day, on all pages. */
  TOTALNUMBERCOUNT: number
}

/** A line's id; -1 all lines, -2 the zones in error. What a chooser gives travels as a text. */
type OfLine = { intLineID: number | string }
type OfZone = { zoneid: number; userName: string }
type ResetReply = { status?: boolean; message?: string }

function operation<Fields, Answer extends object>(name: string, logged = name) {
  return divisionOperation<Fields, Answer>(
    'UrlMobileLocalService',
    '/EvaluationServices.asmx/' + name,
    'Error: EvaluationServices.' + logged,
  )
}

/** The evaluation service of the light lines, on the warehouse's own server. Nothing to do with the app's error log. */
export class ErrorLogFactory extends webService({
  GetLineByZoneStoreID: operation<void, DivisionReply<LightLine[]>>('GetLineByZoneStoreID'),
  ReportErrorZone: operation<OfLine, DivisionReply<LineZones[]>>('ReportErrorZone'),
  ReportVoucherconcern: operation<OfLine, DivisionReply<LineOrders[]>>('ReportVoucherconcern'),
  UpdateFinal: operation<{ voucherconcern: string; userName: string }, DivisionReply>('UpdateFinal'),
  ResetZone: operation<OfZone, ResetReply>('ResetZone', 'resetZone'),
  ResetSaleOrder: operation<OfZone, ResetReply>('ResetSaleOrder'),
  /** Pages count from 1. */
  GetFreshDivisionData: operation<
    { inputDate: string; pageIndex: number; pageSize: number },
    DivisionReply<FreshRow[]>
  >('GetFreshDivisionData'),
}) {}
