import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { messageInserts } from '@/module/offlineapp/queue/OfflineAppService'
import { queueRows, type WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { quantityRefusal, share, type Share, type TooLittle } from '@/module/whs/shared/units/quantities'
import type { PickStop } from './stops'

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
   * Checks what the picker confirms at a stop, deals it out to the stop's lines, and records it with the messages that
   * `word` makes of the shares; `word` may refuse with null. Gives the shares. Null when nothing was recorded: the picker
   * has read why, or has only pressed twice.
   */
  async confirm(
    { TotalQuantity, Quantity, lines }: PickStop,
    tooLittle: TooLittle,
    word: (shares: Share<RequestProduct>[]) => WorkMessage[] | null,
  ): Promise<Share<RequestProduct>[] | null> {
    const refusal = quantityRefusal(TotalQuantity, Quantity, tooLittle)
    if (refusal) return this.#app.tell(refusal).then(() => null)
    const shares = share(TotalQuantity, lines, ({ InstockQuantity }) => InstockQuantity)
    const messages = word(shares)
    try {
      return messages && (await this.record(shares, messages)) ? shares : null
    } catch (failure) {
      this.#app.alert(failureText(failure))
      return null
    }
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
    const picks = shares.map(({ line, share }) => ({ ...line, InstockQuantity: share }))
    const user = this.#app.root.UserName
    await this.#app
      .use(PickingTables)
      .UpdateAllocatedProduct(picks, messageInserts(messages.map((work) => queueRows(work, user))))
  }
}
