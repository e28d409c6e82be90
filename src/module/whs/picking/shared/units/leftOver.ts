import { exact, sum } from '@/lib/exact'
import type { ConvertQuantityUnit, RequestProduct } from '@/module/whs/data/picking/records'
import { rate, split, wholePacks, type Share } from '@/module/whs/shared/units/quantities'
import { largestFirst } from './presets'

/** Base units in a pack of which nothing says how many. */
const usualPack = 30

/** Base units in the pack that the server has suggested. */
export function suggestedPack({ ExchangeQuantityRateDisplay }: ConvertQuantityUnit): number {
  return rate(ExchangeQuantityRateDisplay) ?? usualPack
}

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
      const inPacks = wholePacks(counted, suggestedPack(ConvertQuantityUnit))
      const { packs, loose } = hasPacks && !(wholePacksOnly && inPacks.loose > 0) ? inPacks : wholePacks(counted)
      return {
        ...part.line,
        InstockQuantity: missing(part),
        ConvertQuantityUnit: { ...ConvertQuantityUnit, ExchangeQuantity: packs, BasicQuantity: loose },
        listExchangeQuantityUnit: split(counted, largestFirst(listExchangeQuantityUnit), () => true).map((unit) => ({
          ...unit,
          ISDELETED: false,
        })),
      }
    })
}
