import { accounts } from './accounts/accounts'
import { deliveryRun } from './deliveryRun/deliveryRun'
import { pictures } from './deployment/pictures'
import { workStores } from './deployment/workStores'
import { freshDivision } from './division/freshDivision'
import { lightReport } from './division/lightReport'
import { greenBoxPicking } from './greenBoxPicking/greenBoxPicking'
import { grocery } from './grocery/grocery'
import { letterPicking } from './letterPicking/letterPicking'
import { lineRefill } from './lineRefill/lineRefill'
import { mail } from './mail/mail'
import { picking } from './picking/picking'
import type { PracticeArea } from './PracticeArea'
import { preparation } from './preparation/preparation'
import { printing } from './printing/printing'
import { qualityCheck } from './qualityCheck/qualityCheck'
import { grouping } from './replenishment/grouping'
import { replenishment } from './replenishment/replenishment'
import { tasks } from './replenishment/tasks'
import { saleOrderPicking } from './saleOrders/saleOrderPicking'
import { sales } from './sales/sales'
import { serverLog } from './serverLog/serverLog'
import { services } from './services/services'
import { storeDelivery } from './storeDelivery/storeDelivery'
import { posm } from './storeTasks/campaigns/posm'
import { returnedDevices } from './storeTasks/oldProducts/returnedDevices'
import { packages } from './storeTasks/packages/packages'
import { storeReview } from './storeTasks/reviews/storeReview'
import { managers } from './storeTasks/shared/managers'
import { uploads } from './storeTasks/shared/Uploads'
import { stickers } from './storeTasks/stickers/stickers'
import { supervisors } from './supervisors/supervisors'
import { sync } from './sync/sync'
import { twoPerson } from './twoPerson/twoPerson'
import { voicePicking } from './voicePicking/voicePicking'
import { wholesale } from './wholesale/wholesale'
import { zoneRefill } from './zoneRefill/zoneRefill'

/** Every area of the practice servers. Menus and the index of `/practice` follow this order. */
export const areas: PracticeArea[] = [
  // What every tool needs
  accounts,
  workStores,
  services,
  sync,
  printing,
  supervisors,
  serverLog,
  pictures,

  // Picking
  picking,
  voicePicking,
  greenBoxPicking,
  letterPicking,
  qualityCheck,
  wholesale,
  saleOrderPicking,
  grocery,
  preparation,

  // Replenishment
  replenishment,
  tasks,
  grouping,
  lineRefill,
  zoneRefill,
  twoPerson,

  // Division of goods
  freshDivision,
  lightReport,

  // Deliveries
  storeDelivery,
  deliveryRun,

  // Shop staff
  mail,
  sales,
  managers,
  uploads,
  returnedDevices,
  stickers,
  packages,
  posm,
  storeReview,
]
