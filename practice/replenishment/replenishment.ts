/*
 * Offers the refill suggestions to the app's three tools, with their menu entries, settings and
 * guides. The routes compute their rows from the present stock at each request, and the bookings
 * in shelfCounts correct that stock.
 */
import type { MenuItem } from '@/app/RootState'
import type { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { logistics, operationsOf } from '../operations'
import type { PracticeArea } from '../PracticeArea'
import { lightGuide, multipleGuide, singleGuide } from './refillGuides'
import { putOverride, Refills } from './Refills'
import { exemptStores, shelfCounts } from './shelfCounts'

/**
 * In the refill tools and the regrouping tool, the URL is the same word as the id of the tool's
 * guide.
 */
export function refillTool(MenuID: number, MenuName: string, URL: string): MenuItem {
  return { MenuID, MenuName, URL, IsOffline: true, CSSClass: '', Color: '#b45309' }
}

/** Pick shelves that are refilled from the reserve as the server suggests. */
export const replenishment: PracticeArea = {
  prepare: (world) => world.use(Refills),
  // The route for top products keeps rows of more than 20 units. In the main store at the start,
  // candy with 29 and fish with 53 stay, while the biscuit rows of 10 drop out.
  routes(routes, world) {
    const refills = world.use(Refills)
    const answers = operationsOf<AddProductLocationFactory>(routes)
    type InStore = { strStoreIDs: string }

    logistics<InStore>(routes, 'CheckMinStock', 'text', ({ strStoreIDs }) => ({
      IsError: false,
      ListObj: JSON.stringify(refills.suggestions(Number(strStoreIDs))),
    }))
    // What sells best is what lacks most.
    answers('CheckMinStockByTopProduct', ({ strStoreIDs }) => ({
      IsError: false,
      ListObj: JSON.stringify(refills.suggestions(Number(strStoreIDs)).filter(({ QUANTITY }) => QUANTITY > 20)),
    }))
    // The rows are returned as they are, without the IsError wrapper and the JSON text of the
    // other routes.
    logistics<InStore>(routes, 'SuggestAddProductExtendLocationAppoffline', 'record', ({ strStoreIDs }) =>
      refills.lightSuggestions(Number(strStoreIDs)),
    )
    // The people of the user's own store may help, with any goods.
    answers('GetUserSuppor', (_, { STOREINFO }) => {
      // The user records also hold passwords; only the name goes into the answer.
      const colleagues = [...world.users.values()].filter(({ StoreID }) => StoreID === STOREINFO.storeIDField)
      return { IsError: false, ListUser: JSON.stringify(colleagues.map(({ UserName }) => ({ USERNAME: UserName }))) }
    })
  },
  books: shelfCounts,
  // The same list decides in shelfCounts whether a 0 beside a move is a count, so app and bookings
  // agree on it.
  settings: () => ({ countExempt: { stores: exemptStores, brands: [8] }, putOverrides: [putOverride] }),
  warehouseMenu: [
    refillTool(130, 'Châm hàng', 'addproductlocation'),
    refillTool(131, 'Châm hàng nhiều sản phẩm', 'addproductlocationmultiple'),
    refillTool(132, 'Châm hàng kệ đèn', 'addproductlocationlight'),
  ],
  guides: (world) => [singleGuide(world), multipleGuide(world), lightGuide(world)],
}
