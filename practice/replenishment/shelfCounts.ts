import { sum } from '@/lib/exact'
import { expiryDay } from '../common/expiryDay'
import { statusOf } from '../common/goodsStatus'
import type { Bookings, Values } from '../common/ReceivedWork'
import type { Stock, Warehouse } from '../common/Warehouse'
import type { World } from '../World'

/** Their workers don't count, and their moves carry a 0 in place of a count. */
export const exemptStores = [1488, 4100]

/**
 * Makes the deliveries hold `counted` together. What is more goes to the first. What is missing comes off the last ones
 * first: of the first some may be put next.
 */
export function bookCount(deliveries: Stock[], counted: number): void {
  if (!(counted >= 0)) throw new Error(`Số lượng kiểm kê ${counted} không hợp lệ`)
  if (deliveries.length === 0) throw new Error('Sản phẩm không có trên kệ được kiểm kê')
  let difference = counted - sum(deliveries, ({ quantity }) => quantity)
  for (const delivery of difference < 0 ? deliveries.toReversed() : deliveries) {
    const part = Math.max(difference, -delivery.quantity)
    delivery.quantity += part
    difference -= part
  }
}

/** Counts of a product on its reserve shelf: beside a move, which is booked first, or on their own. */
export function shelfCounts({ warehouse }: World): Bookings {
  return {
    'WHS.WHS_PAPRODUCT_CHANGELOCATION': (values) => {
      const isNoCount = values.COUNTQUANTITY === 0 && exemptStores.includes(Number(values.FROMSTOREID))
      if (!isNoCount) count(warehouse, values)
    },
    'WHS.NONEEXCUTEPROCEDURE': (values) => count(warehouse, values),
  }
}

/** A count is of one status. The date that it names comes first. */
function count({ stock }: Warehouse, values: Values): void {
  const { ACTION, FROMLOCATIONID, PRODUCTID, INVENTORYSTATUSID, EXPIREDDATE, COUNTQUANTITY } = values
  if (ACTION !== 'ADDPRODUCT' || !FROMLOCATIONID) return
  const isNamed = ({ expires }: Stock) => Number(expires === expiryDay(EXPIREDDATE))
  const deliveries = stock
    .filter(({ location, product }) => location.id === FROMLOCATIONID && product.id === PRODUCTID)
    .filter(({ batch }) => statusOf(batch).INVENTORYSTATUSID === INVENTORYSTATUSID)
    .sort((one, other) => isNamed(other) - isNamed(one) || one.expires.localeCompare(other.expires))
  bookCount(deliveries, Number(COUNTQUANTITY))
}
