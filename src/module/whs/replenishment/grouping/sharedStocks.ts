import { sum } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import type { GroupingRow } from '@/module/whs/data/replenishment/records'
import { share } from '@/module/whs/shared/units/quantities'
import { numberOf } from '../shared/quantity/quantityChecks'
import type { ProductGroup } from './productGroups'

/** Counted goods of one kind on the shelf, perhaps for several other shelves. */
export interface SharedStock {
  groups: ProductGroup[]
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
  return byStock(groups).map((own) => {
    const { row } = own[0]!
    const due = sum(own, (group) => group.row.QUANTITY)
    return {
      groups: own,
      row,
      quantity: sum(own, ({ QUANTITY }) => numberOf(QUANTITY)),
      isCounted: due >= row.FROMLOCATIONINSTOCKQUANTITY,
    }
  })
}

/** The server may ask for more than it has on the shelf. What it hasn't is moved only when the worker has found it. */
export function proposeStock(groups: ProductGroup[]): void {
  for (const own of byStock(groups)) {
    const portions = share(own[0]!.row.FROMLOCATIONINSTOCKQUANTITY, own, ({ row }) => row.QUANTITY)
    for (const { line: group, share: part } of portions) group.QUANTITY = part
  }
}

function byStock(groups: ProductGroup[]): ProductGroup[][] {
  const [head, ...others] = groups.filter(({ ISREQUESTIMEI }) => !ISREQUESTIMEI)
  if (!head) return []
  const own = [head, ...others.filter((group) => isSame(group.row, head.row, oneStock))]
  return [own, ...byStock(others.filter((group) => !own.includes(group)))]
}
