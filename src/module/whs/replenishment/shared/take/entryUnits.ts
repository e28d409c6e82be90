import { exact } from '@/lib/exact'
import type { EntryUnit } from '@/module/whs/data/replenishment/records'
import { total, wholePacks } from '@/module/whs/shared/units/quantities'
import type { Typed } from '../quantity/quantityChecks'
import type { Share } from './takes'

/** Its `QUANTITY` is what the worker types. */
export type UnitBox = Omit<EntryUnit, 'QUANTITY'> & { QUANTITY: Typed }

/**
 * The unit boxes of a share: as the server filled them or, where they don't make up the quantity, that one from the
 * largest unit down. A shelf of one unit gets the largest that leaves no rest. When none of them holds any of the goods,
 * all are empty: a 0 would say that there are none.
 */
export function entryUnits(share: Share): UnitBox[] {
  const units = filled(share)
  const isTold = share.quantity <= 0 || units.some(({ QUANTITY }) => QUANTITY !== 0)
  return isTold ? units : units.map((unit) => ({ ...unit, QUANTITY: '' }))
}

function filled({ row, quantity }: Share): EntryUnit[] {
  const units = ((row.LSTEXCHANGEQUANTITYNEW ?? []) as EntryUnit[]).map((unit) => ({ ...unit }))
  if (total(units) === quantity) return units
  let left = quantity
  for (const unit of units.toSorted((one, other) => other.EXCHANGEQUANTITY - one.EXCHANGEQUANTITY)) {
    const { packs, loose } = wholePacks(left, unit.EXCHANGEQUANTITY)
    unit.QUANTITY = unit.EXCHANGEQUANTITY === 1 ? left : row.ISSINGLEEXCHANGE && loose > 0 ? 0 : packs
    left = exact(left - unit.QUANTITY * unit.EXCHANGEQUANTITY)
  }
  return units
}
