import { boxDay } from '@/lib/dates'
import { sum } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import { expiryOf } from '../../rows/suggestions'
import type { CountRow } from './countRows'

/** What a count has booked for one date, in base units. */
export interface BookedStock {
  /** As a suggestion names it. Absent where the goods were booked without a date of their own. */
  EXPIREDDATE?: string
  quantity: number
}

export function bookedStock(rows: CountRow[]): BookedStock[] {
  return rows
    .flatMap((row) => row.listPutAwayProductDetailBO ?? [])
    .map(({ EXPIREDDATE, LISTEXCHANGEUNITBO }) => ({
      EXPIREDDATE: EXPIREDDATE instanceof Date ? `${boxDay(EXPIREDDATE)}T00:00:00` : undefined,
      quantity: sum(LISTEXCHANGEUNITBO ?? [], (unit) => (unit.EDITQUANTITY ?? 0) * unit.EXCHANGEQUANTITY),
    }))
}

type Batch = Pick<SuggestionRow, 'BATCHNO'>

/** The count of a skipped row is of its batch, and says nothing of others. Goods without one may be of any. */
export function isOfCountedBatch(row: Batch, skipped: Batch): boolean {
  return !row.BATCHNO || !skipped.BATCHNO || isSame(row, skipped, ['BATCHNO'])
}

/** What a suggestion finds of its own date. Goods without one may be of any. */
export function stockAt(booked: BookedStock[], row: Pick<SuggestionRow, 'EXPIREDDATE'>): number {
  return countedStock(booked.filter((goods) => !goods.EXPIREDDATE || expiryOf(goods) === expiryOf(row)))
}

export function countedStock(booked: BookedStock[]): number {
  return sum(booked, ({ quantity }) => quantity)
}
