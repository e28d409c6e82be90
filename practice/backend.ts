import { Hono } from 'hono'
import { accounts, mobileDoors } from './accounts'
import { databases } from './databases'
import { menu } from './menu'
import { offlineBusiness } from './offlineBusiness'
import { online } from './online'
import { logisticsDoors } from './operations'
import { picking } from './picking'
import { printing } from './printing'
import { services } from './services'
import { serverPaths, settings } from './settings'
import { stockPage } from './stockPage'
import { workStores } from './workStores'
import { World } from './World'

/** One group of servers: adds its routes and keeps its state in the world. */
export type Area = (routes: Hono, world: World) => void

/** The doors come first: what stands before them would answer anyone. */
const areas: Area[] = [
  logisticsDoors,
  mobileDoors,
  accounts,
  services,
  settings,
  online,
  workStores,
  menu,
  databases,
  offlineBusiness,
  picking,
  printing,
  stockPage,
]

/** All of the group's servers on one origin, each under a path of its own. */
export function createBackend(world = new World()): Hono {
  const routes = new Hono()
  for (const area of areas) area(routes, world)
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

const ours = new Set(['/settings.json', '/internet', '/practice', ...Object.values(serverPaths)])

/** True for what these servers answer; all else on their origin is the app's own. */
export function answers(url: string): boolean {
  return ours.has(/^\/[^/?]*/.exec(url)?.[0] ?? '')
}
