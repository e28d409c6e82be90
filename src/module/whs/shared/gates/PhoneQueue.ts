import { Part } from '@/app/Part'
import { OfflineAppService, type PendingRow } from '@/module/offlineapp/queue/OfflineAppService'
import { QueuePush } from '@/module/offlineapp/queue/QueuePush'

/** After a long day there are thousands of rows, and to read and draw them takes longer than to send one. */
const readAgainAfter = 2_000

/** Work of this phone that the server hasn't got yet. `Gate` has it sent. */
export class PhoneQueue extends Part {
  /** How many steps waited when last looked, in all messages. */
  left = 0
  /** How many those were at most since the dialog opened. */
  countMessageNotSync = 0
  /** The steps themselves, as they were up to two seconds before. */
  lstWarningSyncData: PendingRow[] = []
  #isRead = false
  /** Work is on its way. False after a try that brought nothing. */
  Syncing = false

  /** Looks at the queue again; gives how many steps wait in it. */
  async CheckExistMessagePush(): Promise<number> {
    const queue = this.app.use(OfflineAppService)
    if (this.#isRead && this.left > 0) this.left = await queue.countDetails()
    else {
      this.lstWarningSyncData = await queue.CheckExistMessagePush()
      this.left = this.lstWarningSyncData.length
      this.#isRead = true
      this.app.life.after(readAgainAfter, () => (this.#isRead = false))
    }
    this.countMessageNotSync = Math.max(this.countMessageNotSync, this.left)
    return this.left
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
