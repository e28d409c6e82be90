import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { inFramedList } from '@/lib/framedList'
import { Latest } from '@/lib/Latest'
import { failed } from '@/services/servers/failed'
import { UserService, type UserRecord } from '@/services/servers/UserService'
import type { SaleDetailBO, SaleOrderProcessBO } from '../shared/order/SaleOrderInfo'
import { usedGoods } from '../shared/ProductERP'
import type { MainGroupList } from './MainGroupList'

/** Who puts the warranty stamp on the used product of one line. */
export class StampStaff extends Part {
  /** The staff code that is being typed. */
  UserStamp = ''
  searchingUser = false
  user: UserRecord | null = null
  readonly #latest = new Latest()

  constructor(
    app: App,
    private readonly line: SaleDetailBO,
    private readonly groups: MainGroupList,
  ) {
    super(app)
  }

  /** The line needs a stamp. */
  CheckShowInputStamp(): boolean {
    return this.line.INVENTORYSTATUSID === usedGoods && inFramedList(this.groups.ids, this.line.MAINGROUPID)
  }

  async SearchUserStamp(): Promise<void> {
    const strUsername = this.UserStamp.trim()
    if (!strUsername) return
    this.searchingUser = true
    const user = await this.#latest.take(this.app.use(UserService).getUserByUserName({ strUsername }))
    this.searchingUser = false
    if (user === failed) return this.app.alert(networkText)
    if (user?.Username) this.user = user
    else this.app.alert('Không tìm thấy nhân viên!')
    this.UserStamp = ''
  }

  /** Why the order can't be sent yet; empty when it can. */
  check(): string {
    return this.CheckShowInputStamp() && !this.user
      ? 'Vui lòng chọn nhân viên dán tem cho ' + this.line.PRODUCTNAME
      : ''
  }

  /** What the order tells of it: one entry or none. */
  processes(): SaleOrderProcessBO[] {
    if (!this.user || !this.CheckShowInputStamp()) return []
    const { SALEDETAILID: SALEORDERDETAILID, PRODUCTID, IMEI } = this.line
    return [{ SALEORDERID: '', SALEORDERDETAILID, PRODUCTID, IMEI, PROCESSUSER: this.user.Username, PROCESSTYPE: 3 }]
  }
}
