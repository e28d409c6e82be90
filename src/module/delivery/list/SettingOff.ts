import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { takeStorePhoto } from '@/services/phone/takeStorePhoto'
import { notWrittenText } from '../shared/evidence/EvidenceStore'
import { codeOf, Status, type DeliveryRow } from '../shared/portal/rows'
import { StatusLists } from '../shared/StatusLists'
import { StatusRecorder } from '../shared/StatusRecorder'

const caption = 'Error DetailController.UpdateStatusMulti'

/** A driver ticks the orders that leave together, and one photo sets them all off. */
export class SettingOff extends Part {
  /** Codes of the ticked orders, in the order of ticking. */
  lstSelected: string[] = []

  constructor(
    app: App,
    private readonly reload: () => Promise<void>,
  ) {
    super(app)
  }

  /** Only among a driver's open deliveries. */
  get isOffered(): boolean {
    return !this.app.root.ismanager && !this.app.root.isfinish
  }

  canSetOff(order: DeliveryRow): boolean {
    return this.isOffered && order.NEXTSTATUSID === Status.setOff && codeOf(order) !== ''
  }

  /** For the ticked ones among `shown`. One whose record could not be written stays as it is, and ticked. */
  async UpdateStatusMulti(shown: DeliveryRow[]): Promise<void> {
    const { app } = this
    const orders = this.lstSelected.flatMap(
      (code) => shown.find((row) => row.SALEORDERID === code && this.canSetOff(row)) ?? [],
    )
    if (orders.length === 0) return app.device.dialogs.toast('Vui lòng chọn đơn hàng cần chụp.')
    const picture = await takeStorePhoto(app, { caption, text: 'Lỗi khi chụp hình bắt đầu đi 2' })
    if (!picture) return
    try {
      const statuses = app.use(StatusLists).all(() => app.device.dialogs.toast('Vui lòng kết nối mạng.'))
      const steps = orders.map((order) => app.use(StatusRecorder).nextStep(order, picture, statuses))
      const written = await app.busy(Promise.all(steps), 'Đang lưu hình…')
      this.lstSelected = orders.filter((_, index) => !written[index]).map(({ SALEORDERID }) => SALEORDERID)
      if (this.lstSelected.length > 0) app.alert(notWrittenText)
      else app.device.dialogs.toast('Cập nhật thành công.')
    } catch (error) {
      app.errorLog.AddErrorLocal(caption + '-getPicture', String(error), '')
      this.lstSelected = []
      app.alert('Lỗi khi chụp hình bắt đầu đi 1')
    }
    await this.reload()
  }
}
