import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Manifest } from 'vite'

/** Bytes of script, gzipped, that the built app loads until the home page shows. */
export function startWeight(): number {
  const manifest = JSON.parse(readFileSync('dist/.vite/manifest.json', 'utf8')) as Manifest
  const chunks = new Set<string>()
  const follow = (name: string) => {
    const chunk = manifest[name]
    if (!chunk) throw new Error(`The build has no chunk ${name}.`)
    if (chunks.has(chunk.file)) return
    chunks.add(chunk.file)
    chunk.imports?.forEach(follow)
  }
  ;['index.html', 'src/module/home/home.vue'].forEach(follow)
  return [...chunks].reduce((sum, file) => sum + gzipSync(readFileSync('dist/' + file)).length, 0)
}
