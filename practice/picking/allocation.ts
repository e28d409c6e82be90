/*
 * Works out what is to be picked for a set of orders: which pick areas concern them, which shelves
 * to go to and what is short. `allocate` goes through areas, then orders, then lines; for each
 * line `takeFrom` draws on a map of free quantities that the whole call shares, and `suggestions`
 * turns the parts drawn into rows for the app. The stock itself isn't changed, so a later call
 * starts again from the quantities in `warehouse.stock`.
 */
import type {
  AreaRow,
  ConvertQuantityUnit,
  ExchangeQuantityUnit,
  ShortProduct,
  SuggestedProduct,
} from '@/module/whs/data/picking/records'
import type { Order, OrderLine } from '../common/orders'
import type { Area, Pack, Product, Stock, Warehouse } from '../common/Warehouse'

/** The areas in which something of the orders lies. */
export function areasOf(orders: Order[], warehouse: Warehouse): AreaRow[] {
  // An area whose lines are all picked stays in the result with ISDONE true; one without any line
  // of the orders is dropped.
  return warehouse.areas
    .filter(({ kind }) => kind === 'pick')
    .map((area) => ({ area, lines: orders.flatMap(({ lines }) => lines).filter(({ product }) => isIn(area, product)) }))
    .filter(({ lines }) => lines.length > 0)
    .map(({ area, lines }) => {
      // Counts open lines, not pieces: with lines picked 5 of 5 and 2 of 6, PICKSKU is 1. The same
      // product in two orders counts twice.
      const left = lines.filter((line) => line.picked < line.requested).length
      return {
        LOCATIONID: area.id,
        LOCATIONSYMBOL: area.symbol,
        STOREID: warehouse.storeId,
        ISDONE: left === 0,
        PICKSKU: left,
        MUSTHAVESKU: 0,
      }
    })
}

/**
 * Membership goes by the name of the main group, not by where stock lies, so a product without
 * stock still has an area in which its shortage is reported. A pick area therefore needs the same
 * name as its main group.
 */
function isIn({ name }: Area, { subgroup }: Product): boolean {
  return subgroup.maingroup.name === name
}

/** From which shelves the orders are picked in these areas, what expires first before the rest; and what is short. */
export function allocate(
  orders: Order[],
  areaIds: number[],
  warehouse: Pick<Warehouse, 'areas' | 'stock'> & { storeId: number },
): { objLocation: SuggestedProduct[]; lstNotEnough: ShortProduct[] } {
  const objLocation: SuggestedProduct[] = []
  const lstNotEnough: ShortProduct[] = []
  /** What is left of each delivery for the next orders. */
  const free = new Map(warehouse.stock.map((stock) => [stock, stock.quantity]))
  // The rows follow the order of the warehouse's areas, not that of `areaIds`. Within an area,
  // earlier orders are served first: with 10 free and two orders of 7, the first gets 7 and the
  // second 3.
  for (const area of warehouse.areas.filter(({ id }) => areaIds.includes(id))) {
    for (const order of orders) {
      for (const line of order.lines.filter(({ product }) => isIn(area, product))) {
        const needed = line.requested - line.picked
        if (needed <= 0) continue
        // Areas and products are compared as objects, so the order lines must hold the warehouse's
        // own instances. Stock of the product in another area is not offered.
        const parts = takeFrom(
          warehouse.stock.filter(({ location, product }) => location.area === area && product === line.product),
          free,
          needed,
        )
        const found = parts.reduce((sum, { quantity }) => sum + quantity, 0)
        objLocation.push(...suggestions(order, line, parts, warehouse.storeId))
        // `takeFrom` never gives more than was needed, so a difference here means too little was
        // found.
        if (found === needed) continue
        const { id, name, packs } = line.product
        // Both quantities concern this line alone: what it still needs, and what it got after
        // earlier lines took theirs.
        lstNotEnough.push({
          ProductID: id,
          ProductName: name,
          Quantity: needed,
          InstockQuantity: found,
          QuantityUnit: packs[0]!.name,
          LocationID: area.id,
        })
      }
    }
  }
  // Numbered only now, because the running number has to go on across areas, orders and lines;
  // `suggestions` leaves it at 0.
  objLocation.forEach((suggestion, index) => (suggestion.Stt = index + 1))
  return { objLocation, lstNotEnough }
}

/** So much of one delivery on one shelf. */
export interface Part {
  /**
   * Also the key in the map of free quantities, so it must stay the same object and not become a
   * copy.
   */
  stock: Stock
  quantity: number
}

/**
 * Lowers `free` as it takes, which is how later lines see less. Every delivery passed in must have
 * an entry there. It sorts `deliveries` in place, so pass a list of your own, as `allocate` does
 * with its filtered one.
 */
