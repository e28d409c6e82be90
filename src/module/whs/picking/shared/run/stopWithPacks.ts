import type { RequestProduct } from '@/module/whs/data/picking/records'
import { split, total } from '@/module/whs/shared/units/quantities'
import { preset } from '../units/presets'
import { stopOf, type PickStop } from './stops'

/** A stop at which the picker counts in packs, which add up to what is asked for. */
export function stopWithPacks(lines: RequestProduct[]): PickStop {
  const stop = stopOf(lines)
  return { ...stop, listExchangeQuantityUnit: preset(stop) }
}

/** A packing unit was ticked or left out: the packs are counted anew. */
export function ExchangeChangeCheckBox(stop: PickStop): void {
  stop.listExchangeQuantityUnit = split(stop.Quantity, stop.listExchangeQuantityUnit, ({ ISCHECK }) => ISCHECK)
  ExchangeChangeQuantity(stop)
}

/** The picker has typed how many packs there are. */
export function ExchangeChangeQuantity(stop: PickStop): void {
  stop.TotalQuantity = total(stop.listExchangeQuantityUnit)
}
