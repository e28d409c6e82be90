import { isSame } from '@/lib/isSame'
import { isOfCountedBatch, stockAt, type BookedStock } from '../shared/count/reserve/bookedStock'
import type { Suggestion } from '../shared/rows/suggestions'
import { groupKey, type Take } from '../shared/take/takes'

const sameStock = groupKey.filter((member) => member !== 'TOLOCATIONID')

/**
 * What a list becomes when the reserve shelf of a skipped take was counted: the take's own rows leave, and those for other
 * pick shelves draw on what was booked for their date.
 */
export function afterCount<Row extends Suggestion>(rows: Row[], { total }: Take<Row>, booked: BookedStock[]): Row[] {
  return rows.flatMap((row) => {
    if (isSame(row, total, groupKey)) return []
    if (!isSame(row, total, sameStock) || !isOfCountedBatch(row, total)) return row
    const stock = stockAt(booked, row)
    return stock > 0 ? { ...row, FROMLOCATIONINSTOCKQUANTITY: stock } : []
  })
}
