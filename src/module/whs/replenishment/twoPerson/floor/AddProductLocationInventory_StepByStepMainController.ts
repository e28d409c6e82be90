import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { putMessage, refillTerms, type MoveTerms } from '../../shared/booking/replenishMessages'
import { WorkRecorder } from '../../shared/booking/WorkRecorder'
import { SkipCount } from '../../shared/count/SkipCount'
import { LineChoice, usualLines } from '../../shared/line/LineChoice'
import { drawingPause } from '../handover/drawingPause'
import { readHandBack, writeTask } from '../handover/handoverQr'
import { LineRun } from './LineRun'
import { PalletLoads } from './PalletLoads'
import { UsedHandBacks } from './UsedHandBacks'

/** The floor worker sends a forklift driver for pallets, and puts what they bring onto the pick shelves. */
export class AddProductLocationInventory_StepByStepMainController extends Screen {
  step: 'start' | 'task' | 'handBack' | 'take' | 'count' | 'choose' | 'put' = 'start'
  /** For the driver to scan, and the reserve shelf that it sends them to. */
  task = { code: '', shelf: '' }
  readonly lines: LineChoice
  readonly count: SkipCount
  readonly pallet: PalletLoads
  readonly #recorder: WorkRecorder
  readonly #used = new UsedHandBacks(this.app)
  /** The code that the pallet came with. */
  #handBackCode = ''
  #run!: LineRun

  constructor(app: App, engine: OfflineAppController) {
    super(app)
    this.#recorder = new WorkRecorder(this.app, engine)
    this.lines = new LineChoice(this.app, engine, { ...usualLines, lines: 'several', countedIn: 'lsttempProduct' })
    this.pallet = new PalletLoads(this.app, this.lines.loader.gate)
    this.count = new SkipCount(this.app, this.#recorder)
  }

  get #terms(): MoveTerms {
    return refillTerms(this.app, this.lines.loader.helpers)
  }

  /** "ĐI CHÂM HÀNG" under the lines. */
  async GetProductSelectedLocationLine(): Promise<void> {
    if (!this.lines.takeLines()) return
    const ticked = this.lines.selectionLine
    this.#run = new LineRun(this.lines)
    await this.#nextTask()
    // A task that fits no code leaves the choice as it was.
    this.lines.selectionLine = ticked
  }

  /** "QUÉT MÃ QR ĐI RẢI HÀNG", under a task or under the lines. */
  awaitHandBack(): void {
    if (this.step === 'start') {
      this.lines.work.passed(() => [])
      this.#run = new LineRun(this.lines)
    }
    this.step = 'handBack'
  }

  BackChoiceLine(): void {
    this.step = 'start'
    this.lines.backToLines()
  }

  /** The arrow above a count, a choice or a put. */
  backToStart(): void {
    this.step = 'start'
    this.lines.clear()
  }

  async ScanQRPicking(code: string): Promise<void> {
    const read = readHandBack(code, this.app.settings.UrlProductImage)
    if ('refusal' in read) return this.app.alert(read.refusal)
    if (!(await this.#used.mayTake(code))) return
    this.#handBackCode = code
    const { UserName, FullName, listProductGroupInPallet: confirmed } = read.value
    this.lines.loader.helpers.include({ username: UserName, fullname: FullName ?? '' })
    const task = await this.pallet.read(read.value)
    if (confirmed?.length) this.#run.handedBack(task, confirmed)
    const [first, second] = this.pallet.ListProductInPallet
    if (!first) return this.#nextTask()
    if (second && confirmed?.length) this.step = 'choose'
    else {
      // The worker sees the take only when its quantity is refused.
      this.pallet.openTake(first)
      this.#showTake()
      this.BeginAddProduct()
    }
  }

  /** "ĐI RẢI HÀNG" */
  BeginAddProduct(): void {
    if (this.step === 'take' && this.pallet.confirmTake()) this.step = 'put'
  }

  /** "XÁC NHẬN KIỂM KỆ": one count for the load, under its first date. */
  async StockCountQuantity(): Promise<void> {
    const { pallet } = this
    const shares = this.step === 'count' && pallet.skippedShares()
    if (!shares) return
    const stock = await this.count.record(pallet.named(shares[0]!), this.#terms)
    if (stock === null) return
    if (stock > 0) {
      pallet.counted(stock)
      return this.#showTake()
    }
    this.#run.settled({ ...pallet.load, shares })
    await this.#nextTask()
  }

  /** "ĐÃ CHỌN XONG" */
  ChoicePickedProduct(index: number): void {
    this.pallet.choose(index)
    this.step = 'put'
  }

  /** "XÁC NHẬN CHÂM HÀNG": a move for each date. */
  async Accept(): Promise<void> {
    const { pallet } = this
    const put = this.step === 'put' && pallet.put.confirmed()
    if (!put) return
    const moves = put.shares
      .map(pallet.named)
      .map(({ row, quantity }) => putMessage(row, quantity, this.#terms, { additional: '' }))
    if (!(await this.#recorder.record(moves, () => this.#used.add(this.#handBackCode, put.total)))) return
    if (pallet.isChosen) this.#run.served(pallet.load)
    else this.#run.settled({ ...pallet.load, shares: put.shares })
    pallet.putAway()
    const [first, second] = pallet.ListProductInPallet
    if (second) this.step = 'choose'
    else if (first) this.ChoicePickedProduct(0)
    else await this.#nextTask()
  }

  async #nextTask(): Promise<void> {
    const task = this.#run.FindSameProductForAdd()
    if (!task) {
      this.step = 'start'
      return this.#run.end()
    }
    const code = writeTask(task, this.app.settings.UrlProductImage)
    if ('refusal' in code) {
      this.app.alert(code.refusal)
      return this.BackChoiceLine()
    }
    this.task = { code: code.value, shelf: task.total.FROMLOCATIONSYMBOL }
    this.step = 'task'
    drawingPause(this.app)
  }

  #showTake(): void {
    this.count.begin(this.pallet.load.total.LSTEXCHANGEQUANTITY)
    this.step = 'take'
  }
}
