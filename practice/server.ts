import { readdirSync, readFileSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { join, relative } from 'node:path'
import { serve } from '@hono/node-server'
import { getMimeType } from 'hono/utils/mime'
import { createBackend } from './backend'
import { World } from './World'

/**
 * The built app and the practice servers on one origin, for this machine alone. The app is read once, so that
 * a later build takes no file away from an open page.
 */
export async function startServer({ port = 0, world = new World() } = {}) {
  const files = readBuild()
  const routes = createBackend(world)
  routes.get('*', async (c, next) => {
    const name = c.req.path === '/' ? 'index.html' : c.req.path.slice(1)
    const content = files.get(name)
    if (!content) return next()
    return c.body(content, 200, {
      'Content-Type': getMimeType(name) ?? 'application/octet-stream',
      'Cache-Control': 'no-cache',
    })
  })
  const server = serve({ fetch: routes.fetch, port, hostname: '127.0.0.1' })
  await new Promise((resolve, reject) => server.once('listening', resolve).once('error', reject))
  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}`,
    /** The built app by file name, as it is handed out. */
    files,
    close: () => new Promise((resolve) => server.close(resolve)),
  }
}

function readBuild(): Map<string, Uint8Array<ArrayBuffer>> {
  const files = readdirSync('dist', { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile())
  return new Map(
    files.map((file) => {
      const path = join(file.parentPath, file.name)
      return [relative('dist', path).replaceAll('\\', '/'), new Uint8Array(readFileSync(path))]
    }),
  )
}
