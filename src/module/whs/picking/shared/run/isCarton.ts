import type { App } from '@/app/App'
import type { SuggestedProduct } from '@/module/whs/data/picking/records'

/** The row is suggested in one of the units that count as cartons. */
export function isCarton({ settings }: App, { ConvertQuantityUnit }: SuggestedProduct): boolean {
  return settings.picking.cartonUnits.includes(Number(ConvertQuantityUnit?.ExchangeQuantityUnitID))
}
