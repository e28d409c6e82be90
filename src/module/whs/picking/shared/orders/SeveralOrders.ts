import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { countRefusal, loadingOrders, OrderJob, type JobKey } from './OrderJob'

/** Orders that are picked in one walk. They come back from the device as they were, without asking the server. */
export class SeveralOrders extends OrderJob {
  readonly #gate: Gate
  readonly #changed: () => unknown

  /** `changed`: other orders may be on the screen than before. */
  constructor(app: App, key: JobKey, gate: Gate, changed: () => unknown) {
    super(app, key)
    this.#gate = gate
    this.#changed = changed
  }

  /** When the page opens. Without orders, pick lines that were left behind go as soon as the database is open. */
  async resume(): Promise<void> {
    const job = this.stored()
    if (job.listSO.length > 0) return this.show(job)
    this.store({ listSO: [] })
    await this.app.use(SQLiteHelperService).databaseOpen()
    await this.app.use(PickingTables).ClearAllPickingVourcher().catch(console.warn)
  }

  /**
   * Loads the orders anew, with one more when a `code` was scanned. They stay on the screen until the server agrees: one
   * that it refuses has to be removed there.
   */
  async load(code?: string): Promise<void> {
    if (!code && this.listSO.length === 0) return
    if (!code) this.areas.isOutdated = true
    const upToDate = await this.#gate.open({ refusal: () => countRefusal(this.app) })
    if (!upToDate) return
    const codes = new Set(this.codes.map((code) => code.trim()))
    if (code) codes.add(code)
    // The last one may have gone during the wait.
    if (codes.size === 0) return
    const strStoreIDs = getWorkStore(this.app)
    if (!strStoreIDs) return
    const request = this.app
      .use(PickingProductFactory)
      .GetAllocatedProductGroupByParentLocation({ strVoucherConcern: [...codes].join(','), strStoreIDs }, upToDate)
    const reply = await consentOf(this.app, request, loadingOrders)
    if (!reply) return
    this.accept(reply)
    this.#changed()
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
    const stored = this.stored()
    const listSO = stored.listSO.filter(({ VoucherConcern }) => VoucherConcern !== code)
    const job = listSO.length > 0 ? { ...stored, listSO } : { listSO }
    this.store(job)
    this.show(job)
    this.#changed()
    return true
  }

  /** True when the job is over. */
  async finish(): Promise<boolean> {
    if (!(await this.#gate.queueEmpty()) || !(await this.forget())) return false
    this.clear()
    return true
  }
}
