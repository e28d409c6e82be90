import type { ModuleRoute } from '@/app/ModuleRoute'

/** A carrier's value-added packages, registered for a customer's number. */
export const routes: ModuleRoute[] = [{ path: '/vas', page: () => import('./vas.vue') }]
