/** A unit in which a product can be picked. Rows of the server carry more. */
export interface PackUnit {
  /** Base units in one of it; 1 for the base unit itself. */
  EXCHANGEQUANTITY: number
  /** How many of it. */
  QUANTITY?: number | null
  /** In use. */
  ISCHECK?: boolean
  /** 1: not offered to the picker. */
  ISDELETED?: number
  /** 1: goes into a green box. */
  BOXTYPE?: number
}

/**
 * `quantity` base units in as few packs as `units` allow: 25 over 24, 12 and 1 is 1, 0 and 1. The units come largest
 * first; one that takes no part gets 0. What fits no unit is the difference to their `total`.
 */
export function split<Unit extends PackUnit>(quantity: number, units: Unit[], takesPart: (unit: Unit) => boolean | undefined): Unit[] {
  let rest = quantity
  return units.map((unit) => {
    const rate = unit.EXCHANGEQUANTITY
    const packs = rate > 0 && takesPart(unit) ? Math.floor(rest / rate) : 0
    rest -= packs * rate
    return { ...unit, QUANTITY: packs }
  })
}

/** Base units in all of the packs together. */
export function total(units: PackUnit[]): number {
  return sum(units, ({ QUANTITY, EXCHANGEQUANTITY }) => (QUANTITY || 0) * (EXCHANGEQUANTITY || 0))
}

/** How many packs go into a green box; undefined when no unit in use does. */
export function boxQuantity(units: PackUnit[]): number | undefined {
  const unit = units.findLast(({ ISCHECK, BOXTYPE }) => ISCHECK && BOXTYPE === 1)
  return unit && (unit.QUANTITY || 0)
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

export function sum<Item>(items: Item[], value: (item: Item) => number): number {
  return exact(items.reduce((total, item) => total + value(item), 0))
}

/** Without the trace that adding decimals leaves: 0.1 + 0.7 is 0.8, so 0.8 kg can be picked. */
function exact(value: number): number {
  return Number(value.toFixed(9))
}

/** The units largest first, as copies. Those before the first with a quantity are not offered. */
export function largestFirst<Unit extends PackUnit>(units: Unit[]): Unit[] {
  const sorted = [...units].sort((one, other) => other.EXCHANGEQUANTITY - one.EXCHANGEQUANTITY)
  const first = sorted.findIndex(({ QUANTITY }) => !(Number(QUANTITY) <= 0))
  return sorted.map((unit, index) => (first < 0 || index < first ? { ...unit, ISDELETED: 1 } : { ...unit }))
}

/** What has to be picked, in packs and altogether. */
export interface Asked<Unit> {
  TotalQuantity: number
  ConvertQuantityUnit: { ExchangeQuantity: number; ExchangeQuantityRateDisplay?: string | null }
  listExchangeQuantityUnit: Unit[]
}

/**
 * The units as the picker finds them: the asked packs in the unit of their rate, the base unit with everything, or
 * beside packs with `besidePacks`.
 */
export function preset<Unit extends PackUnit>(asked: Asked<Unit>, besidePacks: 'everything' | 'rest'): Unit[] {
  const { ExchangeQuantity: packs, ExchangeQuantityRateDisplay } = asked.ConvertQuantityUnit
  const packRate = rate(ExchangeQuantityRateDisplay)
  let rest = asked.TotalQuantity
  let isPacked = false
  return largestFirst(asked.listExchangeQuantityUnit).map((unit) => {
    const isPack = unit.EXCHANGEQUANTITY === packRate && !isPacked
    let quantity = unit.QUANTITY || 0
    if (unit.ISDELETED !== 1) {
      if (isPack) quantity = packs
      if (unit.EXCHANGEQUANTITY === 1 && quantity > 0) quantity = besidePacks === 'rest' ? rest : asked.TotalQuantity
      if (isPack) rest -= packs * unit.EXCHANGEQUANTITY
      isPacked ||= isPack
    }
    return { ...unit, QUANTITY: quantity, ISCHECK: quantity > 0 || unit.EXCHANGEQUANTITY === 1 }
  })
}
