import type { PageApp } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { answerOf } from '@/module/whs/shared/answerOf'
import { answered } from '../shared/divisionOperation'
import { ErrorLogFactory, type LightLine, type LineOrders, type LineZones } from './ErrorLogFactory'
import { FreshReport } from './FreshReport'
import { MessageLine } from './MessageLine'

export const tabs = ['LỖI', 'ZONE', 'ĐƠN HÀNG', 'CHIA HÀNG TƯƠI'] as const
type Tab = (typeof tabs)[number]

const allLines = -1
const zonesInError = -2

/** What a supervisor sees of the light lines, and the two ways to get a stuck one going. */
export class ErrorLogController extends Screen {
  tab: Tab = 'LỖI'
  lstLineByZoneID: LightLine[] = []
  /** The line in the choosers. */
  LINEID: number | string = String(allLines)
  /** Whatever zones were asked for last. */
  lstLine: LineZones[] = []
  lstVoucher: LineOrders[] = []
  vcSearchText = ''
  readonly refusal = new MessageLine(this.app)
  readonly fresh = new FreshReport(this.app, this.refusal)
  readonly #factory = this.app.use(ErrorLogFactory)

  constructor(app: PageApp) {
    super(app)
    void this.#InIt()
    void this.open('LỖI')
  }

  /** Of each line the orders that the search text names, the open ones first. One without a code couldn't be completed. */
  get foundOrders(): LineOrders[] {
    const text = this.vcSearchText.trim().toLowerCase()
    return this.lstVoucher.map(({ LINENAME, lstVoucherconcern }) => ({
      LINENAME,
      lstVoucherconcern: (lstVoucherconcern ?? [])
        .filter(({ VOUCHERCONCERN }) => VOUCHERCONCERN?.toLowerCase().includes(text))
        .sort((one, other) => one.ISFINAL - other.ISFINAL),
    }))
  }

  open(tab: Tab): Promise<void> {
    this.tab = tab
    if (tab === 'LỖI') return this.ReportErrorZone(zonesInError)
    if (tab === 'CHIA HÀNG TƯƠI') return this.fresh.GetFreshDivisionData(1)
    this.LINEID = allLines
    return tab === 'ZONE' ? this.ReportErrorZone() : this.ReportVoucherconcern()
  }

  async ReportErrorZone(intLineID = this.LINEID): Promise<void> {
    this.lstLine = []
    this.lstLine = (await this.refusal.ask(this.#factory.ReportErrorZone({ intLineID })))?.Result ?? []
  }

  async ReportVoucherconcern(): Promise<void> {
    this.lstVoucher = []
    this.lstVoucher =
      (await this.refusal.ask(this.#factory.ReportVoucherconcern({ intLineID: this.LINEID })))?.Result ?? []
  }

  async resetZone(zoneid: number): Promise<void> {
    if (!(await this.app.confirm(`Bạn có chắc chắn muốn reset và xóa đơn hàng ở zone ${zoneid}?`))) return
    const request = answered(this.#factory.ResetZone({ zoneid, userName: this.root.UserName }))
    const reply = await answerOf(this.app, request, 'Đang reset zone…')
    if (reply && !reply.status) this.refusal.message = failureText(reply)
    // Also without an answer: by the old list the order that has come to the zone meanwhile would be deleted.
    else await this.ReportErrorZone()
  }

  async UpdateFinal(voucherconcern: string): Promise<void> {
    if (!(await this.app.confirm(`Bạn chắc chắn muốn reset các zone và hoàn tất đơn hàng ${voucherconcern}?`))) return
    this.lstVoucher = []
    const request = this.#factory.UpdateFinal({ voucherconcern, userName: this.root.UserName })
    if (await this.refusal.ask(request, 'Đang hoàn tất đơn hàng…')) await this.ReportVoucherconcern()
  }

  async #InIt(): Promise<void> {
    this.lstLineByZoneID = (await this.refusal.ask(this.#factory.GetLineByZoneStoreID()))?.Result ?? []
  }
}
