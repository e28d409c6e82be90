import type { ModuleRoute } from '@/app/routes'

const list = () => import('./views/notify.vue')

/** With both parameters the list only marks the notification as read and leads on to its page. */
export const routes: ModuleRoute[] = [
  { path: '/notify', page: list },
  { path: '/notify/:notifyid/:redirecturl', page: list },
  { path: '/notifysetting', page: () => import('./views/notifysetting.vue') },
]
