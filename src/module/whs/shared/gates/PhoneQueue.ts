import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { tellsOfDamage } from '@/device/database/storageFailures'
import { OfflineAppService, type PendingRow } from '@/module/offlineapp/queue/OfflineAppService'
import { QueuePush } from '@/module/offlineapp/queue/QueuePush'
import { DatabaseRecovery } from './DatabaseRecovery'
import { pastRefusedWork } from './pastRefusedWork'
import PendingMessagesDialog from './PendingMessagesDialog.vue'
import PushingDialog from './PushingDialog.vue'
import { checkingSync, type Unreadable } from './syncTexts'

/** After so many pushes that brought nothing on its way, the worker gets the button back. */
const pushesInVain = 30
/** As many put a refused message to rest: what still waits after them has got no answer. */
const quietPushesInVain = 3

/** The dialog about work that waits on the phone. */
export interface PendingRules {
  /** list: how much waits, with all that is known of it. progress: how far the push is. */
  form: 'list' | 'progress'
  /** Says how much is left also beside the progress. */
  total?: boolean
  /** In place of the dialog's first text, for so many steps. */
  warning?: (count: number) => string
  /**
   * What "ĐỒNG BỘ NGAY" does: how long it pushes, and whether the held step goes on then or the worker repeats it.
   * Without `text` the dialog stays and shows the progress; else it makes room for that text.
   */
  push: { until: 'empty' | 'tenSeconds'; next: 'step' | 'worker'; text?: string }
}

export interface PhoneQueueRules {
  /** A text, where the screen has no dialog. */
  pending: PendingRules | string
  /** Tells the worker that the queue can't be read; `toldOnly` will mostly do. Damage has a way out of its own. */
  unreadable: Unreadable
}

interface Ends {
  /** All that the worker wanted to send is on its way. */
  pushed: () => unknown
  /** The held step isn't wanted any more. */
  dropped: () => void
}

/** Work of this phone that the server hasn't got yet. `Gate` asks it. */
export class PhoneQueue extends Part {
  /** A push that the worker has asked for is under way. */
  Syncing = false
  /** Every step of every message that waited when last looked. */
  lstWarningSyncData: PendingRow[] = []
  /** How many those were when the dialog opened. */
  countMessageNotSync = 0
  readonly #rules: PhoneQueueRules
  readonly #ends: Ends
  #closeDialog = () => {}
  /** Counts the pushes: one that was left is not the latest any more. */
  #push = 0

  constructor(app: App, rules: PhoneQueueRules, ends: Ends) {
    super(app)
    this.#rules = rules
    this.#ends = ends
  }

  /** False, with the dialog, a question or a text for the worker, when the step has to wait. `sendsFirst`: see `Gate`. */
  async isEmpty(sendsFirst: boolean, unreadable?: Unreadable): Promise<boolean> {
    const outcome = await this.#check(sendsFirst, unreadable)
    if (outcome === 'workWaits') this.#tellPending()
    return outcome === true
  }

  /** Sends what waits. True when all of it has arrived; what stays isn't told. */
  async isSent(): Promise<boolean> {
    return (await this.#check(true)) === true
  }

  /** Looks at the queue again; gives how many steps wait in it. */
  async CheckExistMessagePush(): Promise<number> {
    this.lstWarningSyncData = await this.app.use(OfflineAppService).CheckExistMessagePush()
    return this.lstWarningSyncData.length
  }

  /** The button "ĐỒNG BỘ NGAY". */
  async SyncData(): Promise<void> {
    const { until, text } = (this.#rules.pending as PendingRules).push
    if (!this.#isOnline()) return
    this.app.use(QueuePush).SyncPushData().catch(console.warn)
    const push = ++this.#push
    this.Syncing = true
    if (text) {
      this.#closeDialog()
      this.#closeDialog = this.app.questions.show(PushingDialog, { queue: this, text })
    }
    const isDone = until === 'empty' ? await this.#pushUntilEmpty(push) : await this.#pause()
    if (push !== this.#push) return
    this.Syncing = false
    if (isDone || text) this.#closeDialog()
    if (isDone) this.#ends.pushed()
  }

  /** The worker has closed the dialog. What waits is sent all the same, but nothing follows it. */
  dismiss(): void {
    this.#push++
    this.Syncing = false
    this.#ends.dropped()
  }

  async #check(sendsFirst: boolean, unreadable?: Unreadable): Promise<boolean | 'workWaits'> {
    try {
      await this.app.busy(this.#look(sendsFirst), checkingSync)
      return this.lstWarningSyncData.length > 0 ? 'workWaits' : await pastRefusedWork(this.app)
    } catch (reason) {
      this.#tellUnreadable(reason, 'step', unreadable)
      return false
    }
  }

  async #look(sendsFirst: boolean): Promise<void> {
    await Promise.all([this.CheckExistMessagePush(), this.app.use(OfflineAppService).checkQueue()])
    for (let inVain = 0; sendsFirst && this.#canPush && inVain < quietPushesInVain;) {
      const before = this.lstWarningSyncData.length
      await this.app
        .use(QueuePush)
        .SyncPushData()
        .catch(() => {})
      inVain = (await this.CheckExistMessagePush()) < before ? 0 : inVain + 1
    }
  }

  get #canPush(): boolean {
    return this.lstWarningSyncData.length > 0 && this.app.root.IsOnline
  }

  #tellPending(): void {
    const { pending } = this.#rules
    this.countMessageNotSync = this.lstWarningSyncData.length
    if (typeof pending === 'string') this.app.alert(pending)
    else this.#closeDialog = this.app.questions.show(PendingMessagesDialog, { queue: this, rules: pending })
  }

  /** Damage doesn't pass by itself, and a reinstall would destroy what is still readable. */
  #tellUnreadable(reason: unknown, during: 'step' | 'push', unreadable = this.#rules.unreadable): void {
    if (!tellsOfDamage(failureText(reason))) return unreadable(reason, during)
    const question = 'Lỗi DB nên không đọc được dữ liệu chưa đồng bộ! Xác nhận khởi động lại dữ liệu.'
    void this.app.use(DatabaseRecovery).offer({ question, noAnswer: 'text' })
  }

  async #pause(): Promise<true> {
    await this.app.life.wait(10_000)
    return true
  }

  /** False when the worker has to press again. */
  async #pushUntilEmpty(push: number): Promise<boolean> {
    for (let inVain = 0; inVain < pushesInVain;) {
      const before = this.lstWarningSyncData.length
      await this.app.life.wait(1_000)
      try {
        if ((await this.CheckExistMessagePush()) === 0) return true
      } catch (reason) {
        this.#tellUnreadable(reason, 'push')
        return false
      }
      if (push !== this.#push || !this.#isOnline()) return false
      inVain = this.lstWarningSyncData.length < before ? 0 : inVain + 1
    }
    return false
  }

  /** The page's engine sends one message after the other while there is a network; else the worker reads so. */
  #isOnline(): boolean {
    const { IsOnline } = this.app.root
    if (!IsOnline) this.app.alert('Không có kết nối wifi. Vui lòng kiểm tra lại kết nối wifi.')
    return IsOnline
  }
}
