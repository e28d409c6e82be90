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

/** The page stays covered for so long. Then the dialog tells what the step waits for. */
const coveredAtMost = 3_000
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
  /** Words the refusal of a step that doesn't wait for a server that answers, but can't tell. */
  refusal?: (answer: ServerCount) => string
  unreadable?: Unreadable
}

/** A step that has come to the gate. */
interface Step extends Manner {
  /** It waits only for the phone's queue. */
  onlyPhone?: boolean
  /** Ends the cover before its time. */
  uncover?: () => void
  /** Nobody waits for it any more. */
  isDropped?: boolean
  /** Runs when it was held in vain. */
  givenUp?: () => void
}

/**
 * Stands before every step that reads what is left to do. It is open when no work waits on the phone and the server has
 * executed all that was sent from it; else the step would be offered goods that are done. So it sends what waits, and has
 * the server count. Where that takes long a dialog tells how far it is, and the step goes on by itself. One gate for each
 * screen, and no page places anything for it.
 */
export class Gate extends Part {
  readonly phone: PhoneQueue
  readonly server: ServerQueue
  /** The step behind the dialog. */
  #held: Step | undefined
  /** Such a step has got through, and so may the next one as long as nothing else is sent: a slow server isn't asked twice. */
  #passed: { refused: RefusedWork; sends: number } | undefined
  #tryNow = () => {}
  readonly #rules: GateRules

  constructor(app: App, rules: GateRules = {}) {
    super(app)
    this.#rules = rules
    this.phone = new PhoneQueue(app)
    this.server = new ServerQueue(app)
  }

  /**
   * What the server's operations ask for; undefined when the gate is shut. `again` is run after the wait: the whole step
   * with all its data, which comes to the gate once more. Null: the worker is told, and repeats it.
   */
  async open(again: (() => unknown) | null, manner?: Manner): Promise<UpToDate | undefined> {
    return (await this.#pass({ ...manner }, again)) ? ({} as UpToDate) : undefined
  }

  /** For a step that can do without what it would read: without a network, and when the worker closes the dialog. */
  async openIfPossible(): Promise<UpToDate | undefined> {
    if (!this.app.root.IsOnline) return undefined
    return new Promise((goOn) => {
      const givenUp = () => goOn(undefined)
      const tryIt = async () => {
        if (await this.#pass({ givenUp }, tryIt)) goOn({} as UpToDate)
        else if (!this.isHolding) givenUp()
      }
      void tryIt()
    })
  }

  /** For a step that reads nothing from the server, but must not leave unsent work behind. The worker repeats it. */
  queueEmpty(): Promise<boolean> {
    return this.#pass({ onlyPhone: true }, null)
  }

  /** The server refused a step with "NONEXEC": the gate is shut after all, and may be a moment longer than it counts. */
  notExecuted(again: (() => unknown) | null): void {
    const step: Step = {}
    this.#hold(
      step,
      again,
      this.app.life.wait(betweenTries).then(() => this.#settle(step)),
    )
  }

  /** A step waits behind the dialog. */
  get isHolding(): boolean {
    return this.#held !== undefined
  }

  /** "ĐỒNG BỘ NGAY" */
  SyncData(): void {
    if (!this.app.root.IsOnline) return this.app.alert('Không có kết nối wifi. Vui lòng kiểm tra lại kết nối wifi.')
    this.phone.Syncing = true
    this.#tryNow()
  }

  /** The worker has closed the dialog. What waits is sent all the same, but no step follows it. */
  dismiss(): void {
    const step = this.#held
    this.#held = undefined
    if (!step) return
    step.isDropped = true
    step.givenUp?.()
  }

  /** True when the step may go on at once. */
  async #pass(step: Step, again: (() => unknown) | null): Promise<boolean> {
    const refused = (await this.#passedBefore()) ?? (await this.#settleCovered(step, again))
    if (!refused) return false
    try {
      return await goesOnDespite(this.app, refused)
    } catch (reason) {
      this.#tellUnreadable(reason, step)
      return false
    }
  }

  async #passedBefore(): Promise<RefusedWork | undefined> {
    const passed = this.#passed
    this.#passed = undefined
    const isSame = passed && passed.sends === this.app.use(SentUsers).sends
    const waiting = isSame && (await this.phone.CheckExistMessagePush().catch(() => 1))
    return waiting === 0 ? passed!.refused : undefined
  }

  async #settleCovered(step: Step, again: (() => unknown) | null): Promise<RefusedWork | undefined> {
    const late = new Promise<'late'>((resolve) => {
      step.uncover = () => resolve('late')
      this.app.life.after(coveredAtMost, step.uncover)
    })
    this.phone.Syncing = true
    const settling = this.#settle(step)
    const refused = await this.app.busy(Promise.race([settling, late]), checkingSync)
    if (refused !== 'late') return refused
    this.#hold(step, again, settling)
    return undefined
  }

  /** Undefined when nobody waits any more, or the worker has been told why the step can't go on. */
  async #settle(step: Step): Promise<RefusedWork | undefined> {
    const { root } = this.app
    let refused: RefusedWork | undefined
    this.server.CountNonExc = 0
    try {
      await this.app.use(OfflineAppService).checkQueue()
      while (!step.isDropped) {
        const isSent = await this.phone.send()
        if (isSent && step.onlyPhone) return await triedAgain(this.app)
        const left = isSent && (await this.server.left())
        if (left === 0) {
          if (refused) return refused
          refused = await triedAgain(this.app)
          if (!refused.isLess) return refused
          // What the server has taken after all has to be executed too.
          continue
        }
        if (typeof left === 'object' && left.answer && step.refusal && this.#held !== step)
          return void this.app.alert(step.refusal(left.answer))
        if (!root.IsOnline) step.uncover?.()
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

  #hold(step: Step, again: (() => unknown) | null, settling: Promise<RefusedWork | undefined>): void {
    this.dismiss()
    this.#held = step
    this.phone.countMessageNotSync = this.phone.lstWarningSyncData.length
    const { pending = { form: 'list' } } = this.#rules
    const close = this.app.questions.show(SyncDialog, { gate: this, rules: pending })
    void settling.then((refused) => {
      if (this.#held !== step) return
      this.#held = undefined
      close()
      if (!refused) return step.givenUp?.()
      this.#passed = { refused, sends: this.app.use(SentUsers).sends }
      // The step may still be on its way out, and a second run would join it.
      if (again) this.app.life.after(0, again)
      else this.app.alert(syncDone, 'success')
    })
  }

  /** Damage doesn't pass by itself, and a reinstall would destroy what is still readable. */
  #tellUnreadable(reason: unknown, step: Step): void {
    const unreadable = step.unreadable ?? this.#rules.unreadable ?? toldOnly(this.app)
    if (!tellsOfDamage(failureText(reason))) return unreadable(reason, this.#held === step ? 'push' : 'step')
    const question = 'Lỗi DB nên không đọc được dữ liệu chưa đồng bộ! Xác nhận khởi động lại dữ liệu.'
    void this.app.use(DatabaseRecovery).offer({ question, noAnswer: 'text' })
  }
}
