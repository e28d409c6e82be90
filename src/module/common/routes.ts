import type { ModuleRoute } from '@/app/routes'

/** Choosing a store to sell for, versions of the app, and the way to single pages of the online half. */
export const routes: ModuleRoute[] = [
  { path: '/storechange', page: () => import('./views/storechange.vue') },
  { path: '/about', page: () => import('./views/about.vue') },
  { path: '/redirect/:url', page: () => import('./views/redirect.vue') },
]
