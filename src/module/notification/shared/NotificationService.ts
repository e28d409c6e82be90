import { Cache_NotifyType } from '@/app/storageKeys'
import { bage } from '@/services/phone/nativePlugins'
import { failed } from '@/services/servers/failed'
import { operationsAt, systemOperation } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'
import { PageFunctions } from '@/services/session/PageFunctions'

export interface Notification {
  NotifyID: number
  Title: string
  Message: string
  /** It has been read. */
  IsReceive: boolean
  /** Page that it is about: "#/delivery/15". */
  RedirectURL: string
}

/** One type of notifications, switched on or off. Goes back to the server whole. */
export interface NotificationSetting {
  InternalNotifyTypeName: string
  IsActive: boolean
}

/** Unread notifications of one type. */
interface UnreadCount {
  NotReadCount: number | string
}

/** A device of the staff, as the system service keeps it. */
interface DeviceInfo {
  UUID: string
  Username: string
  Imei: string
  Serial: string
  AddressMac: string
  AccountId: string
  Phone: string
  IsActive: boolean
  DeviceToken: string
  Platform: string
  PlatformVersion: string
  Model: string
  AppVersion: string
}

interface ReadMark {
  NotifyID: number | string
  isDelete: boolean
}

const row = operationsAt('/Common/Notification.asmx/')

const NotificationOperations = webService({
  InsertLogInternalDevice: systemOperation<{ objInDiviceLog: DeviceInfo }, string>(
    'InsertLogInternalDevice',
    'd',
    'Lỗi  - NotificationService.AddDeviceInfo',
  ),
  GetAllNotifyNotRead: row<{ strUsername: string }, UnreadCount[]>(
    'GetAllNotifyNotRead',
    'rows',
    'Lỗi  - NotificationService.GetAllNotifyNotRead',
  ),
  UpdateNotifyReaded: readMark('UpdateNotifyReaded'),
  DeleteNotify: readMark('DeleteNotify'),
  GetNotifyByUser: row<{ strUsername: string }, Notification[]>(
    'GetNotifyByUser',
    'rows',
    'Lỗi Notification.GetNotifyByUser',
  ),
  GetUserNotifySetting: row<{ strUsername: string }, NotificationSetting[]>(
    'GetUserNotifySetting',
    'rows',
    'Lỗi Notification.GetNotifySetting',
  ),
})

/** Marking as read and deleting are one operation of the server. */
function readMark(name: string) {
  return row<ReadMark, string>('UpdateNotifyRead', 'd', 'Lỗi  - NotificationService.' + name)
}

