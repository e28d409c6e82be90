import { lineOf } from '../common/orders'
import { stepsOf, type Bookings, type Values } from '../common/ReceivedWork'
import { voiceOrders } from '../voicePicking/VoiceGoods'
import type { World } from '../World'
import { Packages } from './Packages'

/** Orders whose packages are kept here: those of the voice tools, and the common ones. Other areas keep their own. */
export function isPackedHere(order: unknown): boolean {
  return [voiceOrders, 'SC2616', 'SC2617', 'SC2603'].some((start) => String(order).startsWith(start))
}

/** Picks into packages, and the way of those to where they wait for the truck. The stock itself is moved elsewhere. */
export function packageBookings(world: World): Bookings {
  const packages = world.use(Packages)
  const placed: Bookings['WHS.WHS_PACKAGE_UPDLOCATIONID'] = ({ I_PACKAGEID, I_LOCATIONID }, message) => {
    if (stepsOf(message).some(({ values }) => isPackedHere(values.V_VOUCHERCONCERN)))
      packages.places.set(Number(I_PACKAGEID), Number(I_LOCATIONID))
  }
  return {
    'WHS.WHS_ALLOCATEDPRODUCT_UPDPKD_SO': ({ V_VOUCHERCONCERN, V_PRODUCTID, V_PICKEDQUANTITY }, message) => {
      if (!isPackedHere(V_VOUCHERCONCERN)) return
      const lines = stepsOf(message).flatMap(({ procedure, values }): Values[] =>
        procedure === 'WHS.WHS_PACKAGE_ADD' ? [values] : [],
      )
      packages.add(String(V_VOUCHERCONCERN), String(V_PRODUCTID), Number(V_PICKEDQUANTITY), lines)
    },
    'WHS.WHS_PAPRODUCT_CHANGELOCATION': ({ V_VOUCHERCONCERN, V_ROOTPRODUCTID, V_QUANTITY, V_ACTIONTYPE }, message) => {
      if (V_ACTIONTYPE !== 11 || !isPackedHere(V_VOUCHERCONCERN)) return
      // Its voucher counts as the output.
      if (stepsOf(message).some(({ values }) => packages.awaitingMove.delete(Number(values.I_PACKAGEDETAILID)))) return
      const line = lineOf(world.orders, String(V_VOUCHERCONCERN), String(V_ROOTPRODUCTID))
      line.output += Number(V_QUANTITY)
      if (line.output > line.picked) throw new Error(`${line.product.name} đã được đưa ra vị trí chờ`)
    },
    'WHS.WHS_PACKAGE_UPDLOCATIONID': placed,
    'WHS.WHS_PACKAGEDETAIL_MOVETOLINE': placed,
  }
}
