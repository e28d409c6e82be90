import { compare, parse, type LocationKeys } from '@/lib/locationCode'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'

/** By a text without regard to case, so "A-10" before "A-9". Equal rows keep their order; one without the text is last. */
export function inTextOrder<Row>(rows: Row[], textOf: (row: Row) => string | null | undefined): Row[] {
  const keyOf = (row: Row): LocationKeys => ({ CharSymbol: textOf(row) || undefined })
  return rows.toSorted((one, other) => compare(keyOf(one), keyOf(other)))
}

export function inAreaOrder<Row extends SuggestionRow>(rows: Row[]): Row[] {
  return inTextOrder(rows, (row) => row.PARENTLOCATIONNAME)
}

type Move = Pick<SuggestionRow, 'FROMLOCATIONSYMBOL' | 'TOLOCATIONSYMBOL' | 'FROMLOCATIONINSTOCKQUANTITY' | 'QUANTITY'>

/** The keys of the pick shelf, and of the reserve shelf under names of their own. */
interface SortKeys extends LocationKeys {
  /** What the move leaves on the reserve shelf. */
  QUANTITYINDEX: number
  CharSymbolFrom?: string
  NumberSymbolFrom?: number
  MidSymbolFrom?: number
  LastNumberSymbolFrom?: number
}

/** `storeId` is the session's store, which may stand in a symbol. */
function sortKeys(row: Move, storeId: number): SortKeys {
  const from = Object.entries(parse(row.FROMLOCATIONSYMBOL, storeId) ?? {})
  return {
    QUANTITYINDEX: row.FROMLOCATIONINSTOCKQUANTITY - row.QUANTITY,
    ...parse(row.TOLOCATIONSYMBOL, storeId),
    ...Object.fromEntries(from.map(([key, value]) => [key + 'From', value])),
  }
}

const compareMoves = (one: SortKeys, other: SortKeys) => compare(one, other) || one.QUANTITYINDEX - other.QUANTITYINDEX

/** The keys of a row's reserve shelf. A row that was never ordered has none. */
export function reserveKeys(row: Move & Partial<SortKeys>): LocationKeys {
  return {
    CharSymbol: row.CharSymbolFrom,
    NumberSymbol: row.NumberSymbolFrom,
    MidSymbol: row.MidSymbolFrom,
    LastNumberSymbol: row.LastNumberSymbolFrom,
  }
}

/** Pick shelf by pick shelf; for one of them first the row that leaves least on its reserve shelf. Copies with their keys. */
export function inShelfOrder<Row extends Move>(rows: Row[], storeId: number): (Row & SortKeys)[] {
  return rows.map((row) => ({ ...row, ...sortKeys(row, storeId) })).sort(compareMoves)
}

/** The first of that order, for whoever needs no other: neither copies nor orders the thousands behind it. */
export function firstInShelfOrder<Row extends Move>(rows: Row[], storeId: number): (Row & SortKeys) | undefined {
  let first: { row: Row; keys: SortKeys } | undefined
  for (const row of rows) {
    const keys = sortKeys(row, storeId)
    if (!first || compareMoves(keys, first.keys) < 0) first = { row, keys }
  }
  return first && { ...first.row, ...first.keys }
}
