import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { sum } from '@/lib/exact'
import { packageType, type ExchangeQuantityUnit } from '@/module/whs/data/picking/records'
import type { Feedback } from '@/module/whs/shared/feedback'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import type { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { share, total } from '@/module/whs/shared/units/quantities'
import ChangeReasonsDialog from '../../shared/reasons/ChangeReasonsDialog.vue'
import type { GivenReasons, Ticks } from '../../shared/reasons/reasons'
import { orderTerms } from '../../shared/run/pickDetails'
import { PickRecorder } from '../../shared/run/PickRecorder'
import { leftOver } from '../../shared/units/leftOver'
import type { BoxFilling } from '../boxes/BoxFilling'
import type { LetterOrder } from '../order/LetterOrder'
import type { OrderSettings } from '../order/OrderSettings'
import type { Profile } from '../profiles'
import { needsBarcode } from '../proofs/demands'
import type { ProductProofs } from '../proofs/ProductProofs'
import { changeText, CheckStatusPickingAlphabet, offeredReasons, type ChangeStatus } from './changeStatus'
import { outsideBoxReport, reasonReports } from './letterReports'
import type { LetterRun } from './LetterRun'
import { inLineUnits, packedAs } from './letterStop'
import { pickMessages, type ConfirmedPick } from './pickMessages'
import type { ShelfCount } from './ShelfCount'

export interface ConfirmationRules extends Pick<Profile, 'noReasons' | 'noProofs'> {
  job: LetterOrder
  settings: OrderSettings
  helpers: SupportUsers
  run: LetterRun
  filling: BoxFilling
  proofs: ProductProofs
  shelfCount: ShelfCount
  report: Feedback
  log: ServerLog
}

/** From "Xác nhận" to the recorded pick: the checks, the reasons for a change, and what follows from them. */
export class Confirmation extends Part {
  readonly #rules: ConfirmationRules
  readonly #recorder = new PickRecorder(this.app)
  /** Of the last attempt, after which also the question for a skipped barcode is worded. */
  #status: ChangeStatus = 'none'

  constructor(app: App, rules: ConfirmationRules) {
    super(app)
    this.#rules = rules
  }

  /** "Xác nhận" */
  async ConfirmQuantity(): Promise<void> {
    await this.#ConfirmPickProduct(false)
  }

  /** What was counted so far can be booked, though the picker presses something else than "Xác nhận". */
  get isDueInPart(): boolean {
    const { run, proofs } = this.#rules
    return run.isTakenInPart && !proofs.isUnprovable
  }

  /**
   * The open box is called full. Goods that were only counted into it are confirmed first, unless the page has no reasons or
   * the order no other box. False while they aren't, when no stop is left, and when the next one has sent the box off.
   */
  async bookCounted(): Promise<boolean> {
    const { run, settings, filling, proofs, noReasons } = this.#rules
    if (noReasons || settings.isPutPackageAndQCTool || !this.isDueInPart) return true
    if (!isBoxed(filling.packed(false) ?? [])) return true
    const { stopsMade } = run
    const given = proofs.lacksBarcode ? void this.app.alert(needsBarcode) : await this.#ConfirmPickProduct(false)
    const hasLeft = settings.outputsEachBox && !filling.boxnumberID && !given?.boxFull
    return run.stopsMade !== stopsMade && run.infoProduct !== null && !hasLeft
  }

  async ConfirmQuantityNotPutInPackageNumber(): Promise<void> {
    const question =
      'Bạn có chắc chắn bỏ sản phẩm này ngoài thùng xanh không? (Phản hồi sẽ được trường nhóm tiếp nhận và xử lý)'
    if (await this.app.confirm(question)) await this.#ConfirmPickProduct(true)
  }

  /** "Bỏ qua" where the barcode can't be scanned: nothing is taken, for a reason. */
  async skipBarcode(): Promise<void> {
    const { stop } = this.#rules.run
    const { TotalQuantity } = stop
    stop.TotalQuantity = 0
    const given = await this.#askReasons('none', false)
    if (given) await this.#finish([], given)
    // Where the stop stays, its goods can still be scanned and picked.
    stop.TotalQuantity = TotalQuantity
  }

  /** Gives the reasons for a change; undefined when it doesn't get so far. */
  async #ConfirmPickProduct(isOutside: boolean): Promise<Ticks | undefined> {
    const { job, run, proofs, filling, report, noProofs, noReasons } = this.#rules
    const { stop } = run
    const { TotalQuantity, Quantity } = stop
    run.prompter.silence()
    if (proofs.lacksImeiOrBatch)
      return void this.app.alert(noProofs ?? 'Sản phẩm yêu cầu quét QR để lấy hàng. Vui lòng kiểm tra lại!')
    if (Number(TotalQuantity.toFixed(2)) > Number(Quantity.toFixed(2)))
      return void this.app.alert(
        `Số lượng thực lấy [${TotalQuantity}] không được lớn hơn số lượng yêu cầu [${Quantity}] .`,
      )
    this.#status = CheckStatusPickingAlphabet(stop)
    if (noReasons && this.#status !== 'none') return void this.app.alert(noReasons)
    const packed = filling.packed(isOutside)
    if (!packed) return undefined
    if (isOutside) report(outsideBoxReport(stop, job.code), stop)
    const given = this.#status === 'none' ? {} : await this.#askReasons(this.#status, isBoxed(packed))
    if (given) await this.#finish(packed, given, isOutside)
    return given
  }

  async #askReasons(status: ChangeStatus, isBoxed: boolean): Promise<GivenReasons | undefined> {
    const { job, run, settings, filling, report } = this.#rules
    const { stop } = run
    const given = await this.app.questions.ask(ChangeReasonsDialog, {
      change: changeText(this.#status),
      product: `"${stop.ProductName}"`,
      offered: offeredReasons(status, stop, isBoxed, settings.isPutPackageAndQCTool),
    })
    if (!given) return
    for (const one of reasonReports(given, stop, job.code, filling.objPackage)) report(one, stop)
    return given
  }

  async #finish(
    packed: ExchangeQuantityUnit[],
    { shelfEmpty = false, boxFull }: Ticks,
    isOutside = false,
  ): Promise<void> {
    const { run, filling, proofs, shelfCount } = this.#rules
    const { lines, TotalQuantity, Quantity, IMEI } = run.stop
    if (TotalQuantity <= 0) return shelfEmpty ? shelfCount.StockCountQuantity() : run.tookNothing()
    const sharesOf = (quantity: number) => share(Math.min(quantity, Quantity), lines, (line) => line.InstockQuantity)
    const shares = sharesOf(TotalQuantity)
    if (sum(shares, (part) => part.share).toFixed(4) !== total(packed).toFixed(4))
      return this.app.alert(
        'Số lượng lấy khác với số lượng có trong thùng xanh. Vui lòng tắt app và thử lại, xin cảm ơn!',
      )
    const isstockcount = shelfEmpty && !run.comesHereAgain
    const pick = { shares: shares.map(inLineUnits), packed, IMEI: IMEI || null, isstockcount }
    const isPutIn = isBoxed(packed) || (filling.needsBox && !isOutside)
    const isRecorded = await this.#record(pick, () => {
      if (isPutIn) filling.putIn()
      proofs.CacheImeiProduct()
    })
    if (!isRecorded) return
    if (shelfEmpty && !isstockcount) run.CancelPickProduct()
    if (boxFull) filling.closeBox()
    // What the box couldn't take comes next. Beside a box, less than was asked for is short for good.
    const isShortInBox = TotalQuantity < Quantity && isBoxed(packed)
    const rest = isShortInBox ? leftOver(shares) : leftOver(sharesOf(Quantity), { wholePacksOnly: true })
    await run.picked(shelfEmpty ? [] : packedAs(run.stop, rest))
  }

  /** False when nothing was recorded: the picker has read why, or has only pressed twice. */
  async #record(pick: ConfirmedPick, keep: () => void): Promise<boolean> {
    const { app } = this
    const { job, helpers, log } = this.#rules
    const terms = { ...orderTerms(app, helpers, job.OutputLocationID), user: app.root.UserName }
    const messages = pickMessages(app, pick, terms)
    try {
      return await this.#recorder.record(pick.shares, messages, keep)
    } catch (failure) {
      const failed = await this.#recorder.whatFailed(pick.shares, messages)
      if (failed === 'lines') {
        app.alert(`Lỗi cập nhật lấy hàng ${failureText(failure)} UpdateAllocatedProduct`)
      } else {
        app.alert(`Lỗi xác nhận lấy hàng ${failureText(failure)} ${failed}`)
        log('Lỗi xác nhận lấy hàng', failure, 'PushMessage')
      }
      return false
    }
  }
}

function isBoxed(packed: ExchangeQuantityUnit[]): boolean {
  return packed.some(({ BOXTYPE }) => BOXTYPE === packageType.greenBox)
}
