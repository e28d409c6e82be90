import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { PagedList } from '@/controls/lists/PagedList'
import { Rights } from '@/services/session/Rights'
import { detailPath, type DeliveryRow } from '../shared/portal/rows'
import { StatusLists } from '../shared/StatusLists'
import { DriverView } from './DriverView'
import { ManagerView } from './ManagerView'
import { SettingOff } from './SettingOff'

const managerRights: [number, string][] = [
  [1, 'MA_Delivery_Manager'],
  [6, 'HO_Shift_Chief-Deputy_Store'],
  [6, 'MD_StoreReview_Manager_ASMReport'],
  [6, 'MD_StoreReview_Manager_RSMReport'],
]

/** A driver's own deliveries, also without a network; for a manager those of the store. */
export class DeliveryController extends Screen {
  /** One for both views, so that a page of the view that was left no longer counts. */
  readonly list = new PagedList<DeliveryRow>(0)
  readonly driver = new DriverView(this.app, this.list)
  readonly manager = new ManagerView(this.app, this.list)
  readonly settingOff = new SettingOff(this.app, this.ViewList)

  /** `pages`: how many were shown when the list was left. */
  constructor(app: PageApp, pages?: number) {
    super(app)
    void app.use(StatusLists).GetStatusOther()
    void app.use(StatusLists).GetAllStatus()
    void this.ViewList(this.IsManagerRight, this.root.isfinish, pages)
  }

  get IsManagerRight(): boolean {
    return managerRights.some((right) => this.app.use(Rights).CheckRight(...right))
  }

  get lstDelivery(): DeliveryRow[] {
    return this.#view.rows
  }

  /** Shows the first page of a view, or so many. A search for a whole order code opens that order. */
  ViewList(ismanager = this.root.ismanager, isfinish = this.root.isfinish, pages?: number): Promise<void> {
    Object.assign(this.root, { ismanager, isfinish })
    const { orderCode } = this.manager
    if (orderCode) this.app.pages.open(detailPath(orderCode))
    return this.#view.load(pages)
  }

  ViewMore(): Promise<void> {
    return this.#view.more()
  }

  UpdateStatusMulti(): Promise<void> {
    return this.settingOff.UpdateStatusMulti(this.lstDelivery)
  }

  get #view(): DriverView | ManagerView {
    return this.root.ismanager ? this.manager : this.driver
  }
}
