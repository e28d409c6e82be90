import { readFileSync } from 'node:fs'
import type { Hono } from 'hono'

const beside = (name: string) => readFileSync(new URL(name, import.meta.url), 'utf8')

const port = '/practice/lights/port.js'

/** `/practice/lights`: a controller of twelve lights, for the app in another window of the same browser. */
export function lightRoutes(routes: Hono): void {
  routes.get('/practice/lights', (c) => c.html(beside('lights.html')))
  routes.get(port, (c) => c.body(beside('port.js'), 200, { 'Content-Type': 'text/javascript; charset=utf-8' }))
}

/** The app's start page as the practice servers hand it out: its serial port leads to that controller. */
export function withLightPort(startPage: string): string {
  return startPage.replace('</head>', `<script src="${port}"></script></head>`)
}
