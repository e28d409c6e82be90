import type { App } from '@/app/App'
import { ReactiveState } from '@/app/ReactiveState'
import { joined } from '@/lib/joined'
import type { SuggestedLine } from '@/module/whs/data/picking/operations/output'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { OutputLine, PackageDetail } from '@/module/whs/data/picking/records'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { getWorkStore } from '@/module/whs/shared/workStores'
import type { OrderJob } from '../orders/OrderJob'
import { findLocation } from './findLocation'
import type { OutputRun } from './OutputRun'
import type { OutputVoucher } from './OutputVoucher'

/** `ZoneType` of the lines for shops that open. */
const openingZone = 10

export interface WaitingLineRules {
  job: Pick<OrderJob, 'codes' | 'OutputLocationID'>
  helpers: Pick<SupportUsers, 'strUserSupListID'>
  voucher: OutputVoucher
  /** The server has to catch up first. */
  notExecuted: () => unknown
  /** The voucher is made, with these packages, and the output is empty. */
  moved: (packages: PackageDetail[]) => unknown
}

/**
 * The end of an output at a waiting line: the one that the server suggests or, for a shop that opens, one that the picker
 * chooses. Shown by `LineScan.vue`.
 */
export class WaitingLine extends ReactiveState {
  /** The line; 0 and empty while an opening shop has none. */
  LocationID = 0
  LocationSymbol = ''
  GateSymbol = ''
  IsOpeningStore = false
  /** Lines on which the order has goods already. */
  ListLocationSymbol: string[] = []
  readonly #app: App
  readonly #output: OutputRun
  readonly #rules: WaitingLineRules

  constructor(app: App, output: OutputRun, rules: WaitingLineRules) {
    super()
    this.#app = app
    this.#output = output
    this.#rules = rules
  }

  /** The picker has scanned the line to which the goods are booked. */
  get isProved(): boolean {
    return Boolean(this.LocationID && this.LocationSymbol) && this.#output.outputLocation === this.LocationSymbol
  }

  /** From the answer that brought the output. */
  suggest(line: SuggestedLine | undefined): void {
    this.LocationID = line?.LocationID ?? 0
    this.LocationSymbol = line?.LocationSymbol ?? ''
    this.GateSymbol = line?.GateSymbol ?? ''
    this.IsOpeningStore = line?.IsOpeningStore ?? false
    this.ListLocationSymbol = line?.ListLocationSymbol ?? []
  }

  /** After a scan of the suggested line. */
  CheckLine(): void {
    if (this.#output.outputLocation === this.LocationSymbol) return
    this.#output.outputLocation = ''
    this.#app.alert('Quét line chờ không đúng. Vui lòng quét lại line chờ ' + this.LocationSymbol)
  }

  /** After a scan of a line for an opening shop. */
  async InsertLine(): Promise<void> {
    const symbol = this.#output.outputLocation
    if (!symbol) return this.#app.alert('Vui lòng quét vị trí.')
    if (!(await this.#app.confirm(`Bạn muốn đưa các kiện hàng vô line chờ ${symbol}?`))) return
    const id = await this.#register(symbol)
    if (id) Object.assign(this, { LocationID: id, LocationSymbol: symbol })
    else this.#output.outputLocation = ''
  }

  /** "XÁC NHẬN": the server makes the voucher and brings its packages to the line. A second press joins the first. */
  readonly CreateOutputVoucherAndChangeLocation = joined(async (): Promise<void> => {
    const { job, helpers, voucher, notExecuted, moved } = this.#rules
    const lines = await this.#output.linesToLeave(this.isProved, 'Xác nhận tạo phiếu xuất hàng và chuyển ra line chờ?')
    if (!lines) return
    const lstPackageDetail = packagesOf(lines, this.#output.lstPackageDetail)
    const move = {
      lstPackageDetail,
      FromLocationID: job.OutputLocationID,
      ToLocationID: this.LocationID,
      SupportUser: helpers.strUserSupListID,
    }
    if (!(await voucher.create(lines, notExecuted, move))) return
    this.#output.outputLocation = ''
    await voucher.offerPrinters()
    await moved(lstPackageDetail)
  })

  /** The line's id once the server knows that the first order stands there. */
  async #register(strLocationSymbol: string): Promise<number | undefined> {
    const found = await findLocation(this.#app, strLocationSymbol)
    if (!found) return undefined
    if (found.ZoneType !== openingZone)
      return void this.#app.alert('Siêu thị khai trương vui lòng quét Line chờ khai trương')
    const request = this.#app.use(PickingProductFactory).LineInsert({
      strStoreIDs: getWorkStore(this.#app)!,
      strVoucherConcern: this.#rules.job.codes[0]!,
      strLocationSymbol,
      strUsername: this.#app.root.UserName,
    })
    return (await consentOf(this.#app, request, 'Đang ghi nhận line chờ…'))?.LocationID
  }
}

/** What lies in packages of the lines' products, the last first. A product that stays behind keeps its packages. */
export function packagesOf(lines: OutputLine[], packages: PackageDetail[]): PackageDetail[] {
  const products = new Set(lines.map(({ ProductID }) => ProductID.trim()))
  return packages.filter((row) => [row.ProductID, row.RootProductID].some((id) => products.has(id?.trim()))).reverse()
}
