import { createHash } from 'node:crypto'
import { readdirSync, readFileSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs'
import { join } from 'node:path'
import { build, type Rolldown } from 'vite'

const sources = [
  'index.html',
  'src',
  'public',
  'vite.config.ts',
  'scripts/buildApp.ts',
  'scripts/chunks.js',
  'package-lock.json',
]

/** Builds the app into `dist`, which is replaced at once when the build is complete. Gives its scripts. */
export async function buildApp(): Promise<Rolldown.OutputChunk[]> {
  const started = new Date()
  const fresh = `.cache/build-${process.pid}`
  const { NODE_ENV = 'production' } = process.env
  // The browser tests build the app too, and Vitest would make it a development build.
  process.env.NODE_ENV = 'production'
  try {
    const built = await build({ logLevel: 'warn', build: { outDir: fresh, emptyOutDir: true } })
    await addServiceWorker(fresh)
    utimesSync(join(fresh, 'index.html'), started, started)
    rmSync('dist', { recursive: true, force: true })
    renameSync(fresh, 'dist')
    return (built as Rolldown.RolldownOutput).output.filter((file) => file.type === 'chunk')
  } finally {
    process.env.NODE_ENV = NODE_ENV
    rmSync(fresh, { recursive: true, force: true })
  }
}

/**
 * The service worker keeps the page's files on the device. It answers for those files alone, never for another path of
 * the same host, and a newer one takes over only when the app tells it to.
 */
async function addServiceWorker(folder: string): Promise<void> {
  // Loaded only here: it takes its time, and `npm start` seldom has to build.
  const { generateSW } = await import('workbox-build')
  const { warnings } = await generateSW({
    swDest: join(folder, 'sw.js'),
    globDirectory: folder,
    // A web server that refuses one of them keeps the app from working offline at all: only what it needs there.
    globPatterns: ['**/*.{js,css,html,wasm,svg,png}'],
    // Never needed without a network: the guide to a download, a helper of a file system that isn't used, and the
    // features that only work online.
    globIgnores: ['images/guide_install_android.png', 'assets/sqlite3-opfs-async-proxy-*.js', 'assets/online-*.js'],
    maximumFileSizeToCacheInBytes: 20_000_000,
    // The name of a file there changes with its content.
    dontCacheBustURLsMatching: /^assets\//,
    // Where a web server gives its start page for a missing script, the old release goes on. Pages have no `integrity`, since
    // a server may add to them.
    manifestTransforms: [
      (files) => ({
        manifest: files.map((file) =>
          file.url.startsWith('assets/') ? { ...file, integrity: integrityOf(join(folder, file.url)) } : file,
        ),
      }),
    ],
    // The start page opens whatever question follows its address.
    ignoreURLParametersMatching: [/./],
    clientsClaim: true,
    // It would delete the files of another copy below this address too. Those of a former release go without it.
    cleanupOutdatedCaches: false,
    inlineWorkboxRuntime: true,
    sourcemap: false,
  })
  // Such as a file that is too large: the app would lack it without a network.
  if (warnings.length > 0) throw new Error(warnings.join('\n'))
}

function integrityOf(path: string): string {
  return 'sha256-' + createHash('sha256').update(readFileSync(path)).digest('base64')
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
