import { toRaw } from 'vue'
import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { shelfPart } from '@/lib/locationCode'
import { reopenWhenOld } from './reopenWhenOld'
import type { AtShelf } from './stops'

export interface PickRunRules<Line, Stop> {
  /** Lines anywhere in the list that agree with the first one in these values make up its stop. */
  key: (line: Line) => unknown[]
  /** The stop as the picker sees it. The lines themselves stay as they are. */
  stop: (lines: Line[]) => Stop
  /** True for a line that leaves with the stop of `first` without being picked. It waits for the next walk. */
  isDuplicate?: (line: Line, first: Line) => boolean
  /** The picker has something new to do: go to the stop's shelf, or take its product there. Voice screens say so. */
  prompt?: (stop: Stop, next: 'shelf' | 'product') => void
  /** The walk is over, or was left: its last prompt asks for nothing any more. */
  silence?: () => void
  /** Milliseconds for which the page is covered when the next product stands at the same shelf: a tap too many is not for it. */
  sameShelfCover?: number
}

/** How a stop is left, where that differs from the usual. */
export interface Leaving<Line> {
  /** What is left of a short pick. Its stop comes next, with all of these lines. */
  rest?: Line[]
  /** Lines that go with the stop; absent: those that made it up. */
  leaves?: (line: Line) => boolean
  /** Nothing is prompted, and the next shelf has to be proved, also when it is the same. */
  silent?: boolean
}

/** The walk from shelf to shelf. At each stop the picker proves the shelf, then the product, and confirms or skips. */
export class PickRun<Line extends AtShelf, Stop extends AtShelf> extends Part {
  /** Lines that are left, those of the stop included. */
  lstRequestProduct: Line[] = []
  /** The stop; null when nothing is left. */
  infoProduct: Stop | null = null
  /** Stops so far. It tells a stop from the one before, even at the same shelf with the same product. */
  stopsMade = 0
  /** The goods of some stop of this walk were left where they are: the chosen areas aren't finished. */
  hasSkipped = false
  /** What the stop awaits next. Each screen asks for proofs of its own, and for the quantity last. */
  awaited: 'shelf' | 'product' | 'destination' | 'quantity' = 'shelf'
  readonly #rules: PickRunRules<Line, Stop>
  /** Shelf that was proved last. */
  #locationsumboltemp: string | null = null
  #reachedAt = 0

  constructor(app: App, rules: PickRunRules<Line, Stop>) {
    super(app)
    this.#rules = rules
    reopenWhenOld(app, () => (this.infoProduct ? this.#reachedAt : undefined))
  }

  get isAtShelf(): boolean {
    return this.awaited !== 'shelf'
  }

  /** The one at hand included. */
  get stopsLeft(): number {
    return new Set(toRaw(this.lstRequestProduct).map((line) => JSON.stringify(this.#rules.key(line)))).size
  }

  /** Begins with the first of `lines`, which come in walking order. */
  start(lines: Line[]): void {
    this.#locationsumboltemp = null
    this.hasSkipped = false
    this.#goTo(lines)
    this.#prompt()
  }

  /** For a scan of the shelf's label. */
  scanLocation(code: string): void {
    const expected = shelfOf(this.infoProduct!)
    if (code === expected) this.atShelf()
    else this.app.alert('Scan sai vị trí. Vui lòng scan lại vị trí ' + expected)
  }

  /** The picker has proved the shelf, by whatever means the screen has. */
  atShelf(): void {
    this.#locationsumboltemp = shelfOf(this.infoProduct!)
    this.awaited = 'product'
    this.#prompt()
  }

  /** What `stop` awaited is proved. An answer that comes late changes nothing. */
  proceed(to: 'destination' | 'quantity', stop: Stop | null = this.infoProduct): void {
    if (this.infoProduct === stop && this.awaited !== 'quantity') this.awaited = to
  }

  /** Some of the stop's lines are done, and others are left: it stays open, with all that was proved. */
  drop(done: Line[]): void {
    const isHere = this.#belongsWith(this.lstRequestProduct[0]!)
    const left = this.lstRequestProduct.filter((line) => !done.includes(line))
    const here = left.filter(isHere)
    // The first line tells which the stop is.
    this.lstRequestProduct = [...new Set([...here, ...left])]
    this.infoProduct = this.#rules.stop(here)
  }

  /** Leaves the stop, confirmed or skipped. At the same shelf the next product is awaited at once. */
  next({ rest = [], leaves, silent = false }: Leaving<Line> = {}): void {
    // Read as reactive ones, a long walk's lines would keep the picker waiting at every stop.
    const lines = toRaw(this.lstRequestProduct)
    const [first] = lines
    if (!first) return
    leaves ??= this.#belongsWith(first)
    if (silent) this.#locationsumboltemp = null
    this.#goTo([...rest, ...lines.filter((line) => !leaves(line))], rest)
    const { sameShelfCover } = this.#rules
    if (this.isAtShelf && sameShelfCover) void this.app.busy(this.app.life.wait(sameShelfCover))
    if (!silent) this.#prompt()
  }

  /** Ends the walk midway. */
  leave(): void {
    this.#goTo([])
  }

  #goTo(lines: Line[], rest: Line[] = []): void {
    const { stop, isDuplicate, silence } = this.#rules
    this.lstRequestProduct = lines
    const [first] = lines
    const counts = (line: Line) => line === first || rest.includes(line) || !isDuplicate?.(line, first!)
    this.infoProduct = first ? stop(lines.filter(this.#belongsWith(first)).filter(counts)) : null
    this.stopsMade++
    this.#reachedAt = Date.now()
    if (!first) silence?.()
    this.awaited = first && shelfOf(first) === this.#locationsumboltemp ? 'product' : 'shelf'
  }

  #prompt(): void {
    if (this.infoProduct) this.#rules.prompt?.(this.infoProduct as Stop, this.isAtShelf ? 'product' : 'shelf')
  }

  /** Tells the lines of one stop. A value that is left out is the same as null. */
  #belongsWith(first: Line): (line: Line) => boolean {
    const { key } = this.#rules
    const values = key(first)
    return (line) => {
      const own = key(line)
      return own.length === values.length && own.every((value, index) => (value ?? null) === (values[index] ?? null))
    }
  }
}

function shelfOf({ LocationSymbol }: AtShelf): string {
  return shelfPart(LocationSymbol ?? '')
}
