import { Part } from '@/app/Part'
import { ScanSteps } from '../shared/proof/ScanSteps'
import { QuantityEntry } from '../shared/quantity/QuantityEntry'
import { remainder, type Suggestion } from '../shared/rows/suggestions'

const symbolOf = { from: 'FROMLOCATIONSYMBOL', to: 'TOLOCATIONSYMBOL' } as const
type Side = keyof typeof symbolOf

/** The scans and the quantity at a reserve shelf or a pick shelf. Who stays at a shelf doesn't scan it again. */
export class ShelfStop extends Part {
  readonly scans = new ScanSteps(this.app)
  readonly entry = new QuantityEntry(this.app)
  /** Symbols of the shelves that were scanned last. */
  #standsAt = { from: '', to: '' }

  /** Proposes `quantity`; the box takes no more than the row asks for. */
  begin(side: Side, row: Suggestion, quantity = remainder(row)): void {
    this.scans.begin(row, [side, 'product'])
    if (this.#standsAt[side] === row[symbolOf[side]]) this.scans.pass()
    this.entry.begin(quantity, remainder(row))
  }

  async scan(code: string): Promise<void> {
    const { awaited, infoProductLocation: row } = this.scans
    await this.scans.scan(code)
    if (row && awaited && awaited !== 'product' && awaited !== this.scans.awaited)
      this.#standsAt[awaited] = row[symbolOf[awaited]]
  }

  /** The quantity. Null while a scan is awaited and, with a text for the worker, when the box holds none. */
  confirmed(): number | null {
    return this.scans.isConfirmQuantity ? this.entry.confirmed() : null
  }

  /** The next shelf of that side is scanned, whichever it is. */
  forget(side: Side): void {
    this.#standsAt[side] = ''
  }
}
