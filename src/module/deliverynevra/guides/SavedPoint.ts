import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { Point } from '@/device/maps'
import { DeliveryNevraFactory } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import type { CurrentOrder } from '../current/CurrentOrder'
import { attempt } from '../run/attempt'
import { asPoint, type DriverPosition } from '../run/DriverPosition'
import { stopOf } from '../run/orderFacts'
import SavePointDialog from './SavePointDialog.vue'

/** The exact point of a delivery, which the driver saves for the next one. */
export class SavedPoint extends Part {
  #closeDialog = () => {}

  constructor(
    app: App,
    private readonly current: CurrentOrder,
    private readonly position: DriverPosition,
  ) {
    super(app)
  }

  /** Unless the service knows the point already. */
  offer(): void {
    const order = this.current.objSaleOrder!
    if (order.deliverylocation) return
    const stop = stopOf(order)
    // A recent position may be where the driver set off, and without a stop nobody would see that it is wrong.
    const locate = () => (stop ? this.position.recent() : this.position.fresh()).then(asPoint)
    const start = order.customerPhone ? (stop ?? locate().catch(() => null)) : null
    this.#closeDialog = this.app.questions.show(SavePointDialog, { point: this, locate, start })
    if (!order.customerPhone) this.app.alert('Bị mất thông tin đơn hàng hiện tại.')
  }

  DeliverySavePoint(centre: Point | null, Note: string): Promise<void> {
    return attempt(this.app, 'Đang lưu vị trí…', async () => {
      if (!centre) throw 'Không lấy được thông tin lưu vị trí giao hàng'
      const { saleOrderID, customerPhone } = this.current.objSaleOrder!
      const CreatedUser = this.app.root.UserName
      await this.app.use(DeliveryNevraFactory).ChangeSaleOrder(saleOrderID, (order) => {
        order.actions = [
          ...(order.actions ?? []),
          {
            ActionName: 'DeliverySavePoint',
            CreatedUser,
            LAT: centre.lat,
            LNG: centre.lng,
            saleOrderID,
            customerPhone,
            Note,
          },
        ]
      })
      this.#closeDialog()
    })
  }
}
