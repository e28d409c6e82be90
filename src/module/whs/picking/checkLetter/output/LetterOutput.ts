import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import type { LineOutputReply } from '@/module/whs/data/picking/operations/output'
import type { AreaRow } from '@/module/whs/data/picking/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import type { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { AskedVouchers } from '../../shared/output/AskedVouchers'
import { OutputRun } from '../../shared/output/OutputRun'
import { voucherMade, voucherUnprinted } from '../../shared/output/outputTexts'
import { StandbyMove } from '../../shared/output/StandbyMove'
import { WaitingLine, type WaitingLineRules } from '../../shared/output/WaitingLine'
import type { BoxEnd } from '../boxes/BoxFilling'
import type { AreaCompletion } from '../order/AreaCompletion'
import type { PalletRules, Pallets } from '../pallets/Pallets'
import type { Walk } from '../walk/Walk'
import { FullBox } from './FullBox'
import { LineOutput, type LineParts } from './LineOutput'
import { OverPicks } from './OverPicks'
import { lineTexts, moveRules } from './placeRules'
import { Vouchers } from './Vouchers'

export interface OutputParts
  extends
    Omit<PalletRules, 'noPallets' | 'scanBox'>,
    Pick<LineParts, 'config' | 'restart'>,
    Pick<WaitingLineRules, 'takesFloors'> {
  helpers: SupportUsers
  walk: Walk
  completion: AreaCompletion
  pallets: Pallets
}

interface Occasion {
  /** Where the picker wants the waiting line. */
  area?: number
  /** Only a full box is to leave, and the walk goes on. */
  boxEnd?: BoxEnd
}

/** Joins the steps by which picked goods leave: the checks before, the list, the pallet's hand-off, and the three ends. */
export class LetterOutput extends Part {
  readonly overPicks: OverPicks
  readonly output: OutputRun
  readonly line: WaitingLine
  readonly standby: StandbyMove
  readonly toLine: LineOutput
  readonly fullBox: FullBox
  readonly #vouchers: Vouchers
  readonly #parts: OutputParts
  /** Of the output that is under way. */
  #occasion: Occasion = {}
  /** The areas that were ticked when the last list freed them; all while that was before the order was loaded. */
  #pickedIn: AreaRow[] = []

  constructor(app: App, parts: OutputParts) {
    super(app)
    this.#parts = parts
    const { job, gate, helpers, walk, takesFloors } = parts
    const moved = () => this.#FinishedMovePackageToLine()
    this.overPicks = new OverPicks(app, job)
    const output = (this.output = new OutputRun(app, {
      job,
      kinds: ['testLine', 'packageDelivery', 'plain'],
      gate,
      orders: () => job.codes.join(','),
      loaded: (reply, isVouched) => this.#listed(reply, isVouched),
      again: (area) => this.OutputProducts({ ...this.#occasion, area }),
      emptyIsNoNews: () => this.#emptyIsNoNews(),
      vouched: () => this.#vouched(),
    }))
    const vouchers = (this.#vouchers = new Vouchers(app, {
      ...parts,
      output,
      // A new list would send the pallet through its check again.
      notExecuted: () => gate.notExecuted(parts.pallets.codes.PalletCode ? null : this.listAgain),
      listAgain: this.listAgain,
    }))
    const line = (this.line = new WaitingLine(app, output, { job, helpers, takesFloors, ...lineTexts }))
    const standby = (this.standby = new StandbyMove(app, output, {
      ...moveRules(app, parts),
      notExecuted: () => gate.notExecuted(this.standby.ChangeLocationToStandbyLocation),
      moved(rows) {
        vouchers.compareWith(rows)
        return moved()
      },
    }))
    this.toLine = new LineOutput(app, { ...parts, output, line, standby, vouchers, report: walk.report, moved })
    this.fullBox = new FullBox(app, { output, vouchers, walk })
  }

  /** The goods are to leave. Over-picks, which the server knows once it has booked them, have to be approved first. */
  async OutputProducts(occasion: Occasion = {}): Promise<void> {
    this.#occasion = occasion
    const upToDate = await this.#parts.gate.open()
    if (upToDate && (await this.overPicks.GetWHSSyncWarning())) await this.#pastOverPicks(upToDate)
  }

