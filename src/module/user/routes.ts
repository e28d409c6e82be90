/*
 * Serves the staff directory, whose page is imported on demand.
 */
import type { ModuleRoute } from '@/app/ModuleRoute'

export const routes: ModuleRoute[] = [{ path: '/user', page: () => import('./directory/user.vue') }]
