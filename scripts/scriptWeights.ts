import { gzipSync } from 'node:zlib'
import type { Rolldown } from 'vite'

type Script = Rolldown.OutputChunk

/** The code reader and the map. The database engine is a worker, which is built apart. */
const exempt = ['cameraScan', 'leaflet']

/** Loaded with the first call of a web service, which any page may make. */
const ciphers = 'ciphers'

const holds = (pattern: RegExp) => (script: Script) =>
  script.moduleIds.some((id) => pattern.test(id.replaceAll('\\', '/')))
const isHome = holds(/src\/module\/home\/home\.vue/)
const isRouteTable = holds(/src\/(shell|module\/\w+)\/routes\.ts/)

/** Bytes of script, gzipped, that the built app loads until the home page shows, and what each page can load beyond. */
export function scriptWeights(scripts: Script[]): { start: number; pages: { name: string; weight: number }[] } {
  const named = (files: string[]) => scripts.filter(({ fileName }) => files.includes(fileName))
  const imports = (script: Script) => named(script.imports)
  const later = (script: Script) => named(script.dynamicImports)
  const reach = (first: Script[], next: (script: Script) => Script[]) => {
    const found = new Set(first)
    for (const script of found) for (const other of next(script)) found.add(other)
    return [...found]
  }
  const weigh = (some: Script[]) => some.reduce((sum, { code }) => sum + gzipSync(code).length, 0)

  const shell = reach(
    scripts.filter((script) => script.isEntry || isRouteTable(script)),
    imports,
  )
  const counts = (script: Script) => !shell.includes(script) && !exempt.includes(script.name)
  const loadedBy = (first: Script[]) => reach(first, (script) => [...imports(script), ...later(script)].filter(counts))
  return {
    start: weigh(reach([...shell, ...scripts.filter(isHome)], imports)),
    pages: [...new Set(shell.flatMap(later).filter(counts))].map((page) => ({
      name: page.name,
      weight: weigh(loadedBy([page, ...scripts.filter(({ name }) => name === ciphers)])),
    })),
  }
}
