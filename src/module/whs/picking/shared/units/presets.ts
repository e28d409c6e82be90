import { exact } from '@/lib/exact'
import { rate, wholePacks, type PackUnit } from '@/module/whs/shared/units/quantities'

/** Copies of the units, largest first. Those before the first with a quantity are not offered. */
export function largestFirst<Unit extends PackUnit>(units: Unit[]): Unit[] {
  const sorted = [...units].sort((one, other) => other.EXCHANGEQUANTITY - one.EXCHANGEQUANTITY)
  const first = sorted.findIndex(({ QUANTITY }) => !(QUANTITY <= 0))
  return sorted.map((unit, index) => ({ ...unit, ISDELETED: first < 0 || index < first || unit.ISDELETED }))
}

/** A unit with so many packs, as the picker finds it: ticked when there are any, and the base unit always. */
export function offered<Unit extends PackUnit>(unit: Unit, QUANTITY = unit.QUANTITY): Unit {
  return { ...unit, QUANTITY, ISCHECK: QUANTITY > 0 || unit.EXCHANGEQUANTITY === 1 }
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
    let quantity = unit.QUANTITY
    if (unit.EXCHANGEQUANTITY === 1) quantity = Math.max(0, exact(TotalQuantity - inLarger))
    else if (!unit.ISDELETED && unit.EXCHANGEQUANTITY === packRate && packs !== undefined) {
      // What a still larger unit holds already isn't counted again.
      const fit = Math.max(0, wholePacks(TotalQuantity - inLarger, packRate).packs)
      quantity = inLarger > 0 ? Math.min(packs, fit) : packs
      packs = undefined
    }
    inLarger += (quantity || 0) * unit.EXCHANGEQUANTITY
    return offered(unit, quantity)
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
    const quantity = unit.EXCHANGEQUANTITY === 1 ? loose : unit === suggested ? packs : 0
    return { ...offered(unit, quantity), ISDEFAULT: unit === suggested && quantity > 0 }
  })
}
