import type { App } from '@/app/App'
import { sum } from '@/lib/exact'
import type { CountUnit } from '@/module/whs/data/replenishment/records'
import { numberOf } from '../quantity/quantityChecks'

/** What was counted, in base units; undefined when no box holds a count. 0 is one, a minus is none. */
export function countOf(units: CountUnit[]): number | undefined {
  const counted = units.filter((unit) => numberOf(unit.COUNTQUANTITY) >= 0)
  return counted.length > 0 ? sum(counted, (unit) => numberOf(unit.COUNTQUANTITY) * unit.EXCHANGEQUANTITY) : undefined
}

/** Boxes in which nothing is counted yet. What was counted before says nothing of what lies there now. */
export function emptyBoxes(units: CountUnit[]): CountUnit[] {
  return units.map((unit) => ({ ...unit, COUNTQUANTITY: '' }))
}

/** The workers of the session's store needn't count. */
export function isCountExempt({ root, settings }: App): boolean {
  return settings.countExempt.stores.includes(Number(root.globals?.STOREINFO?.storeIDField))
}
