import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { checkLetter } from '@/lib/locationCode'
import type { BookedStock } from '../shared/count/reserve/bookedStock'
import { provesProduct } from '../shared/proof/shelfScans'
import { takeChecks } from '../shared/quantity/quantityChecks'
import { reserveKeys } from '../shared/rows/rowOrder'
import { PutEntry } from '../shared/take/PutEntry'
import { withinCount, type Take } from '../shared/take/takes'

/** What the worker came to a pallet for, and its proofs. It can't be changed before the put. See `TakeStep.vue`. */
export class LetterTake extends Part {
  awaited: 'letter' | 'product' | 'confirmation'
  /** What was suggested, or as much of it as a count has found. */
  goods: Take
  readonly suggested: Take

  constructor(app: App, suggested: Take) {
    super(app)
    this.goods = this.suggested = suggested
    this.awaited = checkLetter(reserveKeys(suggested.total)) ? 'letter' : 'product'
  }

  shelfProved(): void {
    this.awaited = 'product'
  }

  scanProduct(code: string): void {
    if (provesProduct(this.app, code, this.goods.total)) this.awaited = 'confirmation'
  }

  /** The shelf was counted, and holds this. */
  counted(booked: BookedStock[]): void {
    this.goods = withinCount(this.suggested, booked)
  }

  /** False, and a text for the worker, when so much can't be taken: then the product can be skipped and counted again. */
  confirm(): boolean {
    const entry = new PutEntry(this.app, this.goods, { work: 'lấy', cap: 'onConfirming', checks: takeChecks })
    if (entry.confirmed()) return true
    this.awaited = 'product'
    return false
  }
}
