import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { listIn } from '@/module/whs/data/replenishment/listIn'
import type { CountUnit } from '@/module/whs/data/replenishment/records'
import { framed } from '@/module/whs/shared/support/SupportUsers'
import { countMessage, putMessage, refillTerms, type MoveTerms } from '../../shared/booking/replenishMessages'
import { WorkRecorder } from '../../shared/booking/WorkRecorder'
import { bufferAlias } from '../../shared/line/bufferAlias'
import { LineChoice } from '../../shared/line/LineChoice'
import { Pallet } from '../../shared/pallet/Pallet'
import { countOf, isCountExempt, reserveCountMissing } from '../../shared/quantity/shelfCount'
import { inShelfOrder } from '../../shared/rows/rowOrder'
import { productOf, type Suggestion } from '../../shared/rows/suggestions'
import { SuggestionLoader } from '../../shared/start/SuggestionLoader'
import { PutEntry } from '../../shared/take/PutEntry'
import { drawingPause } from '../handover/drawingPause'
import { readHandBack, writeTask } from '../handover/handoverQr'
import type { Confirmed } from '../handover/payloads'
import { besideTask } from '../handover/taskRows'
import { LineRun } from './LineRun'
import { countRules, putRules, takeRules } from './loadRules'
import { FindSameProductInPallet, handedBackLoad, spreadPallet, suggestedLoad, type Load } from './spreadPallet'
import { UsedHandBacks } from './UsedHandBacks'

/** The floor worker sends a forklift driver for pallets, and puts what they bring onto the pick shelves. */
export class AddProductLocationInventory_StepByStepMainController extends Screen {
  step: 'start' | 'task' | 'handBack' | 'take' | 'count' | 'choose' | 'put' = 'start'
  /** For the driver to scan, and the reserve shelf that it sends them to. */
  task = { code: '', shelf: '' }
  /** What the pallet still brings. A load stays in it until its put is stored, so that going back loses none. */
  ListProductInPallet: Load[] = []
  /** Both are there from the first hand-back on: the load at hand, and the boxes of its take or put. */
  load!: Load
  entry!: PutEntry
  countUnits: CountUnit[] = []
  /** The pick shelf is proved. */
  isConfirmQuantity = false
  readonly loader: SuggestionLoader
  readonly lines: LineChoice
  readonly #pallet = new Pallet(this.app)
  readonly #recorder: WorkRecorder
  readonly #used = new UsedHandBacks(this.app)
  /** The code that the pallet came with. */
  #handBackCode = ''
  #run!: LineRun
  /** What follows the put that is under way: the pallet's other loads, and by which rule the lists are lowered. */
  #put = { rest: [] as Load[], isChosen: false }

  constructor(app: App, engine: OfflineAppController) {
    super(app)
    this.#recorder = new WorkRecorder(this.app, engine, failureText)
    this.loader = new SuggestionLoader(this.app, engine, {
      request: async (strStoreIDs) =>
        listIn(await this.app.use(AddProductLocationFactory).SuggestAddProduct({ strStoreIDs })),
      order: (rows) => inShelfOrder(rows, this.storeId, 'QUANTITYINDEX'),
      offline: 'saved',
      helpers: 'subGroup',
      loaded: () => this.lines.clear(),
    })
    this.lines = new LineChoice(this.app, this.loader, { lines: 'several', countedIn: 'lsttempProduct' })
  }

  get storeId(): number {
    return this.root.globals!.STOREINFO!.storeIDField
  }

