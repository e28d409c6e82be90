import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { putMessage, refillTerms, type MoveTerms } from '../../shared/booking/replenishMessages'
import { WorkRecorder } from '../../shared/booking/WorkRecorder'
import { SkipCount } from '../../shared/count/SkipCount'
import { LineChoice, usualLines } from '../../shared/line/LineChoice'
import { drawingPause } from '../handover/drawingPause'
import { readHandBack, writeTask } from '../handover/handoverQr'
import { LineRun } from './LineRun'
import { named, PalletLoads, type LoadPut, type LoadTake } from './PalletLoads'
import { UsedHandBacks } from './UsedHandBacks'

/** A pallet that was handed back, while a run of tasks goes on. */
interface Visit {
  run: LineRun
  /** What the pallet came with. */
  handBack: {
    code: string
    /** Any of its loads may lie on its shelf already, so none opens by itself. */
    isUsed: boolean
  }
}

type Step =
  | { at: 'start' }
  /** `code` is for the driver to scan, and sends them to the reserve shelf. */
  | { at: 'task'; run: LineRun; code: string; shelf: string }
  | { at: 'handBack'; run: LineRun }
  | ({ at: 'take' | 'count' } & Visit & LoadTake)
  | ({ at: 'choose' } & Visit)
  | ({ at: 'put' } & Visit & LoadPut)

/** The floor worker sends a forklift driver for pallets, and puts what they bring onto the pick shelves. */
export class AddProductLocationInventory_StepByStepMainController extends Screen {
  step: Step = { at: 'start' }
  readonly lines: LineChoice
  readonly count: SkipCount
  readonly pallet: PalletLoads
  readonly #recorder = new WorkRecorder(this.app)
  readonly #used = new UsedHandBacks(this.app)

  constructor(app: PageApp) {
    super(app)
    this.lines = new LineChoice(app, { ...usualLines, lines: 'several', countedIn: 'lsttempProduct' })
    this.pallet = new PalletLoads(app, this.lines.loader.gate)
    this.count = new SkipCount(app, this.#recorder)
  }

  get #terms(): MoveTerms {
    return refillTerms(this.app, this.lines.loader.helpers)
  }

  /** "ĐI CHÂM HÀNG" under the lines. */
  async GetProductSelectedLocationLine(): Promise<void> {
    if (!this.lines.takeLines()) return
    const ticked = this.lines.selectionLine
    await this.#nextTask(new LineRun(this.lines))
    // A task that fits no code leaves the choice as it was.
    this.lines.selectionLine = ticked
  }

  /** "QUÉT MÃ QR ĐI RẢI HÀNG", under a task or under the lines. */
  awaitHandBack(): LineRun {
    if (this.step.at === 'start') this.lines.work.passed(() => [])
    const run = this.step.at === 'start' ? new LineRun(this.lines) : this.step.run
    this.step = { at: 'handBack', run }
    return run
  }

  /** The arrow: to the lines, but from a pallet that is being put to the start. */
  async goBack(): Promise<void> {
    if (!(await this.mayLeave())) return
    const isAtPallet = this.step.at === 'count' || this.step.at === 'choose' || this.step.at === 'put'
    this.step = { at: 'start' }
    if (isAtPallet) this.lines.clear()
    else this.lines.backToLines()
  }

  /** Whichever way a pallet is left, it asks: the driver may have closed the code already. */
  async mayLeave(): Promise<boolean> {
    if (!('handBack' in this.step)) return true
    return this.app.confirm(
      'Hàng còn trên pallet chỉ châm tiếp được khi quét lại mã QR trên máy xe nâng. Bạn vẫn muốn thoát?',
    )
  }

