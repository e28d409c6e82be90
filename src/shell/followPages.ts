import { isNavigationFailure, NavigationFailureType, type Router } from 'vue-router'
import type { App } from '@/app/App'
import { MenuHistory } from '@/services/session/MenuHistory'
import { PageAnalytics } from './PageAnalytics'

/** Keeps what the app knows of the current page up to date. */
export function followPages(app: App, router: Router): void {
  const { root, popups } = app

  router.beforeEach((to) => {
    root.currentpath = to.path
    popups.turnOn('loadingBar')
  })

  router.onError((_error, to, from) => {
    // The worker chose another page meanwhile, which may be open already.
    if (root.currentpath !== to.path) return
    root.currentpath = from.path
    popups.turnOff('loadingBar')
    const read = app.tell('Không mở được trang. Vui lòng kiểm tra lại kết nối mạng và thử lại.')
    // Without a first page there is nothing to go back to.
    if (from.matched.length === 0) void read.then(() => location.reload())
  })

  router.afterEach((to, from, failure) => {
    // Another page was asked for meanwhile.
    if (isNavigationFailure(failure, NavigationFailureType.cancelled)) return
    popups.turnOff('loadingBar')
    // With a failure the worker stays, maybe after another page that they no longer wait for.
    root.currentpath = (failure ? from : to).path
    if (failure) return
    root.showRootHeader = true
    root.loading = false
    // The route itself: a path may hold an order's code or what was searched for.
    app.use(PageAnalytics).visited(to.matched.at(-1)!.path)
    app.use(MenuHistory).count(to.path)
  })
}
