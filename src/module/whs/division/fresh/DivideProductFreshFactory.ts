/*
 * Declares the calls that load the lines of a division code, report what an order really got and
 * fetch a user's history, all sent to the same service.
 */
import { webService } from '@/services/servers/webServices'
import { divisionOperation, type DivisionReply } from '../shared/divisionOperation'

/** What one order is to get of a fresh product. */
export interface DivisionLine {
  productdevisiondetailid: number
  productname: string
  orderno: string
  /** Planned. */
  quantity: number
  /** What it really got: from 0 to `quantity`. */
  realquantity: number
}

/**
 * The one name serves as both the end of the address and the error caption.
 */
function operation<Fields, Result>(name: string) {
  return divisionOperation<Fields, DivisionReply<Result>>(
    'UrlMobileService',
    '/WHSService.asmx/' + name,
    'Error: WHSService.' + name,
  )
}

/**
 * A loaded line comes without `realquantity`; the controller starts it at the planned quantity.
 */
export class DivideProductFreshFactory extends webService({
  GetProductDivision: operation<{ strProductDivisionId: string }, Omit<DivisionLine, 'realquantity'>[]>(
    'GetProductDivision',
  ),
  ProductdivisionDetailUpdate: operation<
    { PRODUCTDEVISIONDETAILID: number; REALDIVQUANTITY: number; username: string },
    never
  >('ProductdivisionDetailUpdate'),
  ProductDivisionLastByUser: operation<{ username: string }, DivisionLine[]>('ProductDivisionLastByUser'),
}) {}
