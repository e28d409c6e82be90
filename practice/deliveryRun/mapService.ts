/*
 * Serves map tiles, a directions page and a routing service that answers `table` with distances
 * and `route` with a path. The routing switch is read on each request, so a change in the guide
 * takes effect at once.
 */
import type { Hono } from 'hono'
import type { World } from '../World'
import { DeliveryRuns } from './DeliveryRuns'

type Place = [lng: number, lat: number]

const metresPerDegree = 110_000
const tile = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256">
<rect width="256" height="256" fill="#e6e9df"/>
<path d="M0 64h256M0 192h256M64 0v256M192 0v256" stroke="#fff" stroke-width="10"/></svg>`

/** Maps of a town whose streets all run north or east. */
export function mapService(routes: Hono, world: World): void {
  const runs = world.use(DeliveryRuns)

  routes.get('/maps/tiles/:z/:x/:y', (c) => c.body(tile, 200, { 'Content-Type': 'image/svg+xml' }))
  routes.get('/maps/dir/', (c) => c.text(`Ứng dụng bản đồ dẫn đường đến ${c.req.query('destination')}`))

  routes.get('/maps/routing/:call{table|route}/v1/foot/:places', (c) => {
    if (runs.routing === 'overLimit') return c.json({ message: 'Too Many Requests' }, 429)
    const places = c.req
      .param('places')
      .split(';')
      .map((place) => place.split(',').map(Number) as Place)
    const { sources, destinations } = c.req.query()
    // Text that isn't a number fails here too, since comparisons with NaN are false.
    const isOnEarth = places.every(([lng, lat]) => Math.abs(lng) <= 180 && Math.abs(lat) <= 90)
    if (runs.routing === 'fails' || !isOnEarth || sources === '') return c.json({ code: 'InvalidQuery' }, 400)
    if (c.req.param('call') === 'route') {
      const [from, to] = places as [Place, Place]
      // The corner has the start's longitude and the goal's latitude: first north or south, then
      // east or west.
      return c.json({ code: 'Ok', routes: [{ geometry: { coordinates: [from, [from[0], to[1]], to] } }] })
    }
    // Picks places by index; without the parameter all of them count. Sources `0` with
    // destinations `1;2` give one row of two distances.
    const chosen = (numbers: string | undefined) =>
      numbers?.split(';').map((number) => places[Number(number)]!) ?? places
    return c.json({
      code: 'Ok',
      distances: chosen(sources).map((from) => chosen(destinations).map((to) => metres(from, to))),
    })
  })
}

function metres([lng, lat]: Place, [toLng, toLat]: Place): number {
  // Measures along the streets: 0.01° east and 0.02° north make 0.03 × 110,000 = 3,300 metres.
  return Math.round((Math.abs(toLng - lng) + Math.abs(toLat - lat)) * metresPerDegree)
}
