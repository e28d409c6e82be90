import { addDays, readDate } from '@/lib/dates'
import { sum } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import type {
  DateRow,
  PackingUnit,
  ShelfRow,
  StoreUnit,
  UnitRecord,
} from '@/module/whs/data/replenishment/countRecords'
import { readList, withLists } from '@/services/servers/listIn'
import { countIn } from '../../quantity/quantityChecks'
import { packsOf } from '../../rows/suggestions'

/** A row of the server as it is counted. No function here changes the one it is given. */
export interface CountRow extends ShelfRow {
  EXCHANGEQUANTITYUNIT: PackingUnit[]
  /** The nearest date as the goods bear it. */
  MINEXPIREDATE: Date | null
  /** The date at which the count is booked. */
  EXPIREDDATEEDIT?: Date | null
  /** Its boxes are open. */
  ISEDIT?: boolean
  /** It was counted. */
  ISCHECK?: boolean
  isstockcount?: number
}

/** Throws a failed call when its units can't be read. */
export function countRow(given: ShelfRow): CountRow {
  const row = withLists(given, 'LISTEXCHANGEUNITBO', 'listPutAwayProductDetailBO')
  const expiry = atNoon(row.MINEXPIREDATE)
  return {
    ...row,
    listPutAwayProductDetailBO: row.listPutAwayProductDetailBO?.map((date) => withLists(date, 'LISTEXCHANGEUNITBO')),
    EXCHANGEQUANTITYUNIT: readList(row.EXCHANGEQUANTITYUNIT),
    MINEXPIREDATE: expiry && row.EXPDATETYPE === 2 ? manufactured(expiry, row) : expiry,
  }
}

function manufactured(expiry: Date, { LIFECYCLETYPE, NUMBEREXPIRYDATE: life = 0 }: ShelfRow): Date {
  if (LIFECYCLETYPE !== 2) return addDays(expiry, -life)
  return new Date(new Date(expiry).setMonth(expiry.getMonth() - life))
}

function dateOf(date: DateRow['EXPIREDDATE']): Date | null {
  return date instanceof Date ? date : readDate(date)
}

/** Noon is the same day in UTC, in which dates travel. */
function atNoon(given: DateRow['EXPIREDDATE']): Date | null {
  const date = dateOf(given)
  return date && new Date(new Date(date).setHours(12, 0, 0, 0))
}

export function nameOf(unit: PackingUnit): string {
  return unit.QUANTITYUNIT || unit.EXCHANGEQUANTITYUNITNAME || ''
}

/** What the row's boxes say, in base units. */
export function typedCount(row: CountRow): number {
  if (row.IMEI) return row.TOTALQUANTITY
  return sum(row.EXCHANGEQUANTITYUNIT, (unit) => countIn(unit.EDITQUANTITY) * unit.EXCHANGEQUANTITY)
}

/** The row with all of `quantity` at its nearest date, and none at the others. */
export function counted(row: CountRow, quantity: number, storeUnits: StoreUnit[]): CountRow {
  const boxes = row.EXCHANGEQUANTITYUNIT.map((unit) => ({ ...unit, EDITQUANTITY: countIn(unit.EDITQUANTITY) }))
  const typed = (records: UnitRecord[] | null | undefined) =>
    (records ?? []).map((record) => {
      const box = boxes.find((unit) => isSame<UnitRecord>(unit, record, ['EXCHANGEPRODUCTID']))
      return box ? { ...record, EDITQUANTITY: box.EDITQUANTITY } : record
    })

  const known = (row.listPutAwayProductDetailBO ?? []).filter(({ ISADDNEW }) => !ISADDNEW)
  const nearest = atNoon(known[0]?.MINEXPIREDATE)?.getTime()
  const days = known.map(({ EXPIREDDATE }) => atNoon(EXPIREDDATE))
  // Several rows can be of that day.
  const place = quantity > 0 ? days.findIndex((day) => day && day.getTime() === nearest) : -1
  const dates = known.map((date, index): DateRow => {
    const EXPIREDDATE = days[index]
    if (index !== place) return { ...zeroed(date), EXPIREDDATE }
    return { ...date, EXPIREDDATE, EDITQUANTITY: quantity, LISTEXCHANGEUNITBO: typed(date.LISTEXCHANGEUNITBO) }
  })
  const result: CountRow = {
    ...row,
    ...shownTotal(row, quantity, storeUnits),
    ...(quantity > 0 && { EXPIREDDATEEDIT: row.MINEXPIREDATE }),
    EXCHANGEQUANTITYUNIT: boxes,
    listPutAwayProductDetailBO: dates,
    ISEDIT: false,
    ISCHECK: true,
  }
  if (known.length === 0 || (quantity > 0 && place < 0)) {
    result.LISTEXCHANGEUNITBO = typed(row.LISTEXCHANGEUNITBO).map((record) => ({ ...record, QUANTITY: 0 }))
    dates.push(addedDate(result, quantity, known.length === 0))
  }
  return result
}

