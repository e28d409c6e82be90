import { loweringStock } from '../shared/rows/afterPut'
import type { Suggestion } from '../shared/rows/suggestions'
import { groupKey, type Take } from '../shared/take/takes'

/**
 * What a list becomes when the reserve shelf of a skipped take was counted: as if the take had been put. A count is of a
 * batch, so it also touches that batch's other dates, and every date of goods without batches.
 */
export function afterCount<Row extends Suggestion>(rows: Row[], { shares }: Take<Row>): Row[] {
  return shares.reduce(
    (list, { row: line, quantity }) =>
      list.flatMap((row) => {
        const isCounted = row.EXPIREDDATE === line.EXPIREDDATE || !row.BATCHNO || row.BATCHNO === line.BATCHNO
        return isCounted ? loweringStock([row], line, quantity, groupKey) : row
      }),
    rows,
  )
}
