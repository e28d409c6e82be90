import { isSame } from '@/lib/isSame'
import type { GroupingRow } from '@/module/whs/data/replenishment/records'
import type { Typed } from '../shared/quantity/quantityChecks'

export interface ImeiEntry {
  IMEI: string
  /** The server's text, or the day that was typed for a new one. */
  EXPIREDDATE: string
  /** The worker didn't find it. */
  ISDELETED: boolean
  /** The worker has added it. */
  ISNEW: boolean
  /** The server has it on this shelf, from the start or since a count. */
  isBooked: boolean
}

/** Goods that go to one shelf together: one row of counted goods, or the units of a product that have IMEIs. */
export interface ProductGroup {
  /** The first of `rows`; it speaks for them. */
  row: GroupingRow
  rows: GroupingRow[]
  /** To be moved: what the server asks for, as far as its stock goes, until the worker types another. */
  QUANTITY: Typed
  ISREQUESTIMEI: boolean
  lstImei: ImeiEntry[]
  ISSCANED: boolean
  ISCHECK: boolean
}

export function GroupProductImei(rows: GroupingRow[]): ProductGroup[] {
  const groups: ProductGroup[] = []
  for (const row of rows) {
    const IMEI = (row.IMEI ?? '').trim()
    const joins = (group: ProductGroup) =>
      group.ISREQUESTIMEI && isSame(group.row, row, ['PRODUCTID', 'FROMLOCATIONID', 'TOLOCATIONID'])
    let group = IMEI ? groups.find(joins) : undefined
    if (!group) {
      const marks = { ISREQUESTIMEI: IMEI !== '', ISSCANED: false, ISCHECK: false }
      groups.push((group = { row, rows: [], QUANTITY: row.QUANTITY, lstImei: [], ...marks }))
    }
    group.rows.push(row)
    if (IMEI && !group.lstImei.some((entry) => entry.IMEI === IMEI))
      group.lstImei.push({ IMEI, EXPIREDDATE: row.EXPIREDDATE ?? '', ISDELETED: false, ISNEW: false, isBooked: true })
  }
  return groups
}
