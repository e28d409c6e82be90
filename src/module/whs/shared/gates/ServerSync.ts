import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'

/** Answers other than "none left" after which the worker gets the button back. */
const answersAtMost = 30

/** What the worker reads after a wait that takes up no step. */
export const syncDone = 'Đồng bộ dữ liệu hoàn tất. Bạn có thể tiếp tục thao tác. Xin cảm ơn!'

export interface ServerCount {
  IsError?: boolean
  /** How many of the user's messages the server has received but not executed. */
  Result?: number
}

export interface ServerSyncRules {
  /** Milliseconds between two counts. */
  every: number
  /** Goes on counting when the worker gets the button back; else the button starts it again. */
  endless: boolean
  /** Runs at the end of a wait. */
  resume: () => unknown
}

/** Words the refusal of a step that doesn't wait when the server can't tell; `answer` is absent when there was none. */
export type Refusal = (answer?: ServerCount) => string

/** Lets a step through only when the server has executed the user's messages, and shows `SyncWaitPanel` until then. */
export class ServerSync extends Part {
  /** The panel stands in place of the work. */
  Syncing = false
  /** The server was asked to execute; a sign of waiting stands in place of the button. */
  Clicked = false
  CountNonExc = 0
  readonly #rules: ServerSyncRules
  #countTimesync = 0
  #cancelCount = () => {}

  constructor(app: App, rules: ServerSyncRules) {
    super(app)
    this.#rules = rules
  }

  /** True when the step can go on at once. Else the wait begins, unless `refusal` has told the worker why not. */
  async executed(refusal?: Refusal): Promise<boolean> {
    const answer = await this.#GetCountSyncMessageNonExecByUser()
    const left = waiting(answer)
    if (left === 0) this.Syncing = false
    else if (left === undefined && refusal) this.app.alert(refusal(answer))
    else this.wait(left)
    return left === 0
  }

  /** Begins the wait; without a count, for at least one message. */
  wait(count = 1): void {
    this.CountNonExc = count
    this.Clicked = false
    this.Syncing = true
    void this.#count()
  }

  /** The button "THỰC HIỆN ĐỒNG BỘ NGAY". */
  async SyncMessageNonExecByUser(): Promise<void> {
    this.Clicked = true
    await this.#factory.SyncMessageNonExecByUser({ strUsername: this.app.root.UserName }).catch(() => {})
    await this.#count()
  }

  async #count(): Promise<void> {
    this.#cancelCount()
    const left = waiting(await this.#GetCountSyncMessageNonExecByUser())
    if (!this.Syncing) return
    if (left === 0) return this.#end()
    if (left !== undefined) this.CountNonExc = left
    if (++this.#countTimesync === answersAtMost) {
      this.#countTimesync = 0
      this.Clicked = false
      if (!this.#rules.endless) return
    }
    this.#cancelCount()
    this.#cancelCount = this.app.life.after(this.#rules.every, () => void this.#count())
  }

  #end(): void {
    this.Syncing = false
    this.#rules.resume()
  }

  #GetCountSyncMessageNonExecByUser(): Promise<ServerCount | undefined> {
    return this.#factory
      .GetCountSyncMessageNonExecByUser({ strUsername: this.app.root.UserName })
      .catch(() => undefined)
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}

/** Undefined when the server can't tell. */
function waiting(answer: ServerCount | undefined): number | undefined {
  return answer && !answer.IsError && typeof answer.Result === 'number' ? Math.max(0, answer.Result) : undefined
}
