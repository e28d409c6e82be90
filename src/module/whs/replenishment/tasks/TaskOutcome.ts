import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import type { TaskStatus } from '@/module/whs/data/replenishment/records'
import { answerOf } from '@/module/whs/shared/answerOf'
import { countBesideMove, putMessage, type MoveTerms } from '../shared/booking/replenishMessages'
import type { WorkRecorder } from '../shared/booking/WorkRecorder'
import { CountedTake } from '../shared/count/CountedTake'
import { isCountExempt } from '../shared/count/shelfCounts'
import type { HeldTasks, Task } from './HeldTasks'
import { statuses, TaskServer } from './TaskServer'

interface Parts {
  held: HeldTasks
  recorder: WorkRecorder
  terms: () => MoveTerms
  /** The task is done or skipped, and no longer held. */
  ended: () => void
}

/** How one task ends. The server hears of it at once; only then is its move queued. */
export class TaskOutcome extends Part {
  /** The server knows the task as done, but its move could not be stored yet. */
  owedMove?: WorkMessage
  readonly task: Task
  readonly taken: CountedTake
  readonly #parts: Parts

  constructor(app: App, task: Task, parts: Parts) {
    super(app)
    this.task = task
    this.#parts = parts
    this.taken = new CountedTake(app)
    this.taken.begin(task.QUANTITY, isCountExempt(app) ? undefined : task.LSTEXCHANGEQUANTITY)
  }

  readonly confirm = joined(async () => {
    if (this.owedMove) return this.#store(this.owedMove)
    const taken = this.#isOnline() && this.taken.confirmed()
    if (!taken) return
    const terms = this.#parts.terms()
    const move = putMessage(this.task, taken.quantity, terms, {
      additional: countBesideMove(this.task, taken.count, terms),
    })
    await this.#report(statuses.done, taken.quantity, () => this.#store(move))
  })

  readonly skip = joined(async () => {
    if (this.owedMove || !this.#isOnline()) return
    await this.#report(statuses.skipped, 0, () => {
      this.#parts.held.remove(this.task)
      this.#parts.ended()
    })
  })

  #isOnline(): boolean {
    if (!this.app.root.IsOnline) this.app.alert('Mất kết nối. Vui lòng kiểm tra lại đường truyền!')
    return this.app.root.IsOnline
  }

  async #report(status: TaskStatus['StatusID'], quantity: number, then: () => unknown): Promise<void> {
    await answerOf(this.app, this.app.use(TaskServer).report([this.task], status, quantity, then), 'Đang báo kết quả…')
  }

  async #store(move: WorkMessage): Promise<void> {
    const { held, recorder, ended } = this.#parts
    this.owedMove = move
    if (await recorder.record([move], () => held.remove(this.task))) ended()
  }
}
