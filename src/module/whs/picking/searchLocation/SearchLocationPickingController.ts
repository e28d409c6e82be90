/*
 * Takes sale orders in by a scanned code and walks the picker past their goods. A code goes
 * through the job's lookup, one scan at a time, the reply is handed to the job, and the walk works
 * on that same job. Where the walk asks for a package it gets the order's own code, and a scan
 * proves a stop only if it yields the code of the stop's order.
 */
import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { codeInBarcode } from './job/HeldOrders'
import { SaleOrderJob } from './job/SaleOrderJob'
import type { WalkProfile } from './profiles'
import { ScanWalk } from './walk/ScanWalk'

/** Picks sale orders that are taken in by their codes; the same code proves at each stop whose the goods are. */
export class SearchLocationPickingController extends Screen {
  readonly job: SaleOrderJob
  readonly walk: ScanWalk

  constructor(app: PageApp, profile: WalkProfile) {
    super(app)
    this.job = new SaleOrderJob(app, profile)
    this.walk = new ScanWalk(app, this.job, profile, {
      prove: (scanned, order) => this.#isOrder(scanned, order),
      packageOf: (order) => order,
    })
    void this.job.Initialize()
  }

  GetAllocatedProductBySO(barcode: string): Promise<void> {
    const { lookup, lines, held } = this.job
    const code = codeInBarcode(barcode)
    return lookup.inTurn(async () => {
      const upToDate = await lookup.mayAsk()
      if (!upToDate) return
      if (await lines.areThere(code)) return this.app.alert('Đã quét mã đơn hàng này!')
      const reply = await lookup.ask(code, upToDate)
      // An order can be held without having lines. Scanning it again fetches them, but its code is
      // then not handed over as a new one.
      if (reply) await this.job.accept(code, reply, held.codes.includes(code) ? [] : [code])
    })
  }

  MessageWarnningConfirm(): Promise<void> {
    return this.job.lookup.MessageWarnningConfirm()
  }

  /** "BỎ QUA": the order is left to the other picker. */
  async MessageWarnningCancel(): Promise<void> {
    await this.job.drop(this.job.lookup.SOWarnning)
    this.job.lookup.hideWarning()
  }

  #isOrder(scanned: string, order: string): boolean {
    if (codeInBarcode(scanned) === order) return true
    this.app.alert('Scan mã đơn hàng không chính xác, vui lòng scan lại mã đơn hàng: ' + order)
    return false
  }
}
