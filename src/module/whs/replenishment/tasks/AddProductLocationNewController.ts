import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { framed } from '@/module/whs/shared/support/SupportUsers'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { countBesideMove, putMessage, refillTerms } from '../shared/booking/replenishMessages'
import { WorkRecorder } from '../shared/booking/WorkRecorder'
import { ScanSteps } from '../shared/proof/ScanSteps'
import { QuantityEntry } from '../shared/quantity/QuantityEntry'
import { countMissing, countOf, isCountExempt } from '../shared/quantity/shelfCount'
import { inAreaOrder } from '../shared/rows/rowOrder'
import { decoded } from '../shared/rows/suggestions'
import { areaOf, type AreaOf } from '../shared/rows/workAreas'
import { AreaSelection } from '../shared/start/AreaSelection'
import { SuggestionLoader } from '../shared/start/SuggestionLoader'
import { HeldTasks, type Task } from './HeldTasks'
import { statuses, TaskServer } from './TaskServer'

/** The current task and the next, which is fetched while the worker is busy. */
const tasksToHold = 2
const noNetwork = 'Rớt mạng. Vui lòng kiểm tra lại kết nối!'

/** Refills pick shelves by tasks that the server hands out. It hears of each outcome at once; the move is queued. */
export class AddProductLocationNewController extends Screen {
  /** 1: overview and areas; 2: the current task; 3: go on, or hand back? */
  step: 1 | 2 | 3 = 1
  /** None at step 2 while the first one is fetched. */
  infoProductLocation?: Task
  /** Where tasks are fetched from. Held ones of another area are worked first. */
  area: ReturnType<AreaOf> = { id: -1, name: 'A' }
  /** The server knows the task as done, but its move could not be stored yet. */
  owedMove?: WorkMessage
  readonly loader: SuggestionLoader
  readonly areas = new AreaSelection(this.app)
  readonly scans = new ScanSteps(this.app)
  readonly taken = new QuantityEntry(this.app)
  readonly mustCount = !isCountExempt(this.app)
  readonly #held = new HeldTasks(this.app)
  readonly #server = this.app.use(TaskServer)
  readonly #recorder: WorkRecorder
  readonly #storeId = oneWorkStore(this.app)?.StoreID

  constructor(app: App, engine: OfflineAppController) {
    super(app)
    this.#recorder = new WorkRecorder(this.app, engine, failureText)
    this.loader = new SuggestionLoader(this.app, engine, {
      request: this.#server.overview,
      order: inAreaOrder,
      offline: 'nothingSaved',
      helpers: 'subGroup',
      loaded: this.areas.clear,
      restart: this.initialise,
    })
    if (this.#storeId !== undefined) this.loadcache()
  }

  /** Goes on with the tasks that are held. */
  loadcache(): void {
    this.#held.read()
    const last = this.#held.lstProductSeleted.at(-1)
    if (!last) return
    this.area = areaOf(last)
    if (!this.root.IsOnline) return this.app.alert(noNetwork)
    this.#held.dropLapsed()
    if (this.#held.lstProductSeleted.length > 0) void this.NextProduct()
  }

  /** "TẢI DỮ LIỆU CHÂM HÀNG" */
  initialise(): Promise<void> {
    this.#held.forgetStored()
    return this.loader.initialise()
  }

  /** "ĐI CHÂM HÀNG": of the ticked areas only the first is worked. */
  async GetProductSelectedLocation(): Promise<void> {
    this.#held.read()
    const first = this.areas.rowsOf(this.loader.lstProduct)?.[0]
    if (!first) return
    this.area = areaOf(first)
    if (this.root.IsOnline) await this.NextProduct()
    else this.app.alert(noNetwork)
  }

  /** Also "Tiếp tục". */
  async NextProduct(): Promise<void> {
    this.#held.dropLapsed()
    const [next] = this.#held.lstProductSeleted
    const lacking = tasksToHold - this.#held.lstProductSeleted.length
    this.step = 2
    this.#show(next)
    if (!next) await this.app.busy(this.#fetch(lacking), 'Đang lấy việc châm hàng…')
    else if (lacking > 0) await this.#fetch(lacking)
  }

  #show(task: Task | undefined): void {
    this.infoProductLocation = task
    if (!task) return this.scans.end()
    this.scans.begin(task, ['from', 'product', 'to'])
    this.taken.begin(task.QUANTITY, task.QUANTITY)
  }

  async #fetch(count: number): Promise<void> {
    await this.wait(500)
    // The worker has stopped meanwhile.
    if (this.step === 1) return
    const { id: PARENTLOCATIONID, name: PARENTLOCATIONNAME } = this.area
    try {
      const rows = await this.#server.take(String(this.#storeId), PARENTLOCATIONID, count)
      this.#held.add(rows.map((row) => decoded({ ...row, PARENTLOCATIONID, PARENTLOCATIONNAME })))
    } catch (failure) {
      this.app.alert(failureText(failure))
      if (this.step === 2 && !this.infoProductLocation) this.step = 3
      return
    }
    const [first] = this.#held.lstProductSeleted
    if (!first) {
      this.step = 1
      await this.loader.reload()
    } else if (!this.infoProductLocation) this.#show(first)
  }

  /** 1: "Xác nhận"; 0: "Bỏ qua". No scan is needed for either. */
  Accept(type: 0 | 1): Promise<void> {
    return type === 1 ? this.#confirm() : this.#skip()
  }

  readonly #confirm = joined(async () => {
    const task = this.#taskToReport()
    if (!task) return
    if (this.owedMove) return this.#store(task, this.owedMove)
    const quantity = this.taken.confirmed()
    if (quantity === null) return
    const count = this.mustCount ? countOf(task.LSTEXCHANGEQUANTITY) : 0
    if (count === undefined) return this.app.alert(countMissing)
    const terms = refillTerms(this.root.globals!.currentUser!.UserName, framed(this.loader.helpers.listUser))
    const move = putMessage(task, quantity, terms, { additional: countBesideMove(task, count, terms) })
    await this.#reported(this.#server.report([task], statuses.done, quantity, () => this.#store(task, move)))
  })

  readonly #skip = joined(async () => {
    const task = !this.owedMove && this.#taskToReport()
    if (!task) return
    await this.#reported(
      this.#server.report([task], statuses.skipped, 0, () => {
        this.#held.remove(task)
        this.#finish()
      }),
    )
  })

  #taskToReport(): Task | undefined {
    if (this.root.IsOnline || this.owedMove) return this.step === 2 ? this.infoProductLocation : undefined
    this.app.alert('Mất kết nối. Vui lòng kiểm tra lại đường truyền!')
  }

  #reported(report: Promise<void>): Promise<void> {
    return this.app.busy(report, 'Đang báo kết quả…').catch((failure) => this.app.alert(failureText(failure)))
  }

  async #store(task: Task, move: WorkMessage): Promise<void> {
    this.owedMove = move
    if (await this.#recorder.record([move], () => this.#held.remove(task))) this.#finish()
  }

  #finish(): void {
    this.owedMove = undefined
    this.#show(undefined)
    this.step = 3
  }

  /** "Bỏ qua" at step 3. Tasks of which the server doesn't hear lapse by themselves. */
  ClearAddproduct(): void {
    const tasks = this.#held.release()
    if (tasks.length > 0) this.#server.report(tasks, statuses.handedBack, 0).catch(() => {})
    this.step = 1
  }
}
