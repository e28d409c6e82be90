import { Part } from '@/app/Part'
import type { Point } from '@/device/maps'
import { failsAs } from '@/module/offlineapp/delivery/failsAs'
import { zorviGeoLocation, type PositionRecord } from '@/services/phone/position/zorviGeoLocation'

/** As the device gives it, and as it is stored and sent: numbers on iOS, texts elsewhere. */
export type Whereabouts = Required<Pick<PositionRecord, 'lat' | 'lng'>>

export function asPoint({ lat, lng }: Whereabouts): Point {
  return { lat: Number(lat), lng: Number(lng) }
}

/** Where the driver is, for one visit of the page. A position that isn't found fails with a text for the driver. */
export class DriverPosition extends Part {
  readonly #client = new zorviGeoLocation(this.app)

  /** Where the location service is off, or can't tell, its settings open, and the driver reads what to do after that. */
  async isSwitchedOn(): Promise<boolean> {
    if (this.app.root.IsIOS || Number(await this.#client.checkGPS().catch(console.warn)) === 1) return true
    this.#client.showSetting().catch(console.warn)
    this.app.alert('Vui lòng bật định vị (GPS), quay về trang chủ rồi mở lại chức năng này.')
    return false
  }

  /** May be a few minutes old. */
  recent(): Promise<Whereabouts> {
    return known(this.#client.getCurrentLocation(this.app.root.IsIOS))
  }

  fresh(): Promise<Whereabouts> {
    return known(this.#client.getNewLocation(this.app.root.IsIOS))
  }
}

const notFound = 'Không lấy được vị trí hiện tại.'

function known(asked: Promise<PositionRecord>): Promise<Whereabouts> {
  return failsAs(
    'geoLocation.getCurrentLocation',
    asked.catch(failInWords).then(({ lat, lng }) => {
      if (!Number(lat) || !Number(lng)) throw notFound
      return { lat: lat!, lng: lng! }
    }),
  )
}

/** The phone's own words are English. */
function failInWords(failure?: Partial<GeolocationPositionError>): never {
  console.warn(failure)
  const isRefused = failure?.code === 1
  throw isRefused ? 'Vui lòng cho phép KALTU truy cập vị trí trong CÀI ĐẶT (SETTING)' : notFound
}
