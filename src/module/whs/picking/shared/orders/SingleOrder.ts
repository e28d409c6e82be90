import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import type { ForOrders, InStores } from '@/module/whs/data/picking/operations/fields'
import type { AreasReply } from '@/module/whs/data/picking/operations/orders'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { HeldSteps } from '@/module/whs/shared/gates/HeldSteps'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { loadingOrders, OrderJob, type JobKey } from './OrderJob'

export interface SingleOrderRules<Reply> {
  /** The screen takes the step "SOIDCACHE" up with `job.scan(job.SOIDCACHE)`. */
  held: Pick<HeldSteps<'SOIDCACHE'>, 'hold' | 'release' | 'queueEmpty' | 'executed'>
  /** Asks the server for the order and its areas. */
  ask: (request: ForOrders & InStores) => Promise<Reply>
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
  readonly #rules: SingleOrderRules<Reply>

  constructor(app: App, rules: SingleOrderRules<Reply>, key: JobKey = 'listVourcher') {
    super(app, key)
    this.#rules = rules
  }

  /** The order on the screen, else the one that has to be loaded. */
  get codesOrAwaited(): string[] {
    return this.listSO.length > 0 || !this.SOIDCACHE ? this.codes : [this.SOIDCACHE]
  }

  /** When the page opens: an unfinished order is scanned again. */
  async resume(): Promise<void> {
    const [order] = this.stored().listSO
    if (!order) return
    await this.app.busy(this.app.life.wait(1_000), loadingOrders)
    await this.scan(order.VoucherConcern.trim())
  }

  /** Until then, the areas as they were last. */
  showStoredAreas(): void {
    this.show({ ...this.stored(), listSO: [] })
  }

  /** For a scan of an order's code. */
  async scan(code: string): Promise<void> {
    this.#awaits(code)
    const { IsOnline, globals } = this.app.root
    if (!IsOnline) return this.app.alert('Vui lòng kiểm tra kết nối mạng trước khi quét lệnh chia!')
    const { UserName, FullName } = globals!.currentUser!
    const refusal = () => `Bị lỗi khi kiểm tra đồng bộ dữ liệu cho nhân viên ${UserName} - ${FullName}`
    await this.app.busy(async () => (await this.#rules.held.executed(refusal)) && this.#load(code), loadingOrders)
  }

  /** After a walk, whose areas may be finished now. */
  async reload(): Promise<void> {
    const code = this.codesOrAwaited[0]?.trim() ?? ''
    this.#awaits(code)
    await this.app.busy(async () => (await this.#rules.held.queueEmpty()) && this.#load(code), loadingOrders)
  }

  /** For a queue that is empty. True when the device has forgotten the order; it stays on the screen until `clear`. */
  async finish(): Promise<boolean> {
    return (await this.#rules.held.executed()) && this.forget()
  }

  async #load(code: string): Promise<void> {
    const { ask, locks, staysShown, loaded } = this.#rules
    if (this.codes.some((loaded) => loaded.trim() !== code))
      return this.app.alert('Không thể đi lấy hàng cùng lúc nhiều lệnh chia. Xin cảm ơn!')
    if (!staysShown?.()) this.clear()
    if (!code) return this.app.alert('Không lấy được thông tin danh sách lệnh chia')
    const strStoreIDs = getWorkStore(this.app)
    const reply =
      strStoreIDs && (await answerOf(this.app, ask({ strVoucherConcern: code, strStoreIDs }), loadingOrders))
    if (!reply) return
    this.#awaits('')
    if (reply.IsError) return this.app.alert(failureText(reply))
    this.accept(reply, locks ? this.app.root.UserName : undefined)
    loaded?.(reply)
  }

  #awaits(code: string): void {
    this.SOIDCACHE = code
    if (code) this.#rules.held.hold('SOIDCACHE')
    else this.#rules.held.release('SOIDCACHE')
  }
}
