import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { message } from '@/module/whs/data/pushMessages'
import { queueFailure } from '@/module/whs/shared/gates/syncTexts'
import { serverLog } from '@/module/whs/shared/serverLog/serverLog'
import { refillTerms, type MoveTerms } from '../shared/booking/replenishMessages'
import { unitMoves } from '../shared/booking/unitMoves'
import { logged, notRecorded, WorkRecorder } from '../shared/booking/WorkRecorder'
import { countedStock, type BookedStock } from '../shared/count/reserve/bookedStock'
import { ReserveCount } from '../shared/count/reserve/ReserveCount'
import { bufferAlias } from '../shared/line/bufferAlias'
import { LineChoice, usualLines } from '../shared/line/LineChoice'
import { mayLeaveRest } from '../shared/pallet/mayLeaveRest'
import { Pallet } from '../shared/pallet/Pallet'
import { stockChecks } from '../shared/quantity/quantityChecks'
import { loweringStock } from '../shared/rows/afterPut'
import { groupOf } from '../shared/rows/groupOf'
import { productOf } from '../shared/rows/suggestions'
import { mayLeaveGoods } from '../shared/take/mayLeaveGoods'
import { ProvedEntry } from '../shared/take/ProvedEntry'
import { groupKey, rowKey, takeOf, type Take } from '../shared/take/takes'
import { afterCount } from './afterCount'
import { LetterTake } from './LetterTake'
import { mergeMessage, mergeTarget, type MergeTarget } from './palletMerge'

/** `take` brought the worker to the pallet. Its shelf is counted, goods of it are put, and then it goes somewhere. */
type Step =
  | { at: 'start' }
  | { at: 'take' | 'count' | 'choose'; take: LetterTake }
  | { at: 'put'; take: LetterTake; put: ProvedEntry }
  /** Without a target it goes back to its own shelf. */
  | { at: 'pallet'; take: LetterTake; target?: MergeTarget }

/** Refills a line of shelves pallet by pallet. Each shelf is proved by its check letter. */
export class AddProductLocationInventory_AlphabetController extends Screen {
  step: Step = { at: 'start' }
  readonly lines: LineChoice
  readonly pallet = new Pallet(this.app)
  readonly count = new ReserveCount(this.app, this.pallet, (booked) => this.#AcceptAfterStartStockCount(booked))
  readonly #recorder: WorkRecorder

  constructor(app: PageApp) {
    super(app)
    const log = serverLog(app, 'AddProductLocationInventory_AlphabetController')
    this.#recorder = new WorkRecorder(app, logged(log, notRecorded))
    this.lines = new LineChoice(app, {
      ...usualLines,
      unreadable: (reason) => log(queueFailure, reason, 'CheckExistMessagePush'),
    })
  }

  get #terms(): MoveTerms {
    return refillTerms(this.app, this.lines.loader.helpers)
  }

  /** "ĐI CHÂM HÀNG" under the lines. */
  GetProductSelectedLocationLine(): void {
    if (this.lines.takeLines()) void this.#NextProduct()
  }

  /** The arrow, during a trip. */
  async leaveTrip(): Promise<void> {
    if (await this.mayLeave()) this.step = { at: 'start' }
  }

  /** Whichever way the trip is left, it asks before it gives up a put or the way to the shelf of a merge. */
  async mayLeave(): Promise<boolean> {
    if (this.step.at === 'put') return mayLeaveGoods(this.app)
    if (this.step.at !== 'pallet' || !this.step.target) return true
    const { take, target } = this.step
    return mayLeaveRest(this.app, take.goods.total.FROMLOCATIONSYMBOL, target.TOLOCATIONSYMBOL)
  }

  /** "CHÂM HÀNG". Nothing is taken until the pallet is read, so a further press only asks again. */
  async BeginAddProduct(): Promise<void> {
    if (this.step.at !== 'take') return
    const { take } = this.step
    const { goods } = take
    if (!take.confirm()) return
    const upToDate = await this.lines.loader.gate.open()
    if (!upToDate || !(await this.pallet.load(goods.total, 'WHSPutAwayProductByLocationID', upToDate))) return
    this.#beginPut(take, { ...goods, alias: bufferAlias(this.app.settings.bufferAreas, goods.total) })
  }

