import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { DivisionReply } from '../shared/divisionOperation'
import { ErrorLogFactory, type FreshRow, type LightLine, type LineOrders, type LineZones } from './ErrorLogFactory'

export const tabs = ['LỖI', 'ZONE', 'ĐƠN HÀNG', 'CHIA HÀNG TƯƠI'] as const
type Tab = (typeof tabs)[number]

const allLines = -1
const zonesInError = -2
const pageSize = 20

/** What a supervisor sees of the light lines, and the two ways to get a stuck one going. */
export class ErrorLogController extends Screen {
  tab: Tab = 'LỖI'
  message = ''
  lstLineByZoneID: LightLine[] = []
  /** The line in the choosers. */
  LINEID: number | string = String(allLines)
  /** Whatever zones were asked for last. */
  lstLine: LineZones[] = []
  lstVoucher: LineOrders[] = []
  vcSearchText = ''
  inputDate: Date | null = new Date()
  /** Fresh divisions on the current page; null until some were asked for. */
  Result: FreshRow[] | null = null
  currentPage = 1
  readonly #factory = this.app.use(ErrorLogFactory)

  constructor(app: App) {
    super(app)
    void this.#InIt()
    void this.open('LỖI')
  }

  /** Of each line the orders that the search text names, the open ones first. */
  get foundOrders(): LineOrders[] {
    const text = this.vcSearchText.trim().toLowerCase()
    return this.lstVoucher.map(({ LINENAME, lstVoucherconcern }) => ({
      LINENAME,
      lstVoucherconcern: (lstVoucherconcern ?? [])
        .filter(({ VOUCHERCONCERN }) => VOUCHERCONCERN.toLowerCase().includes(text))
        .sort((one, other) => one.ISFINAL - other.ISFINAL),
    }))
  }

  get pageCount(): number {
    return Math.ceil((this.Result?.[0]?.TOTALNUMBERCOUNT ?? 0) / pageSize)
  }

  open(tab: Tab): Promise<void> {
    this.tab = tab
    if (tab === 'LỖI') return this.ReportErrorZone(zonesInError)
    if (tab === 'CHIA HÀNG TƯƠI') return this.GetFreshDivisionData(1)
    this.LINEID = allLines
    return tab === 'ZONE' ? this.ReportErrorZone() : this.ReportVoucherconcern()
  }

  async ReportErrorZone(intLineID = this.LINEID): Promise<void> {
    this.lstLine = []
    this.lstLine = (await this.#ask(this.#factory.ReportErrorZone({ intLineID })))?.Result ?? []
  }

  async ReportVoucherconcern(): Promise<void> {
    this.lstVoucher = []
    this.lstVoucher = (await this.#ask(this.#factory.ReportVoucherconcern({ intLineID: this.LINEID })))?.Result ?? []
  }

  async resetZone(zoneid: number): Promise<void> {
    if (!(await this.app.confirm(`Bạn có chắc chắn muốn reset và xóa đơn hàng ở zone ${zoneid}?`))) return
    const request = this.#factory.ResetZone({ zoneid, userName: this.root.UserName })
    const reply = await answerOf(this.app, request, 'Đang reset zone…')
    if (reply?.status) await this.ReportErrorZone()
    else if (reply) this.message = failureText(reply)
  }

  async UpdateFinal(voucherconcern: string): Promise<void> {
    if (!(await this.app.confirm(`Bạn chắc chắn muốn reset các zone và hoàn tất đơn hàng ${voucherconcern}?`))) return
    this.lstVoucher = []
    const request = this.#factory.UpdateFinal({ voucherconcern, userName: this.root.UserName })
    if (await this.#ask(request, 'Đang hoàn tất đơn hàng…')) await this.ReportVoucherconcern()
  }

  /** The pager moves with the rows, so it never names a page that isn't shown. */
  async GetFreshDivisionData(pageIndex: number): Promise<void> {
    if (!this.inputDate) return
    const inputDate = this.inputDate.toISOString()
    const reply = await this.#ask(this.#factory.GetFreshDivisionData({ inputDate, pageIndex, pageSize }))
    if (!reply) return
    this.Result = JSON.parse(reply.Result || '[]')
    this.currentPage = pageIndex
  }

  async #InIt(): Promise<void> {
    this.lstLineByZoneID = JSON.parse((await this.#ask(this.#factory.GetLineByZoneStoreID()))?.Result || '[]')
  }

  /** An answer that doesn't refuse. A refusal stands in the message line. */
  async #ask<Result>(
    request: Promise<DivisionReply<Result> | null | undefined>,
    waitText = 'Đang tải báo cáo…',
  ): Promise<DivisionReply<Result> | null | undefined> {
    this.message = ''
    const reply = await answerOf(this.app, request, waitText)
    if (!reply?.IsError) return reply
    this.message = failureText(reply)
    return undefined
  }
}
