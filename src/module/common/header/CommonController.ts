import type { App } from '@/app/App'
import { Session } from '@/services/session/Session'

/** The header above every page. */
export class CommonController {
  constructor(readonly app: App) {
    app.root.totalnotify = 0
    app.use(Session).applyChoices()
  }

  redirectnotify(): void {
    this.app.pages.open('/notify')
  }
}