export function takeFrom(deliveries: Stock[], free: Map<Stock, number>, needed: number): Part[] {
  const parts: Part[] = []
  // Compared as text, so the expiry strings must sort in the order of their dates.
  for (const stock of deliveries.sort((one, other) => one.expires.localeCompare(other.expires))) {
    const quantity = Math.min(needed, free.get(stock)!)
    // Skips both a used-up delivery and everything after the need is met. Needing 14 from
    // deliveries of 8 and 20 gives parts of 8 and 6.
    if (quantity === 0) continue
    free.set(stock, free.get(stock)! - quantity)
    needed -= quantity
    parts.push({ stock, quantity })
  }
  return parts
}

/**
 * Gives one row for each part. Parts on the same shelf share the choice of pack and the table of
 * units, so `parts` has to hold all that was taken for the line.
 */
export function suggestions({ code }: Order, line: OrderLine, parts: Part[], storeId: number): SuggestedProduct[] {
  const { product, requested, picked } = line
  const { subgroup } = product
  return parts.map(({ stock: { location, expires, batch }, quantity }) => {
    const atShelf = parts.filter(({ stock }) => stock.location === location)
    const pack = packOf(product, atShelf)
    return {
      VoucherConcernList: [{ VoucherConcern: code, Quantity: requested }],
      ProductID: product.id,
      ProductName: product.name,
      InventoryStatusID: 1,
      SubGroupID: subgroup.id,
      SubGroupName: subgroup.name,
      MainGroupID: subgroup.maingroup.id,
      MainGroupName: subgroup.maingroup.name,
      RequestQuantity: requested,
      PickedQuantity: picked,
      LstLocationID: String(location.area.id),
      LstLocationSymbol: location.area.symbol,
      QuantityUnit: product.packs[0]!.name,
      ExpiredDate: expires,
      LocationID: location.id,
      LocationSymbol: location.symbol,
      PickingStoreID: storeId,
      Quantity: quantity,
      Stt: 0,
      ConvertQuantityUnit: inPacks(quantity, product, pack),
      listExchangeQuantityUnit: units(product, pack, atShelf),
      ExchangeQuantity: 1,
      ExchangeProductID: product.id,
      ImageUrl: null,
      BatchNo: batch,
    }
  })
}

/** The largest pack of which the shelf gives at least one whole. */
function packOf({ packs }: Product, atShelf: Part[]): Pack {
  // Relies on `packs` being sorted by rising rate with the base unit first. The pack must fit into
  // a single delivery: 8 and 8 on one shelf don't make a pack of 12.
  return packs.findLast(({ rate }) => atShelf.some(({ quantity }) => quantity >= rate)) ?? packs[0]!
}

function inPacks(quantity: number, { packs: [base] }: Product, { id, name, rate }: Pack): ConvertQuantityUnit {
  // For the base unit everything goes into BasicQuantity, so no piece is counted twice. With a
  // rate of 12, 30 pieces become 2 whole packs and 6 loose.
  const whole = rate === 1 ? 0 : Math.floor(quantity / rate)
  return {
    ExchangeQuantity: whole,
    BasicQuantity: quantity - whole * rate,
    ExchangeQuantityUnitID: id,
    ExchangeQuantityUnitName: name,
    ExchangeQuantityRateDisplay: rate === 1 ? null : `${rate} ${base!.name}/${name}`,
  }
}

/** All packs of the product, with what the whole shelf gives in each. */
function units(product: Product, pack: Pack, atShelf: Part[]): ExchangeQuantityUnit[] {
  // Each delivery is converted before adding up, so that the totals agree with the single rows: 20
  // and 8 at a rate of 12 give 1 pack and 16 loose, not 2 packs and 4.
  const converted = atShelf.map(({ quantity }) => inPacks(quantity, product, pack))
  const sum = (member: 'ExchangeQuantity' | 'BasicQuantity') =>
    converted.reduce((total, part) => total + part[member], 0)
  // Only the base unit and the chosen pack get a quantity. Other packs show 0, or the same goods
  // would appear more than once.
  return product.packs.map(({ id, name, rate, lot }) => ({
    EXCHANGEQUANTITY: rate,
    EXCHANGEQUANTITYUNITID: id,
    EXCHANGEQUANTITYUNITNAME: name,
    QUANTITY: rate === 1 ? sum('BasicQuantity') : rate === pack.rate ? sum('ExchangeQuantity') : 0,
    BOXTYPE: rate === 1 ? 1 : 0,
    LOTID: lot,
    PRODUCTID: product.id,
    ROOTPRODUCTID: product.id,
    PRODUCTNAME: product.name,
    LOTIDEXIST: true,
    PRODUCTEXIST: true,
  }))
}
