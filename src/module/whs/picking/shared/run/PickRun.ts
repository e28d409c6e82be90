import type { App } from '@/app/App'
import { ReactiveState } from '@/app/ReactiveState'
import { sum } from '@/lib/exact'
import { compare, parse, shelfPart } from '@/lib/locationCode'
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

/** One product to take at one shelf: its first line, with what all of its lines add up to. */
export type PickStop<Line = RequestProduct> = Omit<Line, 'ConvertQuantityUnit'> & {
  lines: Line[]
  /** Base units asked for. */
  Quantity: number
  /** Base units that the picker confirms. */
  TotalQuantity: number
  /** In packs, and `TotalBasicQuantity` base units beside them. */
  ConvertQuantityUnit: ConvertQuantityUnit & { TotalBasicQuantity: number }
}

export function stopOf<Line extends RequestProduct>(lines: Line[]): PickStop<Line> {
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

interface AtShelf {
  /** Code of the shelf; "/" and its store may follow. */
  LocationSymbol: string | null
}

export interface PickRunRules<Line, Stop> {
  /** Lines anywhere in the list that agree with the first one in these values make up its stop. */
  key: (line: Line) => unknown[]
  /** The stop as the picker sees it. The lines themselves stay as they are. */
  stop: (lines: Line[]) => Stop
  /** The picker has something new to do: go to the stop's shelf, or take its product there. Voice screens say so. */
  prompt?: (stop: Stop, next: 'shelf' | 'product') => void
  /** Milliseconds for which the page is covered when the next product stands at the same shelf: a tap too many is not for it. */
  sameShelfCover?: number
}

/** How a stop is left, where that differs from the usual. */
export interface Leaving<Line> {
  /** What is left of a short pick. Its stop comes next. */
  rest?: Line[]
  /** Lines that go with the stop; absent: those that made it up. */
  leaves?: (line: Line) => boolean
  /** Nothing is prompted, and the next shelf has to be proved, also when it is the same. */
  silent?: boolean
}

/** The walk from shelf to shelf. At each stop the picker proves the shelf, then the product, and confirms or skips. */
export class PickRun<Line extends AtShelf, Stop extends AtShelf> extends ReactiveState {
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
  #locationsumboltemp: string | null = null

  constructor(app: App, rules: PickRunRules<Line, Stop>) {
    super()
    this.#app = app
    this.#rules = rules
  }

  /** Begins with the first of `lines`, which come in walking order. */
  start(lines: Line[]): void {
    this.#locationsumboltemp = null
    this.#goTo(lines)
    this.#prompt()
  }

  /** For a scan of the shelf's label. */
  scanLocation(code: string): void {
    const expected = shelfOf(this.infoProduct!)
    if (code === expected) this.atShelf()
    else this.#app.alert('Scan sai vị trí. Vui lòng scan lại vị trí ' + expected)
  }

  /** The picker has proved the shelf, by whatever means the screen has. */
  atShelf(): void {
    this.#locationsumboltemp = shelfOf(this.infoProduct!)
    this.IsScanLocation = false
    this.IsScanProduct = true
    this.#prompt()
  }

  /** Leaves the stop, confirmed or skipped. At the same shelf the next product is awaited at once. */
  next({ rest = [], leaves, silent = false }: Leaving<Line> = {}): void {
    const [first] = this.lstRequestProduct
    if (!first) return
    const done = this.#keyOf(first)
    leaves ??= (line) => this.#keyOf(line) === done
    if (silent) this.#locationsumboltemp = null
    this.#goTo([...rest, ...this.lstRequestProduct.filter((line) => !leaves(line))])
    const { sameShelfCover } = this.#rules
    if (this.IsScanProduct && sameShelfCover) void this.#app.busy(this.#app.life.wait(sameShelfCover))
    if (!silent) this.#prompt()
  }

  #goTo(lines: Line[]): void {
    this.lstRequestProduct = lines
    const [first] = lines
    const key = first && this.#keyOf(first)
    this.infoProduct = first ? this.#rules.stop(lines.filter((line) => this.#keyOf(line) === key)) : null
    this.isConfirmQuantity = false
    this.IsScanProduct = first !== undefined && shelfOf(first) === this.#locationsumboltemp
    this.IsScanLocation = !this.IsScanProduct
  }

  #prompt(): void {
    if (this.infoProduct) this.#rules.prompt?.(this.infoProduct as Stop, this.IsScanProduct ? 'product' : 'shelf')
  }

  #keyOf(line: Line): string {
    return JSON.stringify(this.#rules.key(line))
  }
}

function shelfOf({ LocationSymbol }: AtShelf): string {
  return shelfPart(LocationSymbol ?? '')
}
