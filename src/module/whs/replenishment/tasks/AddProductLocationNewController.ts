import type { PageApp } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import type { TaskRow } from '@/module/whs/data/replenishment/records'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { refillTerms } from '../shared/booking/replenishMessages'
import { WorkRecorder } from '../shared/booking/WorkRecorder'
import { ScanSteps } from '../shared/proof/ScanSteps'
import { inAreaOrder } from '../shared/rows/rowOrder'
import { decoded } from '../shared/rows/suggestions'
import { areaOf, type AreaOf } from '../shared/rows/workAreas'
import { AreaSelection } from '../shared/start/AreaSelection'
import { SuggestionLoader } from '../shared/start/SuggestionLoader'
import { HeldTasks, isTask, type Task } from './HeldTasks'
import { TaskOutcome } from './TaskOutcome'
import { statuses, TaskServer } from './TaskServer'

/** The current task and the next, which is fetched while the worker is busy. */
const tasksToHold = 2
const noNetwork = 'Rớt mạng. Vui lòng kiểm tra lại kết nối!'

/** Refills pick shelves by tasks that the server hands out. It hears of each outcome at once; the move is queued. */
export class AddProductLocationNewController extends Screen {
  /** 1: overview and areas; 2: the current task; 3: go on, or hand back? */
  step: 1 | 2 | 3 = 1
  /** Only at step 2, and not while the first task is fetched. */
  current?: TaskOutcome
  /** Where tasks are fetched from. Held ones of another area are worked first. */
  area: ReturnType<AreaOf> = { id: -1, name: 'A' }
  readonly loader: SuggestionLoader
  readonly areas = new AreaSelection(this.app)
  readonly scans = new ScanSteps(this.app)
  readonly #held = new HeldTasks(this.app)
  readonly #server = this.app.use(TaskServer)
  readonly #recorder = new WorkRecorder(this.app)
  readonly #storeId = oneWorkStore(this.app)?.StoreID
  /** All tasks that came during this visit, in their order. */
  readonly #fetched: TaskRow[] = []

  constructor(app: PageApp) {
    super(app)
    this.loader = new SuggestionLoader(app, {
      request: this.#server.overview,
      order: inAreaOrder,
      offline: 'nothingSaved',
      helpers: 'subGroup',
      loaded: this.areas.clear,
    })
    if (this.#storeId !== undefined) this.loadcache()
  }

  /** Goes on with the tasks that are held. */
  loadcache(): void {
    this.#held.open()
    const last = this.#held.lstProductSeleted.at(-1)
    if (!last) return
    this.area = areaOf(last)
    if (this.root.IsOnline) void this.NextProduct()
    else this.app.alert(noNetwork)
  }

  /** "TẢI DỮ LIỆU CHÂM HÀNG". A put that may still have to be booked comes first. */
  async initialise(): Promise<void> {
    if (this.#held.hasPut) return this.loadcache()
    this.#held.forgetStored()
    await this.loader.initialise()
  }

  /** "ĐI CHÂM HÀNG": of the ticked areas only the first is worked. */
  async GetProductSelectedLocation(): Promise<void> {
    const first = this.areas.rowsOf(this.loader.lstProduct)?.[0]
    if (!first) return
    this.area = areaOf(first)
    if (this.root.IsOnline) await this.NextProduct()
    else this.app.alert(noNetwork)
  }

  /** Also "Tiếp tục". */
  async NextProduct(): Promise<void> {
    this.#held.open()
    const [next] = this.#held.lstProductSeleted
    const lacking = tasksToHold - this.#held.lstProductSeleted.length
    this.step = 2
    this.#show(next)
    if (!next) await this.app.busy(this.#fetch(lacking), 'Đang lấy việc châm hàng…')
    else if (lacking > 0) await this.#fetch(lacking)
  }

  #show(task: Task | undefined): void {
    if (!task) {
      this.current = undefined
      return this.scans.end()
    }
    this.scans.begin(task, ['from', 'product', 'to'])
    this.current = new TaskOutcome(this.app, task, {
      held: this.#held,
      recorder: this.#recorder,
      terms: () => refillTerms(this.app, this.loader.helpers),
      isOnTheWay: () => this.scans.awaited === 'to',
      ended: () => {
        this.#show(undefined)
        this.step = 3
      },
    })
  }

  async #fetch(count: number): Promise<void> {
    const { id: PARENTLOCATIONID, name: PARENTLOCATIONNAME } = this.area
    const hasLeft = () => this.step === 1 || this.area.id !== PARENTLOCATIONID
    await this.app.life.wait(500)
    if (hasLeft()) return
    try {
      const held = [...this.#held.lstProductSeleted]
      const before = this.#fetched.length
      const given = await this.#server.take(String(this.#storeId), PARENTLOCATIONID, count)
      // One that lapses while its put is on its way is given out again, and a late answer may name what another fetch has
      // brought since. Both may be done by now.
      const known = [...held, ...this.#fetched.slice(before)]
      const rows = given.filter((row) => !known.some((task) => isTask(task, row)))
      if (hasLeft()) return this.#handBack(rows)
      // The area may have others all the same.
      if (rows.length === 0 && given.length > 0) return
      this.#fetched.push(...rows)
      this.#held.add(rows.map((row) => decoded({ ...row, PARENTLOCATIONID, PARENTLOCATIONNAME })))
    } catch (failure) {
      this.app.alert(failureText(failure))
      if (this.step === 2 && !this.current) this.step = 3
      return
    }
    const [first] = this.#held.lstProductSeleted
    if (!first) {
      this.step = 1
      await this.loader.reload()
    } else if (this.step === 2 && !this.current) this.#show(first)
  }

  /** 1: "Xác nhận"; 0: "Bỏ qua". No scan is needed for either. */
  async Accept(type: 0 | 1): Promise<void> {
    await (type === 1 ? this.current?.confirm() : this.current?.skip())
  }

  /** "Bỏ qua" at step 3. */
  ClearAddproduct(): void {
    this.#handBack(this.#held.release())
    this.step = 1
  }

  /** Those of which the server doesn't hear lapse by themselves. */
  #handBack(tasks: TaskRow[]): void {
    const handedBack = tasks.map((task) => this.#server.statusOf(task, statuses.handedBack))
    if (tasks.length > 0) this.#server.report(handedBack).catch(() => {})
  }
}
