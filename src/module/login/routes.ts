import type { ModuleRoute } from '@/app/routes'

/** Signing in and out without the online half, and acting as another member of staff. */
export const routes: ModuleRoute[] = [
  { path: '/login', page: () => import('./views/login.vue') },
  { path: '/imposible', page: () => import('./views/imposible.vue') },
]
