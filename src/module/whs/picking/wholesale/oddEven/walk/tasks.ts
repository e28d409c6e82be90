import { exact } from '@/lib/exact'
import type { RequestProduct, SuggestedProduct } from '@/module/whs/data/picking/records'
import { rate, wholePacks } from '@/module/whs/shared/units/quantities'
import { inWalkingOrder, stopKey, stopOf, withoutCopies, type PickStop } from '../../../shared/run/stops'
import { isCartonsByLight, isLoose, type CodeKind } from '../codeKind'

/** A pick line with what only the server's suggestion knows of it. */
export interface TaskLine extends RequestProduct {
  /** What its order has got beyond the request so far. Absent where the server keeps no such count. */
  ExtraQuantity?: number
  /** Base units in the largest carton; 1 or less for a product without cartons. */
  MaxExchangedQuantity: number
}

export type Task = PickStop<TaskLine>

/** Loose items are picked shelf by shelf, small requests first; cartons in the server's order. */
export function routeOf(
  lines: RequestProduct[],
  suggestions: SuggestedProduct[],
  kind: CodeKind,
  storeId: number,
): TaskLine[] {
  const byId = new Map(suggestions.map((row) => [row.AllocatedProductID, row]))
  const completed = lines.map((line) => {
    const { ExtraQuantity, MaxExchangedQuantity, SubGroupName } = byId.get(line.AllocatedProductID) ?? {}
    return {
      ...line,
      SubGroupName,
      ExtraQuantity: ExtraQuantity ?? undefined,
      MaxExchangedQuantity: MaxExchangedQuantity ?? 0,
    }
  })
  const route = withoutCopies(completed)
  if (!isLoose(kind)) return route
  return inWalkingOrder(
    route.sort((one, other) => one.RequestQuantity - other.RequestQuantity),
    storeId,
  )
}

export function taskKey(line: TaskLine, kind: CodeKind): unknown[] {
  return makesCartons(line, kind) ? [line.LocationID, line.ProductID] : stopKey(line)
}

/** Cartons whose rate doesn't tell their size are named by it. That is only for the picker: the lines keep their unit. */
export function taskOf(lines: TaskLine[], kind: CodeKind): Task {
  const task = stopOf(lines)
  const { Quantity, QuantityUnit, MaxExchangedQuantity: carton, ConvertQuantityUnit: packs } = task
  if (makesCartons(task, kind)) {
    const cartons = wholePacks(Quantity, carton)
    packs.ExchangeQuantity = cartons.packs
    packs.TotalBasicQuantity = cartons.loose
  }
  // A line may come in smaller packs, also without a rate.
  const areCartons = carton > 1 && exact(packs.ExchangeQuantity * carton + packs.TotalBasicQuantity) === Quantity
  if (packs.ExchangeQuantity > 0 && areCartons && rate(packs.ExchangeQuantityRateDisplay) !== carton) {
    packs.ExchangeQuantityUnitName = `Thùng ${carton}`
    packs.ExchangeQuantityRateDisplay = `${carton}${QuantityUnit}/${packs.ExchangeQuantityUnitName}`
  }
  return task
}

/** For the light shelves, what all orders need of a product is taken as its largest cartons, whatever their units. */
function makesCartons({ MaxExchangedQuantity }: TaskLine, kind: CodeKind): boolean {
  return isCartonsByLight(kind) && MaxExchangedQuantity > 1
}
