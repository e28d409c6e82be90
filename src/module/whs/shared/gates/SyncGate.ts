import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { tellsOfDamage } from '@/device/database/storageFailures'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { OfflineAppService, type PendingRow } from '@/module/offlineapp/queue/OfflineAppService'
import type { ServerLog } from '../serverLog/serverLog'
import { withRestartAdvice } from '../withRestartAdvice'
import { DatabaseRecovery } from './DatabaseRecovery'
import { pastRestingMessages } from './pastRestingMessages'
import PendingMessagesDialog from './PendingMessagesDialog.vue'

export const queueFailure = 'Lỗi kiểm tra dữ liệu đồng bộ dưới điện thoại'

/** What workers read when the phone's queue can't be read. */
export const queueUnreadable = withRestartAdvice(queueFailure)

/** For `unreadable`: they read just that, and the server's log learns why, under `caption`. */
export function toldAndLogged(app: App, log: ServerLog, caption = queueFailure) {
  return (reason: unknown): void => {
    app.alert(queueUnreadable)
    log(caption, reason, 'CheckExistMessagePush')
  }
}

/** What they read while either queue is looked at. */
export const checkingSync = 'Đang kiểm tra đồng bộ dữ liệu…'

/** After so many pushes that brought nothing on its way, the worker gets the button back. */
const pushesInVain = 30

/** How the dialog shows what waits. */
export interface PendingLook {
  /** list: how much, with all that is known of it. progress: how far the push is. */
  form: 'list' | 'progress'
  /** Says how much is left also beside the progress. */
  total?: boolean
  /** In place of the dialog's first text, for so many steps. */
  warning?: (count: number) => string
}

export interface SyncGateRules {
  /** Absent: a list. */
  look?: PendingLook
  /**
   * What "ĐỒNG BỘ NGAY" does. recount: the dialog closes, and the queue is pushed until it is empty. recountInDialog: the
   * same, but the dialog shows how far it is. pause: the dialog closes, one push, and ten seconds for it.
   */
  afterPush?: 'recount' | 'recountInDialog' | 'pause'
  /** For a page without the dialog: what the worker reads in its place. */
  refusal?: string
  /** What the page does once that is over. */
  resume?: () => unknown
  /**
   * Tells the worker that the queue can't be read, before a step or while it is pushed; `reason` is the database's own
   * text. Absent: they read `queueUnreadable`.
   */
  unreadable?: (reason: unknown, during: 'step' | 'push') => void
}

/** Lets a step that needs the server's fresh data through only when no work waits on the phone. */
export class SyncGate extends Part {
  /** The page shows only that it is waiting. */
  Syncing = false
  /** Every step of every message that waited when last looked. */
  lstWarningSyncData: PendingRow[] = []
  /** How many those were when the dialog opened. */
  countMessageNotSync = 0
  readonly #engine: OfflineAppController
  readonly #rules: SyncGateRules
  #cancelRepeat = () => {}
  #closeDialog = () => {}

  constructor(app: App, engine: OfflineAppController, rules: SyncGateRules) {
    super(app)
    this.#engine = engine
    this.#rules = rules
  }

  /** False, with the dialog, a question or a text for the worker, when the step has to wait. `unreadable`: the step's own. */
  async queueEmpty(unreadable = this.#rules.unreadable): Promise<boolean> {
    const isEmpty = await this.app.busy(this.#isEmpty(unreadable), checkingSync)
    if (isEmpty !== 'workWaits') return isEmpty
    // Only now that the cover is gone, or the dialog would be laid out twice: without its button, and with it.
    this.countMessageNotSync = this.lstWarningSyncData.length
    if (this.#rules.refusal) this.app.alert(this.#rules.refusal)
    else
      this.#closeDialog = this.app.questions.show(PendingMessagesDialog, {
        gate: this,
        form: 'list',
        ...this.#rules.look,
      })
    return false
  }

  /** With false the worker has been told why. */
  async #isEmpty(unreadable: SyncGateRules['unreadable']): Promise<boolean | 'workWaits'> {
    try {
      await Promise.all([this.CheckExistMessagePush(), this.app.use(OfflineAppService).checkQueue()])
    } catch (reason) {
      this.#unreadable(reason, 'step', unreadable)
      return false
    }
    return this.lstWarningSyncData.length > 0 ? 'workWaits' : this.#pastResting('step')
  }

  /** Looks at the queue again; gives how many steps wait in it. It misses resting messages: a step asks `queueEmpty`. */
  async CheckExistMessagePush(): Promise<number> {
    this.lstWarningSyncData = await this.app.use(OfflineAppService).CheckExistMessagePush()
    return this.lstWarningSyncData.length
  }

  /** The button "ĐỒNG BỘ NGAY". */
  async SyncData(): Promise<void> {
    const { afterPush, resume } = this.#rules
    if (!this.#push()) return
    if (afterPush !== 'recountInDialog') this.#closeDialog()
    if (afterPush === 'pause') return this.repeatAfter(10_000, () => resume?.())
    this.Syncing = true
    const goesOn = await this.#pushUntilEmpty()
    this.Syncing = false
    if (this.lstWarningSyncData.length === 0) this.#closeDialog()
    // The push may have emptied the queue by putting its messages to rest.
    if (goesOn && resume && (this.lstWarningSyncData.length > 0 || (await this.#pastResting('push')))) resume()
  }

  /** For a step that the server can't answer yet: the page waits, then runs it again. */
  repeatAfter(ms: number, step: () => unknown): void {
    this.#cancelRepeat()
    this.Syncing = true
    this.#cancelRepeat = this.app.life.after(ms, () => {
      this.Syncing = false
      step()
    })
  }

  #pastResting(during: 'step' | 'push'): Promise<boolean> {
    return pastRestingMessages(this.app).catch((reason) => {
      this.#unreadable(reason, during)
      return false
    })
  }

  /** Damage doesn't pass by itself, and a reinstall would destroy what is still readable. */
  #unreadable(reason: unknown, during: 'step' | 'push', tell = this.#rules.unreadable): void {
    if (!tellsOfDamage(failureText(reason))) return tell ? tell(reason, during) : this.app.alert(queueUnreadable)
    const question = 'Lỗi DB nên không đọc được dữ liệu chưa đồng bộ! Xác nhận khởi động lại dữ liệu.'
    void this.app.use(DatabaseRecovery).offer({ question, noAnswer: 'text' })
  }

  /** False when the worker has to press again. */
  async #pushUntilEmpty(): Promise<boolean> {
    const inDialog = this.#rules.afterPush === 'recountInDialog'
    for (let inVain = 0; inVain < pushesInVain || !inDialog; inVain++) {
      const before = this.lstWarningSyncData.length
      await this.app.life.wait(1_000)
      try {
        await this.CheckExistMessagePush()
      } catch (reason) {
        this.#unreadable(reason, 'push')
        return inDialog
      }
      if (this.lstWarningSyncData.length === 0) return true
      if (this.lstWarningSyncData.length < before) inVain = 0
      if (!this.#push()) return false
    }
    return false
  }

  #push(): boolean {
    if (this.app.root.IsOnline) this.#engine.SyncPushData()
    else this.app.alert('Không có kết nối wifi. Vui lòng kiểm tra lại kết nối wifi.')
    return this.app.root.IsOnline
  }
}
