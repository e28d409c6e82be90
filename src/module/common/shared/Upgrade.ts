import { Part } from '@/app/Part'
import type { StoreInfo } from '@/app/SessionRecord'
import {
  Cache_AppVersion,
  Cache_DeviceInfo,
  Cache_ServerVersion,
  Cache_StoreInfo,
  Cache_UrlFileInstall,
} from '@/app/storageKeys'
import type { DeviceRecord } from '@/device/deviceRecord'
import { InternetChecker } from '@/services/phone/nativePlugins'
import type { Failed } from '@/services/servers/failed'
import { operationsAt, servicePaths } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { dueVersion, type ServerVersion } from './versions'

/** What a release brought. */
export interface VersionNote {
  Version: string
  /** HTML */
  Note: string
}

const row = operationsAt(servicePaths.system, { auth: false })

const VersionService = webService({
  GetLastestVersion: row<object, ServerVersion>('GetLastestVersion', 'd'),
  GetTopVersionInfo: row<object, VersionNote[]>('GetTopVersionInfo', 'rows', undefined, { timeout: 10_000 }),
})

const installer = {
  folder: 'root',
  path: 'kaltu/apk/kaltu.apk',
  mediaType: 'application/vnd.android.package-archive',
} as const

/** Newer versions of the installed app itself; its pages are renewed by the content update. */
export class Upgrade extends Part {
  /** What the upgrade guide shows. */
  versionserver = ''
  urlimgguide = ''
  /** The installer is on its way. */
  downloading = false

  /** Undefined, and nothing is asked, on a device that doesn't say what it is. */
  async GetServerVersion(): Promise<ServerVersion | null | undefined | Failed> {
    return this.#platform() ? this.app.use(VersionService).GetLastestVersion({}) : undefined
  }

  /** Notes of the latest versions; undefined as above. */
  async GetTopVersionInfo(): Promise<VersionNote[] | undefined | Failed> {
    return this.#platform() ? this.app.use(VersionService).GetTopVersionInfo({}) : undefined
  }

  /** True when this user has to upgrade before signing in: the guide is open then. */
  ForceUpdateVersion(userName: string): boolean {
    return this.app.root.IsOnline && this.CheckUpgrade(userName)
  }

  /** Compares the versions kept last. Never throws: whatever is missing or broken lets the sign-in go on. */
  CheckUpgrade(userName: string): boolean {
    const { $localstorage, popups, pages, device } = this.app
    try {
      const server = $localstorage.getObject<ServerVersion>(Cache_ServerVersion)
      const platform = this.#platform()
      if (!server || !platform) return false
      const store = this.app.use(PersonalRecords).of(userName).getObject<StoreInfo>(Cache_StoreInfo)
      const version = dueVersion(server, platform, $localstorage.get(Cache_AppVersion) ?? '', store?.storeIDField)
      if (!version) return false
      if (platform === 'android') {
        pages.open('/login')
        this.versionserver = version
        this.urlimgguide = 'images/guide_install_android.png'
        popups.turnOn('modaloverlayupgrap')
        return true
      }
      popups.turnOff('modaloverlayupgrap')
      if (platform === 'ios') device.webView.openOutside(this.#iosInstallLink())
    } catch (error) {
      console.warn(error)
    }
    return false
  }

  /** Starts the installer and closes the app. False: it could not be fetched, and nothing has changed. */
  async upgradeInstall(): Promise<boolean> {
    const { device, popups } = this.app
    switch (this.#platform()) {
      case 'android':
        return this.#installAndroid()
      case 'ios':
        popups.turnOff('modaloverlayupgrap')
        device.webView.openOutside(this.#iosInstallLink())
        await this.app
          .use(InternetChecker)
          .ExitApp()
          .catch(() => {})
        return true
      case 'windowsphone':
        device.webView.exit()
        return true
      default:
        return false
    }
  }

  /** The guide's button: the session ends only once the new version can be installed. */
  async UpgradeKALTU(): Promise<void> {
    if (await this.upgradeInstall()) this.app.root.globals = null
  }

  async #installAndroid(): Promise<boolean> {
    const { config, device, $localstorage } = this.app
    const { folder, path, mediaType } = installer
    if (this.downloading) return false
    this.downloading = true
    try {
      const source = encodeURI(config.UrlVersion + '/file/android/kaltu.apk')
      await device.fileTransfer.download({ source, folder, path })
      $localstorage.set(Cache_UrlFileInstall, await device.fileOpener.open(folder, path, mediaType))
    } catch (error) {
      console.warn(error)
      this.app.alert('Không tải được file cài đặt. Vui lòng kiểm tra lại kết nối mạng và thử lại.')
      return false
    } finally {
      this.downloading = false
    }
    device.webView.exit()
    return true
  }

  #iosInstallLink(): string {
    return `itms-services://?action=download-manifest&url=${this.app.config.UrlVersion}/file/ios/KALTU.plist`
  }

  #platform(): string {
    return this.app.$localstorage.getObject<DeviceRecord>(Cache_DeviceInfo)?.platform?.toLowerCase() ?? ''
  }
}
