import type { ModuleRoute } from '@/app/ModuleRoute'

/** Screen protectors: the devices that wait for theirs, and the replacement of one under warranty. */
export const routes: ModuleRoute[] = [
  { path: '/phonesticker', page: () => import('./sticking/phonesticker.vue') },
  { path: '/phonestickerwarranty', page: () => import('./warranty/phonestickerwarranty.vue') },
]
