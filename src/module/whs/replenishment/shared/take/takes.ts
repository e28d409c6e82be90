import { exact, sum } from '@/lib/exact'
import type { EntryUnit } from '@/module/whs/data/replenishment/records'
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

/** With the reserve shelf found to hold `stock`: the lines get their shares in turn, and one that gets nothing leaves. */
export function withinCount<Row extends Suggestion>(take: Take<Row>, stock: number): Take<Row> {
  let left = stock
  const shares = take.shares.flatMap(({ row, quantity: wanted }) => {
    const quantity = Math.min(wanted, left)
    left = exact(left - quantity)
    return quantity > 0 ? { row, quantity } : []
  })
  return { ...take, total: { ...take.total, FROMLOCATIONINSTOCKQUANTITY: stock }, shares }
}
