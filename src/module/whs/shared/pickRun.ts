import type { App } from '@/app/App'
import { compare, parse, shelfPart } from '@/app/locationCode'
import { ReactiveState } from '@/app/ReactiveState'
import { sum, type PackUnit } from './packUnits'

/** What one order line takes at one shelf. */
export interface PickLine {
  LocationID: number
  /** Code of the shelf, "/" and the store that holds it. */
  LocationSymbol: string
  ProductID: string
  /** Order of the line. */
  VoucherConcernList: { VoucherConcern: string }[]
  RequestQuantity: number
  PickedQuantity: number
  /** What the line takes at this shelf. */
  InstockQuantity: number
  ConvertQuantityUnit: {
    /** The quantity in packs, and what is left in base units. */
    ExchangeQuantity: number
    BasicQuantity: number
    ExchangeQuantityUnitName: string
    ExchangeQuantityRateDisplay: string
  }
  listExchangeQuantityUnit: PackUnit[]
}

/** Lines of which something is left to pick, at a shelf that has it. */
export function pickable<Line extends PickLine>(lines: Line[]): Line[] {
  return lines.filter((line) => line.InstockQuantity && line.LocationID && line.RequestQuantity > line.PickedQuantity)
}

/** The lines in the order in which their shelves are passed; lines of one shelf stay as they are. */
export function inWalkingOrder<Line extends Pick<PickLine, 'LocationSymbol'>>(lines: Line[], storeId: string | number): Line[] {
  return lines
    .map((line) => ({ line, keys: parse(line.LocationSymbol, storeId) ?? {} }))
    .sort((one, other) => compare(one.keys, other.keys))
    .map(({ line }) => line)
}

export function orderOf({ VoucherConcernList }: Pick<PickLine, 'VoucherConcernList'>): string {
  return VoucherConcernList[0]!.VoucherConcern
}

/** Lines that agree in these values are picked together. A screen that tells lines apart by more adds to them. */
export function stopKey({ LocationID, ProductID, ConvertQuantityUnit }: PickLine): unknown[] {
  return [LocationID, ProductID, ConvertQuantityUnit.ExchangeQuantityUnitName]
}

/** One product to take at one shelf: its first line, with what all of its lines add up to. */
export type PickStop<Line extends PickLine> = Line & {
  lines: Line[]
  /** Base units asked for. */
  Quantity: number
  /** Base units that the picker confirms. */
  TotalQuantity: number
  ConvertQuantityUnit: { TotalBasicQuantity: number }
}

export function stopOf<Line extends PickLine>(lines: Line[]): PickStop<Line> {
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

export interface PickRunRules<Line extends PickLine, Stop> {
  /** Lines anywhere in the list with the values of the first one make up its stop. */
  key: (line: Line) => unknown[]
  /** The stop as the picker sees it. The lines themselves stay as they are. */
  stop: (lines: Line[]) => Stop
}

/** The walk from shelf to shelf. At each stop the picker proves the shelf, then the product, and confirms or skips. */
export class PickRun<Line extends PickLine, Stop extends PickStop<Line> = PickStop<Line>> extends ReactiveState {
  /** Lines that are left, those of the stop included. */
  lstRequestProduct: Line[] = []
  /** The stop; null when nothing is left. */
  infoProduct: Stop | null = null
  /** The shelf is awaited. */
  IsScanLocation = true
  /** The picker is at the shelf. */
  IsScanProduct = false
  /** The product is the right one. */
  isConfirmQuantity = false
  readonly #app: App
  readonly #rules: PickRunRules<Line, Stop>
  /** Shelf that was proved last. */
  #locationsumboltemp = ''

  constructor(app: App, rules: PickRunRules<Line, Stop>) {
    super()
    this.#app = app
    this.#rules = rules
  }

  /** Begins with the first of `lines`, which come in walking order. */
  start(lines: Line[]): void {
    this.#locationsumboltemp = ''
    this.#goTo(lines)
  }

  scanLocation(code: string): void {
    const expected = shelfPart(this.infoProduct!.LocationSymbol)
    if (code === expected) this.atShelf()
    else this.#app.alert('Scan sai vị trí. Vui lòng scan lại vị trí ' + expected)
  }

  /** The shelf was proved, by whatever means the screen has. */
  atShelf(): void {
    this.#locationsumboltemp = shelfPart(this.infoProduct!.LocationSymbol)
    this.IsScanLocation = false
    this.IsScanProduct = true
  }

  /** Leaves the stop, confirmed or skipped, for the next one: at the same shelf the product is awaited at once. `rest` comes first. */
  next(rest: Line[] = []): void {
    const done = this.#keyOf(this.lstRequestProduct[0]!)
    this.#goTo([...rest, ...this.lstRequestProduct.filter((line) => this.#keyOf(line) !== done)])
  }

  #goTo(lines: Line[]): void {
    this.lstRequestProduct = lines
    const [first] = lines
    const key = first && this.#keyOf(first)
    this.infoProduct = first ? this.#rules.stop(lines.filter((line) => this.#keyOf(line) === key)) : null
    this.isConfirmQuantity = false
    this.IsScanProduct = first !== undefined && shelfPart(first.LocationSymbol) === this.#locationsumboltemp
    this.IsScanLocation = !this.IsScanProduct
  }

  #keyOf(line: Line): string {
    return JSON.stringify(this.#rules.key(line))
  }
}
