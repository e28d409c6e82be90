/*
 * Makes the queued work message that reports a shelf as empty. One share of a pick line gives both
 * of its parts: a move of quantity 0 from the shelf to itself, and a stock count of 0 there. Both
 * name the same product, shelf, stock status and expiry date.
 */
import type { App } from '@/app/App'
import { exact } from '@/lib/exact'
import type { WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { countedShelves, detail, moveType, param, shelfMove, type Parameter } from '@/module/whs/data/pushMessages'
import type { Share } from '@/module/whs/shared/units/quantities'
import type { PickTerms } from '../run/pickDetails'

/** The line's shelf holds none of its product any more. `more` follows the name of the action. */
export function countedToZero(
  { root }: App,
  { line, share }: Share<RequestProduct>,
  { user, supporters }: Pick<PickTerms, 'user' | 'supporters'>,
  more: Parameter[] = [],
): WorkMessageDetail {
  const { ProductID, LocationID, InventoryStatusID } = line
  // An empty date becomes null here, for both parts alike.
  const expires = line.ExpiredDate || null
  // A share of 2 with an ExchangeQuantity of 12 suggests 24, while the quantity moved stays 0.
  const inPlace = shelfMove({
    V_EXPIREDDATE: expires,
    V_PRODUCTID: ProductID,
    V_QUANTITY: 0,
    V_SUGGESTEDLOCATIONID: LocationID,
    V_SUGGESTEDQUANTITY: exact(share * line.ExchangeQuantity),
    V_PUTAWAYUSER: user,
    V_FROMLOCATIONID: LocationID,
    v_TOLOCATIONID: LocationID,
    V_ROOTPRODUCTID: ProductID,
    V_INVENTORYSTATUSID: InventoryStatusID,
    V_SUPPORTUSERIDLIST: supporters,
    V_ACTIONTYPE: moveType.refill,
    V_REASON: 0,
  })
  // Throws unless the globals and their store are loaded. The shelf's symbol goes in behind
  // `more`.
  const count = countedShelves({
    ACTION: 'STOCKCOUNT',
    FROMSTOREID: root.globals!.STOREINFO!.storeIDField,
    TOSTOREID: -1,
    COUNTQUANTITY: 0,
    COUNTQUANTITYTOLOCATION: 0,
    PUTAWAYUSER: root.UserName,
    FROMLOCATIONID: 0,
    TOLOCATIONID: LocationID,
    PRODUCTID: ProductID,
    INVENTORYSTATUSID: InventoryStatusID,
    EXPIREDDATE: expires,
  }).toSpliced(1, 0, ...more, param('LOCATIONSYMBOL', line.LocationSymbol, 'Mã kệ lấy hàng'))
  return detail('WHS.NONEEXCUTEPROCEDURE', `Kiểm tồn kệ ${line.ProductName}(${ProductID})`, inPlace, count)
}
