/*
 * Turns stock on a shelf into the records that the refill tools read, and books edited records
 * back. `palletOn` picks and sorts the stock, `stockRow` describes single deliveries, and
 * `shelfRow` sums up deliveries of one product and batch with a detail for each. `bookShelfRows`
 * takes the details back, so the dates and unit lists written by `shelfRow` have to keep the form
 * that it reads.
 */
import { sum } from '@/lib/exact'
import type { ShelfRow } from '@/module/whs/data/replenishment/countRecords'
import type { StockRow } from '@/module/whs/data/replenishment/records'
import { statusOf } from '../common/goodsStatus'
import type { Stock, Warehouse } from '../common/Warehouse'
import { picturesPath } from '../deployment/pictures'
import { bookCount } from '../replenishment/shelfCounts'
import { inUnits } from './ShelfLines'

/** What lies on a shelf, the nearest date first. */
export function palletOn({ stock }: Warehouse, locationId: number): Stock[] {
  // Text comparison gives the order of time because `expires` is written year first. `filter`
  // makes a new array, so the sort leaves the warehouse's own order alone. Rows counted to 0 are
  // hidden.
  return stock
    .filter(({ location, quantity }) => location.id === locationId && quantity > 0)
    .sort((one, other) => one.expires.localeCompare(other.expires))
}

/**
 * The product id is padded with two blanks, so whoever compares it has to trim it first. The date
 * is turned from year-month-day into day/month/year.
 */
export function stockRow({ product, location, quantity, expires, batch }: Stock): StockRow {
  return {
    PRODUCTID: product.id + '  ',
    PRODUCTNAME: product.name,
    QUANTITY: quantity,
    EXPIREDDATE: expires.split('-').reverse().join('/'),
    DATEOFMANUFACTURE: null,
    INVENTORYSTATUSID: statusOf(batch).INVENTORYSTATUSID,
    BATCHNO: batch,
    IMEI: null,
    LOCATIONID: location.id,
    LOCATIONSYMBOL: location.symbol,
    PACKAGENUMBER: null,
  }
}

/**
 * Deliveries of one product and batch as they are counted, the nearest date first. `shelfLife`: months, for goods that bear
 * their date of manufacture.
 */
export function shelfRow(deliveries: Stock[], shelfLife?: number): ShelfRow {
  // The list must not be empty and has to be sorted: its first delivery gives the product, the
  // shelf, the batch and the earliest date of the whole row.
  const [{ product, location, expires, batch }] = deliveries as [Stock]
  const quantity = sum(deliveries, (stock) => stock.quantity)
  const units = unitRecords({ product, quantity })
  // `inUnits` goes from the largest pack down, so the first unit is the largest, while `packs[0]`
  // is the base unit.
  const [largest, base] = [units[0]!, product.packs[0]!.name]
  const dateOf = (day: string) => day + 'T00:00:00'
  // Of 40 pieces in cases of 12, the exchanged total is 3 cases and the basic total 40 % 12 = 4
  // pieces. Each detail repeats the earliest date beside its own. Without `shelfLife` the last
  // spread adds no fields.
  return {
    PRODUCTID: product.id,
    ROOTPRODUCTID: product.id,
    PRODUCTNAME: product.name,
    IMGURL: `${picturesPath}/${product.id}.jpg`,
    LOCATIONID: location.id,
    LOCATIONSYMBOL: location.symbol,
    ZONETYPEID: location.area.kind === 'reserve' ? 5 : 1,
    ...statusOf(batch),
    BATCHNO: batch,
    QUANTITYUNIT: base,
    TOTALQUANTITY: quantity,
    EXCHANGEDTOTALQUANTITY: largest.QUANTITY,
    BASICTOTALQUANTITY: quantity % largest.EXCHANGEQUANTITY,
    EXCHANGEDQUANTITYUNIT: largest.QUANTITYUNIT,
    EXCHANGEDQUANTITYUNITRATE: `${largest.EXCHANGEQUANTITY} ${base}/${largest.QUANTITYUNIT}`,
    EXCHANGEQUANTITYUNIT: JSON.stringify(units),
    LISTEXCHANGEUNITBO: units,
    listPutAwayProductDetailBO: deliveries.map((stock) => ({
      MINEXPIREDATE: dateOf(expires),
      EXPIREDDATE: dateOf(stock.expires),
      QUANTITY: stock.quantity,
      EDITQUANTITY: stock.quantity,
      LISTEXCHANGEUNITBO: unitRecords(stock),
    })),
    MINEXPIREDATE: dateOf(expires),
    ISCHECKPRIREDATE: true,
    ...(shelfLife && { EXPDATETYPE: 2, LIFECYCLETYPE: 2, NUMBEREXPIRYDATE: shelfLife }),
  }
}

/**
 * The edited quantity starts equal to the present one, so a row sent back untouched books what was
 * there.
 */
function unitRecords(stock: Pick<Stock, 'product' | 'quantity'>) {
  return inUnits(stock).map(({ pack, count }) => ({
    EXCHANGEPRODUCTID: String(pack.id),
    EXCHANGEQUANTITY: pack.rate,
    QUANTITYUNIT: pack.name,
    QUANTITY: count,
    EDITQUANTITY: count,
  }))
}

/** Makes each delivery hold what its date row says. Throws for a date that isn't there, and for units that say otherwise. */
export function bookShelfRows({ stock }: Warehouse, rows: ShelfRow[]): void {
  for (const row of rows) {
    for (const { EXPIREDDATE, EDITQUANTITY, LISTEXCHANGEUNITBO } of row.listPutAwayProductDetailBO ?? []) {
      // The packs have to add up to the edited quantity: 3 bags of 10 and 5 single pieces make 35.
      // A detail without units sums to 0 and so passes only with a quantity of 0.
      const inPacks = sum(LISTEXCHANGEUNITBO ?? [], (unit) => Number(unit.EDITQUANTITY) * unit.EXCHANGEQUANTITY)
      if (inPacks !== EDITQUANTITY) throw new Error(`Số lượng theo quy cách của ${row.PRODUCTNAME} không khớp`)
      // Cuts off the time that `shelfRow` appended, which leaves the form of `expires`.
      const day = String(EXPIREDDATE).slice(0, 10)
      // Shelf, product, batch and date all have to match, so a count of one date doesn't touch the
      // others. The id is compared untrimmed, in the form `shelfRow` gives it.
      const deliveries = stock.filter(
        ({ location, product, batch, expires }) =>
          location.id === row.LOCATIONID && product.id === row.PRODUCTID && batch === row.BATCHNO && expires === day,
      )
      bookCount(deliveries, EDITQUANTITY)
    }
  }
}
