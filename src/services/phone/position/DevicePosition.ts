import type { App } from '@/app/App'
import { zorvigeolocation } from '../nativePlugins'
import { askPosition, isRecent } from './zorviGeoLocation'

const fiveMinutes = 5 * 60_000

/** Keeps the app-wide position `myLatLng`. */
export class DevicePosition {
  constructor(readonly app: App) {}

  /**
   * Refreshes `myLatLng` unless it is less than 5 minutes old. False only when the location service is off; the
   * device's settings for it are then open. A position that can't be found leaves `myLatLng` as it was.
   */
  async GetLocation(): Promise<boolean> {
    const { app } = this
    const { root } = app
    if (isRecent(root.myLatLng, fiveMinutes)) return true
    if (!root.IsIOS && (await this.#isServiceOff())) {
      app.use(zorvigeolocation).showSetting().catch(console.warn)
      return false
    }
    try {
      const { lat = 0, lng = 0, createdate } = await askPosition(app, root.IsIOS)
      if (Number(lat) > 0) root.myLatLng = { lat, lng, createdate }
    } catch (failure) {
      console.warn(failure)
    }
    return true
  }

  /** A client that can't tell does not keep the position from being asked for. */
  async #isServiceOff(): Promise<boolean> {
    const answer = await this.app
      .use(zorvigeolocation)
      .checkGPS()
      .catch(() => 1)
    return String(answer) === '0'
  }
}
