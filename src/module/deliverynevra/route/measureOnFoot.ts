import type { App } from '@/app/App'
import type { Point } from '@/device/maps'
import { geoCodeHelper } from '@/module/common/shared/geoCodeHelper'

/** Asks the maps service: for each point its kilometres to every point, or an empty row. */
export async function measureOnFoot(app: App, points: Point[]): Promise<number[][]> {
  const stops = points.map(({ lat, lng }) => ({ Lat: lat, Lng: lng, Distances: [] }))
  return (await app.use(geoCodeHelper).calDistanceByLatLng(stops)).map(({ Distances }) => Distances)
}
