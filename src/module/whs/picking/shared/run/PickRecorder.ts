import type { App } from '@/app/App'
import { messageInserts } from '@/module/offlineapp/queue/OfflineAppService'
import { queueRows, type WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import type { Share } from '@/module/whs/shared/units/quantities'

/**
 * Records confirmed picks: in the pick lines on the device and in the queue for the server, both or neither. Once
 * begun, a pick is recorded to its end although its page is left.
 */
export class PickRecorder {
  readonly #app: App
  #isRecording = false

  constructor(app: App) {
    this.#app = app
  }

  /**
   * False when a pick is still being recorded: "Xác nhận" was pressed twice. When it rejects, nothing is recorded, and
   * the picker may confirm again, with the same quantity or another one.
   */
  async record(
    shares: Share<Pick<RequestProduct, 'AllocatedProductID' | 'LocationID'>>[],
    messages: WorkMessage[],
  ): Promise<boolean> {
    if (this.#isRecording) return false
    this.#isRecording = true
    try {
      await this.#app.busy(this.#store(shares, messages), 'Đang lưu số lượng đã lấy…')
      return true
    } finally {
      this.#isRecording = false
    }
  }

  async #store(
    shares: Share<Pick<RequestProduct, 'AllocatedProductID' | 'LocationID'>>[],
    messages: WorkMessage[],
  ): Promise<void> {
    const picks = shares.map(({ line: { AllocatedProductID, LocationID }, share }) => ({
      AllocatedProductID,
      LocationID,
      InstockQuantity: share,
    }))
    const user = this.#app.root.globals!.currentUser!.UserName
    await this.#app
      .use(PickingTables)
      .UpdateAllocatedProduct(picks, messageInserts(messages.map((work) => queueRows(work, user))))
  }
}
