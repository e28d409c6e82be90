import type { PageApp } from '@/app/App'
import { networkText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { NotificationService } from '@/module/notification/shared/NotificationService'
import { mayLeavePhotos } from '@/services/phone/mayLeavePhotos'
import { failed, type Failed } from '@/services/servers/failed'
import { submit } from '@/services/servers/submit'
import { DeliveryService } from '../shared/portal/DeliveryService'
import {
  isDelivery,
  type DeliveryRow,
  type HistoryRow,
  type OrderDetail,
  type OtherStatus,
} from '../shared/portal/rows'
import { StatusLists } from '../shared/StatusLists'
import { StoredDeliveries } from '../shared/StoredDeliveries'
import { WaitingSteps, withWaitingSteps } from '../shared/WaitingSteps'
import { AssignedStaff } from './AssignedStaff'
import { OrderPhotos } from './OrderPhotos'
import { StatusUpdate } from './status/StatusUpdate'

const afterSalesService = 41

export interface DetailRoute {
  id?: string
  /** The notification that led here. */
  notifyid?: string
  /** "1" turns the manager's view on, for later pages too. */
  ismanager?: string
}

/** One order: a driver records its progress, a manager says who delivers it. */
export class DetailController extends Screen {
  readonly code: string
  objDelivery: OrderDetail | null = null
  /** The order could not be had. */
  hasFailed = false
  showsMap = false
  lstStatusOther: OtherStatus[] = []
  /** Null while it is asked for. */
  lstDeliveryHistory: HistoryRow[] | Failed | null = []
  showsHistory = false
  readonly staff = new AssignedStaff(this.app)
  readonly photos = new OrderPhotos(this.app)
  readonly update = new StatusUpdate(this.app, this)
  #loads = 0

  constructor(app: PageApp, { id = '', notifyid, ismanager }: DetailRoute) {
    super(app)
    this.code = id
    if (ismanager === '1') this.root.ismanager = true
    void this.LoadDataDetail()
    if (notifyid) void this.#followNotification(notifyid)
  }

  /** The order, when it is one of the delivery system. */
  get delivery(): DeliveryRow | null {
    return this.objDelivery && isDelivery(this.objDelivery) ? this.objDelivery : null
  }

  /** Where the customer-relations site shows the order on a map; empty when there is no such site. */
  get mapAddress(): string {
    const site = this.app.settings.servers.customerSite
    return site ? `${site}/vi-tri-don-hang/${encodeURIComponent(this.code.trim())}` : ''
  }

  /** A driver sees the order as the device has it, which may be ahead of the portal. */
  async LoadDataDetail(): Promise<void> {
    this.#loads++
    this.showsHistory = false
    const stored = this.root.ismanager ? null : this.app.use(StoredDeliveries)
    const kept = stored?.find(this.code)
    if (kept) return this.#ViewDetail(kept)
    this.objDelivery = null
    this.hasFailed = false
    const order = await this.#service.GetDeliveryDetail({ sSaleOrderID: this.code })
    if (order === failed) return void (this.hasFailed = !this.objDelivery)
    // What the notification has brought by then may have gone on.
    if (!this.objDelivery) this.#ViewDetail(order ?? {})
    if (order?.SALEORDERID && !stored?.find(this.code)) stored?.append(order)
  }

  async mayLeave(): Promise<boolean> {
    const question = 'Chưa thêm nhân viên giao đã chọn. Bạn vẫn muốn thoát?'
    if (this.staff.isChosenOnly && !(await this.app.confirm(question))) return false
    const { saving, hasUnsavedPhotos } = this.update
    return mayLeavePhotos(this.app, { areSaving: saving, areUnsaved: hasUnsavedPhotos })
  }

  /** Hands the order over to the after-sales service. */
  async UpdateDeliveryType({ SALEORDERID: strSaleOrderID }: DeliveryRow): Promise<void> {
    const isHandedOver = await submit(this.app, {
      question: 'Bạn thật sự muốn chuyển đổi sang hình thức dịch vụ sau bán hàng?',
      send: () => this.#service.UpdateDeliveryType({ strSaleOrderID, intDeliverTypeID: afterSalesService }),
      cover: 'Đang chuyển sang DVSBH…',
    })
    if (isHandedOver) this.app.pages.back('/delivery')
  }

  get #service() {
    return this.app.use(DeliveryService)
  }

  /** A notification tells of a change, so the portal's order counts, unless the driver has recorded a step meanwhile. */
  async #followNotification(notifyid: string): Promise<void> {
    void this.app.use(NotificationService).markRead(notifyid)
    const load = this.#loads
    // Read first: a step that is sent before the answer comes no longer waits then, and the answer may lack it.
    const waiting = await this.app.use(WaitingSteps).orders()
    const order = await this.#service.GetDeliveryDetail({ sSaleOrderID: this.code })
    if (!order || order === failed || load !== this.#loads) return
    // A manager's page has asked the portal too, and may have gone on.
    if (this.root.ismanager && this.objDelivery) return
    if (this.root.ismanager || !isDelivery(order)) return this.#ViewDetail(order)
    const current = withWaitingSteps(order, waiting)
    this.app.use(StoredDeliveries).change(current, current)
    this.#ViewDetail(current)
  }

  #ViewDetail(order: OrderDetail): void {
    this.objDelivery = order
    this.hasFailed = false
    this.photos.hide()
    if (!isDelivery(order)) return
    this.staff.show(order)
    if (this.root.ismanager) void this.staff.GetDeliveryUser()
    void this.app
      .use(StatusLists)
      .others()
      .then((statuses) => {
        if (statuses === failed) this.app.alert(networkText)
        else this.lstStatusOther = statuses
      })
    // Now, so that the statuses are on the device when the network is gone.
    this.update.GetAllStatusForDetail()
    if (order.DELIVERYID) void this.#GetDeliveryHistory(order.DELIVERYID)
  }

  /** "Xem lịch sử". One that could not be loaded before is asked for again. */
  showHistory({ DELIVERYID }: DeliveryRow): void {
    if (this.lstDeliveryHistory === failed) void this.#GetDeliveryHistory(DELIVERYID)
    this.showsHistory = true
  }

  async #GetDeliveryHistory(lDeliveryID: number): Promise<void> {
    this.lstDeliveryHistory = null
    this.lstDeliveryHistory = await this.#service.GetDeliveryHistory({ lDeliveryID })
  }
}
