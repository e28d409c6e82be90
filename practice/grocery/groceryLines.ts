/*
 * Turns the shared allocation of an order into the lines of the grocery screen. Allocation runs
 * once on the real stock and once on invented stock for sold-out products, and both results are
 * completed the same way.
 */
import type { GroceryLine } from '@/module/whs/data/picking/operations/suggestions'
import type { SuggestedProduct } from '@/module/whs/data/picking/records'
import { picturesPath } from '../deployment/pictures'
import { allocate } from '../picking/allocation'
import type { World } from '../World'
import { OnlineOrders, type OnlineOrder } from './OnlineOrders'

/** The shelves of an order, and its products that no shelf has. */
export function groceryLines(world: World, order: OnlineOrder): Record<'objLocation' | 'lstNotEnough', GroceryLine[]> {
  const { area, weights } = world.use(OnlineOrders)
  const completed = (row: SuggestedProduct): GroceryLine => {
    // The weights are keyed by product object, so the row's id is first resolved to that object.
    // Having a weight is what makes a line one to be weighed.
    const weight = weights.get(world.warehouse.products.find(({ id }) => id === row.ProductID)!)
    // An expiry of 2026-05-31 is shown as 31/05/2026, and an empty one stays empty. Store 501 and
    // shelf Q01-01-02 give the row 501-Q01.
    return {
      ...row,
      ImageUrl: `${picturesPath}/${row.ProductID}.jpg`,
      ExpiryDate: row.ExpiredDate && `HSD <b>${row.ExpiredDate.split('-').reverse().join('/')}</b>`,
      RowLocationSymbol: `${row.PickingStoreID}-${row.LocationSymbol.split('-')[0]}`,
      ExchangedQuantity: row.Quantity,
      requestWeighing: weight !== undefined,
      isReScale: row.ProductID in order.weighings,
      ProductWeight: weight ?? 0,
    }
  }
  const { objLocation, lstNotEnough } = allocate([order], [area.id], world.warehouse)
  // The server words them as lines too: as if a shelf had them.
  const anywhere = world.warehouse.locations.find((location) => location.area === area)!
  // Only products with no stock at all; one that is merely short keeps its real shelves.
  const wished = order.lines
    .filter(({ product }) =>
      lstNotEnough.some(({ ProductID, InstockQuantity }) => ProductID === product.id && !InstockQuantity),
    )
    .map(({ product, requested }) => ({ location: anywhere, product, quantity: requested, expires: '', batch: '' }))
  // The spread replaces stock in a copy, so the real stock is untouched. Two salmon wanted and
  // none there become one row of 2 at the borrowed location.
  const soldOut = allocate([order], [area.id], { ...world.warehouse, stock: wished }).objLocation
  return { objLocation: objLocation.map(completed), lstNotEnough: soldOut.map(completed) }
}
