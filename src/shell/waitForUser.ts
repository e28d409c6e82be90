import type { Router } from 'vue-router'
import type { App } from '@/app/App'
import { StartupService } from '@/services/session/StartupService'

/** The home page shows at once. Any other opens when the user is known: it would ask the servers in nobody's name. */
export function waitForUser(app: App, router: Router): void {
  router.beforeResolve(async (to) => {
    if (to.path !== '/') await app.use(StartupService).userKnown
  })
}
