/*
 * Joins the parts of goods preparation into one practice area: state, routes, menu, guide and the
 * booking of picked quantities. All of them reach the same `Requests` through the world.
 */
import type { PracticeArea } from '../PracticeArea'
import { kitRoutes } from './kitRoutes'
import { preparationGuide, preparationTool } from './preparationGuide'
import { Requests } from './Requests'
import { returnRoutes } from './returnRoutes'

/** Kits and returns to suppliers. Their stock is moved like that of any pick. */
export const preparation: PracticeArea = {
  // Creating the state adds its areas, products and stock to the warehouse, so this must happen
  // before those are read.
  prepare: (world) => world.use(Requests),
  routes(routes, world) {
    kitRoutes(routes, world)
    returnRoutes(routes, world)
  },
  books: (world) => ({
    'WHS.WHS_PICKINGDETAIL_PICKUPD': ({ I_PICKINGID, I_PRODUCTID, I_QUANTITY, I_IMEI }) => {
      const state = world.use(Requests)
      // A missing IMEI counts as null on both sides, so a phone without one is refused, and so is
      // an IMEI for a product that has none. This comes before counting, so a refusal changes no
      // quantity.
      if ((state.imeis.get(String(I_PRODUCTID)) ?? null) !== (I_IMEI ?? null)) throw new Error(`Sai IMEI ${I_IMEI}`)
      state.count(I_PICKINGID, String(I_PRODUCTID), Number(I_QUANTITY))
    },
  }),
  warehouseMenu: [
    {
      MenuID: 241,
      MenuName: preparationTool,
      URL: 'productpreparation',
      IsOffline: true,
      CSSClass: 'icon-gift',
      Color: '#ad1457',
    },
  ],
  guides: (world) => [preparationGuide(world)],
}
