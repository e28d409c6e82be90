import type { ExchangeQuantityUnit } from '@/module/whs/data/picking/records'

export type CountedUnit = Pick<
  ExchangeQuantityUnit,
  'QUANTITY' | 'EXCHANGEQUANTITY' | 'EXCHANGEQUANTITYUNITID' | 'PRODUCTID'
>

/** The one unit that stands for a pick: the first with a quantity, else so much of the product itself, in no named unit. */
export function countedUnit(units: CountedUnit[], PRODUCTID: string, QUANTITY: number): CountedUnit {
  const unnamed = { QUANTITY, EXCHANGEQUANTITY: 1, EXCHANGEQUANTITYUNITID: -1, PRODUCTID }
  return units.find((unit) => unit.QUANTITY > 0) ?? unnamed
}
