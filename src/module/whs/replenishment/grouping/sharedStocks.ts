import { sum } from '@/lib/exact'
import type { GroupingRow } from '@/module/whs/data/replenishment/records'
import { numberOf } from '../shared/quantity/quantityChecks'
import { isSame } from '../shared/rows/suggestions'
import type { ProductGroup } from './productGroups'

/** Counted goods of one kind on the shelf, perhaps for several other shelves. */
export interface SharedStock {
  /** The first of its groups speaks for it. */
  row: GroupingRow
  /** What the boxes of its groups say together. */
  quantity: number
  /** All of it is to leave, so that the boxes tell what lies there. Else they only tell what is moved. */
  isCounted: boolean
}

const oneStock = ['PRODUCTID', 'FROMLOCATIONID', 'BATCHNO', 'EXPIREDDATE', 'INVENTORYSTATUSID'] as const

/** The stocks in the order of their first groups. Goods that have IMEIs aren't among them. */
export function sharedStocks(groups: ProductGroup[]): SharedStock[] {
  const [head, ...others] = groups.filter(({ ISREQUESTIMEI }) => !ISREQUESTIMEI)
  if (!head) return []
  const { row } = head
  const own = [head, ...others.filter((group) => isSame(group.row, row, oneStock))]
  const due = sum(own, (group) => group.row.QUANTITY)
  return [
    {
      row,
      quantity: sum(own, ({ QUANTITY }) => numberOf(QUANTITY)),
      isCounted: due >= row.FROMLOCATIONINSTOCKQUANTITY,
    },
    ...sharedStocks(others.filter((group) => !own.includes(group))),
  ]
}
