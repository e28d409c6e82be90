import { exact, sum } from '@/lib/exact'
import type { ExchangeQuantityUnit } from '@/module/whs/data/picking/records'

/** As much of a packing unit as counting needs. */
export type PackUnit = Pick<ExchangeQuantityUnit, 'EXCHANGEQUANTITY' | 'QUANTITY'> &
  Partial<Pick<ExchangeQuantityUnit, 'BOXTYPE' | 'ISCHECK' | 'ISDELETED' | 'ISDEFAULT'>>

/**
 * `quantity` base units in as few packs as `units` allow: 25 over 24, 12 and 1 is 1, 0 and 1. The units come largest
 * first; one that takes no part gets 0. Only the base unit takes a fraction: of weighed goods there may be 2.5. What fits
 * no unit is the difference to their `total`.
 */
export function split<Unit extends PackUnit>(
  quantity: number,
  units: Unit[],
  takesPart: (unit: Unit) => boolean | undefined,
): Unit[] {
  let rest = quantity
  return units.map((unit) => {
    const rate = unit.EXCHANGEQUANTITY
    const fits = rate > 0 && takesPart(unit) ? exact(rest / rate) : 0
    const packs = rate === 1 ? fits : Math.floor(fits)
    rest = exact(rest - packs * rate)
    return { ...unit, QUANTITY: packs }
  })
}

/** Base units in all of the packs together. A number box that was emptied counts as 0, and so does a minus, unless `countsMinus`. */
export function total(units: PackUnit[], { countsMinus = false } = {}): number {
  const least = countsMinus ? -Infinity : 0
  return sum(units, ({ QUANTITY, EXCHANGEQUANTITY }) => Math.max(least, QUANTITY || 0) * (EXCHANGEQUANTITY || 0))
}

/** Whole packs of one size, and what is loose beside them; without a size all is loose. */
export function wholePacks(quantity: number, perPack = 0): { packs: number; loose: number } {
  const packs = perPack ? Math.floor(exact(quantity / perPack)) : 0
  return { packs, loose: exact(quantity - packs * perPack) }
}

/** Base units in a pack, from a text that begins with them: "24 Chai/Thùng", "12.5 Kg/Bao". Undefined when it doesn't. */
export function rate(text: string | null | undefined): number | undefined {
  return Number.parseFloat(text ?? '') || undefined
}

/** One line's part of a pick. */
export interface Share<Line> {
  line: Line
  share: number
}

/** `quantity` dealt out to the lines in their order, to each no more than it `wants`. Every line is in the answer, also with 0. */
export function share<Line>(quantity: number, lines: Line[], wants: (line: Line) => number): Share<Line>[] {
  let rest = quantity
  return lines.map((line) => {
    const part = Math.min(rest, wants(line))
    rest = exact(rest - part)
    return { line, share: part }
  })
}
