import type { ModuleRoute } from '@/app/ModuleRoute'

const product = () => import('./details/product.vue')

/** Finding a product to sell. The cart is among the routes that every deployment has. */
export const routes: ModuleRoute[] = [
  { path: '/search/:keyword/page/:pageindex', page: () => import('./search/searchproduct.vue') },
  { path: '/product/:productid', page: product },
  { path: '/product/:productid/inventorystatus/:inventorystatusid', page: product },
  { path: '/product/:productid/inventorystatus/:inventorystatusid/productcode/:productcode', page: product },
]
