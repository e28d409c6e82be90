import { watch } from 'vue'
import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import type { ForOrders, InStores } from '@/module/whs/data/picking/operations/fields'
import type { AreasReply } from '@/module/whs/data/picking/operations/orders'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { Gate, Manner } from '@/module/whs/shared/gates/Gate'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { countRefusal, loadingOrders, OrderJob, type JobKey } from './OrderJob'

export interface SingleOrderRules<Reply> {
  gate: Gate
  /** Asks the server for the order and its areas. */
  ask: (request: ForOrders & InStores, upToDate: UpToDate) => Promise<Reply>
  /** The order is on the screen. */
  loaded?: (reply: Reply) => unknown
  /** The server keeps areas for their picker, and the list shows it. */
  locks: boolean
  /** True while the order is to stay on the screen during a load, and after one that failed. */
  staysShown?: () => boolean
}

/** One order at a time, loaded afresh whenever it comes back, and only when the server has executed the picker's work. */
export class SingleOrder<Reply extends AreasReply = AreasReply> extends OrderJob {
  /** Code of the order that still has to be loaded; empty when there is none. */
  SOIDCACHE = ''
  /** It couldn't be loaded for want of a network. */
  #isMissed = false
  readonly #rules: SingleOrderRules<Reply>

  constructor(app: App, rules: SingleOrderRules<Reply>, key: JobKey = 'listVourcher') {
    super(app, key)
    this.#rules = rules
    app.life.atEnd(
      watch(
        () => app.root.IsOnline,
        (isOnline) => this.#loadMissed(isOnline),
      ),
    )
  }

  override get codesOrAwaited(): string[] {
    return this.listSO.length > 0 || !this.SOIDCACHE ? this.codes : [this.SOIDCACHE]
  }

  /** When the page opens: an unfinished order is scanned again, as soon as the database is open. */
  async resume(): Promise<void> {
    const [order] = this.stored().listSO
    if (!order) return
    await this.app.busy(this.app.life.wait(1_000), loadingOrders)
    await this.app.use(SQLiteHelperService).databaseOpen()
    await this.scan(order.VoucherConcern.trim())
  }

  /** Until then, the areas as they were last. */
  showStoredAreas(): void {
    this.show({ ...this.stored(), listSO: [] })
  }

  /** For a scan of an order's code. */
  async scan(code: string): Promise<void> {
    this.SOIDCACHE = code
    this.#isMissed = !this.app.root.IsOnline
    if (this.#isMissed) return this.app.alert('Vui lòng kiểm tra kết nối mạng trước khi quét lệnh chia!')
    await this.#loadWhenOpen(code, { refusal: () => countRefusal(this.app) })
  }

  /** After a walk, whose areas may be finished now. */
  async reload(): Promise<void> {
    this.SOIDCACHE = this.codesOrAwaited[0]?.trim() ?? ''
    this.areas.isOutdated = true
    await this.#loadWhenOpen(this.SOIDCACHE)
  }

  /** When nothing was picked, but the server may answer otherwise now. The order stays on the screen, also when this fails. */
  refresh(): Promise<void> {
    return this.#loadWhenOpen(this.codes[0]!.trim(), undefined, true)
  }

  /** True when the device has forgotten the order; it stays on the screen until `clear`. */
  async finish(): Promise<boolean> {
    return (await this.#rules.gate.open({ repeated: true })) !== undefined && this.forget()
  }

  /** Forgets an order too that still has to be loaded. */
  override clear(): void {
    this.SOIDCACHE = ''
    super.clear()
  }

  #loadMissed(isOnline: boolean): void {
    if (isOnline && this.#isMissed && this.SOIDCACHE && this.listSO.length === 0) void this.scan(this.SOIDCACHE)
  }

  async #loadWhenOpen(code: string, manner?: Manner, stays?: boolean): Promise<void> {
    this.#isMissed = false
    await this.app.busy(async () => {
      const upToDate = await this.#rules.gate.open(manner)
      if (upToDate) await this.#load(code, upToDate, stays)
      else this.#isMissed = !this.app.root.IsOnline
    }, loadingOrders)
  }

  async #load(code: string, upToDate: UpToDate, stays = this.#rules.staysShown?.()): Promise<void> {
    const { ask, locks, loaded } = this.#rules
    if (this.codes.some((loaded) => loaded.trim() !== code)) {
      this.SOIDCACHE = ''
      return this.app.alert('Không thể đi lấy hàng cùng lúc nhiều lệnh chia. Xin cảm ơn!')
    }
    if (!stays) super.clear()
    if (!code) return this.app.alert('Không lấy được thông tin danh sách lệnh chia')
    const strStoreIDs = getWorkStore(this.app)
    const reply =
      strStoreIDs && (await answerOf(this.app, ask({ strVoucherConcern: code, strStoreIDs }, upToDate), loadingOrders))
    this.#isMissed = !reply
    if (!reply) return
    this.SOIDCACHE = ''
    if (reply.IsError) return this.app.alert(failureText(reply))
    this.accept(reply, locks ? this.app.root.UserName : undefined)
    loaded?.(reply)
  }
}
