import type { ModuleRoute } from '@/app/ModuleRoute'

/** Signing in and out without the online half, and acting as another member of staff. */
export const routes: ModuleRoute[] = [
  { path: '/login', page: () => import('./signIn/login.vue') },
  { path: '/imposible', page: () => import('./imposible/imposible.vue') },
]
