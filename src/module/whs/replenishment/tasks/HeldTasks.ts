import { Part } from '@/app/Part'
import { readDate } from '@/lib/dates'
import { isSame } from '@/lib/isSame'
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import type { TaskRow, TaskStatus } from '@/module/whs/data/replenishment/records'
import { storedRows, storeRows } from '../shared/rows/storedRows'
import type { Suggestion } from '../shared/rows/suggestions'

/** How a task was done: its status, and the move that is queued once the server has accepted that. */
export interface TaskPut {
  status: TaskStatus
  move: WorkMessage
}

export type Task = Suggestion<TaskRow> & {
  /** The server may know the task as done, but its move isn't queued: both go again, unchanged. */
  put?: TaskPut
  /** The server may know the task as skipped, and then refuses its put. */
  isSkipped?: boolean
}

const key = 'lstProductSeleted'
/** Milliseconds from its time stamp for which the server keeps a task for the user. */
const heldFor = 30 * 60_000

/** The tasks that the server keeps for the user. They outlive the page and the app, and another visit may have ended one. */
export class HeldTasks extends Part {
  /** The current one first. */
  lstProductSeleted: Task[] = []

  /** Reads them before one is shown. The server gives those that have lapsed to others. */
  open(): void {
    const isLapsed = ({ EXCEXPIRYDATE, put }: Task) =>
      !put && Date.now() > (readDate(EXCEXPIRYDATE)?.getTime() ?? Infinity) + heldFor
    this.#read()
    if (this.lstProductSeleted.some(isLapsed)) this.#store(this.lstProductSeleted.filter((task) => !isLapsed(task)))
  }

  /** False once another visit of the page has ended it. Where nothing is stored at all, a put must not get lost. */
  isStored(task: Task): boolean {
    return storedRows<Task>(this.app, key)?.some((stored) => isTask(stored, task)) ?? true
  }

  /** A put whose move is still to be queued. */
  get hasPut(): boolean {
    return this.lstProductSeleted.some(({ put }) => put)
  }

  add(tasks: Task[]): void {
    this.#read()
    const held = [...this.lstProductSeleted, ...tasks]
    if (held.length > 0) this.#store(held)
  }

  /** The current task as it now stands. Without `put` it is skipped, or was not put after all. */
  keep(task: Task, put?: TaskPut): void {
    this.#read()
    this.#store([{ ...task, put }, ...this.lstProductSeleted.filter((held) => !isTask(held, task))])
  }

  /** Without its `put`, a task stays that another visit has put meanwhile. */
  remove(done: Task, put: TaskPut | undefined): void {
    const isStored = this.#read()
    this.lstProductSeleted = this.lstProductSeleted.filter((held) => !isTask(held, done) || (held.put && !put))
    // Once all are handed back, those that a former visit still knows are not to come back.
    if (isStored) this.#store(this.lstProductSeleted)
  }

  /** They are still worked on during this visit. */
  forgetStored(): void {
    this.app.$localstorage.setObject(key, null)
  }

  /** Gives them all, and holds none from then on. */
  release(): Task[] {
    this.forgetStored()
    return this.lstProductSeleted.splice(0)
  }

  /** Stored tasks replace those in memory; where none are stored, those stay, and this is false. */
  #read(): boolean {
    const stored = storedRows<Task>(this.app, key)
    this.lstProductSeleted = stored ?? this.lstProductSeleted
    return stored !== null
  }

  #store(tasks: Task[]): void {
    this.lstProductSeleted = tasks
    storeRows(this.app, key, tasks)
  }
}

/** Rows with one id are one task. */
export function isTask(one: TaskRow, other: TaskRow): boolean {
  return isSame(one, other, ['WAID'])
}
