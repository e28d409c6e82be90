import type { App } from '@/app/App'
import { reportShortage } from '../../shared/reasons/skipReport'
import type { Leaving } from '../../shared/run/PickRun'
import { VoiceRun } from '../../shared/voice/VoiceRun'
import type { LetterOrder } from '../order/LetterOrder'
import { isSameGoods, stopRules, type LetterLine, type LetterStop } from './letterStop'

/** After a stop that books nothing the page is covered so long: a tap too many is not for the next one. */
const skipCover = 500

export interface LetterRunRules {
  job: LetterOrder
  /** The picker stands before a product. */
  atProduct: () => Promise<void>
  /** No stop is left. */
  ended: () => Promise<void>
}

/** The walk through the ticked areas, and the ways in which a stop is left. */
export class LetterRun extends VoiceRun<LetterLine, LetterStop> {
  /** Goods were missing: the walk ends with a new suggestion. */
  IsCancel = false
  /** Changes with every pick, so that the picker sees that it was taken. */
  bgColorConfirmPickProduct = true
  readonly #rules: LetterRunRules

  constructor(app: App, rules: LetterRunRules) {
    super(app, { ...stopRules, closing: 'never', sameShelfCover: 0 })
    this.#rules = rules
  }

  get stop(): LetterStop {
    return this.infoProduct!
  }

  /**
   * The walk still comes to the product on this shelf: to another batch, device or status of it, or to other packs. A count
   * to 0 is of the whole product, and that pick would be refused: it is left to the last of them.
   */
  get comesHereAgain(): boolean {
    return this.#othersHere.length > 0
  }

  /** The same where nothing was taken: then other packs leave the walk too. */
  get comesToOthersHere(): boolean {
    const first = this.stop.lines[0]!
    return this.#othersHere.some((line) => !isSameGoods(line, first))
  }

  override atShelf(): void {
    super.atShelf()
    void this.#rules.atProduct()
  }

  /** The pick is recorded; its `rest` comes next. */
  picked(rest: LetterLine[]): Promise<void> {
    this.bgColorConfirmPickProduct = !this.bgColorConfirmPickProduct
    return this.#advance({ rest })
  }

  /** Nothing was taken: the goods leave the walk in all of their packs. */
  tookNothing(): Promise<void> {
    const first = this.stop.lines[0]!
    return this.#leaveUnpicked({ leaves: (line) => isSameGoods(line, first) })
  }

  /** The picker passes the stop over as sold out. Nothing is said, and the next shelf has to be proved. */
  passOver(): Promise<void> {
    this.IsCancel = true
    this.prompter.silence()
    this.CancelPickProduct()
    return this.#leaveUnpicked({ silent: true })
  }

  /** Tells the server that the stop's goods weren't there. */
  CancelPickProduct(): void {
    const { stop } = this
    reportShortage(this.app, { ...stop, Quantity: stop.TotalQuantity, VoucherConcern: this.#rules.job.code })
  }

  /** Lines of the product on this shelf that aren't the stop's. */
  get #othersHere(): LetterLine[] {
    const { lines, LocationID, ProductID } = this.stop
    return this.lstRequestProduct.filter(
      (line) => line.LocationID === LocationID && line.ProductID === ProductID && !lines.includes(line),
    )
  }

  #leaveUnpicked(leaving: Leaving<LetterLine>): Promise<void> {
    void this.app.busy(this.app.life.wait(skipCover))
    return this.#advance(leaving, true)
  }

  async #advance(leaving: Leaving<LetterLine>, isUnpicked = false): Promise<void> {
    this.next(leaving)
    if (this.isAtShelf) return this.#rules.atProduct()
    if (this.infoProduct) return
    this.IsCancel ||= isUnpicked
    await this.#rules.ended()
  }
}
