import { packageType, type ExchangeQuantityUnit, type RequestProduct } from '@/module/whs/data/picking/records'
import type { PackUnit, Share } from '@/module/whs/shared/units/quantities'
import { leftOver } from '../units/leftOver'

/** The units that were picked, each with its package: a green box, or the pack itself. Null when a green box is needed and there is none. */
export function intoPackages(
  units: ExchangeQuantityUnit[],
  greenBox: (unit: ExchangeQuantityUnit) => string | null,
): ExchangeQuantityUnit[] | null {
  const packed: ExchangeQuantityUnit[] = []
  for (const unit of units.filter(({ QUANTITY }) => QUANTITY > 0)) {
    const box = unit.BOXTYPE === packageType.greenBox ? greenBox(unit) : unit.LOTID
    if (box === null && unit.BOXTYPE === packageType.greenBox) return null
    packed.push({ ...unit, BOXID: box ?? undefined })
  }
  return packed
}

/** How many packs go into a green box, of the smallest unit that does; 0 when none does. */
export function boxedPacks(units: PackUnit[]): number {
  return units.findLast(({ BOXTYPE, QUANTITY }) => BOXTYPE === packageType.greenBox && QUANTITY > 0)?.QUANTITY ?? 0
}

/** What a short pick leaves for the next box. When none of its `units` went into a box, it was short for good. */
export function restForNextBox(shares: Share<RequestProduct>[], units: ExchangeQuantityUnit[]): RequestProduct[] {
  return boxedPacks(units) > 0 ? leftOver(shares).map((line) => ({ ...line, isRest: true })) : []
}
