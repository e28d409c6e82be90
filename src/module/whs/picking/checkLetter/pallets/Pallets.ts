import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import type { LineOutputReply } from '@/module/whs/data/picking/operations/output'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import type { PrinterChoice } from '@/module/whs/shared/printing/PrinterChoice'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import type { LetterOrder } from '../order/LetterOrder'
import type { OrderSettings } from '../order/OrderSettings'
import { HandOff, type HandOffRules } from './HandOff'
import { PalletCodes } from './PalletCodes'
import { palletLabel } from './palletLabel'
import { PalletRecord } from './PalletRecord'
import { PalletSupply } from './PalletSupply'

export interface PalletRules extends Pick<HandOffRules, 'noPallets' | 'scanBox'> {
  job: LetterOrder
  gate: Gate
  settings: OrderSettings
  printers: PrinterChoice
  log: ServerLog
}

/** Joins all that concerns an order's pallet, and says what the pallet means to the other steps of the screen. */
export class Pallets extends Part {
  readonly codes: PalletCodes
  readonly supply: PalletSupply
  readonly record: PalletRecord
  readonly handOff: HandOff
  /** Codes of the areas for the label. An output frees them before it is printed. */
  #areas: string[] = []
  readonly #rules: PalletRules

  constructor(app: App, rules: PalletRules) {
    super(app)
    this.#rules = rules
    const { job, printers } = rules
    const codes = (this.codes = new PalletCodes(app, job))
    const supply = (this.supply = new PalletSupply(app, job, codes))
    const record = (this.record = new PalletRecord(app, { ...rules, codes }))
    const printLabel = (printed: () => unknown) => {
      this.noteAreas()
      const line = record.responsecache?.SuggestLine?.LocationSymbol ?? ''
      const label = { job, code: codes.PalletCode, line, areas: this.#areas }
      return printers.GetStoreLinuxPrinter(palletLabel(app, printers, label, printed))
    }
    this.handOff = new HandOff(app, { ...rules, codes, supply, record, printLabel })
  }

  /** The page has a box for a pallet's code. */
  get hasScan(): boolean {
    return !this.#rules.noPallets
  }

  /** An online order is picked in full, and its box isn't handed over yet. */
  get awaitsPacking(): boolean {
    const { isPutPackageAndQCTool, isUnfinishedForPacking } = this.#rules.settings
    return isPutPackageAndQCTool && !isUnfinishedForPacking && this.handOff.stage !== 'packing'
  }

  /** Without a ticked area, the ones noted before stay. */
  noteAreas(): void {
    const ticked = this.#rules.job.areas.lstParentLocation.filter((area) => area.ISCHECK && area.LOCATIONID > 0)
    if (ticked.length > 0) this.#areas = ticked.map(({ LOCATIONSYMBOL }) => LOCATIONSYMBOL.split('/')[0]!)
  }

  /** The order has been loaded. Gives the output that was kept, when the picker comes back to a pallet at QC. */
  async orderLoaded(): Promise<LineOutputReply | undefined> {
    const { codes, record, handOff } = this
    const { settings } = this.#rules
    const before = codes.PalletCode
    const entry = codes.recall()
    const code = codes.PalletCode
    record.responsecache = undefined
    this.#areas = []
    // An online order's box is handed over once. A pallet may be followed by one with a colleague's goods.
    const isAtPacking = settings.isPutPackageAndQCTool && handOff.stage === 'packing'
    if (!(isAtPacking || handOff.stage === 'checking') || code !== before) handOff.enter('none')
    if (settings.reply.IsMoveToLine && (await this.hasLeft())) return undefined
    if (!entry?.responsecache || !(entry.isQC || settings.IsQCPalletConfirmUser)) return undefined
    handOff.enter('checking')
    return (record.responsecache = entry.responsecache)
  }

  /** Asks the picker, when the server's answer suggests it. A pallet that has left is forgotten. */
  async hasLeft(): Promise<boolean> {
    const code = this.codes.PalletCode
    const question =
      `Bạn đã xuất Pallet chứa hàng [${code}] ra line chờ chưa? ` +
      `Nếu thực tế bạn đã xuất, ứng dụng sẽ xóa pallet [${code}] để bạn đi lấy hàng tiếp!`
    if (!code || !(await this.app.confirm(question))) return false
    this.left()
    return true
  }

  /** The order's goods have left with their pallet. */
  left(): void {
    this.codes.ClearPalletCode()
    this.handOff.enter('none')
  }

  /** True, and a text for the picker, while a pallet has to leave before more is picked. */
  holdsPicking(): boolean {
    const code = this.codes.PalletCode
    if (!code || this.#rules.settings.isPackingRoute) return false
    this.app.alert(
      `Bạn đã in Pallet chứa hàng [${code}]. Vui lòng hoàn tất xuất hàng hóa trên pallet [${code}] để đi lấy hàng tiếp, xin cảm ơn!`,
    )
    return true
  }

  /** An online order has one box, which is its pallet. False, and a text for the picker, for any other. */
  acceptsBox(box: string): boolean {
    const { job, settings } = this.#rules
    const { PalletCode } = this.codes
    if (!settings.isPutPackageAndQCTool || !PalletCode || box === PalletCode) return true
    this.app.alert(`Lệnh ${job.code} đang lấy thùng ${PalletCode}. Vui lòng quét đúng mã để tiếp tục.`)
    return false
  }

  /** The box has got goods: an online order keeps to it from now on. */
  boxFilled(box: string): void {
    if (this.#rules.settings.isPutPackageAndQCTool && !this.codes.PalletCode) this.codes.CachePalletCode(box)
  }

  /** True when the server knows that the pallet stands on this line; else the picker has read why not. */
  async bindToLine(intLineID: number): Promise<boolean> {
    const app = this.app
    const strPalletCode = this.codes.PalletCode
    const fields = { strVoucherConcern: this.#rules.job.code, strPalletCode, intLineID, strUserName: app.root.UserName }
    const request = app.use(PickingProductFactory).AddExistsPalletCode(fields)
    const reply = await answerOf(app, request, 'Đang ghi nhận pallet vào line chờ…')
    if (!reply) return false
    if (reply.Success && String(reply.Result) !== '0') return true
    const unbound = `Ghi nhận pallet code ${strPalletCode} vào line chờ thất bại. Vui lòng bấm xác nhận để thao tác lại, xin cảm ơn!`
    app.alert(reply.Success ? unbound : failureText(reply))
    return false
  }
}
