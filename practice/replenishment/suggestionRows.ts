/*
 * Turns shelf targets into rows that say which delivery should go where. It sums what lies on each
 * pick shelf, then takes the gap from the reserve deliveries by date, and suggestionRow gives each
 * share the shape that the app expects. Stock is only read: what earlier rows claim is tracked in
 * a map that lives for one call.
 */
import { sum } from '@/lib/exact'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import type { Location, Product, Stock, Warehouse } from '../common/Warehouse'
import { picturesPath } from '../deployment/pictures'

/** A pick shelf that is to hold so much of a product. */
export interface Need {
  shelf: Location
  product: Product
  /**
   * The total that should stand on the shelf, not the amount to add.
   */
  target: number
}

function stockOn({ stock }: Warehouse, place: Location, product: Product): number {
  return sum(stock, (row) => (row.location === place && row.product === product ? row.quantity : 0))
}

/** What the shelves lack as the stock stands now, from the reserve shelves: a row a delivery, the oldest first. */
export function suggestionRows(warehouse: Warehouse, needs: Need[], storeId: number): SuggestionRow[] {
  // filter makes a new array, so the sort leaves the warehouse's own order alone. Deliveries
  // without a date have an empty text and come first.
  const reserve = warehouse.stock
    .filter(({ location }) => location.area.kind === 'reserve')
    .sort((one, other) => one.expires.localeCompare(other.expires))
  // Shared by all needs, so no unit is promised twice: after three biscuit shelves of 10, the
  // delivery of 100 has 70 left. Earlier needs are served first.
  const free = new Map(reserve.map((stock) => [stock, stock.quantity]))
  return needs.flatMap(({ shelf, product, target }) => {
    const there = stockOn(warehouse, shelf, product)
    let lacking = target - there
    return reserve.flatMap((stock) => {
      // One need may take several deliveries: a gap of 29 with 20 in the first and 50 in the
      // second gives rows of 20 and 9. A full shelf gives none.
      const quantity = stock.product === product ? Math.min(lacking, free.get(stock)!) : 0
      if (quantity <= 0) return []
      lacking -= quantity
      free.set(stock, free.get(stock)! - quantity)
      // The lack is that of the whole shelf and is the same in each of its rows. With a target of
      // 10, an empty shelf gets level 1, one with 4 gets 2 and one with 5 gets 3.
      return {
        ...suggestionRow(stock, shelf, quantity, storeId),
        MINSTOCKQUANTITY: target,
        INSTOCKQUANTITY: there,
        ORDERQUANTITY: 0,
        LACKQUANTITY: target - there,
        WarningLevel: there === 0 ? 1 : there < target / 2 ? 2 : 3,
      }
    })
  })
}

/** So much of a delivery is to go to a shelf. */
export function suggestionRow(stock: Stock, to: Location, quantity: number, storeId: number): SuggestionRow {
  const { product, location: from } = stock
  // Packs run from the base unit to the largest. With a single pack both names hold the same
  // object, which is how goods without a carton are recognised below.
  const [base, carton] = [product.packs[0]!, product.packs.at(-1)!]
  // 53 tins at 48 a carton make 1 carton, and 5 are left as the basic quantity.
  const cartons = carton === base ? 0 : Math.floor(quantity / carton.rate)
  // Largest first. toReversed copies, so the product keeps the order that the line for base and
  // carton depends on.
  const units = product.packs.toReversed().map(({ id, name, rate }) => ({
    ITEMID: id,
    EXCHANGEQUANTITYUNITID: id,
    QUANTITYUNIT: name,
    EXCHANGEQUANTITY: rate,
  }))
  return {
    // Padded, as the server's column is.
    PRODUCTID: product.id + '  ',
    PRODUCTNAME: product.name,
    SUBGROUPID: product.subgroup.id,
    IMAGELOCATION: `${picturesPath}/${product.id}.jpg`,
    INVENTORYSTATUSID: 1,
    INVENTORYSTATUSNAME: 'Mới',
    EXPIREDDATE: stock.expires ? stock.expires + 'T00:00:00' : null,
    BATCHNO: stock.batch,
    LOTID: base.lot,
    LSTLOT: product.packs.map(({ lot }) => lot).join(', '),
    QUANTITY: quantity,
    QUANTITYUNIT: base.name,
    EXCHANGEDQUANTITY: cartons,
    BASICQUANTITY: quantity - cartons * carton.rate,
    EXCHANGEDQUANTITYUNIT: carton === base ? null : carton.name,
    EXCHANGEDQUANTITYUNITRATE: carton === base ? null : `${carton.rate} ${base.name}/${carton.name}`,
    LSTEXCHANGEQUANTITY: JSON.stringify(units),
    FROMLOCATIONID: from.id,
    FROMLOCATIONSYMBOL: from.symbol,
    FROMSTOREID: storeId,
    FROMLOCATIONINSTOCKQUANTITY: stock.quantity,
    TOLOCATIONID: to.id,
    TOLOCATIONSYMBOL: to.symbol,
    TOLOCATIONNAME: to.symbol,
    TOSTOREID: storeId,
    PARENTLOCATIONID: to.area.id,
    PARENTLOCATIONNAME: to.area.name,
  }
}
