import type { PracticeArea } from './PracticeArea'

/** Every area of the practice servers. Menus and the index of `/practice` follow this order. */
export const areas: PracticeArea[] = [
  // What every tool needs
  (await import('./accounts/accounts')).accounts,
  (await import('./deployment/workStores')).workStores,
  (await import('./services/services')).services,
  (await import('./sync/sync')).sync,
  (await import('./printing/printing')).printing,
  (await import('./supervisors/supervisors')).supervisors,
  (await import('./serverLog/serverLog')).serverLog,
  (await import('./deployment/pictures')).pictures,

  // Picking by order
  (await import('./picking/picking')).picking,
  (await import('./voicePicking/voicePicking')).voicePicking,
  (await import('./greenBoxPicking/greenBoxPicking')).greenBoxPicking,

  // Picking with check letters
  (await import('./letterPicking/letterPicking')).letterPicking,
  (await import('./qualityCheck/qualityCheck')).qualityCheck,

  // Wholesale picking
  (await import('./wholesale/wholesale')).wholesale,

  // Picking by location search
  (await import('./saleOrders/saleOrderPicking')).saleOrderPicking,

  // Online grocery orders and preparation
  (await import('./grocery/grocery')).grocery,
  (await import('./preparation/preparation')).preparation,

  // Replenishment
  (await import('./replenishment/replenishment')).replenishment,
  (await import('./replenishment/tasks')).tasks,
  (await import('./replenishment/grouping')).grouping,

  // Pallets and shelf counts
  (await import('./lineRefill/lineRefill')).lineRefill,

  // Replenishment by zone
  (await import('./zoneRefill/zoneRefill')).zoneRefill,

  // Replenishment by two people
  (await import('./twoPerson/twoPerson')).twoPerson,

  // Work by light

  // Division of goods
  (await import('./division/freshDivision')).freshDivision,
  (await import('./division/lightReport')).lightReport,

  // Delivery
  (await import('./storeDelivery/storeDelivery')).storeDelivery,

  // Delivery runs
  (await import('./deliveryRun/deliveryRun')).deliveryRun,

  // Mail and staff
  (await import('./mail/mail')).mail,

  // Sales
  (await import('./sales/sales')).sales,

  // Store tasks
  (await import('./storeTasks/shared/managers')).managers,
  (await import('./storeTasks/shared/Uploads')).uploads,
  (await import('./storeTasks/oldProducts/returnedDevices')).returnedDevices,
  (await import('./storeTasks/stickers/stickers')).stickers,
  (await import('./storeTasks/packages/packages')).packages,
  (await import('./storeTasks/campaigns/posm')).posm,
  (await import('./storeTasks/reviews/storeReview')).storeReview,
]
