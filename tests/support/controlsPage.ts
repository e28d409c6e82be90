import { rmSync } from 'node:fs'
import { build, preview } from 'vite'

/**
 * Builds and serves the page that holds every control. Built, it is a handful of files, which load on a busy machine
 * as well; a development server would send hundreds.
 */
export async function serveControlsPage() {
  const shared = { root: 'tests/controls', configFile: 'vite.config.ts', logLevel: 'error' } as const
  const outDir = `${process.cwd()}/.cache/controls-${process.pid}`
  await build({ ...shared, build: { outDir, emptyOutDir: true } })
  const server = await preview({ ...shared, build: { outDir }, preview: { port: 0 } })
  return {
    address: server.resolvedUrls!.local[0]!,
    async close() {
      await server.close()
      rmSync(outDir, { recursive: true })
    },
  }
}
