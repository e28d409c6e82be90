import { clockTime, twoDigits } from '@/lib/dates'
import type { SuggestionRow, TaskRow, TaskStatus } from '@/module/whs/data/replenishment/records'
import type { World } from '../World'
import { Refills } from './Refills'

const leaseTime = 30 * 60_000

/** Every suggestion is a task, until somebody reports it as done or skipped. */
export class TaskBoard {
  /** The last of each task, in the order in which they were accepted. */
  statuses: TaskStatus[] = []
  refusesNext = false
  /** Who has a task, and since when, by its id. */
  readonly #leases = new Map<string, { user: string; since: number }>()
  readonly #refills: Refills

  constructor(world: World) {
    this.#refills = world.use(Refills)
  }

  /** The phone forgets its tasks when it asks for this. */
  overview(storeId: number, user: string): TaskRow[] {
    for (const [id, lease] of this.#leases) if (lease.user === user) this.#leases.delete(id)
    return this.#open(storeId)
  }

  lease(storeId: number, areaId: number, user: string, count: number): TaskRow[] {
    const tasks = this.#open(storeId)
      .filter(({ PARENTLOCATIONID }) => PARENTLOCATIONID === areaId)
      .slice(0, count)
    for (const { WAID } of tasks) this.#leases.set(String(WAID), { user, since: Date.now() })
    return tasks
  }

  /** Throws why they are refused. */
  report(statuses: TaskStatus[]): void {
    const isRefused = this.refusesNext
    this.refusesNext = false
    if (isRefused) throw new Error('Máy chủ từ chối cập nhật việc châm hàng')
    if (statuses.some(({ PickedQuantity }) => typeof PickedQuantity !== 'number' || PickedQuantity < 0))
      throw new Error('Số lượng không hợp lệ')
    const isAgain = ({ WAID }: TaskStatus) => statuses.some((status) => status.WAID === WAID)
    this.statuses = [...this.statuses.filter((status) => !isAgain(status)), ...statuses]
    for (const { WAID } of statuses) this.#leases.delete(String(WAID))
  }

  #open(storeId: number): TaskRow[] {
    const isClosed = (task: TaskRow) => this.statuses.some(({ WAID, StatusID }) => WAID === task.WAID && StatusID !== 0)
    const isLeased = (task: TaskRow) => Date.now() - (this.#leases.get(String(task.WAID))?.since ?? 0) <= leaseTime
    return this.#refills
      .suggestions(storeId)
      .map(asTask)
      .filter((task) => !isClosed(task) && !isLeased(task))
  }
}

/** Each pick shelf has one task, known by the shelf's id. */
function asTask(row: SuggestionRow): TaskRow {
  const now = new Date()
  const today = `${now.getFullYear()}-${twoDigits(now.getMonth() + 1)}-${twoDigits(now.getDate())}`
  return { ...row, WAID: row.TOLOCATIONID, EXCEXPIRYDATE: `${today}T${clockTime(now)}:00`, PRIORITY: row.WarningLevel }
}
