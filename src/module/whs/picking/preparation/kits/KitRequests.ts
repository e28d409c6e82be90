import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { PreparationRequest } from '@/module/whs/data/picking/operations/preparation'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { Preparation } from '../Preparation'

/** A cancelled request keeps its place until the next load, so that the others keep their numbers. */
type ListedRequest = PreparationRequest & { ISDELETED?: number }

/** The requests for kits of one day. */
export class KitRequests extends Part {
  dteSearch: Date | null = new Date()
  /** "-1": any. */
  Status = '-1'
  ListPicking: ListedRequest[] = []
  readonly #model: Preparation

  constructor(app: App, model: Preparation) {
    super(app)
    this.#model = model
  }

  async GetPicking(): Promise<void> {
    this.#model.Step = 'requests'
    this.ListPicking = []
    if (!this.dteSearch) return
    const request = this.app.use(PickingProductFactory).GetPicking({
      dteSearch: this.dteSearch.toISOString(),
      intStatusID: this.Status,
      intPickingTypeID: this.#model.objpickingtype!.PICKINGTYPEID,
      intStoreID: this.#model.storeId,
      strUsername: this.app.root.UserName,
    })
    const reply = await consentOf(this.app, request, 'Đang tải yêu cầu lấy hàng…')
    this.ListPicking = JSON.parse(reply?.dtPicking || '[]')
  }

  async DeletePicking(row: ListedRequest): Promise<void> {
    if (!(await this.app.confirm(`Xác nhận hủy yêu cầu ${row.PICKINGNAME}?`))) return
    const fields = { intPickingID: row.PICKINGID, strDeletedUser: this.app.root.UserName }
    const request = this.app.use(PickingProductFactory).DeletePicking(fields)
    if (await consentOf(this.app, request, 'Đang hủy yêu cầu…')) row.ISDELETED = 1
  }
}
