import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { Point } from '@/device/maps'
import { inFramedList } from '@/lib/framedList'
import { DeliveryNevraFactory } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import {
  waitingActions,
  type DeliveryAction,
  type DeliveryTutorial,
} from '@/module/offlineapp/delivery/DeliverySaleOrder'
import type { CurrentOrder } from '../current/CurrentOrder'
import { told } from '../run/attempt'
import { stopOf } from '../run/orderFacts'
import GuidesDialog from './GuidesDialog.vue'
import { toggledRating } from './toggledRating'

/** What earlier drivers left on how to find the current customer's house. */
export class HouseGuides extends Part {
  constructor(
    app: App,
    private readonly current: CurrentOrder,
  ) {
    super(app)
  }

  get tutorials(): DeliveryTutorial[] {
    return this.current.objSaleOrder?.tutorials ?? []
  }

  /** The guide's point; the stop's latitude or longitude where the guide has none. */
  centreOf(guide: DeliveryTutorial): Point | null {
    const stop = stopOf(this.current.objSaleOrder!)
    const lat = guide.lat > 0 ? guide.lat : stop?.lat
    const lng = guide.lng > 0 ? guide.lng : stop?.lng
    return lat && lng ? { lat, lng } : null
  }

  isRated({ listUserRate }: DeliveryTutorial): boolean {
    return inFramedList(listUserRate, this.app.root.UserName)
  }

  open(): void {
    if (this.tutorials.length === 0) return this.app.alert('Không tìm thấy dữ liệu hướng dẫn tìm nhà')
    this.app.questions.show(GuidesDialog, { guides: this })
  }

  /** Gives the guide a thumbs-up, or takes it back. A rating of it that still waits is changed, not followed by another. */
  tutorialsRating(guide: DeliveryTutorial): Promise<void> {
    const Username = this.app.root.UserName
    const StatusID = this.isRated(guide) ? 0 : 1
    const rating = toggledRating(guide, Username)
    Object.assign(guide, rating)
    const stored = this.app
      .use(DeliveryNevraFactory)
      .ChangeSaleOrder(this.current.objSaleOrder!.saleOrderID, (order) => {
        Object.assign(order.tutorials?.find(({ id }) => id === guide.id) ?? {}, rating)
        const isRating = ({ ActionName, ID }: DeliveryAction) => ActionName === 'RatingDelivery' && ID === guide.id
        const queued = waitingActions(order).find(isRating)
        if (queued) queued.StatusID = StatusID
        else (order.actions ??= []).push({ ActionName: 'RatingDelivery', StatusID, ID: guide.id, Username })
      })
    return told(this.app, stored)
  }
}
