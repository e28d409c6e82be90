import type { App } from '@/app/App'
import { belongingTo } from '@/app/belongingTo'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import type { UnpickedProduct } from '@/module/whs/data/picking/operations/orders'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { idsOf } from '../../shared/orders/AreaList'
import { offlineStep, type OrderJob } from '../../shared/orders/OrderJob'

/** What is left to pick of the order, with the stock of its shelves. Shown by `UnpickedList.vue`. */
export class UnpickedProducts extends Part {
  /** Null until it is asked for, and again with each walk and each load of the order. */
  lstTempProduct = belongingTo<UnpickedProduct[] | null>(
    () => this.#job.areas.isOutdated || this.#job.areas.lstParentLocation,
    () => null,
  )
  readonly #job: OrderJob
  readonly #gate: Gate

  constructor(app: App, job: OrderJob, gate: Gate) {
    super(app)
    this.#job = job
    this.#gate = gate
  }

  /** In the ticked areas; with none or all of them, in the whole order. */
  async ShowListProduct(): Promise<void> {
    const app = this.app
    const { areas, codes } = this.#job
    const strStoreIDs = getWorkStore(app)
    const ticked = strStoreIDs && areas.ticked(strStoreIDs)
    if (!strStoreIDs || !ticked) return
    if (!app.root.IsOnline) return app.alert(offlineStep)
    const named = ticked.length === areas.lstParentLocation.length ? [] : ticked
    const upToDate = await this.#gate.open()
    if (!upToDate) return
    const fields = { strVoucherConcern: codes.join(','), strStoreIDs, listParentLocationID: idsOf(named) }
    const request = app.use(PickingProductFactory).GetProductInstockBySC(fields, upToDate)
    const failed = (failure: unknown) => 'Lỗi lấy danh sách sản phẩm chưa lấy: ' + failureText(failure)
    const reply = await answerOf(app, request, 'Đang tải sản phẩm chưa lấy…', failed)
    if (!reply) return
    if (!reply.IsError)
      this.lstTempProduct = (reply.dtbAllocatedProduct ?? []).filter((row) => row.QUANTITY > row.PICKEDQUANTITY)
    else if (reply.Message === 'NONEXEC') this.#gate.notExecuted(this.ShowListProduct)
    else app.alert(failureText(reply))
  }
}
