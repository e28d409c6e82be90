import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import type { PickingDetail, PickingType, ProductCombo } from '@/module/whs/data/picking/operations/preparation'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { Once } from '@/services/servers/UnansweredWrites'

export type Step = 'types' | 'requests' | 'combos' | 'materials' | 'material' | 'orders' | 'areas' | 'walk'

/** What kits and returns have in common: the chosen type, the step that is shown, and how a request is made. */
export class Preparation extends Part {
  Step: Step = 'types'
  /** Set at every step but the first. */
  objpickingtype: PickingType | undefined

  /** Goods are prepared in the user's own store, whichever they work for. */
  get storeId(): number {
    return this.app.root.globals!.STOREINFO!.storeIDField
  }

  /** What each line of a new request carries. Undefined, and a text for the worker, for a type without an id. */
  creationFields(): PickingDetail | undefined {
    const { PICKINGTYPEID, PICKINGTYPENAME: PICKINGNAME } = this.objpickingtype!
    if (!PICKINGTYPEID) return void this.app.alert('Mất dữ liệu loại lấy hàng. Vui lòng tắt app thử lại, xin cảm ơn!')
    const CREATEDUSER = this.app.root.UserName
    return { PICKINGTYPEID, PICKINGNAME, PRODUCTTYPEID: 1, PICKINGID: 0, STOREID: this.storeId, CREATEDUSER }
  }

  /** Gives the new request's id. Without one the worker has read why: `notMade` when the server didn't say. */
  async InsertPickingDetail(
    ListPickingDetailBO: PickingDetail[],
    ListCombo: ProductCombo[],
    once: Once,
    notMade: string,
  ): Promise<number | undefined> {
    const request = this.app.use(PickingProductFactory).InsertPickingDetail({ ListPickingDetailBO, ListCombo }, once)
    const reply = await answerOf(this.app, request, 'Đang tạo yêu cầu lấy hàng…')
    if (reply && !reply.IsError) return reply.longPickingID
    if (reply) this.app.alert(failureText(reply) || notMade)
  }
}
