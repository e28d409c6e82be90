import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { failed } from '@/services/servers/failed'
import { DeliveryService } from '../shared/portal/DeliveryService'
import { Status, type DeliveryRow, type DeliveryUser } from '../shared/portal/rows'
import { staffOf, type StaffMember } from '../shared/staffText'

const notUpdatedText = 'Lỗi khi cập nhật dữ liệu'

/** Who delivers an order, and whom a manager can add. */
export class AssignedStaff extends Part {
  lstUserAdded: StaffMember[] = []
  /** The store's staff. */
  lstDeliveryUser: DeliveryUser[] = []
  chosen: DeliveryUser | null = null

  show(order: DeliveryRow): void {
    this.lstUserAdded = staffOf(order.USERDELIVERY)
  }

  async GetDeliveryUser(): Promise<void> {
    const strStoreID = this.app.root.STOREINFO?.storeIDField
    const staff = await this.#service.GetDeliveryUser({ strStoreID })
    if (staff === failed) this.app.alert(networkText)
    else this.lstDeliveryUser = staff
  }

  async AddDeliveryUser(order: DeliveryRow): Promise<void> {
    const { app, chosen } = this
    if (order.STATUSID === Status.unassigned && !order.USERDELIVERY)
      Object.assign(order, { STATUSID: Status.assigned, STATUSNAME: 'Chờ giao' })
    if (!chosen) return app.device.dialogs.toast('Vui lòng chọn nhân viên.')
    if (this.lstUserAdded.some(({ username }) => username === chosen.Username)) return
    const request = this.#service.SetDeliveryUser({
      strDeliveryUserList: chosen.Username,
      strCreatedUser: app.root.user?.UserName,
      strSaleOrderID: order.SALEORDERID,
    })
    if ((await app.busy(request, 'Đang thêm nhân viên giao…')) !== true) return app.alert(notUpdatedText)
    this.lstUserAdded.push({ username: chosen.Username, fullname: chosen.Fullname, mobi: '' })
    this.chosen = null
  }

  async DeleteDeliveryUser(order: DeliveryRow, username: string): Promise<void> {
    const { app } = this
    if (!(await app.confirm('Bạn thật sự muốn xóa nhân viên này?'))) return
    const before = this.lstUserAdded
    this.lstUserAdded = before.filter((member) => member.username !== username)
    const request = this.#service.DeleteDeliveryUser({
      strSaleOrderID: order.SALEORDERID,
      sDeliveryUser: username,
      sDeleteUser: app.root.user?.username,
    })
    if ((await app.busy(request, 'Đang xóa nhân viên giao…')) !== failed) return
    this.lstUserAdded = before
    app.alert(notUpdatedText)
  }

  get #service() {
    return this.app.use(DeliveryService)
  }
}
