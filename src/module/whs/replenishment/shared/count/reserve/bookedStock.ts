import { boxDay } from '@/lib/dates'
import { sum } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import { expiryOf } from '../../rows/suggestions'
import type { CountRow } from './countRows'

/** Goods of one product. Those without a batch or a status may be of any. */
export interface Goods {
  PRODUCTID?: string | null
  BATCHNO?: string | null
  INVENTORYSTATUSID?: number
}

/** What a count has booked for one date, in base units. */
export interface BookedStock extends Goods {
  /** As a suggestion names it. Absent where the goods were booked without a date of their own. */
  EXPIREDDATE?: string
  quantity: number
}

export function bookedStock(rows: CountRow[]): BookedStock[] {
  return rows.flatMap(({ PRODUCTID, BATCHNO, INVENTORYSTATUSID, listPutAwayProductDetailBO }) =>
    (listPutAwayProductDetailBO ?? []).map(({ EXPIREDDATE, LISTEXCHANGEUNITBO }) => ({
      ...{ PRODUCTID, BATCHNO, INVENTORYSTATUSID },
      EXPIREDDATE: EXPIREDDATE instanceof Date ? `${boxDay(EXPIREDDATE)}T00:00:00` : undefined,
      quantity: sum(LISTEXCHANGEUNITBO ?? [], (unit) => (unit.EDITQUANTITY ?? 0) * unit.EXCHANGEQUANTITY),
    })),
  )
}

/** The count of a skipped row is of its batch, and says nothing of others. */
export function isOfCountedBatch(row: Goods, skipped: Goods): boolean {
  return mayAgree(row, skipped, 'BATCHNO')
}

/** False for damaged goods where new ones are meant. */
export function isOfStatus(goods: Goods, meant: Goods): boolean {
  return mayAgree(goods, meant, 'INVENTORYSTATUSID')
}

function mayAgree(one: Goods, other: Goods, member: keyof Goods): boolean {
  return !one[member] || !other[member] || isSame(one, other, [member])
}

/** What a suggestion finds of its own date. Goods without one may be of any. */
export function stockAt(booked: BookedStock[], row: Pick<SuggestionRow, 'EXPIREDDATE'>): number {
  return countedStock(booked.filter((goods) => !goods.EXPIREDDATE || expiryOf(goods) === expiryOf(row)))
}

export function countedStock(booked: BookedStock[]): number {
  return sum(booked, ({ quantity }) => quantity)
}
