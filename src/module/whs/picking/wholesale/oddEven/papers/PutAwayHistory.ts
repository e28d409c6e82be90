import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { PickingCode } from '../../storedPicking'
import PutAwayHistoryDialog from './PutAwayHistoryDialog.vue'

interface DividedRow {
  PRODUCTID: string
  PRODUCTNAME: string
  QUANTITYUNIT: string
  /** Divided through the app, and on the light line. */
  QUANTITY: number
  ODDQUANTITY: number
}

/** How the cartons of a picking code were divided so far. */
export class PutAwayHistory extends Part {
  listPutAwayProductHistory: DividedRow[] = []

  async GetPutAwayProductHistory({ voucherConcern, lstVoucher }: PickingCode): Promise<void> {
    const asked = { strVoucherConcern: lstVoucher, strUsername: this.app.root.UserName }
    const request = this.app.use(PickingProductFactory).GetPutAwayProductHistory(asked)
    const reply = await consentOf(this.app, request, 'Đang tải thông tin lấy hàng…')
    if (!reply) return
    this.listPutAwayProductHistory = JSON.parse(reply.Data || 'null') ?? []
    if (this.listPutAwayProductHistory.length > 0)
      return void this.app.questions.show(PutAwayHistoryDialog, { history: this })
    this.app.alert(
      `Bạn chưa lấy hàng sỉ chẵn cho lệnh lấy hàng: ${voucherConcern}. Vui lòng kiểm tra lại, xin cảm ơn!`,
      'notice',
    )
  }
}
