import type { ModuleRoute } from '@/app/ModuleRoute'

/** A manager scores a store against the group's criteria, from inside it. */
export const routes: ModuleRoute[] = [{ path: '/storereview', page: () => import('./store-review.vue') }]
