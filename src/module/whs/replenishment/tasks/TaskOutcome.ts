import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { LogisticApiResponse } from '@/services/servers/logisticsApi'
import { countBesideMove, putMessage, type MoveTerms } from '../shared/booking/replenishMessages'
import type { WorkRecorder } from '../shared/booking/WorkRecorder'
import { CountedTake } from '../shared/count/CountedTake'
import { isCountExempt } from '../shared/count/shelfCounts'
import type { HeldTasks, Task, TaskPut } from './HeldTasks'
import { statuses, TaskServer } from './TaskServer'

interface Parts {
  held: HeldTasks
  recorder: WorkRecorder
  terms: () => MoveTerms
  /** The product is scanned, and the pick shelf isn't. */
  isOnTheWay: () => boolean
  /** The task is done or skipped, and no longer held. */
  ended: () => void
}

const reporting = 'Đang báo kết quả…'

/** How one task ends. The server hears of it at once; only then is its move queued. */
export class TaskOutcome extends Part {
  /** What is left to report and to queue of a put to which no answer came, or whose move could not be stored. */
  put?: TaskPut
  readonly task: Task
  readonly taken = new CountedTake(this.app)
  readonly #parts: Parts

  constructor(app: App, task: Task, parts: Parts) {
    super(app)
    this.task = task
    this.put = task.put
    this.#parts = parts
    this.taken.begin(task.QUANTITY, isCountExempt(app) ? undefined : task)
  }

  readonly confirm = joined(async () => {
    // Only a put that was sent before: after a skip that was answered late the worker may have put the goods after all.
    if (this.put && this.#hasEnded) return this.#end()
    const put = this.#isOnline() && (this.put ?? (await this.#entered()))
    if (!put) return
    // Before it leaves: the page or the app may be closed before the answer comes.
    this.#parts.held.keep(this.task, put)
    const request = this.app.use(TaskServer).report([put.status], () => this.#store(put))
    const reply = await answerOf(this.app, request, reporting)
    if (reply?.IsError) await this.#refused(put, reply)
    else this.put = put
  })

  /** A refusal ends it too: the task may be skipped already, and what the server still keeps for the user lapses by itself. */
  readonly skip = joined(async () => {
    if (this.#hasEnded) return this.#end()
    if (!this.#isOnline()) return
    const server = this.app.use(TaskServer)
    const skipped = server.statusOf(this.task, statuses.skipped)
    const { put } = this
    if (put) {
      const isOnShelf = await this.#isOnShelf(put)
      if (isOnShelf === null) return
      // Not awaited: for this task the server may never answer.
      server.report([isOnShelf ? put.status : skipped]).catch(() => {})
      return isOnShelf ? this.#store(put) : this.#end()
    }
    // Before it leaves, as with a put.
    this.task.isSkipped = true
    this.#parts.held.keep(this.task)
    const reply = await answerOf(this.app, server.report([skipped], this.#end), reporting)
    if (!reply?.IsError) return
    this.app.alert(failureText(reply))
    this.#end()
  })

  /** By another visit of the page, whose answer came late. */
  get #hasEnded(): boolean {
    return !this.#parts.held.isStored(this.task)
  }

  readonly #end = () => {
    this.#parts.held.remove(this.task, this.put)
    this.#parts.ended()
  }

  #isOnline(): boolean {
    if (!this.app.root.IsOnline) this.app.alert('Mất kết nối. Vui lòng kiểm tra lại đường truyền!')
    return this.app.root.IsOnline
  }

  #isPut(): Promise<boolean> {
    return this.app.confirm(`Chưa scan vị trí châm. Hàng đã nằm trên kệ ${this.task.TOLOCATIONSYMBOL} chưa?`)
  }

  async #entered(): Promise<TaskPut | null> {
    const entered = this.taken.confirmed()
    // The worker may only mean the end of the take.
    if (!entered || (this.#parts.isOnTheWay() && !(await this.#isPut()))) return null
    const taken = await this.taken.withRest(entered)
    if (!taken) return null
    const terms = this.#parts.terms()
    const additional = countBesideMove(this.task, taken.count, terms)
    return {
      status: this.app.use(TaskServer).statusOf(this.task, statuses.done, taken.quantity),
      move: putMessage(this.task, taken.quantity, terms, { additional }),
    }
  }

  /** A put may be refused because it, or a skip, was accepted before. Then only the worker knows where the goods are. */
  async #refused(put: TaskPut, reply: LogisticApiResponse): Promise<void> {
    if (this.put || this.task.isSkipped) {
      if (this.#hasEnded) return this.#end()
      this.put = put
      const isOnShelf = await this.#isOnShelf(put, `Lỗi [${failureText(reply)}]. `)
      if (isOnShelf) return this.#store(put)
      if (isOnShelf === null) return
    } else this.app.alert(failureText(reply))
    this.put = undefined
    this.#parts.held.keep(this.task)
  }

  /** Null when the worker closes the question. */
  #isOnShelf({ status }: TaskPut, why = ''): Promise<boolean | null> {
    const { QUANTITYUNIT, PRODUCTNAME, TOLOCATIONSYMBOL } = this.task
    return this.app.choose(
      `${why}${status.PickedQuantity} ${QUANTITYUNIT} ${PRODUCTNAME} ` +
        `đã nằm trên kệ ${TOLOCATIONSYMBOL} chưa? Bấm ĐỒNG Ý nếu đã châm, BỎ QUA nếu chưa.`,
    )
  }

  async #store(put: TaskPut): Promise<void> {
    const { held, recorder, ended } = this.#parts
    if (this.#hasEnded) this.#end()
    else if (await recorder.record([put.move], () => held.remove(this.task, put))) ended()
  }
}
