import { sum } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import { packRate, packsOf, remainder, type Suggestion } from './suggestions'

/** Rows that are taken from their shelf in one go. */
export interface Group<Row extends Suggestion = Suggestion> {
  /** The head, then the rows that joined it, the last of the list first. */
  lines: Row[]
  /** A copy of the head that stands for all lines: their quantities and stock summed, and told in packs anew. */
  total: Row
  /** The list without the lines. */
  others: Row[]
}

/** `head` with those of `rows` that agree with it in the members of `key`. It may stand in `rows` itself. */
export function groupOf<Row extends Suggestion>(head: Row, rows: Row[], key: readonly (keyof Row)[]): Group<Row> {
  const lines = [head, ...rows.filter((row) => row !== head && isSame(row, head, key)).reverse()]
  const packed = lines.find(packRate) ?? head
  const total: Row = {
    ...head,
    QUANTITY: sum(lines, (line) => line.QUANTITY),
    PICKEDQUANTITY: sum(lines, (line) => line.PICKEDQUANTITY),
    FROMLOCATIONINSTOCKQUANTITY: sum(lines, (line) => line.FROMLOCATIONINSTOCKQUANTITY),
    EXCHANGEDQUANTITYUNIT: lines.find((line) => line.EXCHANGEDQUANTITYUNIT)?.EXCHANGEDQUANTITYUNIT,
    EXCHANGEDQUANTITYUNITRATE: packed.EXCHANGEDQUANTITYUNITRATE,
    ...packsOf(sum(lines, remainder), packRate(packed)),
  }
  return { lines, total, others: rows.filter((row) => !isSame(row, head, key)) }
}
