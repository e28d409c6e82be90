import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import type { WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import { answerOf } from '@/module/whs/shared/answerOf'
import { refusalOf, type QuantityCheck } from '../../shared/quantity/quantityChecks'
import { quantityOf, type Take } from '../../shared/take/takes'
import type { ZoneRow } from '../ZoneRow'
import { reasonFeedback, reasons, type Difference, type Reason } from './reasonFeedback'
import ReasonsDialog from './ReasonsDialog.vue'

/** Asks why a quantity differs, and keeps the feedback until a booking takes it along. */
export class AdjustmentReasons extends Part {
  /** They stay when the worker cancels. */
  ticked: Reason[] = []
  /** What the dialog asks about; there once it is shown. */
  difference!: Difference
  /** Feedback that waits. It outlasts a product that is left. */
  listDetail: WorkMessageDetail[] = []
  /** A reason was given at this step. */
  #IsDoneFeedback = false
  /** For this product. */
  readonly #given = new Set<Reason>()
  #closeDialog = () => {}
  readonly #clearShelf: () => Promise<void>

  /** `clearShelf`: the server is to have none of the product on its reserve shelf. */
  constructor(app: App, clearShelf: () => Promise<void>) {
    super(app)
    this.#clearShelf = clearShelf
  }

  /** The server has none of the product on its reserve shelf, as the worker has said. */
  get hasClearedShelf(): boolean {
    return this.#given.has('IsNoneQuantity')
  }

  /**
   * Whether `goods` may go on in place of `expected`. asked: the worker has to say why the quantity differs. refused: they
   * have read which check it fails.
   */
  judge(goods: Take<ZoneRow>, expected: Take, checks: QuantityCheck[]): 'allowed' | 'asked' | 'refused' {
    const [quantity, asked] = [quantityOf(goods), quantityOf(expected)]
    if (asked && quantity !== asked && !this.#IsDoneFeedback) {
      this.difference = { row: goods.total, quantity }
      this.#closeDialog = this.app.questions.show(ReasonsDialog, { adjustment: this })
      return 'asked'
    }
    const refusal = refusalOf(quantity, goods.total, checks)
    if (refusal) this.app.alert(refusal)
    return refusal ? 'refused' : 'allowed'
  }

  /** A difference at the next step needs a reason of its own. */
  nextStep(): void {
    this.#IsDoneFeedback = false
  }

  nextProduct(): void {
    this.nextStep()
    this.ticked = []
    this.#given.clear()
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
    const ticked = (Object.keys(reasons) as Reason[]).filter((reason) => this.ticked.includes(reason))
    const clears = ticked.includes('IsNoneQuantity') && !this.#given.has('IsNoneQuantity')
    if (clears && !(await this.#clear())) return
    // Supervisors read of the empty shelf last.
    if (clears) ticked.push(ticked.shift()!)
    for (const reason of ticked) this.#give(reason, difference)
  })

  #give(reason: Reason, difference: Difference): void {
    if (this.#given.has(reason)) this.app.alert(reasons[reason].repeated, 'notice')
    else this.listDetail.push(reasonFeedback(this.app, reason, difference))
    this.#given.add(reason)
    this.#IsDoneFeedback = true
    this.#closeDialog()
  }

  async #clear(): Promise<boolean> {
    const cleared = this.#clearShelf().then(() => true)
    return (await answerOf(this.app, cleared, 'Đang ghi nhận hết tồn kệ…')) ?? false
  }
}
