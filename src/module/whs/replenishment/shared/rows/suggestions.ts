import { day, readDate } from '@/lib/dates'
import { exact } from '@/lib/exact'
import type { CountUnit, EntryUnit, SuggestionRow } from '@/module/whs/data/replenishment/records'
import { rate, wholePacks } from '@/module/whs/shared/units/quantities'
import { readList } from '@/services/servers/listIn'

/** A row as the screens work with it. */
export type Suggestion<Row extends SuggestionRow = SuggestionRow> = Row & {
  PICKEDQUANTITY: number
  LSTEXCHANGEQUANTITY: CountUnit[]
  LSTEXCHANGEQUANTITYNEW?: EntryUnit[]
}

/** A row of the server or of the device's storage. Throws a failed call when its units can't be read. */
export function decoded<Row extends SuggestionRow>(row: Row): Suggestion<Row> {
  return {
    ...row,
    PICKEDQUANTITY: row.PICKEDQUANTITY || 0,
    LSTEXCHANGEQUANTITY: readList<CountUnit>(row.LSTEXCHANGEQUANTITY),
    ...(row.LSTEXCHANGEQUANTITYNEW && { LSTEXCHANGEQUANTITYNEW: readList<EntryUnit>(row.LSTEXCHANGEQUANTITYNEW) }),
  } as Suggestion<Row>
}

/** Goods that count as new, whatever their row says. */
export const newGoods = { INVENTORYSTATUSID: 1, INVENTORYSTATUSNAME: 'Mới' }

export function productOf({ PRODUCTID }: { PRODUCTID?: string | null }): string {
  return String(PRODUCTID ?? '').trim()
}

/** "31/07/2026"; empty for goods without a date. */
export function expiryOf({ EXPIREDDATE }: Pick<SuggestionRow, 'EXPIREDDATE'>): string {
  const date = readDate(EXPIREDDATE)
  return date ? day(date) : ''
}

/** What is still to be moved. */
export function remainder({ QUANTITY, PICKEDQUANTITY }: Suggestion): number {
  return exact(QUANTITY - PICKEDQUANTITY)
}

export function isFinished(row: Suggestion): boolean {
  return row.PICKEDQUANTITY !== 0 && remainder(row) <= 0
}

/** Base units in a pack: what the row's own figures say, else its rate text. Undefined for goods without packs. */
export function packRate(row: Suggestion): number | undefined {
  const { EXCHANGEDQUANTITY: packs, BASICQUANTITY: loose } = row
  return packs > 0 ? exact((remainder(row) - (loose || 0)) / packs) || undefined : namedRate(row)
}

/** What the rate text alone says. */
export function namedRate(row: Pick<SuggestionRow, 'EXCHANGEDQUANTITYUNITRATE'>): number | undefined {
  const named = rate(row.EXCHANGEDQUANTITYUNITRATE)
  return named === 1 ? undefined : named
}

export type Packs = Pick<SuggestionRow, 'EXCHANGEDQUANTITY' | 'BASICQUANTITY'>

/** `wholePacks`, under a row's names. */
export function packsOf(quantity: number, perPack: number | undefined): Packs {
  const { packs, loose } = wholePacks(quantity, perPack)
  return { EXCHANGEDQUANTITY: packs, BASICQUANTITY: loose }
}

/** So much of a row's goods. What the server has moved loose stays loose. */
export function inPacks(quantity: number, row: Suggestion): Packs {
  return packsOf(quantity, row.EXCHANGEDQUANTITY > 0 ? packRate(row) : undefined)
}
