/*
 * Fills the header's name, store and notification count from the session and the store kept on the
 * device, and opens the notifications.
 */
import type { App } from '@/app/App'
import type { StoreInfo } from '@/app/SessionRecord'
import { Cache_StoreInfo } from '@/app/storageKeys'

/** The header above every page. */
export class CommonController {
  constructor(readonly app: App) {
    const { root, $localstorage } = app
    root.totalnotify = 0
    const user = root.globals?.currentUser
    if (!user) return
    root.FullName = user.FullName
    const store = $localstorage.getObject<StoreInfo>(Cache_StoreInfo)
    if (!store) return
    user.storeid = store.storeIDField
    if (root.Imposibled) root.FullName = root.Imposible_Fullname
    // A store name that is already set stays; the kept one fills in for an empty one.
    root.StoreName ||= store.storeShortNameField
  }

  redirectnotify(): void {
    this.app.pages.open('/notify')
  }
}
