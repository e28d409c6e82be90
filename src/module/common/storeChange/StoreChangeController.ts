/*
 * Finds stores by keyword and switches the user to the one picked: the cart is given up, the
 * choice is recorded and saved with the session, and the start page opens.
 */
import { Screen } from '@/app/Screen'
import type { StoreInfo } from '@/app/SessionRecord'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { CartStore } from '@/module/product/shared/order/CartStore'
import { SellingStore } from '@/services/session/SellingStore'
import { Session } from '@/services/session/Session'
import { WorkStores } from '@/services/session/WorkStores'
import { StoreService } from '../shared/lookups'

/** Chooses the store that the user sells for. */
export class StoreChangeController extends Screen {
  readonly search = new DebouncedSearch<StoreInfo>({
    find: (strKeyword) => this.app.use(StoreService).Search({ strKeyword }),
  })

  async changestore(store: StoreInfo): Promise<void> {
    const { app } = this
    const cart = app.use(CartStore)
    const selling = app.use(SellingStore)
    const losesCart = cart.LoadShoppingCart() !== null
    // Declining returns before anything has changed, so cart, store and page stay as they were.
    // Without a cart the question is skipped and the steps below run at once.
    if (losesCart && !(await app.confirm('Đổi kho sẽ xóa hết giỏ hàng của bạn. Bạn có muốn thực hiện không ?'))) return
    cart.remove()
    selling.choose(store)
    app.use(WorkStores).mark()
    app.use(Session).save()
    app.pages.open('/')
  }
}
