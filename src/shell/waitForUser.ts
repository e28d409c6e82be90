import type { Router } from 'vue-router'
import type { App } from '@/app/App'
import { StartupService } from '@/services/session/StartupService'

const nobodyText = 'Chưa có ai đăng nhập trên máy này. Vui lòng kết nối mạng rồi mở lại ứng dụng để đăng nhập.'

/**
 * The home page shows at once. Any other opens when the user is known: it would ask the servers in nobody's name. While
 * nobody is signed in, only the login page does, where a deployment has one.
 */
export function waitForUser(app: App, router: Router): void {
  router.beforeResolve(async (to) => {
    if (to.path === '/') return true
    await app.use(StartupService).userKnown
    if (app.root.user || to.path === '/login') return true
    app.alert(nobodyText)
    return '/'
  })
}
