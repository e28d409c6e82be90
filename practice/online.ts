/*
 * Serves the sign-in page with its two scripts, the list of stores and the call that starts a
 * session. The page first fetches the stores to fill its form, then posts the name, password and
 * store.
 */
import { readFileSync } from 'node:fs'
import type { Hono } from 'hono'
import type { World } from './World'

/**
 * Resolved against this module, so the working directory does not matter, and read on each
 * request, so an edited page shows after a reload.
 */
const page = (name: string) => readFileSync(new URL(`online/${name}`, import.meta.url), 'utf8')

/** The online half of the app, as far as the app needs it: signing in and handing the user over. */
export function online(routes: Hono, world: World): void {
  for (const path of ['/online', '/online/']) routes.get(path, (c) => c.html(page('index.html')))
  for (const script of ['page.js', 'session.js']) {
    routes.get(`/online/${script}`, (c) =>
      c.body(page(script), 200, { 'Content-Type': 'text/javascript; charset=utf-8' }),
    )
  }

  // Sends only id and name, not the rest of a store.
  routes.get('/online/stores', (c) => c.json([...world.stores].map(([id, { name }]) => ({ id, name }))))

  routes.post('/online/session', async (c) => {
    const { UserName, password, StoreID } = await c.req.json<{ UserName: string; password: string; StoreID: number }>()
    const person = world.users.get(UserName)
    return person?.password === password
      ? c.json(world.signIn(person, StoreID))
      : c.json({ error: 'Sai tên đăng nhập hoặc mật khẩu.' }, 401)
  })
}
