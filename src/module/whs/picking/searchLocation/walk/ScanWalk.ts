import { toRaw } from 'vue'
import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { ProductProof } from '@/module/whs/shared/productProof/ProductProof'
import { orderOf, orderTerms } from '../../shared/run/pickDetails'
import { PickRecorder } from '../../shared/run/PickRecorder'
import { PickRun, type Leaving } from '../../shared/run/PickRun'
import { inWalkingOrder, stopKey, stopOf, type PickStop } from '../../shared/run/stops'
import type { SaleOrderJob } from '../job/SaleOrderJob'
import type { WalkProfile } from '../profiles'
import { saleOrderPick } from './saleOrderPick'

/** What an order's goods are put into, and how the picker proves it. */
export interface Destination {
  /** True for the right code; otherwise the picker reads why not. */
  prove(scanned: string, order: string): boolean
  /** Code of the package. */
  packageOf(order: string): string | undefined
  /** A stop of the order has come up. */
  expect?(order: string): void
}

/** A walk on which the picker scans the shelf, the product and where it goes. Each line of an order is a stop. */
export class ScanWalk extends Part {
  readonly run: PickRun<RequestProduct, PickStop>
  readonly #proof = new ProductProof(this.app)
  readonly #job: SaleOrderJob
  readonly #destination: Destination
  readonly #recorder = new PickRecorder(this.app)

  constructor(
    app: App,
    job: SaleOrderJob,
    readonly profile: WalkProfile,
    destination: Destination,
  ) {
    super(app)
    this.#job = job
    this.#destination = destination
    this.run = new PickRun(app, {
      key: (line) => [...stopKey(line), orderOf(line)],
      stop: (lines) => ({ ...stopOf(lines.slice(0, 1)), ...(profile.booksFurtherLines && { lines }) }),
    })
  }

  /** Of the stop. */
  get order(): string {
    return orderOf(this.run.infoProduct!)
  }

  /** "CHỌN" */
  readonly PickingProduct = joined(async () => {
    const lines = await this.#job.chosenLines()
    if (!lines) return
    this.run.start(inWalkingOrder(lines, this.app.root.globals!.STOREINFO!.storeIDField))
    this.#job.step = 3
    this.#destination.expect?.(this.order)
  })

  async scanProduct(code: string): Promise<void> {
    const stop = this.run.infoProduct!
    if (await this.#proof.scanProduct(code, stop.ExchangeProductID)) this.run.proceed('destination', stop)
  }

  /** A wrong code after the right one takes nothing back. */
  scanSOConfirm(code: string): void {
    if (this.#destination.prove(code, this.order)) this.run.proceed('quantity')
  }

  /** "Xác nhận" */
  async ConfirmPickProduct(): Promise<void> {
    const { helpers, held } = this.#job
    const terms = orderTerms(this.app, helpers, held.outputLocationOf(this.order))
    const { packageType: BOXTYPE } = this.profile
    const BOXID = this.#destination.packageOf(this.order)!
    const packing = BOXTYPE === undefined ? undefined : { BOXID, BOXTYPE, userName: this.app.root.UserName }
    const isRecorded = await this.#recorder.confirm(this.run.infoProduct!, 'zero', (shares) =>
      shares.map((part) => saleOrderPick(part, terms, packing)),
    )
    if (isRecorded) await this.#next()
  }

  /**
   * "Bỏ qua": these goods come again with the next walk of their area. Whoever stands at the shelf may find another delivery
   * of them: it is next.
   */
  skip(): Promise<void> {
    const [skipped] = toRaw(this.run.lstRequestProduct)
    return this.#next(this.run.isAtShelf ? { leaves: (line) => line === skipped } : undefined)
  }

  async #next(leaving?: Leaving<RequestProduct>): Promise<void> {
    this.run.next(leaving)
    if (this.run.infoProduct) this.#destination.expect?.(this.order)
    else await this.#job.complete()
  }
}
