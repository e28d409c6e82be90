/*
 * Joins the sale order tools to the practice servers: their routes, menu entries, guides and the
 * booking of packages. The orders themselves live in the world's SaleOrders, which the parts look
 * up when they need it.
 */
import { lineOf } from '../common/orders'
import type { PracticeArea } from '../PracticeArea'
import { lightRoutes } from './lights/lightRoutes'
import { saleOrderGuides, toolNames } from './saleOrderGuides'
import { saleOrderRoutes } from './saleOrderRoutes'
import { SaleOrders } from './SaleOrders'

/** The five tools that pick sale orders: by scan, into packages or green bins, and by light. */
export const saleOrderPicking: PracticeArea = {
  // Constructing SaleOrders adds its areas, stock and orders to the world, so it is done up front;
  // the instance itself isn't needed here.
  prepare: (world) => void world.use(SaleOrders),
  routes(routes, world) {
    saleOrderRoutes(routes, world)
    lightRoutes(routes)
  },
  books: (world) => ({
    'WHS.WHS_PACKAGE_ADD': (values) => {
      const sales = world.use(SaleOrders)
      const order = String(values.I_VOUCHERCONCERN)
      // Packages of other areas' orders are left alone.
      if (sales.named(order).length === 0) return
      if (!values.I_PACKAGENUMBER) throw new Error('Thiếu mã kiện')
      // Quantity is kept in base units: 2 packs of 24 are stored as 48.
      sales.pack({
        order,
        number: String(values.I_PACKAGENUMBER),
        type: Number(values.I_PACKAGETYPE),
        product: lineOf(world.orders, order, String(values.I_ROOTPRODUCTID)).product,
        quantity: Number(values.I_QUANTITY) * Number(values.I_EXCHANGEQUANTITY),
      })
    },
  }),
  warehouseMenu: Object.entries(toolNames).map(([URL, MenuName], index) => ({
    MenuID: 190 + index,
    MenuName,
    URL,
    IsOffline: true,
    CSSClass: 'icon-picking',
    Color: '#6a1b9a',
  })),
  guides: saleOrderGuides,
}