  get #terms(): MoveTerms {
    return refillTerms(this.root.globals!.currentUser!.UserName, framed(this.loader.helpers.listUser))
  }

  /** "ĐI CHÂM HÀNG" under the lines. */
  async GetProductSelectedLocationLine(): Promise<void> {
    const rows = this.lines.takeLines()
    if (!rows) return
    const ticked = this.lines.selectionLine
    this.#run = new LineRun(rows, this.loader, this.lines)
    await this.#nextTask()
    // A task that fits no code leaves the choice as it was.
    this.lines.selectionLine = ticked
  }

  /** "QUÉT MÃ QR ĐI RẢI HÀNG", under a task or under the lines. */
  awaitHandBack(): void {
    if (this.step === 'start') this.#run = new LineRun([], this.loader, this.lines)
    this.step = 'handBack'
  }

  BackChoiceLine(): void {
    this.step = 'start'
    this.loader.ShowData = true
    this.lines.CreateLocationLine()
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
    const handBack = read.value
    this.loader.helpers.include({ username: handBack.UserName, fullname: handBack.FullName ?? '' })
    const task = handedBackLoad(handBack, this.storeId)
    const others = besideTask(await this.#pallet.suggestionsIfAny(task.total), handBack, this.storeId)
    const loads = [task, ...others.map(suggestedLoad)]
    const confirmed = handBack.listProductGroupInPallet
    if (confirmed?.length) return this.#spread(loads, confirmed)
    this.ListProductInPallet = loads
    this.#takeAtOnce(task)
  }

  /** "ĐI RẢI HÀNG", for the pallet's first load. */
  BeginAddProduct(): void {
    const take = this.step === 'take' && this.entry.confirmed()
    if (!take) return
    const taken = { ...this.load, shares: take.shares, alias: bufferAlias(this.app.settings.bufferAreas, take.total) }
    const rest = this.ListProductInPallet.slice(1)
    this.ListProductInPallet = [taken, ...rest]
    this.#openPut(taken, rest, false)
  }

  /** "XÁC NHẬN KIỂM KỆ": one count for the load, under its first date. */
  async StockCountQuantity(): Promise<void> {
    if (this.step !== 'count') return
    const { entry, load } = this
    const typed = entry.lines.map((line) => ({ row: line.row, quantity: entry.quantityOf(line) }))
    if (!new PutEntry(this.app, { ...load, shares: typed }, countRules).confirmed()) return
    const count = countOf(this.countUnits)
    if (count === undefined && !isCountExempt(this.app)) return this.app.alert(reserveCountMissing)
    const shares = entry.hasDates ? typed : typed.map(({ row }) => ({ row, quantity: 0 }))
    const { row, quantity } = shares[0]!
    if (!(await this.#recorder.record([countMessage(this.#moved(row), quantity, count, this.#terms)]))) return
    if (count)
      return this.#openTake({ ...load, shares: typed, total: { ...load.total, FROMLOCATIONINSTOCKQUANTITY: count } })
    this.#run.settled({ ...load, shares })
    await this.#nextTask()
  }

  /** "ĐÃ CHỌN XONG" */
  ChoicePickedProduct(index: number): void {
    const { chosen, rest } = FindSameProductInPallet(this.ListProductInPallet, index)
    this.#openPut(chosen, rest, true)
  }

  /** "XÁC NHẬN CHÂM HÀNG": a move for each date. */
  async Accept(): Promise<void> {
    const put = this.step === 'put' && this.isConfirmQuantity && this.entry.confirmed()
    if (!put) return
    const moves = put.shares.map(({ row, quantity }) =>
      putMessage(this.#moved(row), quantity, this.#terms, { additional: '' }),
    )
    if (!(await this.#recorder.record(moves, () => this.#used.add(this.#handBackCode, put.total)))) return
    if (this.#put.isChosen) this.#run.served(this.load)
    else this.#run.settled({ ...this.load, shares: put.shares })
    this.ListProductInPallet = this.#put.rest
    if (this.ListProductInPallet.length > 1) this.step = 'choose'
    else if (this.ListProductInPallet.length === 1) this.ChoicePickedProduct(0)
    else await this.#nextTask()
  }

  /** A message names its own date, and as the suggested quantity that of the whole load. */
  #moved({ EXPIREDDATE }: Suggestion): Suggestion {
    return { ...this.load.total, EXPIREDDATE }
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

  /** `loads` begin with the handed-back task. */
  async #spread(loads: Load[], confirmed: Confirmed[]): Promise<void> {
    const task = loads[0]!
    const brought = confirmed.find((product) => productOf(product) === productOf(task.total))
    if (!brought) this.#run.removed(task)
    else if (brought.QUANTITY === 0) this.#run.settled({ ...task, shares: [] })
    this.ListProductInPallet = spreadPallet(loads, confirmed)
    const [first, second] = this.ListProductInPallet
    if (second) this.step = 'choose'
    else if (first) this.#takeAtOnce(first)
    else await this.#nextTask()
  }

  /** The worker sees the take only when its quantity is refused. */
  #takeAtOnce(load: Load): void {
    this.#openTake(load)
    this.BeginAddProduct()
  }

  #openTake(load: Load): void {
    this.load = load
    this.entry = new PutEntry(this.app, load, takeRules(load))
    this.countUnits = load.total.LSTEXCHANGEQUANTITY.map((unit: CountUnit) => ({ ...unit }))
    this.step = 'take'
  }

  #openPut(load: Load, rest: Load[], isChosen: boolean): void {
    this.load = load
    this.entry = new PutEntry(this.app, load, putRules(load, isChosen))
    this.#put = { rest, isChosen }
    this.isConfirmQuantity = false
    this.step = 'put'
  }
}
