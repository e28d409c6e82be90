import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import type { WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import { answerOf } from '@/module/whs/shared/answerOf'
import { quantityOf, type Take } from '../../shared/take/takes'
import type { ZoneRow } from '../ZoneRow'
import { reasonFeedback, reasons, type Difference, type Reason } from './reasonFeedback'
import ReasonsDialog from './ReasonsDialog.vue'

/** Asks why another quantity is put than was taken, and keeps the feedback until a booking takes it along. */
export class AdjustmentReasons extends Part {
  /** They stay when the worker cancels. */
  ticked: Reason[] = []
  /** What the dialog asks about; there once it is shown. */
  difference!: Difference
  /** Feedback that waits. It outlasts a product that is left. */
  listDetail: WorkMessageDetail[] = []
  /** For this product. */
  #given: Reason[] = []
  #closeDialog = () => {}
  readonly #clearShelf: () => Promise<void>

  /** `clearShelf`: the server is to have none of the product on its reserve shelf. */
  constructor(app: App, clearShelf: () => Promise<void>) {
    super(app)
    this.#clearShelf = clearShelf
  }

  /** The server has none of the product on its reserve shelf, as the worker has said. */
  get hasClearedShelf(): boolean {
    return this.#given.includes('IsNoneQuantity')
  }

  /** False when the worker has to say first why `put` differs from what was taken. That a date wasn't there is said by its 0. */
  allows(put: Take<ZoneRow>, taken: Take): boolean {
    const [quantity, expected] = [quantityOf(put), quantityOf(taken)]
    if (!expected || quantity === expected || this.#given.length > 0) return true
    const onlyLacksDates = put.shares.every((share, date) => [0, taken.shares[date]!.quantity].includes(share.quantity))
    if (quantity > 0 && onlyLacksDates) return true
    this.difference = { row: put.total, quantity }
    this.#closeDialog = this.app.questions.show(ReasonsDialog, { adjustment: this })
    return false
  }

  nextProduct(): void {
    this.ticked = []
    this.#given = []
  }

  /** The feedback that waited is on its way. */
  sent(): void {
    if (this.listDetail.length === 0) return
    this.app.alert('Đã cập nhật báo gợi ý điều chỉnh!', 'success')
    this.discard()
  }

  discard(): void {
    this.listDetail = []
    this.nextProduct()
  }

  /** "ĐỒNG Ý". No reason counts before the server has cleared a shelf that is empty: the step would go on with its goods. */
  readonly btnSendFeedback = joined(async () => {
    if (this.ticked.length === 0) return this.app.alert('Vui lòng chọn lý do điều chỉnh!')
    const { difference } = this
    const given = (Object.keys(reasons) as Reason[]).filter((reason) => this.ticked.includes(reason))
    const clears = given.includes('IsNoneQuantity')
    if (clears && !(await this.#clear())) return
    // Supervisors read of the empty shelf last.
    if (clears) given.push(given.shift()!)
    this.listDetail.push(...given.map((reason) => reasonFeedback(this.app, reason, difference)))
    this.#given = given
    this.#closeDialog()
  })

  async #clear(): Promise<boolean> {
    const cleared = this.#clearShelf().then(() => true)
    return (await answerOf(this.app, cleared, 'Đang ghi nhận hết tồn kệ…')) ?? false
  }
}
