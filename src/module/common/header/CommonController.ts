/*
 * Applies the session's kept choices to the header and keeps its notification count current.
 */
import { watch } from 'vue'
import type { App } from '@/app/App'
import { NotificationService } from '@/module/notification/shared/NotificationService'
import { Session } from '@/services/session/Session'

/** The header above every page. */
export class CommonController {
  constructor(readonly app: App) {
    const { root } = app
    app.use(Session).applyChoices()
    // Counts at once if someone is online, and again when the network returns or the user changes.
    watch(
      () => root.IsOnline && root.user?.username,
      (someone) => someone && void app.use(NotificationService).GetAllNotifyNotRead(),
      { immediate: true },
    )
  }

  redirectnotify(): void {
    this.app.pages.open('/notify')
  }
}
