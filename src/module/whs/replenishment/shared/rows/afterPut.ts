import { toRaw } from 'vue'
import { exact } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import { inPacks, remainder, type Suggestion } from './suggestions'

// What a list of suggestions becomes when `quantity` of the row `put` was moved. `key` names the members in which a row
// must agree with it. Rows that don't change stay the same objects.

/** The row with so much more moved, and its rest in packs anew; undefined when nothing is left of it. */
export function restOf<Row extends Suggestion>(row: Row, quantity: number): Row | undefined {
  const rest = exact(remainder(row) - quantity)
  return rest > 0 ? { ...row, PICKEDQUANTITY: exact(row.PICKEDQUANTITY + quantity), ...inPacks(rest, row) } : undefined
}

/** Each row that agrees keeps its rest. The rows are plain: a long list is stored slowly through its proxies. */
export function keepingRest<Row extends Suggestion>(
  rows: Row[],
  put: Row,
  quantity: number,
  key: readonly (keyof Row)[],
): Row[] {
  return toRaw(rows).flatMap((row) => (isSame(row, put, key) ? (restOf(row, quantity) ?? []) : row))
}

/**
 * Each row that agrees leaves. One that differs only in its pick shelf draws on the same stock, which is lower now; with
 * none left it leaves too.
 */
export function loweringStock<Row extends Suggestion>(
  rows: Row[],
  put: Row,
  quantity: number,
  key: readonly (keyof Row)[],
): Row[] {
  const sameStock = key.filter((member) => member !== 'TOLOCATIONID')
  return rows.flatMap((row) => {
    if (!isSame(row, put, sameStock)) return row
    const stock = exact(row.FROMLOCATIONINSTOCKQUANTITY - quantity)
    return isSame(row, put, key) || stock <= 0 ? [] : { ...row, FROMLOCATIONINSTOCKQUANTITY: stock }
  })
}
