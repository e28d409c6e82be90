import type { ModuleRoute } from '@/app/ModuleRoute'

/** Promotion campaigns: a store reports with photos that their point-of-sale material is in place. */
export const routes: ModuleRoute[] = [
  { path: '/posm', page: () => import('./list/home.vue') },
  { path: '/posm/detail/:id', page: () => import('./report/detail.vue') },
]
