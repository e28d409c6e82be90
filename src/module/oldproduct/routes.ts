import type { ModuleRoute } from '@/app/ModuleRoute'

/** Devices that customers returned: the store checks and photographs each before it is sold again. */
export const routes: ModuleRoute[] = [
  { path: '/oldproduct', page: () => import('./list/oldproduct.vue') },
  { path: '/oldproduct/:oldid/:siteid', page: () => import('./detail/oldproductdetail.vue') },
]
