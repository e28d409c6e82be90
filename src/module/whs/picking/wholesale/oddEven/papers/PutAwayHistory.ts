/*
 * Asks the server for the rows already divided under a picking code, keeps them on this object and
 * opens a dialog that receives the object itself. An empty answer gives the picker a notice
 * instead.
 */
import { Part } from '@/app/Part'
import type { DividedRow } from '@/module/whs/data/picking/operations/stock'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { PickingCode } from '../../storedPicking'
import PutAwayHistoryDialog from './PutAwayHistoryDialog.vue'

/** How the cartons of a picking code were divided so far. */
export class PutAwayHistory extends Part {
  listPutAwayProductHistory: DividedRow[] = []

  async GetPutAwayProductHistory({ voucherConcern, lstVoucher }: PickingCode): Promise<void> {
    const asked = { strVoucherConcern: lstVoucher, strUsername: this.app.root.UserName }
    // The request is made with `lstVoucher`; `voucherConcern` serves only for the notice below.
    const request = this.app.use(PickingProductFactory).GetPutAwayProductHistory(asked)
    const reply = await consentOf(this.app, request, 'Đang tải thông tin lấy hàng…')
    // Without a reply the rows of the previous call stay, and no dialog opens.
    if (!reply) return
    this.listPutAwayProductHistory = reply.Data
    if (this.listPutAwayProductHistory.length > 0)
      return void this.app.questions.show(PutAwayHistoryDialog, { history: this })
    this.app.alert(
      `Bạn chưa lấy hàng sỉ chẵn cho lệnh lấy hàng: ${voucherConcern}. Vui lòng kiểm tra lại, xin cảm ơn!`,
      'notice',
    )
  }
}
