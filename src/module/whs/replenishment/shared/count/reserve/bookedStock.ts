import { boxDay } from '@/lib/dates'
import { sum } from '@/lib/exact'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import { expiryOf, newGoods } from '../../rows/suggestions'
import type { CountRow } from './countRows'

/** Goods of one product. Those without a batch or a status may be of any. */
export interface Goods {
  PRODUCTID?: string | null
  BATCHNO?: string | null
  INVENTORYSTATUSID?: number
  INVENTORYSTATUSNAME?: string
}

/** What a count has booked for one date, in base units. */
export interface BookedStock extends Goods {
  /** As a suggestion names it. Absent where the goods were booked without a date of their own. */
  EXPIREDDATE?: string
  quantity: number
}

export function bookedStock(rows: CountRow[]): BookedStock[] {
  return rows.flatMap(({ PRODUCTID, BATCHNO, INVENTORYSTATUSID, INVENTORYSTATUSNAME, listPutAwayProductDetailBO }) =>
    (listPutAwayProductDetailBO ?? []).map(({ EXPIREDDATE, LISTEXCHANGEUNITBO }) => ({
      ...{ PRODUCTID, BATCHNO, INVENTORYSTATUSID, INVENTORYSTATUSNAME },
      EXPIREDDATE: EXPIREDDATE instanceof Date ? `${boxDay(EXPIREDDATE)}T00:00:00` : undefined,
      quantity: sum(LISTEXCHANGEUNITBO ?? [], (unit) => (unit.EDITQUANTITY ?? 0) * unit.EXCHANGEQUANTITY),
    })),
  )
}

/** The count of a skipped row is of its batch, and says nothing of others. */
export function isOfCountedBatch(row: Goods, skipped: Goods): boolean {
  const [batch, countedBatch] = [batchOf(row), batchOf(skipped)]
  return !batch || !countedBatch || batch === countedBatch
}

/** Empty for goods without one, for which a server may write blanks or "null". */
function batchOf({ BATCHNO }: Goods): string {
  const batch = String(BATCHNO ?? '').trim()
  return batch === 'null' ? '' : batch
}

/** False for used or damaged goods where new ones are meant. */
export function isOfStatus(goods: Goods, meant: Goods): boolean {
  return !hasStatus(goods) || !hasStatus(meant) || statusOf(goods) === statusOf(meant)
}

/** Used goods have 0, "Cũ". Without a name it stands for none. */
function hasStatus(goods: Goods): boolean {
  const status = statusOf(goods)
  return Boolean(status || (status === 0 && goods.INVENTORYSTATUSNAME))
}

/** New goods may come with the name alone. */
export function statusOf({ INVENTORYSTATUSID, INVENTORYSTATUSNAME }: Goods): number | undefined {
  const isNew = !INVENTORYSTATUSID && INVENTORYSTATUSNAME === newGoods.INVENTORYSTATUSNAME
  return isNew ? newGoods.INVENTORYSTATUSID : INVENTORYSTATUSID
}

/** What a suggestion finds of its own date. Goods without one may be of any, and so may a suggestion. */
export function stockAt(booked: BookedStock[], row: Pick<SuggestionRow, 'EXPIREDDATE'>): number {
  return countedStock(
    booked.filter((goods) => !row.EXPIREDDATE || !goods.EXPIREDDATE || expiryOf(goods) === expiryOf(row)),
  )
}

export function countedStock(booked: BookedStock[]): number {
  return sum(booked, ({ quantity }) => quantity)
}
