import { stockAt, type BookedStock } from '../shared/count/reserve/bookedStock'
import { isSame, type Suggestion } from '../shared/rows/suggestions'
import { groupKey, type Take } from '../shared/take/takes'

const sameStock = groupKey.filter((member) => member !== 'TOLOCATIONID')

/**
 * What a list becomes when the reserve shelf of a skipped take was counted: the take's own rows leave, and those for other
 * pick shelves draw on what was booked for their date. A count is of a batch, so it also touches that batch's other dates,
 * and every date of goods without batches.
 */
export function afterCount<Row extends Suggestion>(rows: Row[], { shares }: Take<Row>, booked: BookedStock[]): Row[] {
  return rows.flatMap((row) => {
    const counted = shares.filter(
      ({ row: line }) =>
        isSame(row, line, sameStock) &&
        (row.EXPIREDDATE === line.EXPIREDDATE || !row.BATCHNO || row.BATCHNO === line.BATCHNO),
    )
    if (counted.length === 0) return row
    const stock = stockAt(booked, row)
    const isSkipped = counted.some(({ row: line }) => isSame(row, line, groupKey))
    return isSkipped || stock <= 0 ? [] : { ...row, FROMLOCATIONINSTOCKQUANTITY: stock }
  })
}
