import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { AreaRow } from '@/module/whs/data/picking/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { Allocation } from '../shared/orders/Allocation'
import { AreaLocks } from '../shared/orders/AreaLocks'
import { offlineStep, suggestedAgain, type AreaRequest } from '../shared/orders/OrderJob'
import { SingleOrder } from '../shared/orders/SingleOrder'
import { eachWithComma, OutputRun } from '../shared/output/OutputRun'
import { OutputVoucher } from '../shared/output/OutputVoucher'
import { reportShortage, type SkippedGoods } from '../shared/reasons/skipReport'
import { orderTerms, pickedForOrder, pickMessage } from '../shared/run/pickDetails'
import { PickRecorder } from '../shared/run/PickRecorder'
import { stopOf, type PickStop } from '../shared/run/stops'
import { isStorePackageTool } from '../shared/storeKinds'
import { VoiceRun } from '../shared/voice/VoiceRun'

/** Picks one order by voice, in areas that the server keeps for the picker. Every step waits for the server to be up to date. */
export class PickingProductVoiceOnlineController extends Screen {
  /** The areas are picked: the page asks whether to output. */
  IsFinish = false
  /** A shelf was reported empty: the walk ends with a new suggestion. */
  IsCancel = false
  /** The last stop of such a walk. It stays on the page until the server answers. */
  spentStop: PickStop | null = null
  readonly gate = new Gate(this.app)
  readonly job: SingleOrder
  readonly helpers = new SupportUsers(this.app)
  readonly run = new VoiceRun(this.app, { stop: stopOf, closing: 'never' })
  readonly output: OutputRun
  readonly voucher: OutputVoucher
  readonly #allocation: Allocation
  readonly #locks: AreaLocks
  readonly #recorder = new PickRecorder(this.app)

  constructor(app: PageApp) {
    super(app)
    const factory = app.use(PickingProductFactory)
    this.job = new SingleOrder(app, {
      gate: this.gate,
      ask: (order, upToDate) =>
        factory.GetAllocatedProductGroupByParentLocationv1(
          { ...order, strPackageNumber: '', strUsername: '' },
          upToDate,
        ),
      loaded: () => this.output.ordersChanged(),
      locks: true,
      staysShown: () => this.IsFinish,
    })
    this.#locks = new AreaLocks(app, this.job.areas, () => this.job.codesOrAwaited)
    this.#allocation = new Allocation(app, {
      ask: (request, upToDate) =>
        this.job.areas.keepTicked(factory.GetAllocatedProductByParentLocationIDv1(request, upToDate)),
      notExecuted: () => this.#suggestLater(),
      notEnoughTitle: 'Danh sách sản phẩm không đủ tồn. VUI LÒNG BÁO CHÂM HÀNG!',
    })
    this.output = new OutputRun(app, {
      job: this.job,
      kinds: ['plain'],
      gate: this.gate,
      orders: () => eachWithComma(this.job.codesOrAwaited),
      loaded: this.#locks.UnlockLocationByUsername,
    })
    this.voucher = new OutputVoucher(app, this.output, { printerAlways: true })
    if (oneWorkStore(app)) void this.job.resume()
  }

  /** The store has to use another tool: here its order can only be scanned and removed. */
  get isStorePackageTool(): boolean {
    return isStorePackageTool(this.app)
  }

  /** "Hoàn tất" of an area. After a wait for the server it has to be pressed again. */
  async UnlockLocation(area: AreaRow): Promise<void> {
    if (await this.gate.open({ repeated: true })) await this.#locks.UnlockLocation([area])
  }

  /** "ĐI LẤY HÀNG", and the new suggestion after an empty shelf. */
  readonly GetAllocatedProductByParentLocationID = joined(async (): Promise<void> => {
    const upToDate = await this.gate.open()
    if (!upToDate) return this.#dropSpentStop()
    const request = this.helpers.ConfirmSupportUser() && this.job.tickedAreas()
    if (request && this.root.IsOnline) return this.#lockAndLoad(request, upToDate)
    if (request) this.app.alert(offlineStep)
    if (this.IsCancel) await this.#ReturnStep1()
  })

  /** "Xác nhận": all lines of the stop travel in one message. */
  async ConfirmPickProduct(): Promise<void> {
    const stop = this.run.infoProduct!
    this.run.prompter.answered()
    const terms = orderTerms(this.app, this.helpers)
    const isRecorded = await this.#recorder.confirm(stop, 'zeroOrLess', (shares) => [
      pickMessage(shares.flatMap((part) => pickedForOrder(part, terms))),
    ])
    if (!isRecorded) return
    if (stop.TotalQuantity < stop.Quantity) this.#CancelPickProduct({ ...stop, Quantity: stop.TotalQuantity })
    if (this.run.confirmed()) await this.#walkEnded(stop)
  }

  /** "Báo hết hàng". What was taken before is booked. */
  async reportSoldOut(): Promise<void> {
    const stop = this.run.infoProduct!
    this.IsCancel = true
    if (this.run.isTakenInPart) return this.ConfirmPickProduct()
    // A box that was emptied holds a text.
    this.#CancelPickProduct({ ...stop, Quantity: stop.TotalQuantity || 0 })
    if (this.run.skip()) await this.#walkEnded(stop)
  }

  /** The arrow during a walk. The areas stay kept for the picker. */
  async leaveWalk(): Promise<void> {
    await this.#ReturnStep1()
  }

  /** The picker's answer to the question after a walk. */
  async answerOutputQuestion(agrees: boolean): Promise<void> {
    this.IsFinish = false
    if (agrees) await this.output.OutputProducts()
  }

  /** The order leaves the screen only when the server has taken its areas back. */
  async ClearAll(): Promise<void> {
    if (!(await this.job.finish())) return
    if (!(await this.#locks.UnlockLocationByUsername())) return
    this.job.clear()
    this.output.clear()
  }

  async #lockAndLoad(request: AreaRequest, upToDate: UpToDate): Promise<void> {
    const allocated = await this.#allocation.allocate(request, upToDate)
    const { outcome, lines } = allocated
    const isRepeated = this.IsCancel
    this.#dropSpentStop()
    if (outcome === 'nothing') {
      await this.#locks.giveBackEmpty(allocated.short)
      await this.job.reload()
    }
    if (outcome === 'refused') await this.job.areas.tickAgain(() => this.job.refresh())
    if (!lines) return
    this.output.clear()
    this.run.start(lines)
    if (isRepeated) this.app.alert(suggestedAgain, 'notice')
  }

  /** Only the request that the wait repeats is still for the shelves that were reported empty. */
  #suggestLater(): void {
    const { IsCancel } = this
    this.gate.notExecuted(() => {
      this.IsCancel = IsCancel
      return this.GetAllocatedProductByParentLocationID()
    })
  }

  #CancelPickProduct(goods: Omit<SkippedGoods, 'VoucherConcern'>): void {
    reportShortage(this.app, { ...goods, VoucherConcern: this.job.codes[0]! })
  }

  #walkEnded(last: PickStop): Promise<void> {
    this.IsFinish = !this.IsCancel
    if (this.IsFinish) return this.#ReturnStep1()
    this.spentStop = last
    return this.GetAllocatedProductByParentLocationID()
  }

  #ReturnStep1(): Promise<void> {
    this.#dropSpentStop()
    this.run.leave()
    return this.job.reload()
  }

  /** Back to the areas, as they were listed last. */
  #dropSpentStop(): void {
    this.IsCancel = false
    this.spentStop = null
  }
}