  /** Also under a task or the lines, which stay as they are until a hand-back is taken. */
  async ScanQRPicking(code: string): Promise<void> {
    const read = readHandBack(code, this.app.settings.UrlProductImage)
    if ('refusal' in read) return this.app.alert(read.refusal)
    const handBack = { code, isUsed: this.#used.has(code) }
    if (!(await this.#used.mayTake(code))) return
    const run = this.awaitHandBack()
    const { UserName, FullName, listProductGroupInPallet: confirmed } = read.value
    this.lines.loader.helpers.include({ username: UserName, fullname: FullName ?? '' })
    const task = await this.pallet.read(read.value)
    if (confirmed?.length) run.handedBack(task, confirmed)
    const [first, second] = this.pallet.ListProductInPallet
    if (!first) return this.#nextTask(run)
    const visit = { run, handBack }
    if (handBack.isUsed || (second && confirmed?.length)) this.step = { at: 'choose', ...visit }
    else {
      // The worker sees the take only when its quantity is refused.
      this.#showTake(visit, this.pallet.openTake(first))
      this.BeginAddProduct()
    }
  }

  /** "ĐI RẢI HÀNG" */
  BeginAddProduct(): void {
    if (this.step.at !== 'take') return
    const { run, handBack } = this.step
    const put = this.pallet.confirmTake(this.step)
    if (put) this.step = { at: 'put', run, handBack, ...put }
  }

  /** "BỎ QUA SẢN PHẨM NÀY" */
  skip(): void {
    if (this.step.at === 'take') this.step = { ...this.step, at: 'count' }
  }

  /** "BỎ QUA" under the count. */
  leaveCount(): void {
    if (this.step.at === 'count') this.step = { ...this.step, at: 'take' }
  }

  /** "XÁC NHẬN KIỂM KỆ": one count for the load, under its first date. */
  async StockCountQuantity(): Promise<void> {
    if (this.step.at !== 'count') return
    const [step, pallet] = [this.step, this.pallet]
    const shares = pallet.skippedShares(step)
    if (!shares) return
    const stock = await this.count.record(named(step.load, shares[0]!), this.#terms)
    if (stock === null) return
    if (stock > 0) return this.#showTake(step, pallet.counted(step, stock))
    step.run.settled({ ...step.load, shares })
    await this.#nextTask(step.run)
  }

  /** "ĐÃ CHỌN XONG" */
  ChoicePickedProduct(index: number): void {
    if (this.step.at === 'choose') this.#choose(this.step, index)
  }

  /** "QUAY LẠI" */
  backToChoice(): void {
    if (this.step.at !== 'put') return
    const { run, handBack } = this.step
    this.step = { at: 'choose', run, handBack }
  }

  /** "XÁC NHẬN CHÂM HÀNG": a move for each date that was there. */
  async Accept(): Promise<void> {
    if (this.step.at !== 'put') return
    const [step, pallet] = [this.step, this.pallet]
    const put = step.put.confirmed()
    if (!put) return
    const brought = put.shares.filter(({ quantity }) => quantity > 0)
    const moves = brought
      .map((share) => named(step.load, share))
      .map(({ row, quantity }) => putMessage(row, quantity, this.#terms, { additional: '' }))
    if (!(await this.#recorder.record(moves, () => this.#used.add(step.handBack.code, put.total)))) return
    const load = { ...step.load, shares: put.shares }
    const came = { ...load, lines: brought.map(({ row }) => row) }
    if (step.isChosen) step.run.served(load, came)
    else step.run.settled(load.isHandedBack ? load : came)
    pallet.putAway(step)
    const { run, handBack } = step
    const [first, second] = pallet.ListProductInPallet
    if (second || (first && handBack.isUsed)) this.step = { at: 'choose', run, handBack }
    else if (first) this.#choose(step, 0)
    else await this.#nextTask(run)
  }

  #choose({ run, handBack }: Visit, index: number): void {
    this.step = { at: 'put', run, handBack, ...this.pallet.choose(index) }
  }

  async #nextTask(run: LineRun): Promise<void> {
    const task = run.FindSameProductForAdd()
    if (!task) {
      this.step = { at: 'start' }
      return run.end()
    }
    const code = writeTask(task, this.app.settings.UrlProductImage)
    if ('refusal' in code) {
      this.app.alert(code.refusal)
      this.step = { at: 'start' }
      return this.lines.backToLines()
    }
    this.step = { at: 'task', run, code: code.value, shelf: task.total.FROMLOCATIONSYMBOL }
    drawingPause(this.app)
  }

  #showTake({ run, handBack }: Visit, take: LoadTake): void {
    this.count.begin(take.load.total)
    this.step = { at: 'take', run, handBack, ...take }
  }
}
