import type { Ticks } from '../../shared/reasons/reasons'
import type { LetterStop } from './letterStop'

/**
 * How a pick differs from what was asked for. From `quantityAndPacks` on, the suggested pack was left out: with less,
 * exactly as much, or a trace more.
 */
export type ChangeStatus = 'none' | 'quantity' | 'quantityAndPacks' | 'samePacked' | 'packs'

type Counted = Pick<LetterStop, 'TotalQuantity' | 'Quantity' | 'listExchangeQuantityUnit'>

export function CheckStatusPickingAlphabet({
  TotalQuantity,
  Quantity,
  listExchangeQuantityUnit,
}: Counted): ChangeStatus {
  const isRepacked =
    TotalQuantity > 0 && listExchangeQuantityUnit.some((unit) => unit.ISDEFAULT && !(unit.QUANTITY > 0))
  if (TotalQuantity < Quantity) return isRepacked ? 'quantityAndPacks' : 'quantity'
  if (!isRepacked) return 'none'
  return TotalQuantity === Quantity ? 'samePacked' : 'packs'
}

/** As the question for reasons names it. */
export function changeText(status: ChangeStatus): string {
  if (status === 'quantity') return 'điều chỉnh số lượng lấy hàng'
  return status === 'quantityAndPacks'
    ? 'điều chỉnh số lượng lấy hàng và quy cách lấy hàng'
    : 'điều chỉnh quy cách lấy hàng'
}

/**
 * The reasons that are offered, the likely ones ticked. `isBoxed`: something goes into the open green box. `hasOneBox`: the
 * order can't have another.
 */
export function offeredReasons(
  status: ChangeStatus,
  { TotalQuantity, Quantity }: Counted,
  isBoxed: boolean,
  hasOneBox: boolean,
): Ticks {
  const isFull = isBoxed && TotalQuantity > 0 && TotalQuantity < Quantity
  return {
    // A full box leaves goods on the shelf, which must not be counted to 0 unasked.
    shelfEmpty: status === 'quantityAndPacks' ? !isFull : status === 'quantity' && TotalQuantity <= 0,
    wrongPacks: status !== 'quantity' && status !== 'samePacked',
    ...(isBoxed && !hasOneBox && { boxFull: isFull }),
    otherPacks: false,
    damaged: status === 'samePacked',
  }
}
