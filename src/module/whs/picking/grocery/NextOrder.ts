import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { answerOf } from '@/module/whs/shared/answerOf'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { WorkStores } from '@/services/session/WorkStores'
import { GroceryOrder } from './GroceryOrder'
import NoOrderDialog from './NoOrderDialog.vue'

/** Two pickers who ask at once may be given the same order; one of them asks again. */
const clash = { retries: 2, longestPause: 500 }

/** Has the server hand out the orders of the work store, one at a time. */
export class NextOrder extends Part {
  /** Undefined unless exactly one work store is chosen. */
  readonly strStoreList: string | undefined
  readonly #openGate: () => Promise<UpToDate | undefined>

  /** `openGate`: before every request for an order. */
  constructor(app: App, openGate: () => Promise<UpToDate | undefined>) {
    super(app)
    this.#openGate = openGate
    const store = app.use(WorkStores).isListed && oneWorkStore(app)
    this.strStoreList = store ? String(store.StoreID) : undefined
  }

  /** With its basket and its lines. Undefined when there is none to pick; the picker has mostly been told. */
  async take(clashes = 0): Promise<GroceryOrder | undefined> {
    const upToDate = await this.#openGate()
    if (!upToDate) return
    const StoreID = this.strStoreList
    if (!StoreID) return void this.app.alert('Vui lòng chọn kho làm việc để tiếp tục')
    const request = this.app
      .use(PickingProductFactory)
      .SuggestPickingSO({ UserName: this.app.root.UserName, StoreID }, upToDate)
    const reply = await answerOf(this.app, request, 'Đang tìm đơn hàng tiếp theo…')
    if (!reply) return
    if (reply.IsError) {
      if (!reply.MessageDetail?.includes('unique constraint')) return void this.app.alert(failureText(reply))
      await this.app.life.wait(Math.round(Math.random() * clash.longestPause))
      return clashes < clash.retries ? this.take(clashes + 1) : undefined
    }
    const [next] = reply.Result ?? []
    if (!next) return void this.app.questions.show(NoOrderDialog)

    const order = new GroceryOrder(this.app, next.SALEORDERID, next.REQUESTPICKUPID, StoreID)
    if (!(await order.ScanPackageNumber())) return
    const outcome = await order.SuggestLocationGROVIOnLine(upToDate)
    if (outcome === 'retry') return this.take()
    return outcome === 'loaded' ? order : undefined
  }
}
