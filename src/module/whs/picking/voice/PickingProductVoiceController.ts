import type { PageApp } from '@/app/App'
import { belongingTo } from '@/app/belongingTo'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { JobAllocation } from '../shared/orders/JobAllocation'
import { SeveralOrders } from '../shared/orders/SeveralOrders'
import { eachWithComma, OutputRun } from '../shared/output/OutputRun'
import { OutputVoucher } from '../shared/output/OutputVoucher'
import { orderTerms, pickedForOrder, pickMessage } from '../shared/run/pickDetails'
import { PickRecorder } from '../shared/run/PickRecorder'
import { stopOf } from '../shared/run/stops'
import { isStorePackageTool } from '../shared/storeKinds'
import { VoiceRun } from '../shared/voice/VoiceRun'
import { SkipForm } from './SkipForm'

/** Picks several orders in one walk, led by voice, for a store without green boxes. */
export class PickingProductVoiceController extends Screen {
  readonly gate = new Gate(this.app)
  readonly job: SeveralOrders
  readonly helpers = new SupportUsers(this.app)
  readonly run = new VoiceRun(this.app, { stop: stopOf, closing: 'repeated' })
  /** Of the stop. */
  readonly skip = belongingTo(
    () => this.run.stopsMade,
    () => new SkipForm(this.app),
  )
  readonly output: OutputRun
  readonly voucher: OutputVoucher
  readonly #allocation: JobAllocation
  readonly #recorder = new PickRecorder(this.app)

  constructor(app: PageApp) {
    super(app)
    this.job = new SeveralOrders(app, 'listVourcher', this.gate, () => this.output.ordersChanged())
    this.#allocation = new JobAllocation(app, {
      job: this.job,
      helpers: this.helpers,
      gate: this.gate,
      again: this.GetAllocatedProductByParentLocationID,
      reload: () => this.job.load(),
    })
    this.output = new OutputRun(app, {
      job: this.job,
      kinds: ['plain'],
      gate: this.gate,
      orders: () => eachWithComma(this.job.codes),
    })
    this.voucher = new OutputVoucher(app, this.output, { printerAlways: true })
    if (oneWorkStore(app)) void this.job.resume()
  }

  /** The store has to use another tool: here its orders can only be scanned and removed. */
  get isStorePackageTool(): boolean {
    return isStorePackageTool(this.app)
  }

  /** "ĐI LẤY HÀNG" */
  readonly GetAllocatedProductByParentLocationID = joined(async () => {
    const lines = await this.#allocation.linesOfTickedAreas()
    if (!lines) return
    this.output.clear()
    this.run.start(lines)
  })

  /** "Xác nhận": each line of the stop gets a message of its own. */
  async ConfirmPickProduct(): Promise<void> {
    this.run.prompter.answered()
    const terms = orderTerms(this.app, this.helpers)
    const isRecorded = await this.#recorder.confirm(this.run.infoProduct!, 'zeroOrLess', (shares) =>
      shares.map((part) => pickMessage(pickedForOrder(part, terms))),
    )
    if (isRecorded && this.run.confirmed()) await this.job.load()
  }

  /** "Bỏ qua" before the shelf needs no reason. */
  async skipStop(): Promise<void> {
    if (this.run.skip()) await this.job.load()
  }

  /**
   * "Xác nhận" of a skip at the product. The report names the job's first order, whichever the stop is for. What was taken
   * before the shelf was found empty is booked.
   */
  readonly SkipFunction = joined(async () => {
    const { skip, run } = this
    if (!(await skip.send({ ...run.infoProduct!, VoucherConcern: this.job.codes[0]! }))) return
    await (skip.isSoldOut && run.isTakenInPart ? this.ConfirmPickProduct() : this.skipStop())
  })

  async ClearAllByVoucherConcern(code: string): Promise<void> {
    if (await this.job.remove(code)) await this.job.load()
  }

  /** "KẾT THÚC LỆNH CHIA" */
  async ClearAll(): Promise<void> {
    if (await this.job.finish()) this.output.clear()
  }
}
