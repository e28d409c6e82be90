import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Manifest } from 'vite'

const home = 'src/module/home/home.vue'
/** Stands around the pages that work on the local database. Every page of their features is weighed with it. */
const engine = 'src/module/offlineapp/engine/OfflineAppPage.vue'
const onLocalDatabase = /^src\/module\/(whs|deliverynevra|offlineapp)\//
/** A page that shares its file with others has no path to go by: it is weighed with the engine, to be on the safe side. */
const withEngine = (page: string) => (onLocalDatabase.test(page) || !page.startsWith('src/') ? [page, engine] : [page])
/** The code reader and the map. The database engine is a worker, which the manifest doesn't follow. */
const exempt = ['cameraScan', 'leaflet']

/** Bytes of script, gzipped, that the built app loads until the home page shows, and what each page can load beyond. */
export function scriptWeights(): { start: number; pages: { name: string; weight: number }[] } {
  const manifest = JSON.parse(readFileSync('dist/.vite/manifest.json', 'utf8')) as Manifest
  const chunk = (name: string) => {
    if (!manifest[name]) throw new Error(`The build has no chunk ${name}.`)
    return manifest[name]
  }
  const reach = (names: string[], next: (name: string) => string[]) => {
    const found = new Set(names)
    for (const name of found) for (const other of next(name)) found.add(other)
    return [...found]
  }
  const imports = (name: string) => chunk(name).imports ?? []
  const later = (name: string) => chunk(name).dynamicImports ?? []
  const weigh = (names: string[]) =>
    names.reduce((sum, name) => sum + gzipSync(readFileSync('dist/' + chunk(name).file)).length, 0)

  const shell = reach(['index.html'], imports)
  const counts = (name: string) => !shell.includes(name) && !exempt.includes(chunk(name).name ?? '')
  const pages = shell
    .flatMap(later)
    .flatMap((name) => (name.endsWith('/routes.ts') ? later(name) : name))
    .filter(counts)
  return {
    start: weigh(reach([...shell, home], imports)),
    pages: [...new Set(pages)].map((name) => ({
      name,
      weight: weigh(reach(withEngine(name), (one) => [...imports(one), ...later(one)].filter(counts))),
    })),
  }
}
