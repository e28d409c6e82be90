import type { ModuleRoute } from '@/app/ModuleRoute'

const inWarehouse = (path: string, page: ModuleRoute['page']): ModuleRoute => ({
  path,
  page,
  database: 'OfflineApp.db',
})

const deliveryDetail = () => import('@/module/delivery/detail/detail.vue')

/** The routes that every deployment has. */
export const routes: ModuleRoute[] = [
  { path: '/', page: () => import('@/module/home/home.vue') },
  { path: '/sqlitemanagementtool', page: () => import('@/module/offlineapp/managementTool/SQLiteManagementTool.vue') },
  inWarehouse('/whs', () => import('@/module/whs/home/index.vue')),

  // Selling
  { path: '/shoppingcart', page: () => import('@/module/product/cart/shoppingcart.vue') },

  // A store's deliveries
  { path: '/delivery', page: () => import('@/module/delivery/offline/DeliveryOffline.vue') },
  { path: '/warranty', page: () => import('@/module/delivery/offline/WarrantyOffline.vue') },
  { path: '/delivery/:id/:notifyid', page: deliveryDetail },
  { path: '/delivery/:id', page: deliveryDetail },
  { path: '/delivery/:id/:notifyid/:ismanager', page: deliveryDetail },

  // A driver's run
  { path: '/deliverynevra', page: () => import('@/module/deliverynevra/delivery.vue'), database: 'DeliveryApp.db' },

  // Picking by scanner and by voice
  inWarehouse('/pickingproduct', () => import('@/module/whs/picking/scanner/PickingProduct.vue')),
  inWarehouse('/voicepickingproduct', () => import('@/module/whs/picking/voice/VoicePickingProduct.vue')),
  inWarehouse(
    '/voicepickingproductonline',
    () => import('@/module/whs/picking/voiceOnline/VoicePickingProductOnline.vue'),
  ),

  // Picking into green boxes
  inWarehouse('/voicepickingproductv2', () => import('@/module/whs/picking/greenBox/VoicePickingProduct_Ver2.vue')),
  inWarehouse('/voicepickingproductv3', () => import('@/module/whs/picking/greenBox/VoicePickingProduct_Ver3.vue')),
  inWarehouse(
    '/voicepickingproductv3package',
    () => import('@/module/whs/picking/greenBox/VoicePickingProduct_Ver3Package.vue'),
  ),
  inWarehouse('/pickingmultiproductvoice', () => import('@/module/whs/picking/greenBox/PickingMultiProductVoice.vue')),

  // Picking by the shelf's letter: the older page first, which has "new" in its path
  inWarehouse(
    '/voicepickingproductv2new',
    () => import('@/module/whs/picking/checkLetter/VoicePickingProduct_Ver2Online.vue'),
  ),
  inWarehouse(
    '/voicepickingproductsymbol',
    () => import('@/module/whs/picking/checkLetter/VoicePickingProduct_Symbol.vue'),
  ),

  // Picking sale orders
  inWarehouse('/searchlocationpicking', () => import('@/module/whs/picking/searchLocation/SearchLocationPicking.vue')),
  inWarehouse(
    '/searchlocationpickingpackage',
    () => import('@/module/whs/picking/searchLocation/SearchLocationPickingPackage.vue'),
  ),
  inWarehouse(
    '/searchlocationpickingpackage_ver2',
    () => import('@/module/whs/picking/searchLocation/SearchLocationPickingPackage_Ver2.vue'),
  ),
  inWarehouse(
    '/searchlocationpickingpackage_ver3',
    () => import('@/module/whs/picking/searchLocation/SearchLocationPickingPackage_Ver3.vue'),
  ),
  inWarehouse(
    '/searchlocationpickinglight',
    () => import('@/module/whs/picking/searchLocation/SearchLocationPickingLight.vue'),
  ),

  // Picking under a picking code
  inWarehouse('/pickingmultiproduct', () => import('@/module/whs/picking/wholesale/subGroups/PickingMultiProduct.vue')),
  inWarehouse(
    '/pickingmultiproduct_v2',
    () => import('@/module/whs/picking/wholesale/subGroups/PickingMultiProduct_v2.vue'),
  ),
  inWarehouse(
    '/pickingmultiproduct_v2_odd',
    () => import('@/module/whs/picking/wholesale/oddEven/PickingMultiProduct_v2_odd.vue'),
  ),

  // Dividing goods
  { path: '/divideproductfresh', page: () => import('@/module/whs/division/fresh/DivideProductFresh.vue') },
  inWarehouse('/errorlog', () => import('@/module/whs/division/lightReport/ErrorLog.vue')),

  // Online grocery, kits and returns
  inWarehouse('/pickproductgrovionline', () => import('@/module/whs/picking/grocery/PickProductGROVIOnline.vue')),
  inWarehouse('/productpreparation', () => import('@/module/whs/picking/preparation/Product_Preparation.vue')),

  // Refilling pick shelves
  inWarehouse('/addproductlocation', () => import('@/module/whs/replenishment/single/AddProductLocation.vue')),
  inWarehouse(
    '/addproductlocationmultiple',
    () => import('@/module/whs/replenishment/multiple/AddProductLocationMultiple.vue'),
  ),
  inWarehouse('/addproductlocationlight', () => import('@/module/whs/replenishment/light/AddProductLocationLight.vue')),

  // Regrouping a shelf
  inWarehouse(
    '/groupshelfanddividegoods',
    () => import('@/module/whs/replenishment/grouping/GroupShelfAndDivideGoods.vue'),
  ),

  // Refilling a line of shelves. Two paths open pages of other names: AddProductLocationNew.vue, the tool of tasks, is
  // at /addproductlocationtask.
  inWarehouse(
    '/addproductlocationnew',
    () => import('@/module/whs/replenishment/shelfCount/AddProductLocationInventory.vue'),
  ),
  inWarehouse(
    '/addproductlocationinventory',
    () => import('@/module/whs/replenishment/shelfCount/AddProductLocationInventory_ver1.vue'),
  ),
  inWarehouse(
    '/addproductlocationinventoryalphabet',
    () => import('@/module/whs/replenishment/checkLetter/AddProductLocationInventory_Alphabet.vue'),
  ),

  // Refilling by zone
  inWarehouse(
    '/addproductlocationinventoryalphabetnew',
    () => import('@/module/whs/replenishment/zones/AddProductLocationInventory_Alphabet_New.vue'),
  ),

  // Refilling with a forklift
  inWarehouse(
    '/addproductlocationinventorystepbystepmain',
    () => import('@/module/whs/replenishment/twoPerson/floor/AddProductLocationInventory_StepByStepMain.vue'),
  ),
  inWarehouse(
    '/addproductlocationinventorystepbystep',
    () => import('@/module/whs/replenishment/twoPerson/forklift/AddProductLocationInventory_StepByStep.vue'),
  ),
]
