import { START_LOCATION, type Router } from 'vue-router'
import type { App } from '@/app/App'
import { StartupService } from '@/services/session/StartupService'

/** A page that the app is started or reloaded at opens once the user is known: it would ask the servers in nobody's name. */
export function startWithUser(app: App, router: Router): void {
  router.beforeResolve(async (to, from) => {
    if (from === START_LOCATION && to.path !== '/') await app.use(StartupService).userKnown
  })
}
