import type { ModuleRoute } from '@/app/ModuleRoute'

const list = () => import('./notify/notify.vue')

/** With both parameters the list only marks the notification as read and leads on to its page. */
export const routes: ModuleRoute[] = [
  { path: '/notify', page: list },
  { path: '/notify/:notifyid/:redirecturl', page: list },
  { path: '/notifysetting', page: () => import('./notify/notifysetting.vue') },
]
