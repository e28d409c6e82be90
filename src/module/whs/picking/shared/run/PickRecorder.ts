import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { messageInserts } from '@/module/offlineapp/queue/OfflineAppService'
import { queueRows, type WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { PickingTables, type Taken } from '@/module/whs/data/picking/PickingTables'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { keepAfterBooking } from '@/module/whs/shared/keepAfterBooking'
import { share, type Share } from '@/module/whs/shared/units/quantities'
import { quantityRefusal, type TooLittle } from '../units/quantityRefusal'
import type { PickStop } from './stops'

type LineShare = Share<Pick<RequestProduct, 'AllocatedProductID' | 'LocationID'>>

const recording = 'Đang lưu số lượng đã lấy…'

/**
 * Records confirmed picks: in the pick lines on the device and in the queue for the server, both or neither. Once
 * begun, a pick is recorded to its end although its page is left.
 */
export class PickRecorder extends Part {
  #isRecording = false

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
    if (refusal) return this.app.tell(refusal).then(() => null)
    const shares = share(TotalQuantity, lines, ({ InstockQuantity }) => InstockQuantity)
    const messages = word(shares)
    try {
      return messages && (await this.record(shares, messages)) ? shares : null
    } catch (failure) {
      this.app.alert(failureText(failure))
      return null
    }
  }

  /**
   * False when a pick is still being recorded: "Xác nhận" was pressed twice. When it rejects, nothing is recorded, and
   * the picker may confirm again, with the same quantity or another one. `keep` brings the stored keys up to date: it runs
   * right after the storing, also when the page was left meanwhile.
   */
  async record(shares: LineShare[], messages: WorkMessage[], keep?: () => void): Promise<boolean> {
    if (this.#isRecording) return false
    this.#isRecording = true
    try {
      const stored = this.app
        .use(PickingTables)
        .UpdateAllocatedProduct(taken(shares), this.#inserts(messages), () => keepAfterBooking(keep))
      await this.app.busy(stored, recording)
      return true
    } finally {
      this.#isRecording = false
    }
  }

  /**
   * After `record` has rejected: the pick lines, or the message at this position. The database doesn't say which, so they
   * are tried one after another. A fault that has passed meanwhile is put down to the first message.
   */
  whatFailed(shares: LineShare[], messages: WorkMessage[]): Promise<'lines' | number> {
    const tables = this.app.use(PickingTables)
    return this.app.busy(async () => {
      for (let count = 0; count <= messages.length; count++) {
        if (!(await tables.couldUpdate(taken(shares), this.#inserts(messages.slice(0, count)))))
          return count === 0 ? 'lines' : count - 1
      }
      return 0
    }, recording)
  }

  #inserts(messages: WorkMessage[]) {
    return messageInserts(messages.map((work) => queueRows(work, this.app.root.UserName)))
  }
}

function taken(shares: LineShare[]): Taken[] {
  return shares.map(({ line, share }) => ({ ...line, InstockQuantity: share }))
}