  /** "BỎ QUA SẢN PHẨM NÀY": what a colleague has taken already is passed, as after a count of 0. */
  async IgnoreProduct(): Promise<void> {
    if (this.step.at !== 'take') return
    const { take } = this.step
    const upToDate = await this.lines.loader.gate.open()
    if (!upToDate) return
    this.step = { at: 'count', take }
    const asked = take.goods.shares.map(({ row }) => row)
    if (await this.count.begin(take.goods.total, upToDate, { asked })) await this.#AcceptAfterStartStockCount([])
  }

  /** "BỎ QUA" under the count. */
  leaveCount(): void {
    if (this.step.at === 'count') this.step = { at: 'take', take: this.step.take }
  }

  async #AcceptAfterStartStockCount(booked: BookedStock[]): Promise<void> {
    if (this.step.at !== 'count') return
    const { take } = this.step
    this.lines.work.recorded((rows) => afterCount(rows, take.suggested, booked))
    if (countedStock(booked) <= 0) return this.TakeReturnPallet()
    take.counted(booked)
    this.step = { at: 'take', take }
  }

  /** "ĐÃ CHỌN XONG" */
  ChoicePickedProduct(index: number): void {
    if (this.step.at === 'choose') this.#beginPut(this.step.take, this.pallet.choose(index))
  }

  /** "QUAY LẠI": what was to be put is left for a later trip. */
  backToChoice(): void {
    if (this.step.at === 'put') this.step = { at: 'choose', take: this.step.take }
  }

  /** "XÁC NHẬN CHÂM HÀNG" */
  async Accept(): Promise<void> {
    if (this.step.at !== 'put') return
    const { take } = this.step
    const put = this.step.put.confirmed()
    if (!put) return
    const messages = put.shares
      .filter(({ quantity }) => quantity > 0)
      .map((share) =>
        message('Châm hàng Alphabet', unitMoves(share, { ...this.#terms, status: share.row.INVENTORYSTATUSID })),
      )
    if (!(await this.#recorder.record(messages, undefined, put.shares))) return
    // The put must not be confirmed again while the server is asked about the pallet.
    this.step = { at: 'choose', take }
    for (const share of put.shares) {
      this.lines.work.recorded((rows) => loweringStock(rows, share.row, share.quantity, rowKey))
      this.pallet.lower(share)
    }
    if (this.pallet.ListProductInPallet.length === 0) await this.TakeReturnPallet()
  }

  /**
   * Ends the work on the pallet; also "BỎ QUA" under its other products. An empty one has nowhere to go, and one from which
   * goods are still to be taken stays where they are looked for.
   */
  async TakeReturnPallet(): Promise<void> {
    if (this.step.at === 'start') return
    const { take } = this.step
    const stock = this.pallet.ListPutawayProductSearch
    if (stock.length === 0) return this.#NextProduct()
    const { FROMLOCATIONID } = take.goods.total
    const isNeeded = this.lines.loader.lstProduct.some(
      (row) => row.FROMLOCATIONID === FROMLOCATIONID && stock.some((goods) => productOf(goods) === productOf(row)),
    )
    const target = isNeeded ? undefined : await mergeTarget(this.app, stock, FROMLOCATIONID)
    this.step = { at: 'pallet', take, target }
  }

  /** The right letter, or "ĐÃ XONG", where the pallet went. Only a merge moves stock. */
  async NextAddProduct(): Promise<void> {
    if (this.step.at !== 'pallet') return
    const { target } = this.step
    const merge = target && mergeMessage(this.pallet.ListPutawayProductSearch, target, this.#terms)
    if (!merge || (await this.#recorder.record([merge]))) await this.#NextProduct()
  }

  async #NextProduct(): Promise<void> {
    const { work } = this.lines
    const [head] = work.lstProductSeleted
    if (!head) {
      this.step = { at: 'start' }
      return this.lines.linesDone()
    }
    const group = groupOf(head, work.lstProductSeleted, groupKey)
    work.passed(() => group.others)
    this.step = { at: 'take', take: new LetterTake(this.app, takeOf(group)) }
  }

  #beginPut(take: LetterTake, goods: Take): void {
    const put = new ProvedEntry(this.app, goods, {
      work: 'châm',
      cap: 'onConfirming',
      checks: stockChecks,
      byUnit: true,
    })
    this.step = { at: 'put', take, put }
  }
}
