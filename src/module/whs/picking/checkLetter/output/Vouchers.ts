import type { App } from '@/app/App'
import { belongingTo } from '@/app/belongingTo'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { OutputLine, PackageDetail } from '@/module/whs/data/picking/records'
import type { PrinterChoice } from '@/module/whs/shared/printing/PrinterChoice'
import { createVoucher, type VoucherFields, type VoucherSteps } from '../../shared/output/createVoucher'
import type { OutputRun } from '../../shared/output/OutputRun'
import type { WordedMove } from '../../shared/output/StandbyMove'
import { voucherPapers } from '../../shared/output/voucherPapers'
import type { LetterOrder } from '../order/LetterOrder'
import type { OrderSettings } from '../order/OrderSettings'
import type { Pallets } from '../pallets/Pallets'

export interface VoucherParts extends Pick<VoucherSteps, 'notExecuted' | 'listAgain'> {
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
  /** The order's last voucher, and the products of its last one that went to a line. */
  last = belongingTo<{ DevisionCode?: string; lstProductID: string[] }>(
    () => this.#parts.job.orderChanges,
    () => ({ lstProductID: [] }),
  )
  readonly #parts: VoucherParts

  constructor(app: App, parts: VoucherParts) {
    super(app)
    this.#parts = parts
  }

  /** True when this has put the lines on a voucher. */
  async createPlain(lines: OutputLine[]): Promise<boolean> {
    const { settings, output } = this.#parts
    if (settings.outputsEachBox) output.outputLocation = ''
    if (!(await this.#create(lines))) return false
    this.#tellHistory('Xuất hàng không đưa ra line chờ')
    return true
  }

  /** The same on the way to a line, which these fields describe. */
  createForLine(lines: OutputLine[], way: VoucherFields, move: WordedMove | undefined): Promise<boolean> {
    this.last.lstProductID = lines.map(({ ProductID }) => ProductID.trim())
    return this.#create(lines, { ...way, strStoreIDs: `,${this.#storeId},` }, move)
  }

  /** Goods are on a voucher, and their pallet has left with them. Its code is missing when its answer was lost. */
  made(DevisionCode?: string): void {
    this.last.DevisionCode = DevisionCode
    this.#parts.output.outputLocation = ''
    this.#parts.pallets.left()
  }

  offerPrinters(ended?: () => void): Promise<void> {
    const { printers, settings } = this.#parts
    const layout = settings.outputsEachBox ? 'YRMO' : 'GROVI'
    const papers = voucherPapers(this.app, printers, this.last.DevisionCode, { layout, unturned: 'A5' })
    return printers.GetStoreLinuxPrinter({ ...papers, ended })
  }

  /** Packages are on their way. The history is told when they don't hold the products of the last voucher. */
  compareWith(moved: PackageDetail[]): void {
    const { DevisionCode, lstProductID: chosen } = this.last
    const products = [...new Set(moved.map(({ RootProductID }) => RootProductID?.trim()))]
    if (!DevisionCode || (products.length === chosen.length && products.every((id) => chosen.includes(id)))) return
    this.#tellHistory('Danh sách package bị rỗng hoặc không xuất đủ sản phẩm ra khỏi vị trí O1', {
      'Danh sách sản phẩm chọn xuất': JSON.stringify(chosen),
      'Danh sách sản phẩm xuất ra line chờ': JSON.stringify(products),
    })
  }

  async #create(lines: OutputLine[], further?: VoucherFields, move?: WordedMove): Promise<boolean> {
    const { job, output, notExecuted, listAgain } = this.#parts
    const listOutputProduct = lines.map((line) => ({ ...line, toStoreID: job.listSO[0]!.toStoreID }))
    const fields = { listOutputProduct, traceid: this.traceid, ...further }
    const voucher = await createVoucher(this.app, output, fields, { notExecuted, listAgain, move })
    if (voucher) this.made(voucher.DevisionCode)
    return voucher !== undefined
  }

  /** Nobody waits for it; the data layer logs its failure. */
  #tellHistory(strAction: string, further: Record<string, string> = {}): void {
    const CreatedUser = this.app.root.UserName
    const facts = {
      'Lệnh chia': this.#parts.job.code,
      'Phiếu xuất': String(this.last.DevisionCode),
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
