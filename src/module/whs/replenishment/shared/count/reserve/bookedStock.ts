import { boxDay } from '@/lib/dates'
import { sum } from '@/lib/exact'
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

export function countedStock(booked: BookedStock[]): number {
  return sum(booked, ({ quantity }) => quantity)
}
