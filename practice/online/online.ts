/*
 * Serves the sign-in page and its scripts, the stores, the sign-in call and the step scripts that
 * the practice areas bring along. The page asks `/online/steps` for the known names and imports a
 * step's script only if its name is listed. The list and the script routes come from the same
 * entries, so a listed step has its route.
 */
import { readFileSync } from 'node:fs'
import type { Hono } from 'hono'
import type { PracticeArea } from '../PracticeArea'
import type { World } from '../World'

const beside = (name: string) => new URL(name, import.meta.url)

/** The online half of the app, as far as the app needs it: signing in and handing the user over. */
export function online(routes: Hono, world: World, areas: PracticeArea[]): void {
  for (const path of ['/online', '/online/'])
    routes.get(path, (c) => c.html(readFileSync(beside('index.html'), 'utf8')))

  // Reads the file on each request, so an edited script shows after a reload. The type has to be
  // JavaScript, or browsers refuse it as a module.
  const script = (path: string, file: URL) =>
    routes.get(path, (c) =>
      c.body(readFileSync(file, 'utf8'), 200, { 'Content-Type': 'text/javascript; charset=utf-8' }),
    )
  for (const name of ['page.js', 'session.js']) script(`/online/${name}`, beside(name))
  // An area without steps of its own adds nothing.
  const steps = areas.flatMap(({ onlineSteps = {} }) => Object.entries(onlineSteps))
  for (const [name, file] of steps) script(`/online/steps/${name}.js`, file)
  routes.get('/online/steps', (c) => c.json(steps.map(([name]) => name)))

  routes.get('/online/stores', (c) => c.json([...world.stores].map(([id, { name }]) => ({ id, name }))))

  routes.post('/online/session', async (c) => {
    // Parses the body whatever its content type; the page posts its JSON without naming one.
    const { UserName, password, StoreID } = await c.req.json<{ UserName: string; password: string; StoreID: number }>()
    const person = world.users.get(UserName)
    return person?.password === password
      ? c.json(world.signIn(person, StoreID))
      : c.json({ error: 'Sai tên đăng nhập hoặc mật khẩu.' }, 401)
  })
}
