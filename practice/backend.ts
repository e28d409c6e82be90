import { Hono } from 'hono'
import { logisticsDoors, mobileDoors } from './accounts/doors'
import { areas as allAreas } from './areas'
import { menus } from './deployment/menus'
import { settings } from './deployment/settings'
import { guideRoutes } from './guide/guideRoutes'
import { online } from './online/online'
import { World } from './World'

/** All of the group's servers on one origin, each under a path of its own. */
export function createBackend(world = new World(), areas = allAreas): Hono {
  for (const area of areas) area.prepare?.(world)
  world.received.bookings.push(...areas.flatMap((area) => area.books?.(world) ?? []))
  world.received.exceptions.push(...areas.flatMap((area) => area.booksInstead?.(world) ?? []))

  const routes = new Hono()
  // The doors come first: what stands before them would answer anyone.
  logisticsDoors(routes, world)
  mobileDoors(routes, world)
  for (const area of areas.toReversed()) area.routes?.(routes, world)
  for (const serve of [settings, menus, online, guideRoutes]) serve(routes, world, areas)
  routes.notFound((c) => {
    console.warn(`practice servers: nothing answers ${c.req.method} ${c.req.path}`)
    return c.text('Not found', 404)
  })
  routes.onError((error, c) => {
    console.error(`practice servers: ${c.req.method} ${c.req.path} failed:`, error)
    return c.text('Internal server error', 500)
  })
  return routes
}

/** True for what these servers answer; all else on their origin is the app's own. */
export function answers({ routes }: Hono, url: string): boolean {
  const firstPart = (path: string) => path.split(/[/?]/)[1]
  return routes.some(({ path }) => firstPart(path) === firstPart(url))
}
