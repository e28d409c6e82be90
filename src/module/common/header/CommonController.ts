import type { App } from '@/app/App'
import type { StoreInfo } from '@/app/SessionRecord'
import { Cache_StoreInfo } from '@/app/storageKeys'
import { Session } from '@/services/session/Session'

/** The header above every page. */
export class CommonController {
  constructor(readonly app: App) {
    const { root, $localstorage } = app
    root.totalnotify = 0
    if (!root.globals?.currentUser) return
    app.use(Session).applyChoices()
    root.StoreName ||= $localstorage.getObject<StoreInfo>(Cache_StoreInfo)?.storeShortNameField ?? ''
  }

  redirectnotify(): void {
    this.app.pages.open('/notify')
  }
}
