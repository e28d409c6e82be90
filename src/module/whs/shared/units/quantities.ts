import { exact, sum } from '@/lib/exact'
import type { ExchangeQuantityUnit, RequestProduct } from '@/module/whs/data/picking/records'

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

/** How many packs go into a green box; undefined when no unit in use does. */
export function boxQuantity(units: PackUnit[]): number | undefined {
  return units.findLast(({ ISCHECK, BOXTYPE }) => ISCHECK && BOXTYPE === 1)?.QUANTITY
}

export type CountedUnit = Pick<
  ExchangeQuantityUnit,
  'QUANTITY' | 'EXCHANGEQUANTITY' | 'EXCHANGEQUANTITYUNITID' | 'PRODUCTID'
>

/** The one unit that stands for a pick: the first with a quantity, else so much of the product itself, in no named unit. */
export function countedUnit(units: CountedUnit[], PRODUCTID: string, QUANTITY: number): CountedUnit {
  const unnamed = { QUANTITY, EXCHANGEQUANTITY: 1, EXCHANGEQUANTITYUNITID: -1, PRODUCTID }
  return units.find((unit) => unit.QUANTITY > 0) ?? unnamed
}

/** Base units in a pack, from a text that begins with them: "24 Chai/Thùng". Undefined when it doesn't. */
export function rate(text: string | null | undefined): number | undefined {
  return Number.parseInt(text ?? '', 10) || undefined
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

/** Copies of the units, largest first. Those before the first with a quantity are not offered. */
export function largestFirst<Unit extends PackUnit>(units: Unit[]): Unit[] {
  const sorted = [...units].sort((one, other) => other.EXCHANGEQUANTITY - one.EXCHANGEQUANTITY)
  const first = sorted.findIndex(({ QUANTITY }) => !(QUANTITY <= 0))
  return sorted.map((unit, index) => ({ ...unit, ISDELETED: first < 0 || index < first || unit.ISDELETED }))
}

/** What has to be picked, altogether and in packs. */
interface Asked<Unit> {
  TotalQuantity: number
  ConvertQuantityUnit: { ExchangeQuantity: number; ExchangeQuantityRateDisplay: string | null }
  listExchangeQuantityUnit: Unit[]
}

/** The units as the picker finds them: the packs asked for in the unit of their rate, and in the base unit the loose rest. */
export function preset<Unit extends PackUnit>({
  TotalQuantity,
  ConvertQuantityUnit,
  listExchangeQuantityUnit,
}: Asked<Unit>): Unit[] {
  const packRate = rate(ConvertQuantityUnit.ExchangeQuantityRateDisplay)
  let packs: number | undefined = ConvertQuantityUnit.ExchangeQuantity
  let inLarger = 0
  return largestFirst(listExchangeQuantityUnit).map((unit) => {
    const isBase = unit.EXCHANGEQUANTITY === 1
    let quantity = unit.QUANTITY
    if (isBase && (quantity > 0 || inLarger > 0)) quantity = Math.max(0, exact(TotalQuantity - inLarger))
    if (!isBase && !unit.ISDELETED && unit.EXCHANGEQUANTITY === packRate && packs !== undefined) {
      // What a still larger unit holds already isn't counted again.
      const fit = Math.max(0, Math.floor((TotalQuantity - inLarger) / packRate))
      quantity = inLarger > 0 ? Math.min(packs, fit) : packs
      packs = undefined
    }
    inLarger += (quantity || 0) * unit.EXCHANGEQUANTITY
    return { ...unit, QUANTITY: quantity, ISCHECK: quantity > 0 || isBase }
  })
}

/** The same where only the suggested pack is offered beside the base unit. It is marked, so that leaving it out can be told. */
export function presetSuggested<Unit extends PackUnit>(asked: Asked<Unit>): Unit[] {
  const packRate = rate(asked.ConvertQuantityUnit.ExchangeQuantityRateDisplay)
  const units = largestFirst(asked.listExchangeQuantityUnit)
  const suggested = units.find((unit) => !unit.ISDELETED && unit.EXCHANGEQUANTITY === packRate)
  const packs = asked.ConvertQuantityUnit.ExchangeQuantity
  const inPacks = suggested && packRate !== 1 ? packs * suggested.EXCHANGEQUANTITY : 0
  const loose = Math.max(0, exact(asked.TotalQuantity - inPacks))
  return units.map((unit) => {
    const isBase = unit.EXCHANGEQUANTITY === 1
    const QUANTITY = isBase ? loose : unit === suggested ? packs : 0
    return { ...unit, QUANTITY, ISCHECK: QUANTITY > 0 || isBase, ISDEFAULT: unit === suggested }
  })
}

/** Base units in a pack of which nothing says how many. */
export const usualPack = 30

/**
 * What a short pick leaves: of each line what is missing for its order. In packs it is counted with the first of them;
 * with `wholePacksOnly` only when nothing loose remains beside them.
 */
export function leftOver<Line extends RequestProduct>(shares: Share<Line>[], { wholePacksOnly = false } = {}): Line[] {
  const missing = ({ line, share }: Share<Line>) => exact(line.InstockQuantity - share)
  const rest = sum(shares, missing)
  const hasPacks = shares.some(({ line }) => line.ConvertQuantityUnit.ExchangeQuantity > 0)
  return shares
    .filter((part) => missing(part) > 0)
    .map((part, index) => {
      const { ConvertQuantityUnit, listExchangeQuantityUnit } = part.line
      const counted = index === 0 ? rest : 0
      const inPack = rate(ConvertQuantityUnit.ExchangeQuantityRateDisplay) ?? usualPack
      const packs = hasPacks && !(wholePacksOnly && counted % inPack > 0) ? Math.floor(counted / inPack) : 0
      return {
        ...part.line,
        InstockQuantity: missing(part),
        ConvertQuantityUnit: {
          ...ConvertQuantityUnit,
          ExchangeQuantity: packs,
          BasicQuantity: exact(counted - packs * inPack),
        },
        listExchangeQuantityUnit: split(counted, largestFirst(listExchangeQuantityUnit), () => true).map((unit) => ({
          ...unit,
          ISDELETED: false,
        })),
      }
    })
}

/** What is too little to confirm, in the words of the text that says so. */
export type TooLittle = 'hoặc = 0' | '0' | '1'

/** Why a picker can't confirm this quantity; undefined when they can. */
export function quantityRefusal(picked: number, asked: number, floor: TooLittle): string | undefined {
  if (picked > asked) return 'Số lượng thực lấy không được lớn hơn số lượng yêu cầu.'
  // A box that was emptied holds a text.
  const isEnough = floor === '1' ? picked >= 1 : picked > 0
  return isEnough ? undefined : `Số lượng thực lấy không được nhỏ hơn ${floor}.`
}
