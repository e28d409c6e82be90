import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { Point } from '@/device/maps'
import { joined } from '@/lib/joined'
import { DeliveryNevraFactory } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import type { CurrentOrder } from '../current/CurrentOrder'
import { attempt, told } from '../run/attempt'
import type { SearchHouseDialog } from '../run/DialogFaces'
import { asPoint, type DriverPosition } from '../run/DriverPosition'
import { stopOf } from '../run/orderFacts'

/** The exact point of a delivery, which the driver saves for the next one. */
export class SavedPoint extends Part {
  /** Where the map is to be drawn; null: there is no map. */
  start: Point | null = null
  /** What lies under the marker, as the map tells it. */
  centre: Point | null = null
  SeachHouseNote = ''

  constructor(
    app: App,
    private readonly current: CurrentOrder,
    private readonly position: DriverPosition,
    readonly dialog: SearchHouseDialog,
  ) {
    super(app)
  }

  /** Unless the service knows the point already. */
  offer(): void {
    const order = this.current.objSaleOrder!
    if (order.deliverylocation) return
    this.SeachHouseNote = ''
    this.centre = null
    this.start = order.customerPhone ? stopOf(order) : null
    this.dialog.open('savePoint')
    if (!order.customerPhone) this.app.alert('Bị mất thông tin đơn hàng hiện tại.')
  }

  CurrentLocation(): Promise<void> {
    return told(
      this.app,
      this.position.recent().then((here) => (this.start = asPoint(here))),
    )
  }

  /** The dialog lies above the page's cover, so a second tap has to join the first. */
  readonly DeliverySavePoint = joined(() => attempt(this.app, 'Đang lưu vị trí…', () => this.#save()))

  async #save(): Promise<void> {
    const { centre, SeachHouseNote: Note } = this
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
    this.dialog.close()
  }
}
