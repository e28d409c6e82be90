import type { App } from '@/app/App'
import { sum } from '@/lib/exact'
import type { CountUnit } from '@/module/whs/data/replenishment/records'
import { numberOf } from '../quantity/quantityChecks'
import type { Suggestion } from '../rows/suggestions'

/** What was counted, in base units; undefined when no box holds a count. 0 is one, a minus is none. */
export function countOf(units: CountUnit[]): number | undefined {
  const counted = units.filter((unit) => numberOf(unit.COUNTQUANTITY) >= 0)
  return counted.length > 0 ? sum(counted, (unit) => numberOf(unit.COUNTQUANTITY) * unit.EXCHANGEQUANTITY) : undefined
}

/** What tells in which units goods are counted. */
export type Countable = Pick<Suggestion, 'LSTEXCHANGEQUANTITY' | 'QUANTITYUNIT'>

/**
 * Boxes in which nothing is counted yet; one in the base unit for goods without packing units. What was counted before says
 * nothing of what lies there now.
 */
export function emptyBoxes({ LSTEXCHANGEQUANTITY: packs, QUANTITYUNIT }: Countable): CountUnit[] {
  const units = packs.length > 0 ? packs : [{ QUANTITYUNIT, EXCHANGEQUANTITY: 1 }]
  return units.map((unit) => ({ ...unit, COUNTQUANTITY: '' }))
}

/** A reserve shelf that is found empty may only be waiting for its pallet, which serves several lines. */
export const palletAway = 'Nếu đồng nghiệp đã mang pallet đi, hãy quay lại sau.'

/** Asked before a count of 0 is booked. `reserveShelf`: the server takes the product off it altogether. */
export function emptyShelfQuestion(product: string, reserveShelf?: string): string {
  const warning = reserveShelf
    ? `Kệ ${reserveShelf} là kệ châm nên sản phẩm sẽ bị xóa ra khỏi vị trí!\n${palletAway}`
    : ''
  return `Vui lòng xác nhận kiểm sản phẩm ${product} về 0.${warning}`
}

/** The workers of the session's store needn't count. */
export function isCountExempt({ root, settings }: App): boolean {
  return settings.countExempt.stores.includes(Number(root.globals?.STOREINFO?.storeIDField))
}
