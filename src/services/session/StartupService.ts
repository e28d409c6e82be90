import type { App } from '@/app/App'
import { Cache_DeviceInfo } from '@/app/storageKeys'
import { hasNetwork } from '@/device/network'
import { ContentUpdate } from '../phone/ContentUpdate'
import { DevicePosition } from '../phone/position/DevicePosition'
import { readAppVersion } from '../phone/readAppVersion'
import { Session } from './Session'
import { WorkStores } from './WorkStores'

/** Two presses of the back button within this time ask whether to leave the app. */
const backWindow = 3000
/** By then the phone has done what people wait for. */
const uploadAfter = 60_000

/** Wires the app to its device once that is ready, and brings the user's session in. */
export class StartupService {
  #tellUser = (_known: boolean) => {}
  /** Resolves with true once the user and their work stores are known, with false when nobody can sign in for want of a network. */
  readonly userKnown = new Promise<boolean>((resolve) => (this.#tellUser = resolve))

  constructor(readonly app: App) {}

  InitStartup(): void {
    this.app.device.events.on('ready', () => void this.#onDeviceReady())
    if (this.app.settings.uploadErrorLog) this.app.errorLog.AddErrorToDB(uploadAfter)
  }

  async #onDeviceReady(): Promise<void> {
    const { device, root } = this.app
    try {
      root.AppReadyForSync = false
      device.events.on('resume', () => this.#onResume())
      device.events.on('offline', () => this.#onOffline())
      device.events.on('online', () => this.#onOnline())
      device.events.on('backbutton', () => void this.onBackKeyDown())
      this.app.$localstorage.setObject(Cache_DeviceInfo, device.record)
      this.#setPlatform(device.record.platform)
      root.IsOnline = hasNetwork(device.network)
      root.kaltudata = root.IsIOS ? 'NoCloud/kaltudata' : 'kaltudata'
    } catch (error) {
      console.error(error)
      setTimeout(() => device.webView.hideSplashScreen(), 2000)
      return
    }
    void this.#readSession()
    void this.app.use(ContentUpdate).check()
  }

  #setPlatform(platform: string): void {
    const { root } = this.app
    const name = platform.toLowerCase()
    root.OSId = name === 'ios' ? 1 : name === 'android' ? 2 : 3
    root.IsIOS = root.OSId === 1
    root.IsAndroid = root.OSId === 2
    if (root.IsIOS) this.app.device.webView.fitIPhone()
  }

  /** The app version decides the folder of the session file, so it comes first; without one the last known decides. */
  async #readSession(): Promise<void> {
    const { app } = this
    try {
      await readAppVersion(app)
    } catch (error) {
      console.warn('Lỗi lấy phiên bản app : ' + String(error))
    }
    if (await app.use(Session).ReadContentFile('userdata/user.txt')) {
      await app
        .use(WorkStores)
        .InitWorkStore()
        .finally(() => this.#tellUser(true))
    } else if (!app.root.IsOnline) this.#tellUser(false)
  }

  #onResume(): void {
    if (this.app.root.IsOpenCamera) {
      this.app.root.IsOpenCamera = false
      return
    }
    void this.app.use(DevicePosition).GetLocation()
    void this.app.use(ContentUpdate).check()
  }

  #onOffline(): void {
    this.app.popups.turnOn('networkoffline')
    this.app.root.IsOnline = false
  }

  #onOnline(): void {
    this.app.root.IsOnline = true
    this.app.popups.turnOff('networkoffline')
  }

  /** One press goes back one page; the second within three seconds asks whether to leave. */
  async onBackKeyDown(): Promise<void> {
    const { root, device, pages } = this.app
    if (root.currentpath === '/login') return device.webView.exit()
    root.backbuttoncount++
    setTimeout(() => (root.backbuttoncount = 0), backWindow)
    if (root.backbuttoncount !== 2) return pages.back()
    if (await this.app.confirm('Bạn muốn thoát khỏi ứng dụng')) device.webView.exit()
    else root.backbuttoncount = 0
  }
}
