/*
 * Ties the paths of the app to the page files that show them. The table is plain data: a row names
 * its file as text and loads nothing itself, and `engine` marks the pages that need the sync
 * engine around them. Pages of feature modules have a shape of their own, which brings a loading
 * function instead of a file name.
 */
import type { Component } from 'vue'

/** A page of a feature module that settings name under `modules`; `src/module/<name>/routes.ts` lists them. */
export interface ModuleRoute {
  path: string
  /**
   * Called to get the page, so a dynamic `import()` fits here and the page's code needn't load
   * before that. The component must be the default export.
   */
  page: () => Promise<{ default: Component }>
}

/**
 * `template` is an ordinary string: the compiler won't notice when a page file is renamed or
 * moved, so its row has to be changed along with it.
 */
export interface Route {
  /**
   * Begins with "/"; a segment after ":" is a parameter, as `id` in "/delivery/:id".
   */
  path: string
  /** Page file below `src`, without its ending. */
  template: string
  /** The page works on the local database: it runs inside the sync engine. */
  engine?: true
}

/**
 * Row of a warehouse page: `whs('/errorlog', 'ErrorLog/ErrorLog')` gives the template
 * "module/whs/views/ErrorLog/ErrorLog" with `engine` set. A page that lies elsewhere or does
 * without the engine is written out in full, as "/deliverynevra" is.
 */
const whs = (path: string, template: string): Route => ({ path, template: 'module/whs/views/' + template, engine: true })

/**
 * Don't infer the file from the path: "/addproductlocationnew" opens
 * `AddProductLocationInventory`, while "/addproductlocationinventory" opens
 * `AddProductLocationInventory_ver1`. The three delivery paths with an `id` share one page, which
 * therefore has to do without `notifyid` and `ismanager` when the shorter ones open it.
 */
export const routes: Route[] = [
  { path: '/', template: 'module/home/views/home' },
  { path: '/shoppingcart', template: 'module/shoppingcart/views/shoppingcart' },
  { path: '/delivery', template: 'module/delivery/views/DeliveryOffline' },
  { path: '/warranty', template: 'module/delivery/views/WarrantyOffline' },
  { path: '/delivery/:id/:notifyid', template: 'module/delivery/views/detail' },
  { path: '/delivery/:id', template: 'module/delivery/views/detail' },
  { path: '/delivery/:id/:notifyid/:ismanager', template: 'module/delivery/views/detail' },
  { path: '/sqlitemanagementtool', template: 'module/offlineapp/views/SQLiteManagementTool' },
  whs('/whs', 'index'),
  whs('/searchlocationpicking', 'PickingProduct/SearchLocationPicking'),
  whs('/searchlocationpickingpackage', 'PickingProduct/SearchLocationPickingPackage'),
  whs('/searchlocationpickingpackage_ver2', 'PickingProduct/SearchLocationPickingPackage_Ver2'),
  whs('/searchlocationpickingpackage_ver3', 'PickingProduct/SearchLocationPickingPackage_Ver3'),
  whs('/searchlocationpickinglight', 'PickingProduct/SearchLocationPickingLight'),
  whs('/pickingproduct', 'PickingProduct/PickingProduct'),
  whs('/voicepickingproduct', 'PickingProduct/VoicePickingProduct'),
  whs('/voicepickingproductonline', 'PickingProduct/VoicePickingProductOnline'),
  whs('/voicepickingproductv2', 'PickingProduct/VoicePickingProduct_Ver2'),
  whs('/voicepickingproductv2new', 'PickingProduct/VoicePickingProduct_Ver2Online'),
  whs('/voicepickingproductsymbol', 'PickingProduct/VoicePickingProduct_Symbol'),
  whs('/voicepickingproductv3', 'PickingProduct/VoicePickingProduct_Ver3'),
  whs('/voicepickingproductv3package', 'PickingProduct/VoicePickingProduct_Ver3Package'),
  whs('/pickingmultiproduct', 'PickingProduct/PickingMultiProduct'),
  whs('/pickingmultiproduct_v2', 'PickingProduct/PickingMultiProduct_v2'),
  whs('/pickingmultiproduct_v2_odd', 'PickingProduct/PickingMultiProduct_v2_odd'),
  whs('/pickingmultiproductvoice', 'PickingProduct/PickingMultiProductVoice'),
  whs('/addproductlocation', 'AddProductLocation/AddProductLocation'),
  whs('/addproductlocationnew', 'AddProductLocation/AddProductLocationInventory'),
  whs('/addproductlocationmultiple', 'AddProductLocation/AddProductLocationMultiple'),
  { path: '/deliverynevra', template: 'module/deliverynevra/views/delivery', engine: true },
  whs('/divideproductfresh', 'Division/DivideProductFresh'),
  whs('/errorlog', 'ErrorLog/ErrorLog'),
  whs('/pickproductgrovionline', 'PickingProduct/PickProductGROVIOnline'),
  whs('/addproductlocationlight', 'AddProductLocation/AddProductLocationLight'),
  whs('/addproductlocationinventory', 'AddProductLocation/AddProductLocationInventory_ver1'),
  whs('/addproductlocationinventoryalphabet', 'AddProductLocation/AddProductLocationInventory_Alphabet'),
  whs('/addproductlocationinventoryalphabetnew', 'AddProductLocation/AddProductLocationInventory_Alphabet_New'),
  whs('/addproductlocationinventorystepbystepmain', 'AddProductLocation/AddProductLocationInventory_StepByStepMain'),
  whs('/addproductlocationinventorystepbystep', 'AddProductLocation/AddProductLocationInventory_StepByStep'),
  whs('/productpreparation', 'PickingProduct/Product_Preparation'),
  whs('/groupshelfanddividegoods', 'GroupShelfAndDivideGoods/GroupShelfAndDivideGoods'),
]
