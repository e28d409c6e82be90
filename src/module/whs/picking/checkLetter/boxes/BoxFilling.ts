import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { packageType, type ExchangeQuantityUnit } from '@/module/whs/data/picking/records'
import type { Feedback } from '@/module/whs/shared/feedback'
import type { GreenBoxes, MeasuredBox } from '../../shared/boxes/GreenBoxes'
import { boxedPacks } from '../../shared/boxes/packedUnits'
import type { LetterOrder } from '../order/LetterOrder'
import type { OrderSettings } from '../order/OrderSettings'
import type { Pallets } from '../pallets/Pallets'
import { acceptsImei } from '../proofs/demands'
import { boxHasRoomReport } from '../walk/letterReports'
import type { LetterRun } from '../walk/LetterRun'
import type { PickList } from '../walk/PickList'
import { nearlyFullQuestion, noRoomText, tooLargeText } from './boxTexts'
import { loadOf, nearlyFull, roomFor, SplitProductInfo } from './capacity'
import { isFree, ordersServedBy } from './packageUse'
import type { Seals } from './Seals'

/** declared: the picker says that the box is full. refused: its check has closed it. */
export type BoxEnd = 'declared' | 'refused'

export interface FillingRules {
  job: LetterOrder
  settings: OrderSettings
  pallets: Pallets
  boxes: GreenBoxes
  list: PickList
  run: LetterRun
  seals: Seals
  report: Feedback
  /** Before the open box is called full. False when it has to stay open or leaves already, or no stop is left to go on with. */
  bookCounted: () => Promise<boolean>
  /** For another scan of the stop's device. */
  ScanIMEI: (typed: string) => Promise<void>
  /** For a brand that outputs each box. */
  outputBox: (end: BoxEnd) => unknown
}

/** The green box that the stop's goods go into: which one may be opened, how much it takes, and when it is closed. */
export class BoxFilling extends Part {
  readonly #rules: FillingRules

  constructor(app: App, rules: FillingRules) {
    super(app)
    this.#rules = rules
  }

  get boxnumberID(): string | null {
    return this.#rules.boxes.boxnumberID
  }

  get objPackage(): MeasuredBox | null {
    return this.boxnumberID ? this.#rules.boxes.measured(this.boxnumberID) : null
  }

  get needsBox(): boolean {
    return this.#rules.run.stop.BasicQuantity > 0 || this.#rules.settings.isTransitment
  }

  /** Nothing is counted until there is one. */
  get awaitsBox(): boolean {
    return this.needsBox && !this.boxnumberID
  }

