import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import type { LetterOrder } from '../order/LetterOrder'
import type { OrderSettings } from '../order/OrderSettings'
import type { Profile } from '../profiles'
import type { PalletCodes } from './PalletCodes'
import PalletDialog from './PalletDialog.vue'
import type { PalletRecord } from './PalletRecord'
import type { PalletSupply } from './PalletSupply'
import { QualityPage } from './QualityPage'

/**
 * choice: with QC or without? label: the pallet's button is the way on. checking: its QR code shows until it has passed.
 * passed: the output goes on, and its label can be printed. packing: all that was picked is handed over there.
 */
type Stage = 'none' | 'choice' | 'label' | 'checking' | 'passed' | 'packing'

export interface HandOffRules extends Pick<Profile, 'noPallets'> {
  job: LetterOrder
  gate: Gate
  codes: PalletCodes
  supply: PalletSupply
  record: PalletRecord
  settings: OrderSettings
  /** Offers the printers for the current pallet's label. */
  printLabel: (printed: () => unknown) => Promise<void>
  /** A green box that the order may have. */
  scanBox: () => Promise<string | null>
}

/** How picked goods get a pallet and are handed over with it: to QC, past QC, or to packing. */
export class HandOff extends Part {
  stage: Stage = 'none'
  /** What the picker has chosen for the pallet that is being settled. */
  way: 'qc' | 'noQc' | undefined
  readonly page: QualityPage
  readonly #rules: HandOffRules
  /** The pallet got full in the middle of a walk: what is picked after it needs another. */
  #isFollowed = false
  #settling: Promise<void> | undefined
  #closeDialog = () => {}

  constructor(app: App, rules: HandOffRules) {
    super(app)
    this.#rules = rules
    this.page = new QualityPage(app, rules.codes)
  }

  /** The goods can't leave yet. */
  get holdsOutput(): boolean {
    return ['choice', 'label', 'checking'].includes(this.stage)
  }

  /** Starts afresh at this stage. */
  enter(stage: Stage): void {
    this.way = undefined
    this.#reach(stage)
  }

