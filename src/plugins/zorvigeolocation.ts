import type { App } from '@/app/App'

/** The native shell's position client, on every platform but iOS. */
export class zorvigeolocation {
  constructor(readonly app: App) {}

  /** 1 when the device's location service is on, 0 when it is off. */
  checkGPS(): Promise<unknown> {
    return this.#exec('checkGPS')
  }

  /** Latitude and longitude in degrees with a comma between; empty when no position is known. */
  getCurrentLocation(): Promise<unknown> {
    return this.#exec('getCurrentLocation')
  }

  /** Opens the device's location settings. */
  showSetting(): Promise<unknown> {
    return this.#exec('showSetting')
  }

  init(): Promise<unknown> {
    return this.#exec('init')
  }

  startService(): Promise<unknown> {
    return this.#exec('startService')
  }

  stopService(): Promise<unknown> {
    return this.#exec('stopService')
  }

  restartService(): Promise<unknown> {
    return this.#exec('restartService')
  }

  #exec(action: string): Promise<unknown> {
    return this.app.device.native.exec('GeoLocationClient', action, [])
  }
}
