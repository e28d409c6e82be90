import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { Point } from '@/device/maps'
import { inFramedList } from '@/lib/framedList'
import { DeliveryNevraFactory } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import type { DeliveryTutorial } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import type { CurrentOrder } from '../current/CurrentOrder'
import { told } from '../run/attempt'
import type { SearchHouseDialog } from '../run/DialogFaces'
import { stopOf } from '../run/orderFacts'
import { toggledRating } from './toggledRating'

/** What earlier drivers left on how to find the current customer's house, one guide at a time. */
export class HouseGuides extends Part {
  index = 0

  constructor(
    app: App,
    private readonly current: CurrentOrder,
    private readonly dialog: SearchHouseDialog,
  ) {
    super(app)
  }

  get tutorials(): DeliveryTutorial[] {
    return this.current.objSaleOrder?.tutorials ?? []
  }

  get objSearchHouse(): DeliveryTutorial | undefined {
    return this.tutorials[this.index]
  }

  /** The guide's point; the stop's latitude or longitude where the guide has none. */
  get centre(): Point | null {
    const guide = this.objSearchHouse
    if (!guide) return null
    const stop = stopOf(this.current.objSaleOrder!)
    const lat = guide.lat > 0 ? guide.lat : stop?.lat
    const lng = guide.lng > 0 ? guide.lng : stop?.lng
    return lat && lng ? { lat, lng } : null
  }

  get isRated(): boolean {
    return inFramedList(this.objSearchHouse?.listUserRate, this.app.root.UserName)
  }

  open(): void {
    if (this.tutorials.length === 0) return this.app.alert('Không tìm thấy dữ liệu hướng dẫn tìm nhà')
    this.index = 0
    this.dialog.open('guides')
  }

  prevTutorials(): void {
    if (this.index > 0) this.index--
    else this.app.alert('Bạn đang ở hướng dẫn đầu tiên!')
  }

  nextTutorials(): void {
    if (this.index < this.tutorials.length - 1) this.index++
    else this.app.alert('Bạn đang ở hướng dẫn cuối cùng!')
  }

  /** Gives the guide a thumbs-up, or takes it back. A rating of it that still waits is changed, not followed by another. */
  tutorialsRating(): Promise<void> {
    const guide = this.objSearchHouse!
    const Username = this.app.root.UserName
    const StatusID = this.isRated ? 0 : 1
    const rating = toggledRating(guide, Username)
    Object.assign(guide, rating)
    const stored = this.app
      .use(DeliveryNevraFactory)
      .ChangeSaleOrder(this.current.objSaleOrder!.saleOrderID, (order) => {
        Object.assign(order.tutorials?.find(({ id }) => id === guide.id) ?? {}, rating)
        const actions = (order.actions ??= [])
        const queued = actions.find(({ ActionName, ID }) => ActionName === 'RatingDelivery' && ID === guide.id)
        if (queued) queued.StatusID = StatusID
        else actions.push({ ActionName: 'RatingDelivery', StatusID, ID: guide.id, Username })
      })
    return told(this.app, stored)
  }
}