  /** Of what is counted something goes into a box, though perhaps only cartons were asked for. */
  get countsIntoBox(): boolean {
    return this.needsBox || boxedPacks(this.#rules.run.stop.listExchangeQuantityUnit) > 0
  }

  /** The open box is full; without one, a box is scanned. `typed`: the next one, which opens unless the full one comes first. */
  async ScanBox(typed?: string): Promise<void> {
    const { boxes, run, seals, settings, bookCounted, ScanIMEI, outputBox } = this.#rules
    const mayChangeDevice = run.stop.IsScanedIMEI && !settings.IsICTStoreID
    if (typed !== undefined && mayChangeDevice && acceptsImei(run.stop, typed)) return ScanIMEI(typed)
    if (!this.boxnumberID) return this.scanBarcodeBox(typed)
    if (typed !== undefined && !(await boxes.isAnother(typed))) return
    if (!(await bookCounted())) return
    // It may be closed by now: as a reason for what was counted, or since the next stop found it full.
    if (this.boxnumberID) {
      seals.drop()
      const andOutput = settings.outputsEachBox ? ' và xuất hàng (YRMO)' : ''
      if (!(await this.app.confirm(`Xác nhận báo thùng xanh ${this.boxnumberID} đã đầy${andOutput}?`))) return
      if (!settings.outputsEachBox) this.closeBox()
    }
    if (settings.outputsEachBox) return void (await outputBox('declared'))
    if (typed !== undefined && !seals.objActiveSealPackage) await this.scanBarcodeBox(typed)
  }

  /** The code of a box that serves no other order; null for any other, and when the scanner was closed. */
  async scanFreeBox(typed?: string): Promise<string | null> {
    const code = await this.#rules.boxes.readCode(typed)
    return code !== null && (await this.#isFree(code)) ? code : null
  }

  async scanBarcodeBox(typed?: string): Promise<void> {
    const { pallets, boxes, seals, settings } = this.#rules
    const code = await this.scanFreeBox(typed)
    if (code === null) return
    const outcome = await this.#checkBox(code)
    if (outcome === 'open' && pallets.acceptsBox(code)) boxes.boxnumberID = code
    if (outcome === 'full' && !settings.outputsEachBox) seals.CheckIsActiveSeal(code)
  }

  /** Whenever the open box meets another pick. */
  async NextStepCheckBox(): Promise<void> {
    const { boxes, seals, settings, outputBox } = this.#rules
    const code = this.boxnumberID
    if (!code || !this.needsBox || !this.#isLimited) return
    seals.drop()
    const outcome = await this.#checkBox(code)
    if (outcome === 'open') return
    boxes.drop()
    if (settings.outputsEachBox) await outputBox('refused')
    else if (outcome === 'full') seals.CheckIsActiveSeal(code)
  }

  /** The picker has ticked a unit or left it out. */
  unitsChanged(): Promise<void> {
    const { stop } = this.#rules.run
    stop.BasicQuantity = boxedPacks(stop.listExchangeQuantityUnit)
    return this.NextStepCheckBox()
  }

  /** "Xác nhận bỏ thùng xanh": whole packs go into the box as well. */
  async ConfirmTakeInPackage(): Promise<void> {
    const { stop } = this.#rules.run
    if (!(await this.app.confirm(`Xác nhận để sản phẩm ${stop.ProductName} (${stop.ProductID}) vào thùng xanh`))) return
    stop.BasicQuantity = stop.TotalQuantity
    for (const unit of stop.listExchangeQuantityUnit) unit.BOXTYPE = packageType.greenBox
    await this.NextStepCheckBox()
  }

  /** The picked units, each with its package. Null, and a text for the picker, when a box is needed and none is open. */
  packed(isOutside: boolean): ExchangeQuantityUnit[] | null {
    const { boxes, run, settings } = this.#rules
    const { unboxed, greenBox } = packageType
    const typeOf = ({ BOXTYPE }: ExchangeQuantityUnit) =>
      isOutside ? unboxed : settings.isTransitment ? greenBox : BOXTYPE
    const units = run.stop.listExchangeQuantityUnit.map((unit) => ({ ...unit, BOXTYPE: typeOf(unit) }))
    return boxes.AddBoxInExchangeQuantity(units)
  }

  /** The stop's pick is recorded. */
  putIn(): void {
    const { job, pallets, boxes, run } = this.#rules
    if (!this.boxnumberID) return
    boxes.UpdateWeightAndVolumeForPackage(loadOf(run.stop), job.code)
    pallets.boxFilled(this.boxnumberID)
  }

  /** It keeps its fill, and can be scanned again. */
  closeBox(): void {
    this.#rules.seals.CheckIsActiveSeal(this.boxnumberID!)
    this.#rules.boxes.drop()
  }

  /** Boxes take only what fits. An online order has one box, whatever the sums say. */
  get #isLimited(): boolean {
    const { list, settings } = this.#rules
    return list.IsBlockOutPackageConfig && !settings.isPutPackageAndQCTool
  }

  async #isFree(strPackageNumber: string): Promise<boolean> {
    const { job, seals, settings } = this.#rules
    seals.drop()
    const box = {
      strPackageNumber,
      strVoucherConcern: job.code,
      strUsername: this.app.root.UserName,
      requestPickupType: settings.requestPickupType,
    }
    const orders = await ordersServedBy(this.app, box, 'Đang kiểm tra thùng xanh…')
    return orders !== undefined && isFree(this.app, 'Thùng', strPackageNumber, orders)
  }

  /** Cuts a stop that goes into a box down to what this one takes. When it takes nothing, the picker has been told. */
  async #checkBox(code: string): Promise<'open' | 'full' | 'tooLarge'> {
    const { job, boxes, run, settings, report } = this.#rules
    const { stop } = run
    const box = boxes.measured(code)
    const isMeasured = this.#isLimited && (this.countsIntoBox || box.statusID === 1)
    const room = !isMeasured ? 'all' : box.statusID === 1 ? 'full' : roomFor(stop, box)
    if (typeof room === 'number') {
      Object.assign(stop, SplitProductInfo(stop, room))
      if (run.isAtShelf) run.prompter.prompt(stop, 'product')
    }
    if (room !== 'full' && room !== 'tooLarge') return 'open'
    if (room === 'tooLarge') this.app.alert(tooLargeText(stop))
    else if (box.percentused <= nearlyFull) this.app.alert(noRoomText(code, stop, settings.IsActiveSealPackage))
    else {
      const isFull = await this.app.choose(nearlyFullQuestion(code))
      if (isFull === false) report(boxHasRoomReport(this.app.root.UserName, code, job.code))
      if (!isFull) return 'open'
    }
    return room
  }
}
