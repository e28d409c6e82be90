import { sum } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import { share } from '@/module/whs/shared/units/quantities'
import { groupOf } from '../../shared/rows/groupOf'
import { productOf, remainder, type Suggestion } from '../../shared/rows/suggestions'
import { dealt, quantityOf, takeOf, takeOfRow, type Take } from '../../shared/take/takes'
import type { Confirmed, HandBack } from '../handover/payloads'
import { taskLines, taskRow } from '../handover/taskRows'

/** Rows that agree in these are one task, whatever their dates and statuses. */
export const taskKey = ['PRODUCTID', 'TOLOCATIONID', 'FROMLOCATIONID'] as const

/** What a pallet brings for one pick shelf. */
export interface Load extends Take {
  /** The rows that it answers, also those of a date that got no share. */
  lines: Suggestion[]
  /** It is the task that the driver handed back, not a further suggestion for the pallet. */
  isHandedBack: boolean
}

export function handedBackLoad(handBack: HandBack, storeId: number): Load {
  const lines = taskLines(handBack, storeId)
  const dates = lines.length > 1 ? handBack.lstinfoProductLocation! : [handBack]
  const shares = lines.map((row, index) => ({ row, quantity: dates[index]!.INPUTEDQUANTITY! }))
  return { total: taskRow(handBack, storeId), shares, lines, isHandedBack: true }
}

export function suggestedLoad(row: Suggestion): Load {
  return { ...takeOfRow(row), lines: [row], isHandedBack: false }
}

/**
 * Deals out what the driver confirmed of each product: to its last load first, and within a load date by date. Which dates
 * came only the floor worker sees, so one that gets nothing stays with 0, beside what else goes between its shelves.
 */
export function spreadPallet(loads: Load[], confirmed: Confirmed[]): Load[] {
  const parts = new Map<Load, number>()
  for (const product of confirmed) {
    const own = loads.filter(({ total }) => productOf(total) === productOf(product)).reverse()
    const portions = share(product.QUANTITY, own, ({ lines }) => sum(lines, remainder))
    for (const { line: load, share: part } of portions) parts.set(load, part)
  }
  const spread = loads.map((load) => ({ ...load, shares: dealt(parts.get(load) ?? 0, takeOf(load).shares) }))
  const brought = spread.filter((load) => quantityOf(load) > 0)
  return brought.map((load) => {
    const goesAlong = ({ total }: Load) => isSame(total, load.total, taskKey)
    if (brought.find(goesAlong) !== load) return load
    const together = spread.filter((other) => other === load || (goesAlong(other) && !brought.includes(other)))
    const totals = together.map(({ total }) => total)
    return {
      ...load,
      total: groupOf(load.total, totals, taskKey).total,
      shares: together.flatMap(({ shares }) => shares),
      lines: together.flatMap(({ lines }) => lines),
    }
  })
}

/** The load at `index` joined by the later ones between the same shelves, each with its own share; and the pallet's rest. */
export function FindSameProductInPallet(pallet: Load[], index: number): { chosen: Load; rest: Load[] } {
  const later = pallet.slice(index).map(({ total }) => total)
  const group = groupOf(later[0]!, later, taskKey)
  const joined = group.lines.map((row) => pallet.find(({ total }) => total === row)!)
  const chosen = {
    ...joined[0]!,
    total: group.total,
    shares: joined.flatMap(({ shares }) => shares),
    lines: joined.flatMap(({ lines }) => lines),
  }
  return { chosen, rest: pallet.filter((load) => !joined.includes(load)) }
}
