import { ConvertStringToDate } from '@/lib/dates'
import { exact } from '@/lib/exact'
import type { StockRow, SuggestionRow } from '@/module/whs/data/replenishment/records'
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

/** The stock without the goods of a row, which were counted 0. A count of one batch says nothing of the others. */
export function stockWithout(stock: PalletRow[], counted: SuggestionRow): PalletRow[] {
  const isOtherBatch = ({ BATCHNO }: PalletRow) => BATCHNO && counted.BATCHNO && BATCHNO !== counted.BATCHNO
  return stock.filter((row) => productOf(row) !== productOf(counted) || isOtherBatch(row))
}
