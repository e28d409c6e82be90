/*
 * Serves the settings document and the address for the internet check. Without a settings file,
 * each request gets common values at the origin the caller used, merged with what the areas add.
 * The delivery service builds its routes from `serverPaths` too, so a changed path reaches both
 * sides.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import type { Hono } from 'hono'
import type { PracticeArea, SomeSettings } from '../PracticeArea'
import type { World } from '../World'

/** Where each group of servers answers. */
export const serverPaths = {
  mobile: '/mobile',
  signOn: '/signon',
  online: '/online',
  warehouse: '/warehouse',
  logistics: '/logistics',
  gateway: '/gateway',
  local: '/local',
  print: '/print',
}

export const identityCodePassphrase = 'kaltu'

/** The app's settings: those of the file that the environment names, or all servers at the address that was asked. */
export function settings(routes: Hono, world: World, areas: PracticeArea[]): void {
  // Read once, while routes are registered: a missing file throws there, and later edits aren't
  // served. If the variable is unset or the file empty, the practice settings are sent.
  const own = process.env.SETTINGS && readFileSync(process.env.SETTINGS, 'utf8')
  routes.get('/settings.json', (c) =>
    own
      ? c.body(own, 200, { 'Content-Type': 'application/json' })
      : c.json(practiceSettings(new URL(c.req.url).origin, world, areas)),
  )
  routes.get('/internet', (c) => c.body(null, 204))
}

function practiceSettings(origin: string, world: World, areas: PracticeArea[]): SomeSettings {
  const servers = Object.entries(serverPaths).map(([name, path]) => [name, origin + path])
  const warehouses = [...world.stores].filter(([, store]) => store.isWarehouse)
  // A module is listed when its folder has a `routes.ts`, looked up from the working directory.
  const common: SomeSettings = {
    servers: Object.fromEntries(servers),
    contentUpdate: origin + '/updates/manifest.json',
    internetCheckHost: origin + '/internet',
    identityCodePassphrase,
    scaleServiceKey: 'practice',
    analyticsAddress: '',
    analyticsId: '',
    storeNames: Object.fromEntries(warehouses.map(([id, { name }]) => [id, name])),
    platform: 'Android',
    modules: readdirSync('src/module').filter((name) => existsSync(`src/module/${name}/routes.ts`)),
  }
  // Later areas win. `servers` is merged key by key, as a plain spread would let the pictures' `{
  // images }` replace all the other paths.
  return areas
    .map((area) => area.settings?.(origin, world) ?? {})
    .reduce((all, more) => ({ ...all, ...more, servers: { ...all.servers, ...more.servers } }), common)
}
