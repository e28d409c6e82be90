import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { tellsOfDamage } from '@/device/database/storageFailures'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { SentUsers } from '@/module/offlineapp/queue/SentUsers'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { DatabaseRecovery } from './DatabaseRecovery'
import { PhoneQueue } from './PhoneQueue'
import { goesOnDespite, triedAgain, type RefusedWork } from './refusedWork'
import { ServerQueue, type ServerCount } from './ServerQueue'
import SyncDialog from './SyncDialog.vue'
import { checkingSync, syncDone, toldOnly, type Unreadable } from './syncTexts'

/** After so long the dialog tells what a step waits for, and lets the worker leave it. */
const silentFor = 3_000
const betweenTries = 1_000

/** How the dialog tells of work that waits on the phone. */
export interface PendingRules {
  /** list: how much waits, with all that is known of it. progress: how much of it is sent. */
  form: 'list' | 'progress'
  /** Says how much is left also beside the progress. */
  total?: boolean
  /** In place of the dialog's first text, for so many steps. */
  warning?: (count: number) => string
}

export interface GateRules {
  pending?: PendingRules
  /** Tells the worker that the queue can't be read. Damage has a way out of its own. */
  unreadable?: Unreadable
}

/** In what a step differs from the others of its screen. */
export interface Manner {
  /** Doesn't go on by itself when it had to wait for work: the worker reads that they can repeat it. */
  repeated?: boolean
  /** Words the refusal of a step that doesn't wait for a server that answers, but can't tell. */
  refusal?: (answer: ServerCount) => string
  unreadable?: Unreadable
}

/** A step that has come to the gate. */
interface Step extends Manner {
  /** It waits only for the phone's queue. */
  onlyPhone?: boolean
  /** There was work to wait for; else the server was only slow. */
  hadToWait?: boolean
  /** The worker has closed the dialog. */
  isDropped?: boolean
  drop?: () => void
}

/**
 * Stands before every step that reads what is left to do. It is open when no work waits on the phone and the server has
 * executed all that was sent from it; else the step would be offered goods that are done. So it sends what waits, and has
 * the server count, until the step can go on. Where that takes long a dialog tells how far it is. One gate for each
 * screen, and no page places anything for it.
 */
export class Gate extends Part {
  readonly phone = new PhoneQueue(this.app)
  readonly server = new ServerQueue(this.app)
  /** The steps of which the dialog tells. */
  readonly #held = new Set<Step>()
  #closeDialog = () => {}
  #tryNow = () => {}
  readonly #rules: GateRules

  constructor(app: App, rules: GateRules = {}) {
    super(app)
    this.#rules = rules
  }

  /**
   * What the server's operations ask for, as soon as they may be asked. Undefined when the step ends here: the worker has
   * left it, or was told why.
   */
  async open(manner?: Manner): Promise<UpToDate | undefined> {
    return (await this.#pass({ ...manner })) ? ({} as UpToDate) : undefined
  }

  /** The same for a step that can do without what it would read: it goes on without a network, and when it is left. */
  async openIfOnline(): Promise<UpToDate | undefined> {
    return this.app.root.IsOnline ? this.open() : undefined
  }

  /** For a step that reads nothing from the server, but must not leave unsent work behind. */
  queueEmpty(): Promise<boolean> {
    return this.#pass({ onlyPhone: true, repeated: true })
  }

  /**
   * The server refused a step with "NONEXEC": the gate is shut after all, and may be a moment longer than it counts.
   * `again` is the whole step. Null: the worker repeats it.
   */
  notExecuted(again: (() => unknown) | null): void {
    const step: Step = { repeated: !again, hadToWait: true }
    this.server.forget(true)
    this.#hold(step)
    this.app.life.after(betweenTries, async () => (await this.#pass(step)) && again?.())
  }

  /** The dialog is open. */
  get isHolding(): boolean {
    return this.#held.size > 0
  }

  /** "ĐỒNG BỘ NGAY" */
  SyncData(): void {
    if (!this.app.root.IsOnline) return this.app.alert('Không có kết nối wifi. Vui lòng kiểm tra lại kết nối wifi.')
    this.phone.Syncing = true
    this.#tryNow()
  }

  /** The worker has closed the dialog. What waits is sent all the same, but no step follows it. */
  dismiss(): void {
    for (const step of this.#held) {
      step.isDropped = true
      step.drop?.()
    }
    this.#held.clear()
  }

  /** True when the step may go on. Until then the page stays covered, also below the dialog: scans wait their turn. */
  async #pass(step: Step): Promise<boolean> {
    const dropped = new Promise<undefined>((resolve) => (step.drop = () => resolve(undefined)))
    const quiet = this.app.life.after(silentFor, () => this.#hold(step))
    const refused = await this.app.busy(Promise.race([this.#settle(step), dropped]), checkingSync)
    quiet()
    const wasHeld = this.#held.delete(step)
    if (!this.isHolding) this.#closeDialog()
    if (!refused) return false
    try {
      if (!(await goesOnDespite(this.app, refused))) return false
    } catch (reason) {
      this.#tellUnreadable(reason, step)
      return false
    }
    const isRepeated = step.repeated && step.hadToWait && wasHeld
    if (isRepeated) this.app.alert(syncDone, 'success')
    return !isRepeated
  }

  /** Undefined when nobody waits any more, or the worker has been told why the step can't go on. */
  async #settle(step: Step): Promise<RefusedWork | undefined> {
    let refused: RefusedWork | undefined
    this.phone.Syncing = true
    this.server.forget(step.hadToWait)
    try {
      await this.app.use(OfflineAppService).checkQueue()
      while (!step.isDropped) {
        const isSent = await this.phone.send()
        if (isSent && step.onlyPhone) return await triedAgain(this.app)
        const left = isSent && (await this.server.left())
        if (step.isDropped) break
        if (left === 0) {
          refused ??= await triedAgain(this.app)
          // What the server has got by that, also for a step that was left, has to be executed too.
          if (this.app.use(SentUsers).isAllExecuted) return refused
          continue
        }
        if (typeof left === 'object' && left.answer && step.refusal && !step.hadToWait)
          return void this.app.alert(step.refusal(left.answer))
        step.hadToWait ||= typeof left !== 'object' || left.answer !== undefined
        if (!this.app.root.IsOnline) this.#hold(step)
        await this.#pause()
      }
    } catch (reason) {
      if (!step.isDropped) this.#tellUnreadable(reason, step)
    }
    return undefined
  }

  /** Until the next try, which the worker can bring forward. */
  #pause(): Promise<void> {
    return new Promise((resolve) => {
      this.#tryNow = resolve
      this.app.life.after(betweenTries, resolve)
    })
  }

  #hold(step: Step): void {
    if (!this.isHolding) {
      this.phone.countMessageNotSync = this.phone.left
      const { pending = { form: 'list' } } = this.#rules
      this.#closeDialog = this.app.questions.show(SyncDialog, { gate: this, rules: pending })
    }
    this.#held.add(step)
  }

  /** Damage doesn't pass by itself, and a reinstall would destroy what is still readable. */
  #tellUnreadable(reason: unknown, step: Step): void {
    const unreadable = step.unreadable ?? this.#rules.unreadable ?? toldOnly(this.app)
    if (!tellsOfDamage(failureText(reason))) return unreadable(reason, this.#held.has(step) ? 'push' : 'step')
    const question = 'Lỗi DB nên không đọc được dữ liệu chưa đồng bộ! Xác nhận khởi động lại dữ liệu.'
    void this.app.use(DatabaseRecovery).offer({ question, noAnswer: 'text' })
  }
}
