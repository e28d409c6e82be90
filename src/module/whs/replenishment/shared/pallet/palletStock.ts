import { ConvertStringToDate } from '@/lib/dates'
import { exact } from '@/lib/exact'
import type { StockRow, SuggestionRow } from '@/module/whs/data/replenishment/records'
import { isOfCountedBatch, isOfStatus, statusOf, type BookedStock, type Goods } from '../count/reserve/bookedStock'
import { expiryOf, productOf } from '../rows/suggestions'

export interface PalletRow extends StockRow {
  /** `EXPIREDDATE` as moves name it, "2026-07-31T00:00:00.000Z"; absent for none that can be read. */
  dteEXPIREDDATE?: string
}

export function dated(row: StockRow): PalletRow {
  const date = ConvertStringToDate(expiryOf(row))
  return date ? { ...row, dteEXPIREDDATE: date.toISOString() } : row
}

/** The stock once `quantity` was put. It comes off once, row after row: those of its date, else those of its product. */
export function stockAfterPut(stock: PalletRow[], put: SuggestionRow, quantity: number): PalletRow[] {
  const ofProduct = stock.filter((row) => productOf(row) === productOf(put))
  const ofDate = ofProduct.filter((row) => expiryOf(row) === expiryOf(put))
  // What stays may be moved on under its own status.
  const isOtherStatus = (row: PalletRow) => Number(row.INVENTORYSTATUSID !== put.INVENTORYSTATUSID)
  const drawnOn = (ofDate.length > 0 ? ofDate : ofProduct).sort(
    (one, other) => isOtherStatus(one) - isOtherStatus(other),
  )

  const rests = new Map<PalletRow, number>()
  let left = quantity
  for (const row of drawnOn) {
    rests.set(row, exact(row.QUANTITY - left))
    left = Math.max(0, exact(left - row.QUANTITY))
  }
  return stock.flatMap((row) => {
    const QUANTITY = rests.get(row)
    return QUANTITY === undefined ? row : QUANTITY > 0 ? { ...row, QUANTITY } : []
  })
}

export function stockWithout(stock: PalletRow[], gone: Goods): PalletRow[] {
  return stock.filter((row) => !isOf(row, gone))
}

/** As much of the stock as a count has booked, under the dates at which it did. */
export function stockFound(stock: PalletRow[], booked: BookedStock[]): PalletRow[] {
  return booked.flatMap((goods) => {
    const rows = stock.filter((row) => isOf(row, goods) && expiryOf(row) === expiryOf(goods))
    // Rows of used goods, whose status has no name here, may be of any.
    const row = rows.find((row) => statusOf(row) === statusOf(goods)) ?? rows[0]
    return row && goods.quantity > 0 ? { ...row, QUANTITY: goods.quantity } : []
  })
}

function isOf(row: PalletRow, goods: Goods): boolean {
  return productOf(row) === productOf(goods) && isOfCountedBatch(row, goods) && isOfStatus(row, goods)
}
