import type { App } from '@/app/App'
import { zorvigeolocation } from '../nativePlugins'

/** Degrees are numbers on iOS and texts elsewhere. Without `lat` and `lng` the device knows no position. */
export interface PositionRecord {
  lat?: number | string
  lng?: number | string
  /** When the position arrived. */
  createdate?: Date
}

const minute = 60_000

/** The device's position, with a short memory. Each object has its own, so a page makes one for each visit. */
export class zorviGeoLocation {
  readonly #app: App
  #latlngResult: PositionRecord = {}

  constructor(app: App) {
    this.#app = app
  }

  /** A position of the last 3 minutes, or a new one. Look at `lat` before using it: it may be unknown. */
  async getCurrentLocation(isIOS: boolean): Promise<PositionRecord> {
    return isRecent(this.#latlngResult, 3 * minute) ? this.#latlngResult : this.getNewLocation(isIOS)
  }

  /** Asks the device anew. A position that it doesn't know leaves the last one in memory. */
  async getNewLocation(isIOS: boolean): Promise<PositionRecord> {
    const found = await askPosition(this.#app, isIOS)
    if (Number(found.lat) > 0) this.#latlngResult = found
    return found
  }

  /** 0 when the device's location service is off. */
  checkGPS(): Promise<unknown> {
    return this.#app.use(zorvigeolocation).checkGPS()
  }

  showSetting(): Promise<unknown> {
    return this.#app.use(zorvigeolocation).showSetting()
  }

  startService(): Promise<unknown> {
    return this.#app.use(zorvigeolocation).startService()
  }

  stopService(): Promise<unknown> {
    return this.#app.use(zorvigeolocation).stopService()
  }
}

export function isRecent({ lat, createdate }: PositionRecord, age: number): boolean {
  return Number(lat) > 0 && createdate !== undefined && Date.now() - createdate.getTime() < age
}

/** Asks the device anew. */
export async function askPosition(app: App, isIOS: boolean): Promise<PositionRecord> {
  if (isIOS) {
    const { latitude, longitude } = await app.device.position.getCurrentPosition({
      timeout: 10_000,
      enableHighAccuracy: true,
    })
    return { lat: latitude, lng: longitude, createdate: new Date() }
  }
  const answer = await app.use(zorvigeolocation).getCurrentLocation()
  if (!answer) return {}
  const [lat, lng] = String(answer).split(',')
  return { lat, lng, createdate: new Date() }
}
