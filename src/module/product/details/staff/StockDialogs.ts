/*
 * Opens three dialogs before their data is there. Each `Show` method clears its list, shows the
 * dialog with this object as its `dialogs`, and then stores the service's reply in the same list.
 * All three requests go through the one `#latest`. `UpdateNewStaffUser` works on a single
 * reservation and changes it here once the server has taken the change.
 */
import { Part } from '@/app/Part'
import { Latest } from '@/lib/Latest'
import type { Failed } from '@/services/servers/failed'
import { submit } from '@/services/servers/submit'
import { UserService, type WorkingManager } from '@/services/servers/UserService'
import type { ProductERP } from '../../shared/ProductERP'
import type { LockProductInfo, ProductColor, ProductFifo, StoreInStock } from '../../shared/servers/productReplies'
import { ProductService } from '../../shared/servers/ProductService'
import ContactsDialog from './ContactsDialog.vue'
import FifoDialog from './FifoDialog.vue'
import LockDialog from './LockDialog.vue'

/** How old the stock is, who has reserved it, and whom to ask for it at another store. A list is undefined until it comes. */
export class StockDialogs extends Part {
  colorname = ''
  /**
   * Three states to tell apart: undefined while waiting, `Failed` after a failed request, else the
   * rows, of which there may be none. The other two lists work the same way.
   */
  lstFifo: ProductFifo[] | Failed | undefined
  lstLockProduct: LockProductInfo[] | Failed | undefined
  lstUserManager: WorkingManager[] | Failed | undefined
  /** One dialog is open at a time. */
  readonly #latest = new Latest()

  get user() {
    return this.app.root.user
  }

  async ShowFifo({ ProductId, ColorName }: ProductColor): Promise<void> {
    this.colorname = ColorName
    // Cleared before the dialog opens, or it would start with the rows of the product that was
    // asked about before.
    this.lstFifo = undefined
    this.app.questions.show(FifoDialog, { dialogs: this })
    const fields = { strProductID: ProductId, intStoreID: this.user?.storeid }
    this.lstFifo = await this.#latest.take(this.app.use(ProductService).GetProductFifo(fields))
  }

  /**
   * Asks by catalogue id and condition, not by the code of one colour as `ShowFifo` does.
   */
  async ShowLockProductInfo({ PRODUCTIDREF, INVENTORYSTATUSID }: ProductERP): Promise<void> {
    this.lstLockProduct = undefined
    this.app.questions.show(LockDialog, { dialogs: this })
    const request = this.app.use(ProductService).GetLockProductInfo({
      intStoreID: this.user?.storeid,
      intProductIDRef: PRODUCTIDREF,
      intInventoryStatusID: INVENTORYSTATUSID,
    })
    this.lstLockProduct = await this.#latest.take(request)
  }

  async ShowListManagerWorking({ STOREID }: StoreInStock): Promise<void> {
    this.lstUserManager = undefined
    this.app.questions.show(ContactsDialog, { dialogs: this })
    const request = this.app.use(UserService).GetUserManagerWoking({ StoreIDList: STOREID })
    this.lstUserManager = await this.#latest.take(request)
  }

  /** Makes the user the seller of a pre-order. */
  async UpdateNewStaffUser(entry: LockProductInfo): Promise<void> {
    const { app, user } = this
    if (!user) return
    const isDone = await submit(app, {
      question: 'Bạn thực sự muốn cập nhật nhân viên bán hàng?',
      send: () =>
        app.use(ProductService).UpdateNewStaffUser({ strSaleorderID: entry.SALEORDERID, strStaffUser: user.username }),
      cover: 'Đang cập nhật…',
    })
    if (!isDone) return
    app.alert('Cập nhật thành công', 'success')
    // The entry is changed in place, and only after success, so the caller's row shows the new
    // seller without another request for the list.
    entry.STAFFUSER = user.username
    entry.STAFFFULLNAME = `${user.username} - ${user.data?.FullName}`
  }
}
