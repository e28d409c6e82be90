/*
 * Carries out the app's messages about picking, keyed by the procedure each one names. A change of
 * location moves stock, an update of the picked quantity raises the order line, and the other
 * names go to the shared `noted`.
 */
import { expiryDay } from '../common/expiryDay'
import { lineOf } from '../common/orders'
import { noted, type Bookings } from '../common/ReceivedWork'
import type { World } from '../World'

/** Replenishment and regrouping: their moves name the delivery by its day. */
const betweenShelves = [8, 31]

/** Moves and picked quantities; for the rest of a pick the common warehouse has no stock. */
export function pickingBookings(world: World): Bookings {
  // The values come untyped, so each is converted first. The batch is passed on only when it isn't
  // empty, and the day only for action types 8 and 31.
  return {
    'WHS.WHS_PAPRODUCT_CHANGELOCATION': (values) =>
      world.warehouse.move({
        product: String(values.V_ROOTPRODUCTID).trim(),
        quantity: Number(values.V_QUANTITY),
        from: Number(values.V_FROMLOCATIONID),
        to: Number(values.v_TOLOCATIONID),
        batch: values.V_BATCHNO ? String(values.V_BATCHNO) : undefined,
        expires: betweenShelves.includes(Number(values.V_ACTIONTYPE)) ? expiryDay(values.V_EXPIREDDATE) : undefined,
      }),
    'WHS.WHS_ALLOCATEDPRODUCT_UPDPKD_SO': ({ V_VOUCHERCONCERN, V_PRODUCTID, V_PICKEDQUANTITY }) => {
      // Adds to the counter instead of setting it: messages of 3 and then 2 make 5. `allocate` and
      // `outputLines` calculate from this number.
      lineOf(world.orders, String(V_VOUCHERCONCERN), String(V_PRODUCTID)).picked += Number(V_PICKEDQUANTITY)
    },
    'WHS.NONEEXCUTEPROCEDURE': noted,
    'WHS.WHS_FEEDBACK_TYPE_INS': noted,
    'WHS.WHS_PACKAGE_ADD': noted,
    'WHS.REQUESTSTOCK_PROCESS_UPD': noted,
    'WHS.WHS_PICKING_UPSTATUS': noted,
    'WHS.WHS_PICKINGDETAIL_PICKUPD': noted,
    'WHS.WHS_PICKING_PACKAGE_ADD': noted,
    'WHS.WHS_PACKAGE_UPDLOCATIONID': noted,
    'WHS.WHS_PACKAGEDETAIL_MOVETOLINE': noted,
    'WHS.WHS_PACKAGE_STATUS_RS': noted,
  }
}
