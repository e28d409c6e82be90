import type { Typed } from '../../shared/quantity/quantityChecks'
import { groupOf } from '../../shared/rows/groupOf'
import { inPacks, packRate, type Suggestion } from '../../shared/rows/suggestions'

/** One product of a pallet, for all its dates and pick shelves. */
export interface PalletGroup {
  /** In the order of the pallet. */
  rows: Suggestion[]
  total: Suggestion
  /** What the driver takes. */
  INPUTEDQUANTITY: Typed
  ISCONFIRM: boolean
}

/** The products in the order of their first rows. */
export function MergeDataProductInPallet(pallet: Suggestion[]): PalletGroup[] {
  const [head] = pallet
  if (!head) return []
  const { lines, total: sums, others } = groupOf(head, pallet, ['PRODUCTID'])
  const rows = pallet.filter((row) => lines.includes(row))
  const packed = rows.find((row) => row.EXCHANGEDQUANTITY > 0 && packRate(row)! > 1) ?? head
  const [earliest] = rows.flatMap((row) => row.EXPIREDDATE || []).sort()
  const total = { ...sums, ...inPacks(sums.QUANTITY, packed), EXPIREDDATE: head.EXPIREDDATE && earliest }
  return [{ rows, total, INPUTEDQUANTITY: total.QUANTITY, ISCONFIRM: false }, ...MergeDataProductInPallet(others)]
}
