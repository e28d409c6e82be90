/*
 * Joins the parts of wholesale picking into one practice area: shared picking codes, routes,
 * bookings, menu entries and guides. All of them work on the world they are given, and the
 * bookings and guides look up the same `PickingCodes` in it.
 */
import type { MenuItem } from '@/app/RootState'
import type { PracticeArea } from '../PracticeArea'
import { paperRoutes } from './paperRoutes'
import { PickingCodes } from './PickingCodes'
import { pickupRoutes } from './pickupRoutes'
import { subGroupRoutes } from './subGroupRoutes'
import { movesAfterCount, wholesaleBookings } from './wholesaleBookings'
import { wholesaleGuides } from './wholesaleGuides'

/**
 * The tools differ in id, name and address alone; a change here reaches all three menu entries.
 */
function tool(MenuID: number, MenuName: string, URL: string): MenuItem {
  return { MenuID, MenuName, URL, IsOffline: true, CSSClass: 'icon-box', Color: '#00695c' }
}

/** The three tools that pick several orders under one picking code. */
export const wholesale: PracticeArea = {
  prepare: (world) => world.use(PickingCodes),
  routes(routes, world) {
    for (const serve of [subGroupRoutes, pickupRoutes, paperRoutes]) serve(routes, world)
  },
  books: wholesaleBookings,
  booksInstead: movesAfterCount,
  warehouseMenu: [
    tool(230, 'Lấy hàng sỉ', 'pickingmultiproduct'),
    tool(231, 'Lấy hàng sỉ (chẵn)', 'pickingmultiproduct_v2'),
    tool(232, 'Lấy hàng sỉ theo khu vực', 'pickingmultiproduct_v2_odd'),
  ],
  guides: wholesaleGuides,
}
