/*
 * Registers the delivery and map routes on one router, points the app's map settings at the same
 * origin, and supplies the guide built from the world's runs.
 */
import type { PracticeArea } from '../PracticeArea'
import { deliveryRunGuide } from './deliveryRunGuide'
import { deliveryService } from './deliveryService'
import { mapService } from './mapService'

/** A driver's run: the delivery service and the maps. */
export const deliveryRun: PracticeArea = {
  routes(routes, world) {
    deliveryService(routes, world)
    mapService(routes, world)
  },
  settings: (origin) => ({
    maps: { tiles: `${origin}/maps/tiles/{z}/{x}/{y}`, routing: `${origin}/maps/routing`, directions: origin },
  }),
  guides: (world) => [deliveryRunGuide(world)],
}
