import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { SentUsers } from '@/module/offlineapp/queue/SentUsers'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { checkingSync } from './syncTexts'
import UnexecutedDialog from './UnexecutedDialog.vue'

/** Answers other than "none left" after which the worker gets the button back. */
const answersAtMost = 30

export interface ServerCount {
  IsError?: boolean
  /** How many of the user's messages the server has received but not executed. */
  Result?: number
}

export interface ServerQueueRules {
  /** Milliseconds between two counts. */
  every: number
  /** Goes on counting when the worker gets the button back; else the button starts it again. */
  endless: boolean
}

/** Words the refusal of a step that doesn't wait when the server can't tell; `answer` is absent when there was none. */
export type Refusal = (answer?: ServerCount) => string

interface Ends {
  executed: () => unknown
  /** The held step isn't wanted any more. */
  dropped: () => void
}

/** Work of this phone that the server has got but not executed, whoever was signed in when it was sent. `Gate` asks it. */
export class ServerQueue extends Part {
  /** A step waits, behind the dialog. */
  Syncing = false
  /** The server was asked to execute; a sign of waiting stands in place of the button. */
  Clicked = false
  CountNonExc = 0
  readonly #rules: ServerQueueRules
  readonly #ends: Ends
  #countTimesync = 0
  #cancelCount = () => {}
  #closeDialog = () => {}

  constructor(app: App, rules: ServerQueueRules, ends: Ends) {
    super(app)
    this.#rules = rules
    this.#ends = ends
  }

  /** True when the step can go on at once. Else the wait begins, unless `refusal` has told the worker why not. */
  async isEmpty(refusal?: Refusal): Promise<boolean> {
    const left = await this.app.busy(this.left(), checkingSync)
    if (left === 0) return true
    if (typeof left === 'object' && refusal) this.app.alert(refusal(left.answer))
    else this.#wait(typeof left === 'number' ? left : 1, 0)
    return false
  }

  /** The server has refused a step as too early. It may do so a moment longer than its count says. */
  waitAMoment(): void {
    this.#wait(0, 1_000)
  }

  /** The button "THỰC HIỆN ĐỒNG BỘ NGAY". */
  async SyncMessageNonExecByUser(): Promise<void> {
    this.Clicked = true
    const factory = this.app.use(PickingProductFactory)
    const users = this.app.use(SentUsers).with(this.app.root.UserName)
    await Promise.allSettled(users.map((strUsername) => factory.SyncMessageNonExecByUser({ strUsername })))
    await this.#count()
  }

  /** The worker has closed the dialog. */
  dismiss(): void {
    this.#end()
    this.#ends.dropped()
  }

  #wait(count: number, firstAfter: number): void {
    this.CountNonExc = count
    this.Clicked = false
    this.Syncing = true
    this.#closeDialog = this.app.questions.show(UnexecutedDialog, { queue: this })
    this.#countAfter(firstAfter)
  }

  #countAfter(ms: number): void {
    this.#cancelCount()
    this.#cancelCount = this.app.life.after(ms, () => void this.#count())
  }

  async #count(): Promise<void> {
    this.#cancelCount()
    const left = await this.left()
    if (!this.Syncing) return
    if (left === 0) {
      this.#end()
      return void this.#ends.executed()
    }
    if (typeof left === 'number') this.CountNonExc = left
    if (++this.#countTimesync === answersAtMost) {
      this.#countTimesync = 0
      this.Clicked = false
      if (!this.#rules.endless) return
    }
    this.#countAfter(this.#rules.every)
  }

  #end(): void {
    this.Syncing = false
    this.#cancelCount()
    this.#closeDialog()
  }

  /** Without a number the server can't tell; what it said then. */
  async left(): Promise<number | { answer?: ServerCount }> {
    const factory = this.app.use(PickingProductFactory)
    const countOf = async (strUsername: string) => {
      const answer: ServerCount = await factory.GetCountSyncMessageNonExecByUser({ strUsername })
      if (!answer || answer.IsError || typeof answer.Result !== 'number') throw { answer }
      return Math.max(0, answer.Result)
    }
    return this.app
      .use(SentUsers)
      .unexecuted(this.app.root.UserName, countOf)
      .catch((failure: { answer?: ServerCount }) => ({ answer: failure?.answer }))
  }
}
