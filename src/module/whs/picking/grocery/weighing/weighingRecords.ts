import type { App } from '@/app/App'
import { exact, sum } from '@/lib/exact'
import type { WeighedPacks, Weighing } from '@/module/whs/data/picking/operations/weighing'
import { demandOf, setQuantity, type BasketLine } from '../basket/basketLines'
import type { Tolerance } from '../GroceryOrder'

/** The weighings of one product for one order. */
export interface WeighingRecord
  extends WeighedPacks, Pick<BasketLine, 'ImageUrl' | 'ProductWeight' | 'RequestQuantity' | 'Quantity' | 'isReScale'> {
  productName: string
  expireDate: BasketLine['ExpiryDate']
  /** So many of the first weighings don't count for the basket. */
  pickedBefore?: number
}

const key = 'LISTSCALEBYPRODUCT'

/** Unfinished weighings outlast the app: the device keeps one record for each product. */
export function storedRecords(app: App): WeighingRecord[] {
  return app.$localstorage.getObject<WeighingRecord[]>(key) ?? []
}

/** Without a `record` the product's is removed. */
export function storeRecord(app: App, productid: string, record?: WeighingRecord): void {
  const others = storedRecords(app).filter((stored) => stored.productid !== productid)
  app.$localstorage.setObject(key, record ? [...others, record] : others)
}

export function isOutside({ LowerPercent, UpperPercent }: Tolerance, nominal: number, weight: number): boolean {
  return weight < exact((nominal * LowerPercent) / 100) || weight > exact((nominal * UpperPercent) / 100)
}

/**
 * Each weighing that isn't marked is one unit: of the product's first line that has less than was suggested, else of the
 * last one. While the order asks for more in some stock statuses, only their lines count: others wouldn't be booked.
 */
export function countWeighings(weighings: Weighing[], lines: BasketLine[]): void {
  for (const line of lines) {
    setQuantity(line, 0)
    Object.assign(line, { totalWeight: 0, isReScale: true })
  }
  const hasLess = ({ Quantity, RemainQuantity }: BasketLine) => Quantity + 1 <= RemainQuantity
  const isAskedFor = (line: BasketLine) => {
    const demand = demandOf(line, lines)
    const counted = lines.filter((other) => demandOf(other, lines) === demand)
    return sum(counted, ({ Quantity }) => Quantity) < exact(demand.RequestQuantity - demand.PickedQuantity)
  }
  for (const { weight, isupdating } of weighings) {
    if (isupdating) continue
    const asked = lines.filter(isAskedFor)
    const open = asked.length > 0 ? asked : lines
    const line = open.find(hasLess) ?? open.at(-1)!
    setQuantity(line, line.Quantity + 1)
    line.totalWeight = exact(line.totalWeight! + weight)
  }
}
