import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { countRefusal, loadingOrders, OrderJob, type JobKey } from './OrderJob'

/** Orders that are picked in one walk. They come back from the device as they were, without asking the server. */
export class SeveralOrders extends OrderJob {
  readonly #gate: Gate
  readonly #loaded: () => unknown

  /** `loaded`: the server's answer is on the screen. */
  constructor(app: App, key: JobKey, gate: Gate, loaded = () => {}) {
    super(app, key)
    this.#gate = gate
    this.#loaded = loaded
  }

  /** When the page opens. Without orders, pick lines that were left behind go as soon as the database is open. */
  async resume(databaseOpen: Promise<void>): Promise<void> {
    const job = this.stored()
    if (job.listSO.length > 0) return this.show(job)
    this.store({ listSO: [] })
    await databaseOpen
    await this.app.use(PickingTables).ClearAllPickingVourcher().catch(console.warn)
  }

  /** Loads the orders anew, with one more when a `code` was scanned. */
  async load(code?: string): Promise<void> {
    const manner = { sendsFirst: true, refusal: () => countRefusal(this.app) }
    const upToDate = await this.#gate.open(() => this.load(code), manner)
    if (!upToDate) return
    // Not those on the screen: a mistyped code empties it, and must not cost the job.
    const codes = new Set(this.stored().listSO.map(({ VoucherConcern }) => VoucherConcern.trim()))
    if (code) codes.add(code)
    this.clear()
    const strStoreIDs = codes.size > 0 && getWorkStore(this.app)
    if (!strStoreIDs) return
    const request = this.app
      .use(PickingProductFactory)
      .GetAllocatedProductGroupByParentLocation({ strVoucherConcern: [...codes].join(','), strStoreIDs }, upToDate)
    const reply = await consentOf(this.app, request, loadingOrders)
    if (!reply) return
    this.accept(reply)
    this.#loaded()
  }

  /** True when the device has forgotten the order. The areas are still those of all: `load` comes next. */
  async remove(code: string): Promise<boolean> {
    if (!(await this.app.confirm(`Bạn muốn xóa đơn hàng ${code}?`)) || !(await this.#gate.queueEmpty())) return false
    try {
      await this.app.busy(this.app.use(PickingTables).ClearAllByVoucherConcern(code), 'Đang xóa lệnh chia…')
    } catch (failure) {
      this.app.alert(failureText(failure))
      return false
    }
    const job = this.stored()
    const listSO = job.listSO.filter(({ VoucherConcern }) => VoucherConcern !== code)
    this.store(listSO.length > 0 ? { ...job, listSO } : { listSO })
    return true
  }

  /** True when the job is over. */
  async finish(): Promise<boolean> {
    if (!(await this.#gate.queueEmpty()) || !(await this.forget())) return false
    this.clear()
    return true
  }
}
