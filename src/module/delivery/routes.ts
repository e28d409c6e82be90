import type { ModuleRoute } from '@/app/ModuleRoute'

/** The list of a store's deliveries. Their detail and the offline photo pages are in every deployment. */
export const routes: ModuleRoute[] = [{ path: '/deliverylist', page: () => import('./list/deliverylist.vue') }]
