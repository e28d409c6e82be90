import { readdirSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs'
import { join } from 'node:path'
import { build, type Rolldown } from 'vite'

const sources = ['index.html', 'src', 'public', 'vite.config.ts', 'scripts/chunks.js', 'package-lock.json']

/** Builds the app into `dist`, which is replaced at once when the build is complete. Gives its scripts. */
export async function buildApp(): Promise<Rolldown.OutputChunk[]> {
  const started = new Date()
  const fresh = `.cache/build-${process.pid}`
  const { NODE_ENV = 'production' } = process.env
  // The browser tests build the app too, and Vitest would make it a development build.
  process.env.NODE_ENV = 'production'
  try {
    const built = await build({ logLevel: 'warn', build: { outDir: fresh, emptyOutDir: true } })
    utimesSync(join(fresh, 'index.html'), started, started)
    rmSync('dist', { recursive: true, force: true })
    renameSync(fresh, 'dist')
    return (built as Rolldown.RolldownOutput).output.filter((file) => file.type === 'chunk')
  } finally {
    process.env.NODE_ENV = NODE_ENV
    rmSync(fresh, { recursive: true, force: true })
  }
}

/** The same, unless `dist` is newer than everything it is made of. */
export async function buildWhenChanged(): Promise<void> {
  const built = statSync('dist/index.html', { throwIfNoEntry: false })?.mtimeMs ?? 0
  if (Math.max(...sources.map(newest)) > built) await buildApp()
}

/** Latest change of a file or of anything in a folder; removing a file changes its folder. */
function newest(path: string): number {
  const state = statSync(path, { throwIfNoEntry: false })
  if (!state?.isDirectory()) return state?.mtimeMs ?? 0
  return Math.max(state.mtimeMs, ...readdirSync(path).map((name) => newest(join(path, name))))
}
