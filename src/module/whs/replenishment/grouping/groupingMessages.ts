/*
 * Turns the groups of a shelf into the messages that are queued for the server. A count message
 * carries only differences between the books and what was found, while a confirmation closes the
 * requests and moves the goods. Both read the flags and quantities that ShelfGoods keeps. For
 * IMEIs a difference lasts until ShelfGoods.counted() brings isBooked up to date, so that call
 * belongs after the counts are recorded; earlier, the differences would be gone.
 */
import { readDate } from '@/lib/dates'
import type { WorkMessage, WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import { detail, message, moveType, param, processUpdate } from '@/module/whs/data/pushMessages'
import type { GroupingRow } from '@/module/whs/data/replenishment/records'
import { moveDetail, type MoveTerms } from '../shared/booking/replenishMessages'
import { numberOf } from '../shared/quantity/quantityChecks'
import { productOf } from '../shared/rows/suggestions'
import type { ProductGroup } from './productGroups'
import { sharedStocks, type SharedStock } from './sharedStocks'

/** The server takes so many counted rows in one message. */
const rowsInBatch = 3

/** Who counted, where, and since when. */
interface CountTerms {
  /** Wall-clock time in Vietnam, marked as UTC. */
  dtmStartTime: Date
  /**
   * These terms are spread into the JSON of PARAM, so renaming a field here changes what is sent.
   */
  intLoginStoreID: number
  strUsername: string
  strLocationSymbol: string
}

/** What was found otherwise than the server has it. None when nothing was. */
export function stockCountMessages(groups: ProductGroup[], terms: CountTerms): WorkMessage[] {
  const stocks = sharedStocks(groups)
  const rows = groups.flatMap((group) => {
    if (group.ISREQUESTIMEI) return imeiCountRows(group)
    // Matches by identity with the stock's first row, so a stock that is split over several
    // shelves is reported once, at its first group. The other groups find nothing and add no row.
    const stock = stocks.find(({ row }) => row === group.row)
    return stock ? quantityCountRow(stock) : []
  })
  const action = `Kiểm sản phẩm trên kệ ${terms.strLocationSymbol} kho (${terms.intLoginStoreID})`
  // Four rows give two messages, of three and of one; no rows give no message.
  return Array.from({ length: Math.ceil(rows.length / rowsInBatch) }, (_, batch) => {
    const listPutAwayProductDetailBO = rows.slice(batch * rowsInBatch, (batch + 1) * rowsInBatch)
    const counted = [
      param('ACTION', 'STOCKCOUNTPRODUCT', 'Loại action'),
      param('PARAM', JSON.stringify({ ...terms, listPutAwayProductDetailBO }), 'Param dữ liệu kiểm kệ châm'),
    ]
    return message(action, [detail('WHS.NONEEXCUTEPROCEDURE', action, [], counted)])
  })
}

export type StockCountRow = ReturnType<typeof stockCountRow>

/**
 * Two cases differ: a booked unit that is missing goes from 1 to 0, and an unbooked one that was
 * found from 0 to 1. The entry is spread over the row so that its own IMEI and date are sent, not
 * those of the group's first row.
 */
function imeiCountRows({ row, lstImei }: ProductGroup): StockCountRow[] {
  return lstImei
    .filter(({ ISDELETED, isBooked }) => isBooked === ISDELETED)
    .map((entry) => stockCountRow({ ...row, ...entry }, Number(entry.isBooked), Number(!entry.ISDELETED)))
}

/**
 * Where only part of the stock is due, the quantity says what moves and nothing about what lies
 * there, so it gives no row.
 */
function quantityCountRow({ row, quantity, isCounted }: SharedStock): StockCountRow | [] {
  const stock = row.FROMLOCATIONINSTOCKQUANTITY
  return isCounted && quantity !== stock ? stockCountRow(row, stock, quantity) : []
}

function stockCountRow(row: ProductGroup['row'], held: number, found: number) {
  // Midnight of 5 March in Vietnam would be 17:00 on 4 March in UTC; 7:00 becomes 0:00 on the 5th.
  const expiry = expiryDate(row)
  // So that in Vietnam its text in UTC names the same day.
  expiry?.setHours(7, 0, 0)
  return {
    ROOTPRODUCTID: productOf(row),
    PRODUCTID: productOf(row),
    LOCATIONID: row.FROMLOCATIONID,
    BATCHNO: row.BATCHNO,
    IMEI: row.IMEI,
    QUANTITY: held,
    EDITQUANTITY: found,
    ZONETYPEID: 5,
    EXPIREDDATE: expiry?.toISOString() ?? null,
    INVENTORYSTATUSID: row.INVENTORYSTATUSID,
    ISDATENULL: isNoDate(readDate(row.EXPIREDDATE)),
    ISCHECKPRIREDATE: true,
  }
}

function expiryDate({ EXPIREDDATE }: Pick<GroupingRow, 'EXPIREDDATE'>): Date | null {
  const date = readDate(EXPIREDDATE)
  return isNoDate(date) ? null : date
}

/** The year 1 is the server's "no date". */
function isNoDate(date: Date | null): boolean {
  // A null date gives undefined and so false. Both kinds are sent with a null EXPIREDDATE, and
  // ISDATENULL tells them apart.
  return date?.getFullYear() === 1
}

/** The groups are on their new shelf: the server's records of that work are closed, and the goods move. */
export function confirmationMessage(groups: ProductGroup[], terms: MoveTerms): WorkMessage {
  return message('Gộp kệ - Rải hàng', [
    ...groups.flatMap(processUpdates),
    ...groups.flatMap((group) => moves(group, terms)),
  ])
}

function processUpdates({ rows, QUANTITY, lstImei }: ProductGroup): WorkMessageDetail[] {
  // The listed IMEIs were trimmed when the groups were made, so the row's must be trimmed too, or
  // 'C ' would not match 'C'.
  const isMissing = ({ IMEI }: GroupingRow) => lstImei.some((entry) => entry.ISDELETED && entry.IMEI === IMEI?.trim())
  // Goes through all rows, not just the first, since each has its own request to close. Two rows
  // with the same IMEI give two updates but one move.
  return rows
    .filter(({ REQUESTSTOCKPROCESSID }) => REQUESTSTOCKPROCESSID > 0)
    .map((row) =>
      detail(
        'WHS.REQUESTSTOCK_PROCESS_UPD',
        `Châm sản phẩm - Gộp kệ, Rải hàng ${row.PRODUCTNAME}(${productOf(row)})`,
        processUpdate({
          I_REQUESTSTOCKPROCESSID: row.REQUESTSTOCKPROCESSID,
          I_CONFIRMQUANTITY: isMissing(row) ? 0 : numberOf(QUANTITY),
        }),
        '',
      ),
    )
}

/** One for counted goods; else one for each IMEI that was found. */
function moves(group: ProductGroup, terms: MoveTerms): WorkMessageDetail[] {
  const { row } = group
  const QUANTITY = numberOf(group.QUANTITY)
  // If every unit is missing, no move is left, yet the updates still confirm 0. Counted goods use
  // their row as the single unit.
  const units = group.ISREQUESTIMEI ? group.lstImei.filter(({ ISDELETED }) => !ISDELETED) : [row]
  return units.map((unit) =>
    moveDetail(
      { ...row, PRODUCTNAME: row.PRODUCTNAME.trim(), QUANTITY, EXPIREDDATE: expiryDate(unit)?.toISOString() },
      QUANTITY,
      { ...terms, status: row.INVENTORYSTATUSID, actionType: moveType.regroup },
      { after: [param('V_IMEI', unit.IMEI || null, 'Imei sản phẩm')], additional: '' },
    ),
  )
}
