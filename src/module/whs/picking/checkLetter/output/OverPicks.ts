/*
 * Asks the server whether more was picked for the order than it asked for, keeps the answer in a
 * list, and sends back a supervisor's approval of its entries. The check has to run before the
 * approval, which builds its records from the list that the check filled. Whether goods must wait
 * is read from that same list, so recording the approval lets them go by emptying it.
 */
import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { OverPick } from '@/module/whs/data/picking/operations/pendingWork'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { LetterOrder } from '../order/LetterOrder'

const approvalCategory = 12

/** Picks beyond what the order asked for. Its goods don't leave until a supervisor approves them in `OverPickPanel.vue`. */
export class OverPicks extends Part {
  listSyncMessagePushDetailBO: OverPick[] = []
  readonly #job: LetterOrder

  constructor(app: App, job: LetterOrder) {
    super(app)
    this.#job = job
  }

  get awaitsApproval(): boolean {
    return this.listSyncMessagePushDetailBO.length > 0
  }

  /** True when the server knows of none. */
  async GetWHSSyncWarning(): Promise<boolean> {
    const { root } = this.app
    const request = this.app.use(PickingProductFactory).GetWHSSyncWarning({
      strVoucherConcern: this.#job.code.trim(),
      strUsername: root.UserName,
      strAction: 'Lấy hàng lẻ',
      strActionDetail: 'Cập nhật số lượng đã lấy',
      strDetect: 'lớn hơn số lượng yêu cầu',
      strStoreIDs: root.globals!.STOREINFO!.storeIDField,
    })
    const reply = await consentOf(this.app, request, 'Đang kiểm tra số lượng đã lấy…')
    // Without a reply the list keeps what it held; a reply without Data empties it.
    if (reply) this.listSyncMessagePushDetailBO = reply.Data ?? []
    // A check that got no reply gives false as well, so it can't pass for an order without
    // over-picks.
    return reply !== undefined && !this.awaitsApproval
  }

  /** True when the server has recorded the approval. */
  async InsertWHSSyncWarning(approver: string): Promise<boolean> {
    const { UserName, globals } = this.app.root
    // Two over-picks make two records in a single request, each under its own TRANID.
    const listParamFeedbackBO = this.listSyncMessagePushDetailBO.map(({ EXCEPTION_MESSAGE, TRANID }) => ({
      content: `Nhân viên lấy dư [${UserName}], nhân viên duyệt [${approver}], lệnh chia [${this.#job.code}]. ${EXCEPTION_MESSAGE}`,
      username: UserName,
      storeid: globals!.STOREINFO!.storeIDField,
      categoryid: approvalCategory,
      voucherconcern: TRANID,
    }))
    const request = this.app.use(PickingProductFactory).InsertWHSSyncWarning({ listParamFeedbackBO })
    if (!(await consentOf(this.app, request, 'Đang ghi nhận xác nhận…'))) return false
    // Emptied only after the server's consent: after a failure awaitsApproval stays true and the
    // approval can be sent again.
    this.listSyncMessagePushDetailBO = []
    return true
  }
}
