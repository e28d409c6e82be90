import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf } from '@/module/whs/shared/answerOf'
import { HeldSteps } from '@/module/whs/shared/gates/HeldSteps'
import { checkingSync } from '@/module/whs/shared/gates/SyncGate'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { OnlineApp } from '@/services/session/OnlineApp'
import { WorkStores } from '@/services/session/WorkStores'
import { soloTerms } from '../shared/run/pickDetails'
import { agreesWithBasket, CheckReduceQuantity, type BasketLine } from './basket/basketLines'
import { basketMessages } from './basket/basketMessages'
import { PromotionCheck } from './basket/PromotionCheck'
import { GroceryOrder } from './GroceryOrder'
import { ScaleChoice } from './weighing/ScaleChoice'
import { Weighings } from './weighing/Weighings'

export const noOrderDialog = 'modalNoNextOrder'
/** Two pickers who ask at once may be given the same order; one of them asks again. */
const clash = { retries: 2, longestPause: 500 }
/** Time for the queue to send a basket before packing asks the server for it. */
const beforePacking = 3_000
const moveToNetwork = 'Vui lòng di chuyển ra khu vực có mạng và thử lại'

/** Picks online grocery orders, one basket at a time, in the order in which the server hands them out. */
export class GROVIOnlineController extends Screen {
  /** The order whose list is shown; null at the start button. */
  order: GroceryOrder | null = null
  readonly held: HeldSteps<never>
  readonly scales = new ScaleChoice(this.app, (scale) => this.weighings.useScale(scale))
  readonly weighings: Weighings = new Weighings(this.app, () => this.scales.objectScale)
  readonly promotions = new PromotionCheck(this.app)
  readonly #engine: OfflineAppController
  #strStoreList: string | undefined

  constructor(app: App, engine: OfflineAppController) {
    super(app)
    this.#engine = engine
    const refusal = `Dữ liệu lấy hàng chưa được đồng bộ. ${moveToNetwork} sau ít phút.`
    this.held = new HeldSteps(this.app, engine, { steps: {}, every: 500, endless: false, refusal })
    this.#Init()
  }

  /** "BẮT ĐẦU LẤY HÀNG" */
  readonly SuggestPickingSO = joined(() => this.#takeOrder(0))

  /** After every change of a quantity box. */
  CheckReduceQuantity(line: BasketLine): void {
    const refusal = CheckReduceQuantity(line)
    if (refusal) this.app.alert(refusal)
  }

  readonly ConfirmCompletePick = joined(async (): Promise<void> => {
    const { order } = this
    if (!order || order.IsInvalid || !(await this.app.confirm('Bạn xác nhận muốn hoàn tất lấy hàng?'))) return
    if (await this.promotions.allowCompletion(order)) await this.#CompeltePickToBasket(order)
  })

  readonly SendCallCenter = joined(async (): Promise<void> => {
    if (this.order && (await this.promotions.SendCallCenter(this.order))) this.Reset()
  })

  /** Drops the order from the screen; the server isn't told. */
  Reset(): void {
    this.order = null
    this.weighings.close()
    this.scales.objectScale = null
  }

  #Init(): void {
    const store = this.app.use(WorkStores).isListed && oneWorkStore(this.app)
    if (!store) return
    this.#strStoreList = String(store.StoreID)
    void this.scales.findBox()
  }

  async #takeOrder(clashes: number): Promise<void> {
    if (!(await this.#CheckSynComplete())) return
    const StoreID = this.#strStoreList
    if (!StoreID) return this.app.alert('Vui lòng chọn kho làm việc để tiếp tục')
    const request = this.app.use(PickingProductFactory).SuggestPickingSO({ UserName: this.root.UserName, StoreID })
    const reply = await answerOf(this.app, request, 'Đang tìm đơn hàng tiếp theo…')
    if (!reply) return
    if (reply.IsError) {
      if (!reply.MessageDetail?.includes('unique constraint')) return this.app.alert(failureText(reply))
      await this.wait(Math.round(Math.random() * clash.longestPause))
      return clashes < clash.retries ? this.#takeOrder(clashes + 1) : undefined
    }
    const [next] = reply.Result ?? []
    if (!next) return this.app.popups.turnOn(noOrderDialog)

    const order = new GroceryOrder(this.app, next.SALEORDERID, next.REQUESTPICKUPID, StoreID)
    if (!(await order.ScanPackageNumber())) return
    const outcome = await order.SuggestLocationGROVIOnLine()
    if (outcome === 'loaded') this.order = order
    if (outcome === 'retry') await this.#takeOrder(0)
  }

  async #CompeltePickToBasket(order: GroceryOrder): Promise<void> {
    if (!agreesWithBasket(order.lstRequestProduct))
      return this.app.alert('Số lượng lấy khác với số lượng có trong rỗ. Vui lòng kiểm tra lại')
    const messages = basketMessages(order, soloTerms(this.app, order.OutputLocationID), this.root.UserName)
    try {
      await this.whileOpen(this.app.busy(this.#engine.PushMessageMulti(messages), 'Đang lưu rổ hàng…'))
    } catch (failure) {
      return this.app.alert(
        `Lỗi ghi nhận dữ liệu lấy hàng vào thiết bị. Vui lòng liên hệ IT để được hỗ trợ. (${failureText(failure)})`,
      )
    }
    if (order.isPackageNow) await this.#handToPacking(order)
    else this.Reset()
  }

  /** It is tried once: a basket that the gate holds back isn't handed over later. */
  async #handToPacking({ PackageNumberID }: GroceryOrder): Promise<void> {
    this.order = null
    await this.app.busy(this.wait(beforePacking), checkingSync)
    if (await this.#CheckSynComplete()) this.app.use(OnlineApp).open(`/#/packinggrovionline/${PackageNumberID}`)
  }

  /** Nothing is taken up again after a wait: the picker repeats the step. */
  async #CheckSynComplete(): Promise<boolean> {
    const unreachable = `Lỗi kết nối đến máy chủ. ${moveToNetwork}`
    return this.held.upToDate((answer) => failureText(answer) || unreachable)
  }
}
