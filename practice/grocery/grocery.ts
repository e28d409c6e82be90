/*
 * Puts the online grocery orders into the practice world, with their routes, bookings, menu entry
 * and guide. Bookings of packed goods and of finished picking update the OnlineOrders state that
 * the guide shows.
 */
import type { PracticeArea } from '../PracticeArea'
import { groceryGuide, groceryTool } from './groceryGuide'
import { groceryRoutes } from './groceryRoutes'
import { OnlineOrders } from './OnlineOrders'
import { scaleRoutes } from './scaleRoutes'

/** Online grocery orders. Their moves and picked quantities are booked like those of any order. */
export const grocery: PracticeArea = {
  prepare: (world) => world.use(OnlineOrders),
  routes(routes, world) {
    groceryRoutes(routes, world)
    scaleRoutes(routes, world)
  },
  books: (world) => ({
    'WHS.WHS_PACKAGE_ADD': ({ I_VOUCHERCONCERN, I_PACKAGENUMBER, I_ROOTPRODUCTID, I_QUANTITY, I_EXCHANGEQUANTITY }) => {
      const order = world.use(OnlineOrders).find(I_VOUCHERCONCERN)
      // Package bookings also arrive for orders of other areas; those are ignored here.
      if (!order) return
      // Checked before anything is counted, so goods for a wrong basket leave packed unchanged.
      if (I_PACKAGENUMBER !== order.basket) throw new Error(`Rổ ${I_PACKAGENUMBER} không thuộc đơn hàng ${order.code}`)
      const product = String(I_ROOTPRODUCTID)
      // Adds up in base units: 2 packs of 4 on top of 3 make 11.
      order.packed[product] = (order.packed[product] ?? 0) + Number(I_QUANTITY) * Number(I_EXCHANGEQUANTITY)
    },
    'WHS.WHS_PICKING_UPSTATUS': ({ V_VOUCHERCONCERN }) => {
      const order = world.use(OnlineOrders).find(V_VOUCHERCONCERN)
      // Leaving "Chờ lấy" is what lets OnlineOrders.next move on to the following order.
      if (order) order.status = 'Đã lấy xong'
    },
  }),
  warehouseMenu: [
    {
      MenuID: 240,
      MenuName: groceryTool,
      URL: 'pickproductgrovionline',
      IsOffline: true,
      CSSClass: 'icon-basket',
      Color: '#2e7d32',
    },
  ],
  guides: (world) => [groceryGuide(world)],
}
