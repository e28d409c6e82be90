import type { AddressInfo, Socket } from 'node:net'
import { serve } from '@hono/node-server'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { createBackend } from './backend'
import { appFiles, packed, readBuild } from './deployment/appFiles'
import { withLightPort } from './saleOrders/lights/lightRoutes'
import { World } from './World'

/**
 * The built app and the practice servers on one origin, for this machine alone. The app is read once, so that
 * a later build takes no file away from an open page. `compressed` costs seconds after a build: most tests go without.
 */
export async function startServer({ port = 0, world = new World(), compressed = false } = {}) {
  const files = readBuild()
  const startPage = withLightPort(new TextDecoder().decode(files.get('index.html')))
  files.set('index.html', new TextEncoder().encode(startPage))
  const backend = createBackend(world)
  const routes = new Hono()
  // With gzip, all that doesn't come packed already.
  if (compressed) routes.use(compress({ contentTypeFilter: (type) => !/^image\/(png|jpeg)/.test(type) }))
  routes.get('*', appFiles(files, compressed ? await packed(files) : new Map()))
  routes.all('*', (c) => backend.fetch(c.req.raw))
  const server = serve({ fetch: routes.fetch, port, hostname: '127.0.0.1' })
  const sockets: Socket[] = []
  server.on('connection', (socket) => sockets.push(socket))
  await new Promise((resolve, reject) => server.once('listening', resolve).once('error', reject))
  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}`,
    /** The built app by file name, as it is handed out. */
    files,
    /** Bytes that went out so far, with their headers. */
    sent: () => sockets.reduce((sum, { bytesWritten }) => sum + bytesWritten, 0),
    close: () => new Promise((resolve) => server.close(resolve)),
  }
}
