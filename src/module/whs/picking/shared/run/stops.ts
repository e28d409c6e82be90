import { sum } from '@/lib/exact'
import { compare, parse } from '@/lib/locationCode'
import type { ConvertQuantityUnit, RequestProduct } from '@/module/whs/data/picking/records'

/** Lines of which something is left to pick, at a shelf that has it. */
export function pickable<Line extends RequestProduct>(lines: Line[]): Line[] {
  return lines.filter(
    (line) => line.InstockQuantity > 0 && line.LocationID && line.RequestQuantity > line.PickedQuantity,
  )
}

/** The lines in the order in which their shelves are passed; lines of one shelf stay as they are. */
export function inWalkingOrder<Line extends AtShelf>(lines: Line[], storeId: string | number): Line[] {
  return lines
    .map((line) => ({ line, keys: parse(line.LocationSymbol, storeId) ?? {} }))
    .sort((one, other) => compare(one.keys, other.keys))
    .map(({ line }) => line)
}

/** Lines that agree in these values are picked together. A screen that tells lines apart by more adds to them. */
export function stopKey({
  LocationID,
  ProductID,
  ConvertQuantityUnit,
}: Pick<RequestProduct, 'LocationID' | 'ProductID' | 'ConvertQuantityUnit'>): unknown[] {
  return [LocationID, ProductID, ConvertQuantityUnit.ExchangeQuantityUnitName]
}

/** For `isDuplicate`: lines of one delivery. */
export function expiresWith(line: Pick<RequestProduct, 'ExpiredDate'>, first: typeof line): boolean {
  return line.ExpiredDate === first.ExpiredDate
}

/** The server may send one line twice, each time with a number of its own. Only the first is picked. */
export function withoutCopies<Line extends RequestProduct>(lines: Line[]): Line[] {
  const seen = new Set<string>()
  return lines.filter((line) => {
    const asSent = JSON.stringify({ ...line, AllocatedProductID: '', Stt: 0 })
    return !seen.has(asSent) && seen.add(asSent)
  })
}

/** One product to take at one shelf: its first line, with what all of its lines add up to. */
export type PickStop<Line = RequestProduct> = Omit<Line, 'ConvertQuantityUnit'> & {
  lines: Line[]
  /** Base units asked for. */
  Quantity: number
  /** Base units that the picker confirms. */
  TotalQuantity: number
  /** The picker has typed how many there are of some unit. */
  isCounted?: boolean
  /** In packs, and `TotalBasicQuantity` base units beside them. */
  ConvertQuantityUnit: ConvertQuantityUnit & { TotalBasicQuantity: number }
}

export function stopOf<Line extends Pick<RequestProduct, 'InstockQuantity' | 'ConvertQuantityUnit'>>(
  lines: Line[],
): PickStop<Line> {
  const first = lines[0]!
  const quantity = sum(lines, (line) => line.InstockQuantity)
  return {
    ...first,
    lines,
    Quantity: quantity,
    TotalQuantity: quantity,
    ConvertQuantityUnit: {
      ...first.ConvertQuantityUnit,
      ExchangeQuantity: sum(lines, (line) => Math.max(0, line.ConvertQuantityUnit.ExchangeQuantity)),
      TotalBasicQuantity: sum(lines, (line) => Math.max(0, line.ConvertQuantityUnit.BasicQuantity)),
    },
  }
}

export interface AtShelf {
  /** Code of the shelf; "/" and its store may follow. */
  LocationSymbol: string | null
}
