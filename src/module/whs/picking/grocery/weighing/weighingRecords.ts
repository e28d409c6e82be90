import type { App } from '@/app/App'
import { exact, sum } from '@/lib/exact'
import type { WeighedPacks, Weighing } from '@/module/whs/data/picking/operations/weighing'
import { share } from '@/module/whs/shared/units/quantities'
import { setQuantity, type BasketLine } from '../basket/basketLines'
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
 * Each weighing that isn't marked is one unit. The product's lines take them in turn, and more than was suggested goes to
 * the last one that had too few: a line of another stock status wouldn't be booked with it.
 */
export function countWeighings(weighings: Weighing[], lines: BasketLine[]): void {
  const left = weighings.filter(({ isupdating }) => !isupdating)
  const suggested = (line: BasketLine) => Math.floor(line.RemainQuantity)
  const isShort = (line: BasketLine) => line.RemainQuantity < exact(line.RequestQuantity - line.PickedQuantity)
  const last = lines.filter(isShort).at(-1) ?? lines.at(-1)
  const surplus = Math.max(0, left.length - sum(lines, suggested))
  const wants = (line: BasketLine) => suggested(line) + (line === last ? surplus : 0)
  for (const { line, share: packs } of share(left.length, lines, wants)) {
    setQuantity(line, packs)
    line.totalWeight = sum(left.splice(0, packs), ({ weight }) => weight)
    line.isReScale = true
  }
}
