import { sum } from '@/lib/exact'
import type { EntryUnit, SuggestionRow } from '@/module/whs/data/replenishment/records'
import { share } from '@/module/whs/shared/units/quantities'
import { countedStock, isOfCountedBatch, stockAt, type BookedStock } from '../count/reserve/bookedStock'
import type { Group } from '../rows/groupOf'
import { remainder, type Suggestion } from '../rows/suggestions'

/** Rows that agree in these go from one reserve shelf to one pick shelf together, whatever their dates. */
export const groupKey = ['PRODUCTID', 'TOLOCATIONID', 'FROMLOCATIONID', 'INVENTORYSTATUSID'] as const
/** Rows that agree in these are one suggestion. */
export const rowKey = [...groupKey, 'EXPIREDDATE'] as const

/** So much of one line of a group, in base units. */
export interface Share<Row extends Suggestion = Suggestion> {
  row: Row
  quantity: number
  /** The same by packing unit, where it was entered so. */
  units?: EntryUnit[]
  /** The date under which a count has booked the goods, where it isn't the row's. */
  countedExpiry?: string
}

/** Goods of one group on their way: proposed, in the worker's hands, or put. */
export interface Take<Row extends Suggestion = Suggestion> {
  /** Stands for the whole group. */
  total: Row
  shares: Share<Row>[]
  /** Of the buffer shelf that they go to. */
  alias?: string
}

/** All that a group asks for. */
export function takeOf<Row extends Suggestion>({ total, lines }: Omit<Group<Row>, 'others'>): Take<Row> {
  return { total, shares: lines.map((row) => ({ row, quantity: remainder(row) })) }
}

/** All that one row asks for. */
export function takeOfRow<Row extends Suggestion>(row: Row): Take<Row> {
  return takeOf({ total: row, lines: [row] })
}

/** What a card tells of a take. Several dates are told beside their quantities; `traced` adds IMEI and batch. */
export function detailsOf({ shares }: Take, traced: boolean) {
  return [
    ...(['picture', 'id'] as const),
    ...(shares.length > 1 ? [] : (['expiry'] as const)),
    ...(traced ? (['imei', 'batch', 'makersBatch'] as const) : []),
  ]
}

export function quantityOf({ shares }: Take): number {
  return sum(shares, ({ quantity }) => quantity)
}

/** The lines get what they want of a quantity in turn. One that gets nothing stays, with 0. */
export function dealt<Row extends Suggestion>(quantity: number, wanted: Share<Row>[]): Share<Row>[] {
  return share(quantity, wanted, (line) => line.quantity).map(({ line, share: part }) => ({
    row: line.row,
    quantity: part,
  }))
}

/** With the reserve shelf found to hold what a count has booked. A date that gets nothing leaves. */
export function withinCount<Row extends Suggestion>(take: Take<Row>, booked: BookedStock[]): Take<Row> {
  const stock = countedStock(booked)
  const countedExpiry = booked.find(({ quantity }) => quantity > 0)?.EXPIREDDATE
  const shares = dealt(stock, take.shares)
    .filter(({ quantity }) => quantity > 0)
    .map((share) =>
      stockAt(booked, share.row) > 0 || !isOfCountedBatch(share.row, take.total) ? share : { ...share, countedExpiry },
    )
  return { ...take, total: { ...take.total, FROMLOCATIONINSTOCKQUANTITY: stock }, shares }
}

/** The row of a share, with the date under which its goods lie on the reserve shelf. */
export function rowOnShelf<Row extends Pick<SuggestionRow, 'EXPIREDDATE'>>(share: {
  row: Row
  countedExpiry?: string
}): Row {
  return share.countedExpiry ? { ...share.row, EXPIREDDATE: share.countedExpiry } : share.row
}
