import { Part } from '@/app/Part'
import { ProductProof } from '@/module/whs/shared/productProof/ProductProof'
import { productOf, type Suggestion } from '../rows/suggestions'
import { isLabelOf, wrongShelf } from './shelfScans'

/** The reserve shelf, the product, the pick shelf. */
export type Scan = 'from' | 'product' | 'to'

/** The scans that prove one row, in the order that the screen gives. `ScannedRow.vue` shows them. */
export class ScanSteps extends Part {
  /** As it is worked: its pick shelf may be another than was suggested. */
  infoProductLocation?: Suggestion
  order: Scan[] = []
  /** Those of `order` that are proved. */
  proved: Scan[] = []
  /** Counts the rows, so that each gets boxes and buttons of its own. */
  turn = 0
  readonly #proof = new ProductProof(this.app)

  get awaited(): Scan | undefined {
    return this.order[this.proved.length]
  }

  /** The row has had all of its scans. */
  get isConfirmQuantity(): boolean {
    return this.infoProductLocation !== undefined && !this.awaited
  }

  begin(row: Suggestion, order: Scan[]): void {
    this.infoProductLocation = row
    this.order = order
    this.proved = []
    this.turn++
  }

  /** The goods go to another shelf than was suggested. */
  redirect(shelf: Pick<Suggestion, 'TOLOCATIONID' | 'TOLOCATIONSYMBOL'>): void {
    if (this.infoProductLocation) this.infoProductLocation = { ...this.infoProductLocation, ...shelf }
  }

  /** No row is at hand. */
  end(): void {
    this.infoProductLocation = undefined
    this.order = []
    this.proved = []
    this.turn++
  }

  /** For whatever is scanned. A wrong code is told, and the same scan stays awaited. */
  async scan(code: string): Promise<void> {
    const { awaited, turn, infoProductLocation: row } = this
    if (!awaited || !row) return
    const isRight =
      awaited === 'product'
        ? await this.#proof.scanProduct(code, productOf(row))
        : this.#scanShelf(code, awaited === 'from' ? row.FROMLOCATIONSYMBOL : row.TOLOCATIONSYMBOL)
    // The worker may have gone on while the product was looked up.
    if (isRight && turn === this.turn && awaited === this.awaited) this.pass()
  }

  /** The awaited scan is proved otherwise. */
  pass(): void {
    if (this.awaited) this.proved.push(this.awaited)
  }

  #scanShelf(code: string, symbol: string): boolean {
    const isRight = isLabelOf(code, symbol)
    if (!isRight) this.app.alert(wrongShelf(symbol))
    return isRight
  }
}
