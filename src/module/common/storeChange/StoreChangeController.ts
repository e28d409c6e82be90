import { Screen } from '@/app/Screen'
import type { StoreInfo } from '@/app/SessionRecord'
import { Cache_StoreID, Cache_StoreInfo } from '@/app/storageKeys'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { CartStore } from '@/module/product/shared/order/CartStore'
import { Session } from '@/services/session/Session'
import { StoreService } from '../shared/lookups'

/** Chooses the store that the user sells for. */
export class StoreChangeController extends Screen {
  readonly search = new DebouncedSearch<StoreInfo>({
    find: (strKeyword) => this.app.use(StoreService).Search({ strKeyword }),
  })

  async changestore(store: StoreInfo): Promise<void> {
    const { app, root } = this
    const cart = app.use(CartStore)
    const losesCart = app.$localstorage.get(Cache_StoreInfo) !== null && cart.LoadShoppingCart() !== null
    if (losesCart && !(await app.confirm('Đổi kho sẽ xóa hết giỏ hàng của bạn. Bạn có muốn thực hiện không ?'))) return
    root.STOREINFO = store
    cart.remove()
    app.$localstorage.set(Cache_StoreID, store.storeIDField)
    app.$localstorage.setObject(Cache_StoreInfo, store)
    root.StoreName ||= store.storeShortNameField
    if (root.globals?.currentUser) root.globals.currentUser.storeid = store.storeIDField
    app.use(Session).save()
    app.pages.open('/')
  }
}