  /** From the beginning, after something that held it up. */
  goOn(): Promise<void> {
    return this.OutputProducts(this.#occasion)
  }

  /** The server wasn't ready, or knew better. A waiting line is asked for by area, so those are ticked again. */
  listAgain(): Promise<void> {
    for (const area of this.#pickedIn) area.ISCHECK = true
    return this.goOn()
  }

  /** False when goods may be on a voucher whose answer was lost. The list of what is left finds out, and comes first. */
  async letsOrderEnd(): Promise<boolean> {
    const { job, settings, walk } = this.#parts
    const vouchers = this.app.use(AskedVouchers)
    if (settings.isPackingRoute || !vouchers.isUnknown(job.code)) return true
    await this.listAgain()
    // What holds the goods up doesn't hold the order up.
    if (this.overPicks.awaitsApproval || walk.awaitsSeals) vouchers.lookedFor([job.code])
    return false
  }

  async approve(supervisor: string): Promise<void> {
    if (await this.overPicks.InsertWHSSyncWarning(supervisor)) await this.#pastOverPicks()
  }

  /** The button that lets the listed goods leave. */
  async leave(): Promise<void> {
    const { kind } = this.output
    if (kind === 'packageDelivery' && !this.#parts.job.knowsOutputLocation()) return
    await {
      testLine: this.toLine.CreateOutputVoucherAndChangeLocation,
      packageDelivery: this.standby.ChangeLocationToStandbyLocation,
      plain: this.#CreateOutputVoucher,
    }[kind]()
  }

  ResetDataOutputProducts(): void {
    this.output.clear()
    this.fullBox.isFullPackage = false
    this.toLine.objPalletCodeCheck = ''
  }

  /** When its pallet is at QC, the order's output comes back as it was left. */
  async orderLoaded(): Promise<void> {
    const { hasLeft } = this.output
    this.ResetDataOutputProducts()
    this.output.hasLeft = hasLeft && this.#parts.job.areas.isDone
    this.line.IsActiceScanSubLine = false
    this.#occasion = {}
    this.#pickedIn = this.output.kind === 'testLine' ? this.#parts.job.areas.lstParentLocation : []
    const kept = await this.#parts.pallets.orderLoaded()
    if (!kept) return
    this.output.show(kept)
    this.#showLine(kept)
    this.app.alert('Ứng dụng đã sẵn sàng. Bạn vui lòng thao tác xuất hàng tiếp tục!', 'notice')
  }

  async #pastOverPicks(upToDate?: UpToDate): Promise<void> {
    const { settings, gate, walk, pallets } = this.#parts
    if (!walk.seals.letGoodsLeave()) return
    this.ResetDataOutputProducts()
    pallets.handOff.enter('none')
    if (!settings.isPackingRoute) await this.output.OutputProducts(this.#occasion.area, upToDate)
    else if ((upToDate || (await gate.queueEmpty())) && getWorkStore(this.app) !== null) await this.#CheckQCProduct()
  }

  async #listed(reply: LineOutputReply, isVouched: boolean): Promise<void> {
    const { walk, pallets, completion } = this.#parts
    const { kind } = this.output
    const { boxEnd } = this.#occasion
    if (kind === 'plain' && boxEnd) return this.fullBox.listed(boxEnd, isVouched)
    walk.run.leave()
    if (kind === 'plain') return completion.CheckCompleAndUnlockLocationByUsername('output')
    if (kind === 'packageDelivery') return walk.boxes.forget()
    // All had left before, and the order was loaded anew.
    if (isVouched && !this.output.isLoaded) return
    pallets.record.responsecache = reply
    this.#showLine(reply)
    const hasLeft = !this.output.isLoaded && (await pallets.hasLeft())
    return hasLeft ? completion.CheckCompleAndUnlockLocationByUsername('output') : this.#CheckQCProduct()
  }

  /**
   * A full box has its own text, and ICT stores have an output without a list. Else an empty list is news, unless the page
   * lists warnings.
   */
  #emptyIsNoNews(): boolean {
    const { settings, pallets } = this.#parts
    const { kind, listWarning } = this.output
    if (kind === 'plain' && this.#occasion.boxEnd) return true
    if (settings.IsICTStoreID && pallets.hasScan) return true
    const isListed = {
      plain: true,
      testLine: !(settings.isPrintPalletCode && pallets.hasScan),
      packageDelivery: settings.outputsEachBox && pallets.hasScan,
    }[kind]
    return isListed && listWarning.length > 0
  }

  async #vouched(): Promise<void> {
    this.#vouchers.made()
    this.line.IsActiceScanSubLine = false
    if (this.output.kind === 'testLine') return this.toLine.vouched()
    await this.app.tell(voucherUnprinted, 'notice')
  }

  /** From the answer that brought the output, fresh or kept. */
  #showLine({ SuggestLine, OrderTypeID, traceid }: LineOutputReply): void {
    this.#parts.walk.boxes.forget()
    this.line.suggest(SuggestLine)
    this.toLine.OrderTypeID = OrderTypeID
    this.#vouchers.traceid = traceid ?? ''
  }

  /** The picker's areas go back, and goods that leave on a pallet are handed over. */
  async #CheckQCProduct(): Promise<void> {
    const { job, settings, walk, pallets, completion } = this.#parts
    walk.run.leave()
    this.#pickedIn = job.areas.lstParentLocation.filter(({ ISCHECK }) => ISCHECK)
    pallets.noteAreas()
    if (settings.isPrintPalletCode) pallets.handOff.enter('choice')
    await completion.CheckCompleAndUnlockLocationByUsername('output')
    if (settings.isPrintPalletCode && settings.IsQCPalletUser) await pallets.handOff.PalletQC(false)
  }

  readonly #CreateOutputVoucher = joined(async (): Promise<void> => {
    const hasPlace = this.output.outputLocation !== '' || this.#parts.settings.outputsEachBox
    const lines = await this.output.linesToLeave(hasPlace)
    if (!lines || !(await this.#vouchers.createPlain(lines))) return
    await this.#vouchers.offerPrinters()
    if (!this.#parts.printers.isAsking) this.app.alert(voucherMade, 'success')
  })

  async #FinishedMovePackageToLine(): Promise<void> {
    const { job, walk, pallets } = this.#parts
    this.toLine.unmoved = null
    // The order may fail to load now, and its rest goes to the line that the server names.
    this.line.IsActiceScanSubLine = false
    void walk.run.prompter.sayOnce('Đã chuyển hàng ra vị trí chờ.')
    // A move that an earlier visit left has no order on the screen.
    if (!job.code) return
    pallets.left()
    walk.boxes.close()
    await job.scan(job.code.trim())
  }
}
