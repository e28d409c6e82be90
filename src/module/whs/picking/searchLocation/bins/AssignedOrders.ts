import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { AssignedOrder } from '@/module/whs/data/picking/operations/orders'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import { failed, type Failed } from '@/services/servers/failed'
import { orderOf } from '../../shared/run/pickDetails'
import { codeOf } from '../job/HeldOrders'
import type { SaleOrderJob } from '../job/SaleOrderJob'

/** The orders that the server has given to the user, to choose from before the job's own list. */
export class AssignedOrders extends Part {
  /** Null while they are asked for. */
  rows: AssignedOrder[] | Failed | null = null
  readonly #job: SaleOrderJob

  constructor(app: App, job: SaleOrderJob) {
    super(app)
    this.#job = job
  }

  /** Those that aren't held yet, or have a bin and no lines: these were lost, or never came. */
  get listSOForUser(): AssignedOrder[] {
    const { held, lines } = this.#job
    const rows = this.rows === failed ? [] : (this.rows ?? [])
    const withLines = new Set(lines.lstRequestProduct.map(orderOf))
    return rows.filter(({ VOUCHERCONCERN }) => {
      const entry = held.entryOf(VOUCHERCONCERN)
      return !entry || (entry.listPackageNumber.length > 0 && !withLines.has(codeOf(entry)))
    })
  }

  /** With `pass` a picker who holds all of them goes straight on. */
  async GetVoucherConcernForUser(pass: boolean): Promise<void> {
    const strUsername = this.app.root.UserName
    this.#job.step = 0
    this.rows = null
    const upToDate = await this.#job.gate.open()
    const reply =
      upToDate &&
      (await consentOf(
        this.app,
        this.app.use(PickingProductFactory).GetVoucherConcernForUser({ strUsername }, upToDate),
        'Đang tải đơn hàng được gán…',
        () => 'Lỗi khi lấy danh sách đơn hàng được gán cho nhân viên ' + strUsername,
      ))
    this.rows = reply ? reply.t : failed
    if (reply && pass) this.ClearPickSOAndReturn()
  }

  /** Back to the choice, unless all of them are held. */
  ClearPickSOAndReturn(): void {
    this.#job.step = this.listSOForUser.length === 0 && this.#job.held.entries.length > 0 ? 1 : 0
  }
}
