import { exact, sum } from '@/lib/exact'
import { split, wholePacks } from '@/module/whs/shared/units/quantities'
import type { BoxFill, Load } from '../../shared/boxes/boxFill'
import { suggestedPack } from '../../shared/units/leftOver'
import { offered } from '../../shared/units/presets'
import type { LetterStop } from '../walk/letterStop'

/** A box that is fuller takes a pick whole or not at all. */
export const nearlyFull = 80

type Goods = Pick<LetterStop, 'TotalQuantity' | 'ProductWeight' | 'ProductSize' | 'listExchangeQuantityUnit'>

/** Of all that is picked, also packs that stay outside the box: by the packs' own measures, else by the base unit's. */
export function loadOf({ TotalQuantity, ProductWeight, ProductSize, listExchangeQuantityUnit }: Goods): Load {
  const ofUnits = (measure: 'PRODUCTWEIGHT' | 'PRODUCTSIZE') =>
    sum(listExchangeQuantityUnit, (unit) => Math.max(0, unit.QUANTITY || 0) * (unit[measure] ?? NaN))
  const loads = [
    { weight: ofUnits('PRODUCTWEIGHT'), volume: ofUnits('PRODUCTSIZE') },
    { weight: exact(TotalQuantity * (ProductWeight ?? NaN)), volume: exact(TotalQuantity * (ProductSize ?? NaN)) },
  ]
  return loads.find(({ weight, volume }) => weight + volume > 0) ?? { weight: 0, volume: 0 }
}

/** How much of a pick a box takes: all, so many base units, none since it is full, or none although it is empty. */
export function roomFor(goods: Goods, box: BoxFill): 'all' | number | 'full' | 'tooLarge' {
  // A measure that is missing or 0 sets no limit.
  const fitting = (free: number, each = 0) => (each > 0 ? exact(free / each) : Infinity)
  const fits = Math.min(
    fitting(exact(box.weight - box.weightused), goods.ProductWeight),
    fitting(exact(box.volume - box.volumeused), goods.ProductSize),
  )
  if (goods.TotalQuantity <= fits) return 'all'
  if (box.weightused === 0 && box.volumeused === 0 && fits < 1) return 'tooLarge'
  return fits < 1 || box.percentused > nearlyFull ? 'full' : RoundQuantityToExchangeQuantity(fits, goods)
}

/** Down to whole packs of the largest unit that fits: 23 over 24, 6 and 1 is 18. */
function RoundQuantityToExchangeQuantity(quantity: number, { listExchangeQuantityUnit }: Goods): number {
  const inPack = listExchangeQuantityUnit.find((unit) => unit.EXCHANGEQUANTITY <= quantity)?.EXCHANGEQUANTITY || 1
  return exact(wholePacks(quantity, inPack).packs * inPack)
}

/** What changes of a stop of which only `quantity` is taken now. Its lines stay as they are, and so hold the rest. */
export function SplitProductInfo(stop: LetterStop, quantity: number): Partial<LetterStop> {
  const { ExchangeQuantity, ExchangeQuantityRateDisplay } = stop.ConvertQuantityUnit
  const hasPacks = ExchangeQuantity > 0 && ExchangeQuantityRateDisplay
  const { packs, loose } = wholePacks(quantity, hasPacks ? suggestedPack(stop.ConvertQuantityUnit) : undefined)
  return {
    Quantity: quantity,
    TotalQuantity: quantity,
    BasicQuantity: quantity,
    ConvertQuantityUnit: { ...stop.ConvertQuantityUnit, ExchangeQuantity: packs, TotalBasicQuantity: loose },
    listExchangeQuantityUnit: split(quantity, stop.listExchangeQuantityUnit, () => true).map((unit, index) => ({
      ...offered(unit),
      ISDELETED: unit.ISDELETED && unit.QUANTITY === 0,
      // A pack that was left out before is the picker's choice. One for which there is no room isn't.
      ISDEFAULT: unit.ISDEFAULT && (unit.QUANTITY > 0 || !(stop.listExchangeQuantityUnit[index]!.QUANTITY > 0)),
    })),
  }
}
