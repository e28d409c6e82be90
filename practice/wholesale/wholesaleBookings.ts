import { pickAction } from '@/module/whs/picking/wholesale/wholesaleTexts'
import { lineOf } from '../common/orders'
import type { Bookings } from '../common/ReceivedWork'
import type { World } from '../World'
import { extraKey, PickingCodes } from './PickingCodes'

/** Picked quantities and extras of the orders of a picking code. */
export function wholesaleBookings(world: World): Bookings {
  return {
    'WHS.WHS_APODD_UPDPKD_SO': ({ V_VOUCHERCONCERN, V_PRODUCTID, V_PICKEDQUANTITY }) => {
      lineOf(world.orders, String(V_VOUCHERCONCERN), String(V_PRODUCTID)).picked += Number(V_PICKEDQUANTITY)
    },
    'WHS.WHS_APODD_UPDEXTRA': ({ V_VOUCHERCONCERN, V_PRODUCTID, V_EXTRAQUANTITY }) => {
      world
        .use(PickingCodes)
        .extras.set(extraKey(String(V_VOUCHERCONCERN), String(V_PRODUCTID)), Number(V_EXTRAQUANTITY))
    },
  }
}

/**
 * A pick counts its shelf to 0 in its first message, and the moves for its other orders come after that. Their goods are
 * in the picker's hands already: they arrive, and the shelf stays at 0.
 */
export function movesAfterCount({ warehouse, received }: World): Bookings<boolean> {
  return {
    'WHS.WHS_PAPRODUCT_CHANGELOCATION': (
      { V_FROMLOCATIONID, v_TOLOCATIONID, V_ROOTPRODUCTID, V_QUANTITY },
      { messagePush },
    ) => {
      if (messagePush.ACTION !== pickAction) return false
      const [product, from, quantity] = [String(V_ROOTPRODUCTID), Number(V_FROMLOCATIONID), Number(V_QUANTITY)]
      const count = received
        .booked('WHS.NONEEXCUTEPROCEDURE')
        .findLast(({ message }) => message.messagePush.CREATEBY === messagePush.CREATEBY)
      const isJustCounted =
        count?.message.messagePush.ACTION === pickAction &&
        count.values.TOLOCATIONID === from &&
        count.values.PRODUCTID === product
      const shelf = warehouse.stock.filter((row) => row.location.id === from && row.product.id === product)
      if (!isJustCounted || shelf.some((row) => row.quantity > 0)) return false
      shelf[0]!.quantity = quantity
      warehouse.move({ product, quantity, from, to: Number(v_TOLOCATIONID) })
      return true
    },
  }
}
