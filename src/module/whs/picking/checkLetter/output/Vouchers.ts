import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { OutputLine, PackageDetail } from '@/module/whs/data/picking/records'
import type { PrinterChoice } from '@/module/whs/shared/printing/PrinterChoice'
import {
  createVoucher,
  type VoucherFields,
  type VoucherOutcome,
  type VoucherRefusals,
} from '../../shared/output/createVoucher'
import type { OutputRun } from '../../shared/output/OutputRun'
import { voucherPapers } from '../../shared/output/voucherPapers'
import type { LetterOrder } from '../order/LetterOrder'
import type { OrderSettings } from '../order/OrderSettings'
import type { Pallets } from '../pallets/Pallets'

export interface VoucherParts extends Pick<VoucherRefusals, 'notExecuted'> {
  /** The lines on the page had been output already. */
  listAgain: () => unknown
  job: LetterOrder
  settings: OrderSettings
  output: OutputRun
  pallets: Pallets
  printers: PrinterChoice
}

/** The vouchers of this screen, their papers, and what the server's history is told of them. */
export class Vouchers extends Part {
  /** Of the last output that named one; it goes back with the voucher. */
  traceid = ''
  /** The last voucher, and the products of the last one that went to a line. */
  DevisionCode: string | undefined
  #lstProductID: string[] = []
  readonly #parts: VoucherParts

  constructor(app: App, parts: VoucherParts) {
    super(app)
    this.#parts = parts
  }

  /** True when the lines are on a voucher. Their pallet has left with them. */
  async createPlain(lines: OutputLine[]): Promise<boolean> {
    const { settings, output } = this.#parts
    if (settings.outputsEachBox) output.outputLocation = ''
    if ((await this.#create(lines)) !== 'made') return false
    this.#tellHistory('Xuất hàng không đưa ra line chờ')
    return true
  }

  /** `existed` takes the place of listing the lines anew. */
  createForLine(lines: OutputLine[], move: VoucherFields, existed?: () => unknown): Promise<VoucherOutcome> {
    this.#lstProductID = lines.map(({ ProductID }) => ProductID.trim())
    return this.#create(lines, { ...move, strStoreIDs: `,${this.#storeId},` }, existed)
  }

  offerPrinters(ended?: () => void): Promise<void> {
    const { printers, settings } = this.#parts
    const layout = settings.outputsEachBox ? 'YRMO' : 'GROVI'
    const papers = voucherPapers(this.app, printers, this.DevisionCode, { layout, unturned: 'A5' })
    return printers.GetStoreLinuxPrinter({ ...papers, ended })
  }

  /** Packages are on their way. The history is told when they don't hold the products of the last voucher. */
  compareWith(moved: PackageDetail[]): void {
    const chosen = this.#lstProductID
    const products = [...new Set(moved.map(({ RootProductID }) => RootProductID?.trim()))]
    if (!this.DevisionCode || (products.length === chosen.length && products.every((id) => chosen.includes(id)))) return
    this.#tellHistory('Danh sách package bị rỗng hoặc không xuất đủ sản phẩm ra khỏi vị trí O1', {
      'Danh sách sản phẩm chọn xuất': JSON.stringify(chosen),
      'Danh sách sản phẩm xuất ra line chờ': JSON.stringify(products),
    })
  }

  async #create(
    lines: OutputLine[],
    further?: VoucherFields,
    existed = (refusal: string) => this.#listAgain(refusal),
  ): Promise<VoucherOutcome> {
    const { job, output, pallets, notExecuted } = this.#parts
    const listOutputProduct = lines.map((line) => ({ ...line, toStoreID: job.listSO[0]!.toStoreID }))
    const fields = { listOutputProduct, traceid: this.traceid, ...further }
    const { outcome, DevisionCode } = await createVoucher(this.app, output, fields, { notExecuted, existed })
    if (outcome !== 'made') return outcome
    this.DevisionCode = DevisionCode
    output.outputLocation = ''
    pallets.left()
    return outcome
  }

  #listAgain(refusal: string): unknown {
    this.app.alert(refusal + '. App tự load lại dữ liệu vui lòng xuất lại!')
    return this.#parts.listAgain()
  }

  /** Nobody waits for it; the data layer logs its failure. */
  #tellHistory(strAction: string, further: Record<string, string> = {}): void {
    const CreatedUser = this.app.root.UserName
    const facts = {
      'Lệnh chia': this.#parts.job.code,
      'Phiếu xuất': String(this.DevisionCode),
      Kho: String(this.#storeId),
      'Người dùng': CreatedUser,
      ...further,
    }
    const entry = {
      listParametersTypeName: Object.keys(facts),
      listParameters: Object.values(facts),
      strAction,
      CreatedUser,
    }
    this.app
      .use(PickingProductFactory)
      .InsertHistoryUpdatedLog(entry)
      .catch(() => {})
  }

  get #storeId(): number {
    return this.app.root.globals!.STOREINFO!.storeIDField
  }
}