function zeroed(date: DateRow): DateRow {
  const LISTEXCHANGEUNITBO = date.LISTEXCHANGEUNITBO?.map((record) => ({ ...record, EDITQUANTITY: 0 }))
  return { ...date, EDITQUANTITY: 0, LISTEXCHANGEUNITBO }
}

/** For stock of which the server knows no date. The first of a product has to say its status. */
function addedDate(row: CountRow, EDITQUANTITY: number, isFirst: boolean): DateRow {
  const { PRODUCTID, LOCATIONID, ISCHECKPRIREDATE, ISBATCHNO, BATCHNO, IMEI, LISTEXCHANGEUNITBO } = row
  const goods = {
    ...{ PRODUCTID, LOCATIONID, ISCHECKPRIREDATE, ISBATCHNO, BATCHNO },
    ...(row.ISREQUESTIMEI === 1 && IMEI && { IMEI, BATCHNO: '' }),
    ...(isFirst && { INVENTORYSTATUSID: row.INVENTORYSTATUSID, INVENTORYSTATUSNAME: row.INVENTORYSTATUSNAME }),
  }
  return { ...goods, ISADDNEW: true, QUANTITY: 0, EDITQUANTITY, LISTEXCHANGEUNITBO }
}

/** The total, also in the store's pack for the item or else in the row's first unit. */
function shownTotal(row: CountRow, TOTALQUANTITY: number, storeUnits: StoreUnit[]) {
  const [first, second] = row.EXCHANGEQUANTITYUNIT
  const ofStore = storeUnits.find(({ ItemId }) => String(ItemId).trim() === String(row.ITEMID).trim())
  const rate = ofStore?.ExchangeQuantity ?? first?.EXCHANGEQUANTITY
  if (!rate || !(rate > 1 || second)) return { TOTALQUANTITY }
  const pack = ofStore?.ExchangeQuantityUnitName ?? nameOf(first!)
  const { EXCHANGEDQUANTITY: packs, BASICQUANTITY: loose } = packsOf(TOTALQUANTITY, rate)
  return {
    TOTALQUANTITY,
    EXCHANGEDTOTALQUANTITY: packs,
    BASICTOTALQUANTITY: loose,
    ...(packs > 0 && { EXCHANGEDQUANTITYUNIT: pack, EXCHANGEDQUANTITYUNITRATE: `${rate} ${row.QUANTITYUNIT}/${pack}` }),
  }
}

/** The row as it tells the server that the product isn't on the shelf. */
export function removed(row: CountRow): CountRow {
  const dates = row.listPutAwayProductDetailBO?.map((date) => ({
    ...zeroed(date),
    EXPIREDDATE: atNoon(date.MINEXPIREDATE),
  }))
  return { ...row, listPutAwayProductDetailBO: dates }
}

/** The rows as the server takes them. */
export function countText(rows: CountRow[]): string {
  return JSON.stringify(rows.map((row) => ({ ...row, EXCHANGEQUANTITYUNIT: JSON.stringify(row.EXCHANGEQUANTITYUNIT) })))
}
