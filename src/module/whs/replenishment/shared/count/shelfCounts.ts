import type { App } from '@/app/App'
import { sum } from '@/lib/exact'
import type { CountUnit } from '@/module/whs/data/replenishment/records'
import { numberOf } from '../quantity/quantityChecks'

/** What was counted, in base units; undefined when no box holds a count. 0 is one, a minus is none. */
export function countOf(units: CountUnit[]): number | undefined {
  const counted = units.filter((unit) => numberOf(unit.COUNTQUANTITY) >= 0)
  return counted.length > 0 ? sum(counted, (unit) => numberOf(unit.COUNTQUANTITY) * unit.EXCHANGEQUANTITY) : undefined
}

/** Goods without packing units are counted in this. Its name is the row's. */
const baseUnit: CountUnit = { QUANTITYUNIT: '', EXCHANGEQUANTITY: 1 }

/** Boxes in which nothing is counted yet. What was counted before says nothing of what lies there now. */
export function emptyBoxes(units: CountUnit[]): CountUnit[] {
  return (units.length > 0 ? units : [baseUnit]).map((unit) => ({ ...unit, COUNTQUANTITY: '' }))
}

/** Asked before a count of 0 is booked. `reserveShelf`: the server takes the product off it altogether. */
export function emptyShelfQuestion(product: string, reserveShelf?: string): string {
  const warning = reserveShelf ? `Kệ ${reserveShelf} là kệ châm nên sản phẩm sẽ bị xóa ra khỏi vị trí!` : ''
  return `Vui lòng xác nhận kiểm sản phẩm ${product} về 0.${warning}`
}

/** The workers of the session's store needn't count. */
export function isCountExempt({ root, settings }: App): boolean {
  return settings.countExempt.stores.includes(Number(root.globals?.STOREINFO?.storeIDField))
}
