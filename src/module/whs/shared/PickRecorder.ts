import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { OfflineAppService } from '@/module/offlineapp/OfflineAppService'
import { queueRows, type WorkMessage } from '@/module/offlineapp/queuedMessage'
import { PickingTables } from '../picking/PickingTables'
import type { RequestProduct } from '../picking/records'
import type { Share } from './packUnits'

/** Why a pick was not recorded: the pick lines on the device refused it, or the queue. */
export class NotRecorded extends Error {
  constructor(
    readonly by: 'lines' | 'queue',
    reason: unknown,
  ) {
    super(failureText(reason))
  }
}

type Booked = Pick<RequestProduct, 'AllocatedProductID' | 'LocationID' | 'InstockQuantity'>

/**
 * Records confirmed picks: in the pick lines on the device first, then in the queue for the server. Once begun, a pick
 * is recorded to its end although its page is left.
 */
export class PickRecorder {
  readonly #app: App
  #isRecording = false
  /** Booked in the pick lines, but not queued. The next pick takes it back. */
  #ahead: Booked[] = []

  constructor(app: App) {
    this.#app = app
  }

  /**
   * `messages` are queued all or none. False when a pick is still being recorded: "Xác nhận" was pressed twice. Rejects
   * with `NotRecorded`; the picker may then confirm again, with the same quantity or another one.
   */
  async record(shares: Share<Omit<Booked, 'InstockQuantity'>>[], messages: WorkMessage[]): Promise<boolean> {
    if (this.#isRecording) return false
    this.#isRecording = true
    try {
      await this.#app.busy(this.#store(shares, messages))
      return true
    } finally {
      this.#isRecording = false
    }
  }

  async #store(shares: Share<Omit<Booked, 'InstockQuantity'>>[], messages: WorkMessage[]): Promise<void> {
    const takenBack = this.#ahead.map((booked) => ({ ...booked, InstockQuantity: -booked.InstockQuantity }))
    const booked = shares.map(({ line: { AllocatedProductID, LocationID }, share }) => ({ AllocatedProductID, LocationID, InstockQuantity: share }))
    try {
      await this.#app.use(PickingTables).UpdateAllocatedProduct([...takenBack, ...booked])
    } catch (reason) {
      throw new NotRecorded('lines', reason)
    }
    this.#ahead = booked
    const user = this.#app.root.globals!.currentUser!.UserName
    try {
      await this.#app.use(OfflineAppService).InsertMessagePushMulti(messages.map((work) => queueRows(work, user)))
    } catch (reason) {
      throw new NotRecorded('queue', reason)
    }
    this.#ahead = []
  }
}
