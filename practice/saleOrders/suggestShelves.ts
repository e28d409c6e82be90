import type { RequestProduct, ShortProduct, SuggestedProduct } from '@/module/whs/data/picking/records'
import { orderOf } from '@/module/whs/picking/shared/run/pickDetails'
import { find, lineOf } from '../common/orders'
import { suggestions, takeFrom, type Part } from '../picking/allocation'
import type { World } from '../World'

/** Shelves for the lines that a device holds, what expires first before the rest; and what is short. */
export function suggestShelves({ warehouse, orders }: World, held: RequestProduct[]) {
  const objLocation: SuggestedProduct[] = []
  const lstNotEnough: ShortProduct[] = []
  const free = new Map(warehouse.stock.map((stock) => [stock, stock.quantity]))
  // A line comes once for each shelf that it had before.
  for (const sent of new Map(held.map((row) => [row.AllocatedProductID, row])).values()) {
    const { AllocatedProductID, Quantity } = sent
    const order = find(orders, orderOf(sent))[0]!
    const line = lineOf(orders, order.code, sent.ProductID)
    const onShelves = warehouse.stock.filter(
      ({ location, product }) => location.area.kind === 'pick' && product === line.product,
    )
    const parts = takeFrom(onShelves, free, Math.max(0, Quantity))
    for (const part of parts.flatMap(byUnit))
      objLocation.push({ ...suggestions(order, line, [part], warehouse.storeId)[0]!, AllocatedProductID })
    const InstockQuantity = parts.reduce((sum, { quantity }) => sum + quantity, 0)
    if (InstockQuantity < Quantity) lstNotEnough.push({ ...sent, InstockQuantity })
  }
  objLocation.forEach((suggestion, index) => (suggestion.Stt = index + 1))
  return { objLocation, lstNotEnough }
}

/** A package line and a light each tell one unit, so cartons and loose pieces are suggested apart. */
function byUnit({ stock, quantity }: Part): Part[] {
  let left = quantity
  return stock.product.packs.toReversed().flatMap(({ rate }) => {
    const whole = left - (left % rate)
    left -= whole
    return whole > 0 ? { stock, quantity: whole } : []
  })
}
