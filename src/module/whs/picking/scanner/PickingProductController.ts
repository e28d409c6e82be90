/*
 * Wires the shared parts of picking into one screen: a gate that holds work back until earlier
 * messages are executed, the scanned order, the choice of shelves, the walk and the output. A scan
 * goes to `job`, the ticked areas go through the allocation to `run`, and each confirmed stop goes
 * to the recorder as one message. When the last stop is left the order is loaded again, which also
 * tells the output that its orders have changed. Parts reach each other through callbacks, so the
 * order of construction matters.
 */
import type { PageApp } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { queueUnreadable } from '@/module/whs/shared/gates/syncTexts'
import { ProductProof } from '@/module/whs/shared/productProof/ProductProof'
import { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { JobAllocation } from '../shared/orders/JobAllocation'
import { SingleOrder } from '../shared/orders/SingleOrder'
import { eachWithComma, OutputRun } from '../shared/output/OutputRun'
import { OutputVoucher } from '../shared/output/OutputVoucher'
import { batchOf, orderTerms, pickedForOrder, pickMessage } from '../shared/run/pickDetails'
import { PickRecorder } from '../shared/run/PickRecorder'
import { PickRun } from '../shared/run/PickRun'
import { inWalkingOrder, stopKey, type PickStop } from '../shared/run/stops'
import { stopWithPacks } from '../shared/run/stopWithPacks'

/** Picks one order with a barcode scanner: order, areas, then shelf by shelf. */
export class PickingProductController extends Screen {
  readonly gate: Gate
  readonly job: SingleOrder
  readonly helpers = new SupportUsers(this.app)
  readonly run = new PickRun<RequestProduct, PickStop>(this.app, { key: stopKey, stop: stopWithPacks })
  readonly output: OutputRun
  readonly voucher: OutputVoucher
  readonly #allocation: JobAllocation
  readonly #proof = new ProductProof(this.app)
  readonly #recorder = new PickRecorder(this.app)

  constructor(app: PageApp) {
    super(app)
    const gate = (this.gate = new Gate(app, {
      // The general text is shown for any failed read of the queue; the reason is added just for a
      // failure during a push.
      unreadable: (reason, during) => {
        app.alert(queueUnreadable)
        if (during === 'push') app.alert('Lỗi check dữ liệu chưa đồng bộ lên hệ thống ' + failureText(reason))
      },
    }))
    this.job = new SingleOrder(app, {
      gate,
      ask: app.use(PickingProductFactory).GetAllocatedProductGroupByParentLocation,
      // `output` is built further down, so it is looked up when an order has loaded and not while
      // this object is made. Passing its method directly would fail here, as the field is still
      // undefined.
      loaded: () => this.output.ordersChanged(),
      locks: false,
    })
    this.#allocation = new JobAllocation(app, {
      job: this.job,
      helpers: this.helpers,
      gate,
      again: this.GetAllocatedProductByParentLocationID,
      reload: () => this.job.reload(),
    })
    this.output = new OutputRun(app, {
      job: this.job,
      kinds: ['plain'],
      gate,
      orders: () => eachWithComma(this.job.codes),
    })
    this.voucher = new OutputVoucher(app, this.output, { printerAlways: false })
    // Without exactly one work store nothing is resumed. The parts above are built all the same,
    // so the fields are set on every path.
    if (!oneWorkStore(app)) return
    this.job.showStoredAreas()
    // A constructor can't wait, so the stored order arrives some time after the screen exists.
    void this.job.resume()
  }

  /** "ĐI LẤY HÀNG": has the server say from which shelves the ticked areas are picked, and begins the walk. */
  readonly GetAllocatedProductByParentLocationID = joined(async () => {
    const lines = await this.#allocation.linesOfTickedAreas()
    // No lines means no walk: the current run and output stay as they are.
    if (!lines) return
    // A new walk changes what there is to take out, so an earlier output list must not outlive it.
    this.output.clear()
    this.run.start(inWalkingOrder(lines, this.root.globals!.STOREINFO!.storeIDField))
  })

  /** For a scan at the shelf. */
  async scanProduct(code: string): Promise<void> {
    // The stop is kept from before the wait, so the proof counts for the stop that was scanned and
    // not for whichever is current afterwards.
    const stop = this.run.infoProduct!
    if (await this.#proof.scanProduct(code, stop.ProductID)) this.run.proceed('quantity', stop)
  }

  /** "Bỏ qua" with 0; "Xác nhận" with anything else. */
  async ConfirmQuantity(actionType: number): Promise<void> {
    // A skip is remembered for the whole walk and decides the tone at its end. A pick that isn't
    // confirmed returns before `next`, so the picker stays at the same stop.
    if (actionType === 0) this.run.hasSkipped = true
    else if (!(await this.#ConfirmPickProduct())) return
    this.run.next()
    if (this.run.infoProduct) return
    // While the picker reads, the last pick mostly reaches the server, and the order can be loaded at once.
    await this.app.tell('Đã hoàn tất lấy hàng trong khu vừa chọn', this.run.hasSkipped ? 'notice' : 'success')
    await this.job.reload()
  }

  /** "KẾT THÚC LỆNH CHIA" */
  async ClearAll(): Promise<void> {
    if (!(await this.job.finish())) return
    this.job.clear()
    this.output.clear()
  }

  #ConfirmPickProduct() {
    // Read at each confirmation, so the message carries the support users who are set at that
    // moment.
    const terms = orderTerms(this.app, this.helpers)
    // The shares of all deliveries are flattened into a single message, so they travel together.
    return this.#recorder.confirm(this.run.infoProduct!, 'zeroOrLess', (shares) => [
      pickMessage(shares.flatMap((part) => pickedForOrder(part, terms, [batchOf(part.line)]))),
    ])
  }
}
