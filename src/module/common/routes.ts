import type { ModuleRoute } from '@/app/ModuleRoute'

/** Choosing a store to sell for, versions of the app, and the way to single pages of the online half. */
export const routes: ModuleRoute[] = [
  { path: '/storechange', page: () => import('./storeChange/storechange.vue') },
  { path: '/about', page: () => import('./about/about.vue') },
  { path: '/redirect/:url', page: () => import('./redirect/redirect.vue') },
]
