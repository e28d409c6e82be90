import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { PagedList, PageOutcome } from '@/controls/lists/PagedList'
import { failed, type Failed } from '@/services/servers/failed'
import { EvidenceStore } from '../shared/evidence/EvidenceStore'
import { DeliveryService } from '../shared/portal/DeliveryService'
import { isSameOrder, type DeliveryRow } from '../shared/portal/rows'
import { StoredDeliveries } from '../shared/StoredDeliveries'
import { ViewUpdateDate } from './ViewUpdateDate'

/** Fills the list with the driver's own deliveries: from the portal, or else from the copy on the device. */
export class DriverView extends Part {
  /** How old the rows are. */
  updatedateText = ''

  constructor(
    app: App,
    private readonly list: PagedList<DeliveryRow>,
  ) {
    super(app)
  }

  /** The portal gives finished and open deliveries alike. */
  get rows(): DeliveryRow[] {
    return this.list.rows.filter(({ ISFINAL }) => Number(ISFINAL) === Number(this.app.root.isfinish))
  }

  load(): Promise<void> {
    return this.#BindData(this.list.load((page, shown) => this.#page(page, shown)))
  }

  more(): Promise<void> {
    return this.#BindData(this.list.more())
  }

  async #BindData(request: Promise<PageOutcome>): Promise<void> {
    this.updatedateText = 'Cập nhật cách đây ...'
    const stored = this.app.use(StoredDeliveries)
    try {
      const outcome = await request
      if (outcome === 'shown') {
        this.updatedateText = 'Cập nhật cách đây 1 giây'
        stored.replace(this.list.rows)
      } else if (outcome === 'failed') {
        this.list.rows = stored.all()
        this.updatedateText = ViewUpdateDate(stored.updatedAt())
      }
    } catch (error) {
      this.app.errorLog.AddErrorLocal('Error: DeliveryController.ViewList', String(error), '')
    }
  }

  /** While evidence waits on the device the portal is behind it, so the rows on the device win. */
  async #page(intPage: number, shown: DeliveryRow[]): Promise<DeliveryRow[] | Failed> {
    const { app } = this
    if (!app.root.IsOnline) return failed
    const isAhead = intPage === 0 && (await app.use(EvidenceStore).CheckExistFileData())
    const strUsername = app.root.user?.username
    const received = await app.use(DeliveryService).GetDeliveryByUser({ strUsername, intIsFinal: -1, intPage })
    if (received === failed || received === 'timeout') return failed
    const kept = isAhead ? app.use(StoredDeliveries).all() : []
    const known = [...shown, ...kept]
    const isNew = (row: DeliveryRow) => !known.some(({ SALEORDERID }) => isSameOrder(SALEORDERID, row.SALEORDERID))
    return [...kept, ...received.filter(isNew)]
  }
}