/** Notifications of the signed-in user, and this device at the push service. */
export class NotificationService extends webService({
  AddNotificationStore: row<{ objNT: object }, string>(
    'AddNotificationStore',
    'd',
    'Lỗi - NotificationService.AddNotificationStore',
  ),
  /** Unlinks the device from whoever used it last: 1 done, 0 not. */
  DeleteCurrentUser: row<{ strDeviceToken: string }, 0 | 1>(
    'DeleteCurrentUser',
    'json',
    'Lỗi Notification.DeleteCurrentUser',
    { auth: false },
  ),
  /** Gives a user the settings that everyone starts with. */
  InsertUserNotifySetting: row<{ strUsername: string }, string>(
    'InsertUserNotifySetting',
    'd',
    'Lỗi Notification.InsertUserNotifySetting',
    { auth: false },
  ),
  /** "succeed" when they are saved. */
  UpdateUserNotifySetting: row<{ arrNotifySettingBo: NotificationSetting[] }, string>(
    'UpdateUserNotifySetting',
    'd',
    'Lỗi Notification.UpdateUserNotifySetting',
  ),
}) {
  #appVersion = ''
  /** Whose unread count is shown. */
  #countedFor = ''

  get #operations() {
    return this.app.use(NotificationOperations)
  }

  get #username(): string {
    return this.app.root.globals?.currentUser?.username ?? ''
  }

  /** Asks the push service for this device's token; it comes as `global_device_token` of the root state. */
  async RegisterNotification(): Promise<void> {
    const { device, settings } = this.app
    const page = this.app.use(PageFunctions)
    const register = (options: object, success: (answer: never) => void, failure: (error: unknown) => void) =>
      device.push.register({ ...options }).then((answer) => success(answer as never), failure)
    const platform = device.record.platform.toLowerCase()
    try {
      if (platform === 'android') {
        await register(
          { senderID: settings.pushSenderId, ecb: 'onNotification' },
          page.androidSuccessHandler,
          page.androidErrorHandler,
        )
      } else if (platform === 'win32nt' || platform === 'windows') {
        await register(
          { channelName: 'com.kaltu.wendo', ecb: 'onNotificationWindows' },
          page.successHandler,
          page.errorHandler,
        )
      } else {
        await register(
          { badge: 'true', sound: 'true', alert: 'true', ecb: 'onNotificationAPN' },
          page.iosTokenHandler,
          page.iosErrorHandler,
        )
      }
    } catch (error) {
      this.app.errorLog.AddErrorLocal(
        'Lỗi đăng ký TokenDevice - NotificationService.RegisterNotification',
        String(error),
        JSON.stringify(device.record),
      )
    }
  }

  /** Tells the system service which device the user works on. */
  async AddDeviceInfo(DeviceToken: string): Promise<void> {
    const { device, root } = this.app
    if (!DeviceToken || !root.globals?.currentUser) return
    const version = device.appVersion.read().then((text) => void (this.#appVersion = text))
    await Promise.all([version.catch(() => {}), this.app.life.wait(1000)])
    const { uuid, version: PlatformVersion, platform, model } = device.record
    const objInDiviceLog: DeviceInfo = {
      UUID: uuid,
      Username: this.#username,
      Imei: '',
      Serial: '',
      AddressMac: '',
      AccountId: '',
      Phone: root.globals?.currentUser?.data?.PhoneNumber ?? '',
      IsActive: true,
      DeviceToken,
      Platform: platform,
      PlatformVersion,
      Model: model,
      AppVersion: this.#appVersion,
    }
    await this.#operations.InsertLogInternalDevice({ objInDiviceLog })
  }

  /** Brings the unread count up to date, in the header and on the app's icon. Without an answer it stays. */
  async GetAllNotifyNotRead(): Promise<void> {
    const { app } = this
    if (!app.root.globals?.currentUser?.Token) return
    const strUsername = this.#username
    if (this.#countedFor && this.#countedFor !== strUsername) app.root.totalnotify = 0
    this.#countedFor = strUsername
    const types = await this.#operations.GetAllNotifyNotRead({ strUsername })
    if (types === failed || strUsername !== this.#username) return
    try {
      const count = types.reduce((sum, { NotReadCount }) => sum + (Number.parseInt(String(NotReadCount), 10) || 0), 0)
      if (types.length > 0) app.$localstorage.setObject(Cache_NotifyType, types)
      app.root.totalnotify = count
      if (app.root.IsIOS) app.device.push.setBadge(count)
      else
        void app
          .use(bage)
          .setBadge(count)
          .catch(() => {})
    } catch (error) {
      app.errorLog.AddErrorLocal(
        'Lỗi lấy thông tin Notify - NotificationService.GetAllNotifyNotRead',
        String(error),
        '',
      )
    }
  }

  UpdateNotifyReaded(NotifyID: number | string) {
    return this.#operations.UpdateNotifyReaded({ NotifyID, isDelete: false })
  }

  /** Marks it as read, then brings the count up to date. */
  async markRead(NotifyID: number | string): Promise<void> {
    await this.UpdateNotifyReaded(NotifyID)
    await this.GetAllNotifyNotRead()
  }

  /** The answer is "succeed" once it is deleted. */
  DeleteNotify(NotifyID: number | string) {
    return this.#operations.DeleteNotify({ NotifyID, isDelete: true })
  }

  GetNotifyByUser() {
    return this.#operations.GetNotifyByUser({ strUsername: this.#username })
  }

  GetNotifySetting() {
    return this.#operations.GetUserNotifySetting({ strUsername: this.#username })
  }
}
