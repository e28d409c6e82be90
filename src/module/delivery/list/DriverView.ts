import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { PagedList, PageOutcome } from '@/controls/lists/PagedList'
import { failed, type Failed } from '@/services/servers/failed'
import { EvidenceUpload } from '../shared/evidence/EvidenceUpload'
import { DeliveryService } from '../shared/portal/DeliveryService'
import { codeOf, isSameOrder, type DeliveryRow } from '../shared/portal/rows'
import { StoredDeliveries } from '../shared/StoredDeliveries'
import { WaitingSteps, withWaitingSteps } from '../shared/WaitingSteps'
import { ViewUpdateDate } from './ViewUpdateDate'

const second = 1000

/** Fills the list with the driver's own deliveries: from the portal, or else from the copy on the device. */
export class DriverView extends Part {
  /** How old the rows are: it goes on while they are shown. */
  updatedateText = ''
  readonly upload = new EvidenceUpload(this.app)
  #stopClock = () => {}

  constructor(
    app: App,
    private readonly list: PagedList<DeliveryRow>,
  ) {
    super(app)
  }

  /** The portal gives finished and open deliveries alike. */
  get rows(): DeliveryRow[] {
    return latestOfEach(this.list.rows).filter(({ ISFINAL }) => Number(ISFINAL) === Number(this.app.root.isfinish))
  }

  load(pages?: number): Promise<void> {
    void this.upload.look()
    return this.#BindData(this.list.load((page, shown) => this.#page(page, shown), pages))
  }

  more(): Promise<void> {
    return this.#BindData(this.list.more())
  }

  async #BindData(request: Promise<PageOutcome>): Promise<void> {
    this.#stopClock()
    this.updatedateText = 'Cập nhật cách đây ...'
    const stored = this.app.use(StoredDeliveries)
    try {
      const outcome = await request
      if (outcome === 'shown') {
        this.#tellAge(new Date(Date.now() - second))
        stored.replace(latestOfEach(this.list.rows))
      } else if (outcome === 'failed') {
        this.list.rows = stored.all()
        this.#tellAge(stored.updatedAt())
      }
    } catch (error) {
      this.app.errorLog.AddErrorLocal('Error: DeliveryController.ViewList', String(error), '')
    }
  }

  #tellAge(updatedAt: Date | null): void {
    this.updatedateText = ViewUpdateDate(updatedAt)
    this.#stopClock = this.app.life.after(second, () => this.#tellAge(updatedAt))
  }

  /** The portal's page with the steps that wait. The first one also has the orders with such steps that it lacks. */
  async #page(intPage: number, shown: DeliveryRow[]): Promise<DeliveryRow[] | Failed> {
    const { app } = this
    // An order that is opened before this page has come is read from the copy.
    if (shown.length > 0) app.use(StoredDeliveries).update(shown)
    if (!app.root.IsOnline) return failed
    const strUsername = app.root.user?.username
    const received = await app.use(DeliveryService).GetDeliveryByUser({ strUsername, intIsFinal: -1, intPage })
    if (received === failed || received === 'timeout') return failed
    const waiting = await app.use(WaitingSteps).orders()
    const current = received.map((order) => withWaitingSteps(order, waiting))
    const isLacking = ({ SALEORDERID }: DeliveryRow) =>
      !received.some((order) => isSameOrder(order.SALEORDERID, SALEORDERID))
    return intPage === 0 ? [...current, ...waiting.filter(isLacking)] : current
  }
}

/** Each order once, as it came last: a further page can bring one that is shown already. */
function latestOfEach(orders: DeliveryRow[]): DeliveryRow[] {
  return [...new Map(orders.map((order) => [codeOf(order) || order, order])).values()]
}
