import type { App } from '@/app/App'
import type { DistanceMatrix, Point } from '@/device/maps'

/** A place of the delivery run. */
export interface Stop {
  /** Degrees. */
  Lat: number
  Lng: number
  /** Kilometres on foot to every place of the list, in its order; empty while unknown. */
  Distances: number[]
}

/** The maps service answers at most this many distances at once. */
const mostElements = 100
/** A second apart: the maps service may still be loading. */
const attempts = 6

/** Walking distances between the places of a delivery run. */
export class geoCodeHelper {
  constructor(readonly app: App) {}

  /**
   * Fills in the distances from the first places, as many as one request allows, and gives the same list back. It
   * stays as it is when the service's quota is used up. Rejects with a text when there is no maps service or it refuses.
   */
  async calDistanceByLatLng(lstLocation: Stop[]): Promise<Stop[]> {
    const places = lstLocation.map(({ Lat, Lng }) => ({ lat: Lat, lng: Lng }))
    const origins = places.slice(0, Math.floor(mostElements / places.length))
    const { status, rows } = await this.#ask(origins, places)
    if (status === 'OVER_QUERY_LIMIT') return lstLocation
    if (status !== 'OK' || rows.length === 0) throw status
    for (const [index, { elements }] of rows.entries()) {
      lstLocation[index]!.Distances = elements.map(({ status, distance }) =>
        status === 'OK' && distance ? distance.value / 1000 : 0,
      )
    }
    return lstLocation
  }

  async #ask(origins: Point[], destinations: Point[]): Promise<DistanceMatrix> {
    for (let attempt = 1; attempt <= attempts; attempt++) {
      if (attempt > 1) await this.app.life.wait(1000)
      const matrix = await this.app.device.maps.walkingDistances(origins, destinations)
      if (matrix) return matrix
    }
    throw 'Không load được google api'
  }
}
