import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { PreparationRequest } from '@/module/whs/data/picking/operations/preparation'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import { UnansweredWrites } from '@/services/servers/UnansweredWrites'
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

  /** Undefined when the server didn't tell; the worker then knows why. */
  async GetPicking(): Promise<ListedRequest[] | undefined> {
    this.#model.Step = 'requests'
    this.ListPicking = []
    if (!this.dteSearch) return undefined
    const request = this.app.use(PickingProductFactory).GetPicking({
      dteSearch: this.dteSearch.toISOString(),
      intStatusID: this.Status,
      intPickingTypeID: this.#model.objpickingtype!.PICKINGTYPEID,
      intStoreID: this.#model.storeId,
      strUsername: this.app.root.UserName,
    })
    const reply = await consentOf(this.app, request, 'Đang tải yêu cầu lấy hàng…')
    if (!reply) return undefined
    return (this.ListPicking = reply.dtPicking)
  }

  async DeletePicking({ PICKINGID, PICKINGNAME }: ListedRequest): Promise<void> {
    const isGone = async () => {
      // The list of the new ones also lacks it when a colleague has begun to pick it.
      this.Status = '-1'
      return (await this.GetPicking())?.every((row) => row.PICKINGID !== PICKINGID)
    }
    const question = `Xác nhận hủy yêu cầu ${PICKINGNAME}?`
    const once = await new UnansweredWrites(this.app).once(`cancel request ${PICKINGID}`, isGone, question)
    if (!once || once === 'done') return
    const fields = { intPickingID: PICKINGID, strDeletedUser: this.app.root.UserName }
    const request = this.app.use(PickingProductFactory).DeletePicking(fields, once)
    if (!(await consentOf(this.app, request, 'Đang hủy yêu cầu…'))) return
    for (const row of this.ListPicking) if (row.PICKINGID === PICKINGID) row.ISDELETED = 1
  }
}
