import { Part } from '@/app/Part'
import { OfflineAppService, type PendingRow } from '@/module/offlineapp/queue/OfflineAppService'
import { QueuePush } from '@/module/offlineapp/queue/QueuePush'

/** Work of this phone that the server hasn't got yet. `Gate` has it sent. */
export class PhoneQueue extends Part {
  /** Every step of every message that waited when last looked. */
  lstWarningSyncData: PendingRow[] = []
  /** How many those were at most since the dialog opened. */
  countMessageNotSync = 0
  /** Work is on its way. False after a try that brought nothing. */
  Syncing = false

  /** Looks at the queue again; gives how many steps wait in it. */
  async CheckExistMessagePush(): Promise<number> {
    const rows = (this.lstWarningSyncData = await this.app.use(OfflineAppService).CheckExistMessagePush())
    this.countMessageNotSync = Math.max(this.countMessageNotSync, rows.length)
    return rows.length
  }

  /** Sends one message right after the other. False when some stay: there is no network, or a try has brought nothing. */
  async send(): Promise<boolean> {
    let left = await this.CheckExistMessagePush()
    for (let before = Infinity; left > 0 && left < before;) {
      before = left
      if (this.app.root.IsOnline)
        await this.app
          .use(QueuePush)
          .SyncPushData()
          .catch(() => {})
      left = await this.CheckExistMessagePush()
      this.Syncing = left < before
    }
    return left === 0
  }
}
