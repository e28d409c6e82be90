import { Hono } from 'hono'
import { World } from './World'

/** One group of servers: adds its routes and keeps its state in the world. */
export type Area = (routes: Hono, world: World) => void

const areas: Area[] = []

/** All of the group's servers on one origin, each under a path of its own. */
export function createBackend(world = new World()): Hono {
  const routes = new Hono()
  for (const area of areas) area(routes, world)
  return routes
}
