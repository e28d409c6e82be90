import { erpEntry } from '../deployment/menus'
import type { PracticeArea } from '../PracticeArea'
import { catalogueRoutes } from './routes/catalogueRoutes'
import { orderRoutes } from './routes/orderRoutes'
import { peopleRoutes } from './routes/peopleRoutes'
import { promotionRoutes } from './routes/promotionRoutes'
import { stockRoutes } from './routes/stockRoutes'
import { SalesCounter } from './SalesCounter'
import { salesGuide } from './salesGuide'

/** The sales counter of a store. */
export const sales: PracticeArea = {
  prepare: (world) => world.use(SalesCounter),
  routes(routes, world) {
    catalogueRoutes(routes, world.use(SalesCounter))
    promotionRoutes(routes, world.use(SalesCounter))
    stockRoutes(routes, world)
    peopleRoutes(routes, world)
    orderRoutes(routes, world)
  },
  // `IsHome` is the right to sell.
  erpMenu: (person, { stores }) =>
    stores.get(person.StoreID)?.isWarehouse ? [] : [{ ...erpEntry(210, 'Bán hàng', 'shoppingcart'), IsHome: 1 }],
  guides: (world) => [salesGuide(world.use(SalesCounter))],
}