  /** "QC". A picker who is never asked comes here without a look at the queue. */
  async PalletQC(isCheckSync: boolean): Promise<void> {
    if (isCheckSync && !(await this.#rules.gate.queueEmpty())) return
    this.way = 'qc'
    await (this.#keptCode() ? this.#useKeptCode() : this.#PopupChoicePrintPalletCode())
  }

  /** "Không QC" and "Đầy pallet" */
  async CancelQC(): Promise<void> {
    const { gate, supply } = this.#rules
    if (!(await gate.queueEmpty())) return
    this.way = 'noQc'
    if (!this.#keptCode()) await this.#PopupChoicePrintPalletCode()
    else if (supply.isPICKUPMANAGEMENTPALLETCONFIG) await this.AfterScanPalletCode()
    else this.#reach('label')
  }

  /** The pallet's button, and the dialog's for a new code. */
  CreatePalletCode(): Promise<void> {
    return this.#settle(async () => {
      if (this.#keptCode()) return this.#useKeptCode()
      const code = await this.#rules.supply.newCode()
      if (code) await this.#useCode(code, false)
    })
  }

  /** "In" beside a code that the order had before. */
  PrintPalletCodeSelected(code: string): Promise<void> {
    if (this.#rules.supply.isPICKUPMANAGEMENTPALLETCONFIG) return this.ScanPalletCode(code, true)
    return this.#settle(() => this.#useCode(code, true))
  }

  /** A fixed pallet becomes the order's only when the server has accepted it. */
  ScanPalletCode(code: string, isReused = false): Promise<void> {
    return this.#settle(async () => {
      if (!(await this.#rules.supply.claim(code))) return
      this.#take(code, isReused)
      await this.AfterScanPalletCode()
    })
  }

  /** "XÁC NHẬN CHUYỂN ĐÓNG GÓI" */
  async ConfirmPutPackageAndQCTool(): Promise<void> {
    if (await this.app.confirm('Xác nhận lấy hàng xong chuyển qua đóng gói!')) await this.AfterScanPalletCode()
  }

  /** Hands over a pallet or box that needs no label. */
  async AfterScanPalletCode(): Promise<void> {
    const { isPutPackageAndQCTool } = this.#rules.settings
    if (isPutPackageAndQCTool && !(await this.#hasBox())) return
    const isUnchecked = this.way === 'noQc' || isPutPackageAndQCTool
    this.way = undefined
    await (isUnchecked ? this.#SavePackageButNoQC() : this.#StartQC())
  }

  /** "HOÀN TẤT QC" */
  async QCDone(): Promise<void> {
    if (!(await this.page.hasPassed(this.#rules.job.code))) return
    this.#reach(this.#endsAtPacking ? 'packing' : this.way === 'qc' ? 'label' : 'passed')
  }

  /** Nothing that was picked is left for a further hand-off. An online order has one box. */
  get #endsAtPacking(): boolean {
    const { isPutPackageAndQCTool, isPackingRoute } = this.#rules.settings
    return isPutPackageAndQCTool || (isPackingRoute && !this.#isFollowed)
  }

  /** An online order's box may have been scanned on another phone, and goods beside a box need one for their way. */
  async #hasBox(): Promise<boolean> {
    const { job, codes, scanBox } = this.#rules
    if (codes.PalletCode) return true
    await this.app.tell(`Vui lòng quét thùng xanh chứa hàng của lệnh ${job.code.trim()} để chuyển đóng gói.`, 'notice')
    const box = await scanBox()
    if (box) codes.CachePalletCode(box)
    return box !== null
  }

  /** On which pallet the goods are to stand. */
  async #PopupChoicePrintPalletCode(): Promise<void> {
    const { job, supply, noPallets } = this.#rules
    if (noPallets) {
      this.app.alert(noPallets)
      this.enter('choice')
    } else if (await supply.listCodes())
      this.#closeDialog = this.app.questions.show(PalletDialog, { supply, handOff: this, order: job.code })
  }

  /** One pallet at a time: the dialog lies above the cover, and takes further taps and scans while the server is asked. */
  #settle(work: () => Promise<void>): Promise<void> {
    return (this.#settling ??= work().finally(() => (this.#settling = undefined)))
  }

  /** The pallet to go on with. On the way to packing it is forgotten here: every hand-off takes one of its own. */
  #keptCode(): string {
    const { codes, settings } = this.#rules
    if (settings.isPackingRoute) codes.PalletCode = ''
    return codes.PalletCode
  }

  #useKeptCode(): Promise<void> {
    return this.#rules.supply.isPICKUPMANAGEMENTPALLETCONFIG ? this.AfterScanPalletCode() : this.#checkOrLabel()
  }

  #useCode(code: string, isReused: boolean): Promise<void> {
    this.#take(code, isReused)
    return this.#checkOrLabel()
  }

  #take(code: string, isReused: boolean): void {
    this.#rules.codes.CachePalletCode(code, { isQC: this.way === 'qc', isReused })
  }

  #checkOrLabel(): Promise<void> {
    if (this.way === 'qc') return this.#StartQC()
    return this.#rules.printLabel(() => (this.way === 'noQc' ? this.#SavePackageButNoQC() : this.enter('none')))
  }

  readonly #StartQC = joined(async (): Promise<void> => {
    if (await this.#handOver('qc', () => this.#reach('checking'))) this.page.countDown()
  })

  /** Some pickers have to get the pallet checked all the same. */
  readonly #SavePackageButNoQC = joined(async (): Promise<void> => {
    await this.#handOver('noQc', () => {
      const next = this.#endsAtPacking ? 'packing' : 'none'
      this.enter(this.#rules.settings.IsQCPalletConfirmUser ? 'checking' : next)
    })
  })

  #handOver(...pallet: Parameters<PalletRecord['queue']>): Promise<boolean> {
    const { job, record } = this.#rules
    // The dialog lies above the cover, and would take further taps.
    this.#closeDialog()
    // As they are during a walk.
    this.#isFollowed = job.areas.isOutdated
    return record.queue(...pallet)
  }

  #reach(stage: Stage): void {
    this.stage = stage
    this.page.stop()
    this.#closeDialog()
  }
}
