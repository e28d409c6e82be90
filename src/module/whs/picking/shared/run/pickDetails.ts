import type { App } from '@/app/App'
import { exact } from '@/lib/exact'
import type { WorkMessage, WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import type { ExchangeQuantityUnit, RequestProduct } from '@/module/whs/data/picking/records'
import {
  bareUser,
  detail,
  message,
  movedUnit,
  moveType,
  packageLine,
  param,
  pickedQuantity,
  pickMove,
  type Parameter,
  type Procedure,
  type Value,
} from '@/module/whs/data/pushMessages'
import type { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import type { Share } from '@/module/whs/shared/units/quantities'
import type { CountedUnit } from '../units/countedUnit'

/** As much of a line as its messages tell. It may be a row of the server that the device has never stored. */
export type OrderedGoods = Pick<
  RequestProduct,
  | 'VoucherConcernList'
  | 'ProductID'
  | 'ExchangeProductID'
  | 'ExchangeQuantity'
  | 'LocationID'
  | 'ExpiredDate'
  | 'InventoryStatusID'
>

interface Taken extends Share<OrderedGoods> {
  /** In the line's unit. Absent: as much as was taken. */
  suggested?: number
  /** Product whose stock it is. Absent: the line's. */
  root?: string
}

/** What a screen's picks have in common. */
export interface PickTerms {
  /** `bareUser(name)`, or the name as it is where the server expects a text. */
  user: Value
  /** Location that the goods are brought to. */
  toLocation: number
  /** User names of the helpers, framed by commas; empty without any. */
  supporters: string
  /** A `moveType`. */
  actionType: number
}

/** The terms of order picking. Without `toLocation` the goods go to the deployment's own, whatever the order says. */
export function orderTerms(
  { root, settings }: App,
  helpers: Pick<SupportUsers, 'strUserSupListID'>,
  toLocation = settings.picking.outputLocation,
): PickTerms {
  return { user: bareUser(root.UserName), toLocation, supporters: helpers.strUserSupListID, actionType: moveType.pick }
}

/** The same where nobody helps. */
export function soloTerms(app: App, toLocation: number): PickTerms {
  return orderTerms(app, { strUserSupListID: '' }, toLocation)
}

export function pickMessage(details: WorkMessageDetail[]): WorkMessage {
  return message('Lấy hàng lẻ', details)
}

/** A line's goods leave their shelf, and its order counts them. `more` closes the parameters of the move. */
export function pickedForOrder(part: Share<RequestProduct>, terms: PickTerms, more?: Parameter[]): WorkMessageDetail[] {
  return [takenFromShelf(part, terms, more), countedForOrder(part, terms.user)]
}

/** A line's goods leave their shelf. `more` closes its parameters. */
export function takenFromShelf(
  { line, share, suggested = share, root = line.ProductID }: Taken,
  { user, toLocation, supporters, actionType }: PickTerms,
  more: Parameter[] = [],
): WorkMessageDetail {
  const move = pickMove({
    V_VOUCHERCONCERN: orderOf(line),
    V_PRODUCTID: line.ExchangeProductID,
    V_QUANTITY: exact(share * line.ExchangeQuantity),
    V_SUGGESTEDLOCATIONID: line.LocationID,
    V_SUGGESTEDQUANTITY: exact(suggested * line.ExchangeQuantity),
    V_EXPIREDDATE: line.ExpiredDate || null,
    V_PUTAWAYUSER: user,
    V_FROMLOCATIONID: line.LocationID,
    v_TOLOCATIONID: toLocation,
    V_ROOTPRODUCTID: root,
    V_INVENTORYSTATUSID: line.InventoryStatusID,
    V_SUPPORTUSERIDLIST: supporters,
    V_ACTIONTYPE: actionType,
    V_REASON: 0,
  })
  return detail('WHS.WHS_PAPRODUCT_CHANGELOCATION', `Lấy sản phẩm ${line.ProductID} (${orderOf(line)})`, [
    ...move,
    ...more,
  ])
}

/** For `more` of a move from a shelf, where a screen tells the server the batch. */
export function batchOf({ BatchNo }: { BatchNo?: string | null }): Parameter {
  return param('V_BATCHNO', BatchNo || null, 'số lô')
}

/** The same as `takenFromShelf` for the packs of one unit, whatever lines they count for. `more` stands before the unit's own parameters. */
export function packsTakenFromShelf(
  unit: ExchangeQuantityUnit,
  line: RequestProduct,
  terms: PickTerms,
  more: Parameter[],
): WorkMessageDetail {
  const part = { line: { ...line, ExchangeQuantity: unit.EXCHANGEQUANTITY }, share: unit.QUANTITY }
  const packs = movedUnit({
    v_FROMPACKAGENUMBER: null,
    v_TOPACKAGENUMBER: null,
    v_REALPRODUCTID: unit.PRODUCTID,
    v_REALQUANTITY: unit.QUANTITY,
  })
  return takenFromShelf(part, terms, [...more, ...packs])
}

/** The line's order counts what was picked for it. `more` closes its parameters. */
export function countedForOrder(
  { line, share }: Share<OrderedGoods>,
  user: Value,
  more: Parameter[] = [],
  procedure: Procedure = 'WHS.WHS_ALLOCATEDPRODUCT_UPDPKD_SO',
): WorkMessageDetail {
  const picked = pickedQuantity({
    V_VOUCHERCONCERN: orderOf(line),
    V_PRODUCTID: line.ProductID,
    V_PICKEDQUANTITY: share,
    V_PICKEDUSER: user,
    V_INVENTORYSTATUSID: line.InventoryStatusID,
  })
  return detail(procedure, `Cập nhật số lượng đã lấy ${line.ProductID} (${orderOf(line)})`, [...picked, ...more])
}

/** So much of a unit, in the package `BOXID` of the type `BOXTYPE`. */
export type PackedUnit = CountedUnit &
  Pick<ExchangeQuantityUnit, 'BOXID' | 'BOXTYPE' | 'ROOTPRODUCTID'> & {
    /** What the detail's caption calls the package, where that isn't its code. */
    caption?: string
  }

/** One detail for each unit: what went into which package. `more` closes the parameters of each. */
export function putIntoPackages(
  units: PackedUnit[],
  line: OrderedGoods,
  userName: string,
  more: Parameter[] = [],
  procedure: Procedure = 'WHS.WHS_PACKAGE_ADD',
): WorkMessageDetail[] {
  return units.map((unit) =>
    detail(
      procedure,
      `THÊM THÙNG XANH - mã kiện: ${unit.caption ?? unit.BOXID ?? ''} - mã sản phẩm: ${unit.PRODUCTID} (${orderOf(line)})`,
      packageLine({
        I_PACKAGENUMBER: unit.BOXID!,
        I_VOUCHERCONCERN: orderOf(line),
        I_PACKAGETYPE: unit.BOXTYPE,
        I_CREATEDUSER: userName,
        I_PRODUCTID: unit.PRODUCTID,
        I_QUANTITYUNITID: unit.EXCHANGEQUANTITYUNITID,
        I_QUANTITY: unit.QUANTITY,
        I_ROOTPRODUCTID: unit.ROOTPRODUCTID,
        I_EXCHANGEQUANTITY: unit.EXCHANGEQUANTITY,
        I_INVENTORYSTATUSID: line.InventoryStatusID,
      }).concat(more),
    ),
  )
}

export function orderOf({ VoucherConcernList }: Pick<RequestProduct, 'VoucherConcernList'>): string {
  return VoucherConcernList[0]!.VoucherConcern
}
