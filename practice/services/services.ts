import type { Hono } from 'hono'
import { foldVietnamese } from '@/lib/text'
import type { ServerVersion } from '@/module/common/shared/versions'
import type { Notification, NotificationSetting } from '@/module/notification/shared/NotificationService'
import { erpEntry } from '../deployment/menus'
import { webService } from '../operations'
import type { PracticeArea } from '../PracticeArea'
import { storePlace } from '../sales/customers'
import type { World } from '../World'

/** What the mobile web services know beside accounts. */
export class Services {
  /** The newest version of the app. */
  released: ServerVersion = { Version: '2.9.10', IsUpgradeAll: false, StoreIDList: '' }

  versionNotes = [
    { Version: '2.9.10', Note: '<ul><li>Lấy hàng nhiều đơn nhanh hơn</li><li>Sửa lỗi in tem thùng</li></ul>' },
    { Version: '2.9.9', Note: '<p>Thêm chức năng <b>chia hàng tươi sống</b>.</p>' },
  ]

  notifications: Notification[] = [
    {
      NotifyID: 1,
      Title: 'Đơn giao hàng mới',
      Message: 'Đơn 15 cần giao trước 17:00 hôm nay.',
      IsReceive: false,
      RedirectURL: '#/delivery',
    },
    {
      NotifyID: 2,
      Title: 'Kho Bình Dương',
      Message: 'Khu B kiểm kệ từ 14:00. Vui lòng hoàn tất đơn đang lấy trước giờ này.',
      IsReceive: false,
      RedirectURL: '#/whs',
    },
    {
      NotifyID: 3,
      Title: 'Bảo hành tại nhà',
      Message: 'Phiếu 207 đã được duyệt: https://files.test/1BxiMVs0XRA5nFMdKvBdBZjgmUUqptlbs74OgvE2upms',
      IsReceive: true,
      RedirectURL: '#/warranty',
    },
  ]

  notificationSettings: NotificationSetting[] = [
    { InternalNotifyTypeName: 'Giao hàng', IsActive: true },
    { InternalNotifyTypeName: 'Kho', IsActive: true },
    { InternalNotifyTypeName: 'Bảo hành', IsActive: false },
  ]
}

/** Notifications, versions of the app and look-ups. */
export const services: PracticeArea = {
  routes: serviceRoutes,
  erpMenu: (person, { stores }) =>
    stores.get(person.StoreID)?.isWarehouse ? [] : [erpEntry(33, 'Chọn siêu thị', 'storechange')],
}

function serviceRoutes(routes: Hono, world: World): void {
  const services = world.use(Services)
  const common = '/mobile/Common/'
  const erp = '/mobile/ERP/Wendo.asmx/'
  const matches = (text: string, keyword: string) => foldVietnamese(text).includes(foldVietnamese(keyword))

  webService(routes, common + 'SystemSvc.asmx/GetLastestVersion', 'record', () => services.released)
  webService(routes, common + 'SystemSvc.asmx/GetTopVersionInfo', 'text', () => services.versionNotes)
  routes.get('/mobile/file/android/kaltu.apk', (c) => c.body('the installer would be here'))

  const notifications = common + 'Notification.asmx/'
  webService(routes, notifications + 'GetNotifyByUser', 'text', () => services.notifications)
  webService(routes, notifications + 'GetAllNotifyNotRead', 'text', () => [
    { NotReadCount: services.notifications.filter((row) => !row.IsReceive).length },
  ])
  webService<{ NotifyID: number; isDelete: boolean }>(
    routes,
    notifications + 'UpdateNotifyRead',
    'record',
    ({ NotifyID, isDelete }) => {
      const notification = services.notifications.find((row) => row.NotifyID === Number(NotifyID))
      if (!notification) return 'error'
      notification.IsReceive = true
      if (isDelete) services.notifications = services.notifications.filter((row) => row !== notification)
      return 'succeed'
    },
  )
  webService(routes, notifications + 'GetUserNotifySetting', 'text', () => services.notificationSettings)
  webService<{ arrNotifySettingBo: NotificationSetting[] }>(
    routes,
    notifications + 'UpdateUserNotifySetting',
    'record',
    ({ arrNotifySettingBo }) => {
      services.notificationSettings = arrNotifySettingBo
      return 'succeed'
    },
  )

  const records = [...world.stores].map(([storeIDField, { name, info }]) => ({
    storeIDField,
    storeNameField: name,
    storeShortNameField: name,
    siteIDField: 3,
    ...storePlace,
    ...info,
  }))
  webService<{ strKeyword: string }>(routes, common + 'Search.asmx/SearchAllStoreNew', 'record', ({ strKeyword }) =>
    records.filter((store) => matches(`${store.storeIDField} ${store.storeNameField}`, strKeyword)),
  )
  webService(routes, erp + 'LoadAllStore', 'text', () => records)
  webService<{ iStoreId: number }>(routes, erp + 'GetStoreByID', 'record', ({ iStoreId }) =>
    records.find((store) => store.storeIDField === iStoreId),
  )
}
