import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import { PagedList, type FetchPage, type PageOutcome } from '@/controls/lists/PagedList'
import { takeStorePhoto } from '@/services/phone/takeStorePhoto'
import { Rights } from '@/services/session/Rights'
import { EvidenceStore, notWrittenText } from '../shared/evidence/EvidenceStore'
import { DeliveryService } from '../shared/portal/DeliveryService'
import { detailPath, isSameOrder, Status, type DeliveryRow } from '../shared/portal/rows'
import { StatusLists } from '../shared/StatusLists'
import { StatusRecorder } from '../shared/StatusRecorder'
import { StoredDeliveries } from '../shared/StoredDeliveries'
import { ViewUpdateDate } from './ViewUpdateDate'

const managerRights: [number, string][] = [
  [1, 'MA_Delivery_Manager'],
  [6, 'HO_Shift_Chief-Deputy_Store'],
  [6, 'MD_StoreReview_Manager_ASMReport'],
  [6, 'MD_StoreReview_Manager_RSMReport'],
]
const homeDelivery = 2

/** A driver's own deliveries, also without a network; for a manager those of the store. */
export class DeliveryController extends Screen {
  readonly IsManagerRight = managerRights.some((right) => this.app.use(Rights).CheckRight(...right))
  readonly list = new PagedList<DeliveryRow>(0)
  /** Codes of the ticked orders, in the order of ticking. */
  lstSelected: string[] = []
  /** The manager's search: a phone number, a name or an order code. */
  phonenumber = ''
  updatedateText = ''
  /** The manager's last request ran out of time. */
  #timedOut = false

  constructor(app: App) {
    super(app)
    void this.app.use(StatusLists).GetStatusOther()
    void this.app.use(StatusLists).GetAllStatus()
    void this.ViewList(this.IsManagerRight)
  }

  /** The portal filters for a manager; a driver's list holds finished and open deliveries alike. */
  get lstDelivery(): DeliveryRow[] {
    const { ismanager, isfinish } = this.root
    return this.list.rows.filter(({ ISFINAL }) => ismanager || Number(ISFINAL) === Number(isfinish))
  }

  canSetOff({ NEXTSTATUSID }: DeliveryRow): boolean {
    return !this.root.ismanager && !this.root.isfinish && NEXTSTATUSID === Status.setOff
  }

  /** Shows the first page of a view. A search for a whole order code opens that order. */
  ViewList(ismanager = this.root.ismanager, isfinish = this.root.isfinish): Promise<void> {
    Object.assign(this.root, { ismanager, isfinish })
    const search = this.phonenumber.trim()
    if (/^\S{15}$/.test(search) && search.toLowerCase().includes('so', 3)) this.app.pages.open(detailPath(search))
    return this.#BindData(this.list.load(ismanager ? this.#storePages() : (page, shown) => this.#ownPage(page, shown)))
  }

  ViewMore(): Promise<void> {
    return this.#BindData(this.list.more())
  }

  /** One photo sets all ticked orders off. One whose record could not be written stays as it is, and ticked. */
  async UpdateStatusMulti(): Promise<void> {
    const { app } = this
    const orders = this.lstSelected.flatMap(
      (code) => this.lstDelivery.find((row) => row.SALEORDERID === code && this.canSetOff(row)) ?? [],
    )
    if (orders.length === 0) return app.device.dialogs.toast('Vui lòng chọn đơn hàng cần chụp.')
    const caption = 'Error DetailController.UpdateStatusMulti'
    const picture = await takeStorePhoto(app, { caption, text: 'Lỗi khi chụp hình bắt đầu đi 2' })
    if (!picture) return
    try {
      const statuses = app.use(StatusLists).all(() => app.device.dialogs.toast('Vui lòng kết nối mạng.'))
      const steps = orders.map((order) =>
        app.use(StatusRecorder).nextStep(order, picture, statuses, { DELIVERYTIME: '' }),
      )
      const written = await app.busy(Promise.all(steps), 'Đang lưu hình…')
      this.lstSelected = orders.filter((_, index) => !written[index]).map(({ SALEORDERID }) => SALEORDERID)
      if (this.lstSelected.length > 0) app.alert(notWrittenText)
      else app.device.dialogs.toast('Cập nhật thành công.')
    } catch (error) {
      app.errorLog.AddErrorLocal(caption + '-getPicture', String(error), '')
      this.lstSelected = []
      app.alert('Lỗi khi chụp hình bắt đầu đi 1')
    }
    await this.ViewList()
  }

  async #BindData(request: Promise<PageOutcome>): Promise<void> {
    this.updatedateText = 'Cập nhật cách đây ...'
    const stored = this.app.use(StoredDeliveries)
    try {
      const outcome = await request
      if (outcome === 'outdated') return
      if (this.root.ismanager) {
        if (this.#timedOut) this.app.alert('Lỗi lấy thông tin giao hàng theo kho (timeout)')
      } else if (outcome === 'shown') {
        this.updatedateText = 'Cập nhật cách đây 1 giây'
        stored.replace(this.list.rows)
      } else {
        this.list.rows = stored.all()
        this.updatedateText = ViewUpdateDate(stored.updatedAt())
      }
    } catch (error) {
      this.app.errorLog.AddErrorLocal('Error: DeliveryController.ViewList', String(error), '')
    }
  }

  #storePages(): FetchPage<DeliveryRow> {
    const search = {
      intStoreID: this.root.STOREINFO?.storeIDField,
      strSearch: this.phonenumber,
      intDeliverTypeID: homeDelivery,
      isFinal: this.root.isfinish ? 1 : 0,
    } as const
    return async (intPage) => {
      const answer = await this.app.use(DeliveryService).GetDeliveryByStore({ ...search, intPage })
      this.#timedOut = answer === 'timeout'
      return Array.isArray(answer) ? answer : null
    }
  }

  /** While evidence waits on the device the portal is behind it, so the rows on the device win. */
  async #ownPage(page: number, shown: DeliveryRow[]): Promise<DeliveryRow[] | null> {
    if (!this.root.IsOnline) return null
    const isAhead = page === 0 && (await this.app.use(EvidenceStore).CheckExistFileData())
    const received = await this.app
      .use(DeliveryService)
      .GetDeliveryByUser({ strUsername: this.root.user?.username, intIsFinal: -1, intPage: page })
    if (!Array.isArray(received)) return null
    const kept = isAhead ? this.app.use(StoredDeliveries).all() : []
    const known = [...shown, ...kept]
    return [
      ...kept,
      ...received.filter((row) => !known.some(({ SALEORDERID }) => isSameOrder(SALEORDERID, row.SALEORDERID))),
    ]
  }
}
