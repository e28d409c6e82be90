import { exact } from '@/lib/exact'
import type { ExchangeQuantityUnit } from '@/module/whs/data/picking/records'
import { split, type Share } from '@/module/whs/shared/units/quantities'

/** A stop's units, largest first, by the orders that get them. A pack that orders have to divide is loose goods to each. */
export function dealtOut(units: ExchangeQuantityUnit[], shares: Share<unknown>[]): ExchangeQuantityUnit[][] {
  const left = units.map((unit) => (unit.EXCHANGEQUANTITY === 1 ? Infinity : Math.max(0, unit.QUANTITY || 0)))
  return shares.map(({ share }) => {
    let rest = share
    return units.map((unit, index) => {
      const [fitting] = split(rest, [unit], () => true)
      const QUANTITY = Math.min(left[index]!, fitting!.QUANTITY)
      left[index]! -= QUANTITY
      rest = exact(rest - QUANTITY * unit.EXCHANGEQUANTITY)
      return { ...unit, QUANTITY }
    })
  })
}
