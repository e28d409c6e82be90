import { Part } from '@/app/Part'
import { localDateTime } from '@/lib/dates'
import type { TaskRow } from '@/module/whs/data/replenishment/records'
import { storedRows, storeRows } from '../shared/rows/storedRows'
import { isSame, type Suggestion } from '../shared/rows/suggestions'

export type Task = Suggestion<TaskRow>

const key = 'lstProductSeleted'
/** Milliseconds from its time stamp for which the server keeps a task for the user. */
const heldFor = 30 * 60_000

/** The tasks that the server keeps for the user. They outlive the page and the app. */
export class HeldTasks extends Part {
  /** The current one first. */
  lstProductSeleted: Task[] = []

  /** Stored tasks replace those in memory; where none are stored, those stay. */
  read(): void {
    this.lstProductSeleted = storedRows<TaskRow>(this.app, key) ?? this.lstProductSeleted
  }

  dropLapsed(): void {
    const isLapsed = ({ EXCEXPIRYDATE }: Task) =>
      Date.now() > (localDateTime(EXCEXPIRYDATE)?.getTime() ?? Infinity) + heldFor
    this.lstProductSeleted = this.lstProductSeleted.filter((task) => !isLapsed(task))
  }

  add(tasks: Task[]): void {
    const held = [...this.lstProductSeleted, ...tasks]
    if (held.length > 0) this.#keep(held)
  }

  /** Rows with one id are one task. */
  remove(done: Task): void {
    this.#keep(this.lstProductSeleted.filter((task) => !isSame(task, done, ['WAID'])))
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

  #keep(tasks: Task[]): void {
    this.lstProductSeleted = tasks
    storeRows(this.app, key, tasks)
  }
}
