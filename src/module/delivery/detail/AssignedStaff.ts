import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { isSame } from '@/lib/isSame'
import { failed } from '@/services/servers/failed'
import { submit } from '@/services/servers/submit'
import { DeliveryService } from '../shared/portal/DeliveryService'
import { isDelivery, Status, type DeliveryRow, type DeliveryUser } from '../shared/portal/rows'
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

  /** Someone is chosen and not added: it looks as if they had the order. */
  get isChosenOnly(): boolean {
    return this.chosen !== null && !this.#isListed(this.chosen.Username)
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
    const { Username, Fullname } = chosen
    if (this.#isListed(Username)) return
    let isAccepted = false
    const isAdded = await submit(app, {
      send: () =>
        this.#service.SetDeliveryUser({
          strDeliveryUserList: Username,
          strCreatedUser: app.root.user?.UserName,
          strSaleOrderID: order.SALEORDERID,
        }),
      cover: 'Đang thêm nhân viên giao…',
      done: (answer) => (isAccepted = Boolean(answer)),
      failure: notUpdatedText,
      // Of the order: whoever was tried first may be on the way.
      once: `driver of ${order.SALEORDERID.trim()}`,
      about: `${Username} - ${Fullname}`,
      isDone: async () => {
        if ((await this.#readAgain(order)) || isAccepted) return this.#isListed(Username)
        app.alert(networkText)
        return undefined
      },
    })
    if (!isAdded) return
    if (!this.#isListed(Username)) this.lstUserAdded.push({ username: Username, fullname: Fullname, mobi: '' })
    this.chosen = null
  }

  async DeleteDeliveryUser(order: DeliveryRow, username: string): Promise<void> {
    const { app } = this
    if (!(await app.confirm('Bạn thật sự muốn xóa nhân viên này?'))) return
    const request = async () => {
      const answer = await this.#service.DeleteDeliveryUser({
        strSaleOrderID: order.SALEORDERID,
        sDeliveryUser: username,
        sDeleteUser: app.root.user?.username,
      })
      // Its words aren't known, so the order itself tells whether it is done.
      if (!(await this.#readAgain(order)) && answer !== failed)
        this.lstUserAdded = this.lstUserAdded.filter((member) => member.username !== username)
      return answer
    }
    const answer = await app.busy(request, 'Đang xóa nhân viên giao…')
    if (this.#isListed(username)) app.alert(answer === failed ? networkText : notUpdatedText)
  }

  /** The portal may have done what it gave no answer to. False when the order can't be had. */
  async #readAgain(order: DeliveryRow): Promise<boolean> {
    const current = await this.#service.GetDeliveryDetail({ sSaleOrderID: order.SALEORDERID })
    if (!current || current === failed || !isDelivery(current)) return false
    // The portal leaves the staff out when nobody is assigned.
    this.show(Object.assign(order, { USERDELIVERY: null }, current))
    return true
  }

  #isListed(username: string): boolean {
    return this.lstUserAdded.some((member) => isSame<Pick<StaffMember, 'username'>>({ username }, member, ['username']))
  }

  get #service() {
    return this.app.use(DeliveryService)
  }
}
