import { markRaw } from 'vue'
import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import type { AssignedOrder } from '@/module/whs/data/picking/operations/orders'
import { SaleOrderJob } from '../job/SaleOrderJob'
import { inBins } from '../profiles'
import { ScanWalk } from '../walk/ScanWalk'
import { AssignedOrders } from './AssignedOrders'
import { BinIntake } from './BinIntake'
import { OrderBins } from './OrderBins'

/** Picks sale orders into green bins. */
export class SearchLocationPickingPackage_Ver2Controller extends Screen {
  readonly job: SaleOrderJob
  readonly bins: OrderBins
  readonly intake: BinIntake
  readonly assigned: AssignedOrders
  readonly walk: ScanWalk

  constructor(app: PageApp, assignedFirst: boolean) {
    super(app)
    this.job = new SaleOrderJob(app, inBins)
    this.bins = markRaw(new OrderBins(app, this.job.held))
    this.intake = new BinIntake(app, this.job, this.bins)
    this.assigned = new AssignedOrders(app, this.job)
    this.walk = new ScanWalk(app, this.job, inBins, this.bins)
    const linesRead = this.job.Initialize(() => this.#dropBareCodes())
    if (assignedFirst) void linesRead.then(() => this.assigned.GetVoucherConcernForUser(true))
  }

  /** Assigned orders are all of print type 1. */
  choose({ VOUCHERCONCERN, LISTLOCATIONID }: AssignedOrder): Promise<void> {
    return this.intake.ScanSO(`${VOUCHERCONCERN.trim()}-1-${LISTLOCATIONID ?? ''}`, this.assigned.ClearPickSOAndReturn)
  }

  /** The way back to the assigned orders, also out of a walk: the next start goes by the lines as they are now. */
  async showAssigned(): Promise<void> {
    this.walk.run.leave()
    if (this.intake.SaleOrderID) this.intake.leaveBin()
    await this.job.lines.GetListProductByListSO()
    await this.assigned.GetVoucherConcernForUser(false)
  }

  /** "Đầy thùng, quét thùng xanh mới": the new bin needs no further proof. */
  async ScanAddPackageNumber(): Promise<void> {
    const { run, order } = this.walk
    const stop = run.infoProduct
    const bin = await this.bins.scanNew(order)
    if (bin && this.bins.add(bin, order)) run.proceed('quantity', stop)
  }

  /** Orders that another screen took in have neither bins nor zones. The server keeps what was picked of them. */
  async #dropBareCodes(): Promise<void> {
    const { held, lines } = this.job
    for (const code of held.listSO.filter((order) => typeof order === 'string')) {
      await lines.remove(code)
      held.drop(code)
    }
  }
}
