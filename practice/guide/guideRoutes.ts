/*
 * Serves the guide pages, their two static files and QR pictures, and applies the switches that a
 * page posts. Guides are built anew from the world for each request, so after a switch is set the
 * next page shows the new state.
 */
import { readFileSync } from 'node:fs'
import type { Hono } from 'hono'
import { generate } from 'lean-qr'
import { toSvgSource } from 'lean-qr/extras/svg'
import type { PracticeArea } from '../PracticeArea'
import type { World } from '../World'
import { guidePage, indexPage } from './pages'

/** `/practice`: an index, and for each tool how to use it, what the server holds and what can be switched. */
export function guideRoutes(routes: Hono, world: World, areas: PracticeArea[]): void {
  const guides = () => areas.flatMap((area) => area.guides?.(world) ?? [])
  const guideOf = (id: string) => guides().find((guide) => guide.id === id)

  for (const path of ['/practice', '/practice/']) routes.get(path, (c) => c.html(indexPage(guides())))
  for (const [name, type] of Object.entries({ 'guide.css': 'text/css', 'copy.js': 'text/javascript' })) {
    routes.get(`/practice/${name}`, (c) =>
      c.body(readFileSync(new URL(name, import.meta.url), 'utf8'), 200, { 'Content-Type': `${type}; charset=utf-8` }),
    )
  }
  // Has to be registered before `/practice/:id`, which would otherwise take `code.svg` for the id
  // of a guide. An empty text becomes a space, so that there is something to encode.
  routes.get('/practice/code.svg', (c) =>
    c.body(toSvgSource(generate(c.req.query('text') || ' '), { off: 'white' }), 200, {
      'Content-Type': 'image/svg+xml',
    }),
  )

  routes.get('/practice/:id', (c) => {
    const guide = guideOf(c.req.param('id'))
    return guide ? c.html(guidePage(guide)) : c.notFound()
  })
  routes.post('/practice/:id', async (c) => {
    const { label, value = '' } = await c.req.parseBody<Record<string, string>>()
    const chosen = guideOf(c.req.param('id'))?.switches?.find((one) => one.label === label)
    // A switch with options takes only their own keys; a typed one takes any text, and a missing
    // value arrives as an empty one.
    if (!chosen || (chosen.options && !Object.hasOwn(chosen.options, value))) return c.text('No such switch', 400)
    world.change(() => chosen.set(value))
    // Status 303 makes the browser fetch the page with GET, so reloading it doesn't set the switch
    // again.
    return c.redirect(`${c.req.path}#switches`, 303)
  })
}
