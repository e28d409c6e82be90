import type { ModuleRoute } from '@/app/ModuleRoute'

/** Warehouse tools that not every deployment has. */
export const routes: ModuleRoute[] = [
  {
    path: '/addproductlocationtask',
    page: () => import('./replenishment/tasks/AddProductLocationNew.vue'),
    database: 'OfflineApp.db',
  },
]
