import type { ModuleRoute } from '@/app/ModuleRoute'

const inEngine = (path: string, page: ModuleRoute['page']): ModuleRoute => ({ path, page, engine: true })

const deliveryDetail = () => import('@/module/delivery/detail/detail.vue')

/** The routes that every deployment has. */
export const routes: ModuleRoute[] = [
  { path: '/', page: () => import('@/module/home/home.vue') },
  { path: '/sqlitemanagementtool', page: () => import('@/module/offlineapp/managementTool/SQLiteManagementTool.vue') },
  inEngine('/whs', () => import('@/module/whs/home/index.vue')),

  // Selling
  { path: '/shoppingcart', page: () => import('@/module/product/cart/shoppingcart.vue') },

  // A store's deliveries
  { path: '/delivery', page: () => import('@/module/delivery/offline/DeliveryOffline.vue') },
  { path: '/warranty', page: () => import('@/module/delivery/offline/WarrantyOffline.vue') },
  { path: '/delivery/:id/:notifyid', page: deliveryDetail },
  { path: '/delivery/:id', page: deliveryDetail },
  { path: '/delivery/:id/:notifyid/:ismanager', page: deliveryDetail },

  // A driver's run
  inEngine('/deliverynevra', () => import('@/module/deliverynevra/delivery.vue')),

  // Picking by scanner and by voice
  inEngine('/pickingproduct', () => import('@/module/whs/picking/scanner/PickingProduct.vue')),
  inEngine('/voicepickingproduct', () => import('@/module/whs/picking/voice/VoicePickingProduct.vue')),
  inEngine(
    '/voicepickingproductonline',
    () => import('@/module/whs/picking/voiceOnline/VoicePickingProductOnline.vue'),
  ),

  // Picking into green boxes
  inEngine('/voicepickingproductv2', () => import('@/module/whs/picking/greenBox/VoicePickingProduct_Ver2.vue')),
  inEngine('/voicepickingproductv3', () => import('@/module/whs/picking/greenBox/VoicePickingProduct_Ver3.vue')),
  inEngine(
    '/voicepickingproductv3package',
    () => import('@/module/whs/picking/greenBox/VoicePickingProduct_Ver3Package.vue'),
  ),
  inEngine('/pickingmultiproductvoice', () => import('@/module/whs/picking/greenBox/PickingMultiProductVoice.vue')),

  // Picking by the shelf's letter
  inEngine(
    '/voicepickingproductv2new',
    () => import('@/module/whs/picking/checkLetter/VoicePickingProduct_Ver2Online.vue'),
  ),
  inEngine(
    '/voicepickingproductsymbol',
    () => import('@/module/whs/picking/checkLetter/VoicePickingProduct_Symbol.vue'),
  ),

  // Picking sale orders
  inEngine('/searchlocationpicking', () => import('@/module/whs/picking/searchLocation/SearchLocationPicking.vue')),
  inEngine(
    '/searchlocationpickingpackage',
    () => import('@/module/whs/picking/searchLocation/SearchLocationPickingPackage.vue'),
  ),
  inEngine(
    '/searchlocationpickingpackage_ver2',
    () => import('@/module/whs/picking/searchLocation/SearchLocationPickingPackage_Ver2.vue'),
  ),
  inEngine(
    '/searchlocationpickingpackage_ver3',
    () => import('@/module/whs/picking/searchLocation/SearchLocationPickingPackage_Ver3.vue'),
  ),
  inEngine(
    '/searchlocationpickinglight',
    () => import('@/module/whs/picking/searchLocation/SearchLocationPickingLight.vue'),
  ),

  // Picking under a picking code
  inEngine('/pickingmultiproduct', () => import('@/module/whs/picking/wholesale/subGroups/PickingMultiProduct.vue')),
  inEngine(
    '/pickingmultiproduct_v2',
    () => import('@/module/whs/picking/wholesale/subGroups/PickingMultiProduct_v2.vue'),
  ),
  inEngine(
    '/pickingmultiproduct_v2_odd',
    () => import('@/module/whs/picking/wholesale/oddEven/PickingMultiProduct_v2_odd.vue'),
  ),

  // Dividing goods
  { path: '/divideproductfresh', page: () => import('@/module/whs/division/fresh/DivideProductFresh.vue') },
  inEngine('/errorlog', () => import('@/module/whs/division/lightReport/ErrorLog.vue')),

  // Online grocery, kits and returns
  inEngine('/pickproductgrovionline', () => import('@/module/whs/picking/grocery/PickProductGROVIOnline.vue')),
  inEngine('/productpreparation', () => import('@/module/whs/picking/preparation/Product_Preparation.vue')),

  // Refilling pick shelves
  inEngine('/addproductlocation', () => import('@/module/whs/replenishment/single/AddProductLocation.vue')),
  inEngine(
    '/addproductlocationmultiple',
    () => import('@/module/whs/replenishment/multiple/AddProductLocationMultiple.vue'),
  ),
  inEngine('/addproductlocationlight', () => import('@/module/whs/replenishment/light/AddProductLocationLight.vue')),

  // Regrouping a shelf
  inEngine(
    '/groupshelfanddividegoods',
    () => import('@/module/whs/replenishment/grouping/GroupShelfAndDivideGoods.vue'),
  ),

  // Refilling a line of shelves
  inEngine(
    '/addproductlocationnew',
    () => import('@/module/whs/replenishment/shelfCount/AddProductLocationInventory.vue'),
  ),
  inEngine(
    '/addproductlocationinventory',
    () => import('@/module/whs/replenishment/shelfCount/AddProductLocationInventory_ver1.vue'),
  ),
  inEngine(
    '/addproductlocationinventoryalphabet',
    () => import('@/module/whs/replenishment/checkLetter/AddProductLocationInventory_Alphabet.vue'),
  ),

  // Refilling by zone
  inEngine(
    '/addproductlocationinventoryalphabetnew',
    () => import('@/module/whs/replenishment/zones/AddProductLocationInventory_Alphabet_New.vue'),
  ),

  // Refilling with a forklift
  inEngine(
    '/addproductlocationinventorystepbystepmain',
    () => import('@/module/whs/replenishment/twoPerson/floor/AddProductLocationInventory_StepByStepMain.vue'),
  ),
  inEngine(
    '/addproductlocationinventorystepbystep',
    () => import('@/module/whs/replenishment/twoPerson/forklift/AddProductLocationInventory_StepByStep.vue'),
  ),
]
