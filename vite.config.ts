import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { VitePWA } from 'vite-plugin-pwa'
import { defineConfig } from 'vitest/config'
import { chunkFileName, chunks } from './scripts/chunks.js'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export default defineConfig({
  base: './',
  plugins: [
    vue({
      features: { optionsAPI: false },
      // The elements of the date picker are no components of ours.
      template: { compilerOptions: { isCustomElement: (tag) => tag.startsWith('calendar-') } },
    }),
    // When the build fails, the service worker's fails too, and only that one's error would be shown.
    { name: 'reason of a failure', buildEnd: (error) => error && console.error(error.message) },
    keptOnDevice(),
  ],
  resolve: {
    alias: { '@': folder('src'), '@practice': folder('practice'), '@tests': folder('tests') },
  },
  optimizeDeps: { entries: ['index.html'], exclude: ['@sqlite.org/sqlite-wasm'] },
  worker: { format: 'es', rolldownOptions: { checks: { bundlerTimings: false } } },
  build: {
    target: 'es2022',
    cssCodeSplit: false,
    rolldownOptions: {
      checks: { bundlerTimings: false },
      output: { chunkFileNames: chunkFileName, codeSplitting: { groups: chunks } },
    },
  },
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          include: ['{src,practice}/**/*.test.ts'],
          // The files share their modules, which halves the time: no module keeps state of its own.
          pool: 'threads',
          isolate: false,
          unstubGlobals: true,
          testTimeout: 120_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'roads',
          include: ['tests/**/*.road.ts'],
          globalSetup: 'tests/support/chromium.ts',
          // A phone keeps more than one core busy: two roads of a file at once, and a file for every three cores.
          maxConcurrency: 2,
          maxWorkers: Math.ceil(availableParallelism() / 3),
          sequence: { groupOrder: 1 },
          // Only for what hangs: each step of a road has its own limit, and a busy machine takes several times as long.
          testTimeout: 300_000,
          hookTimeout: 300_000,
          expect: { poll: { timeout: 30_000 } },
        },
      },
      {
        extends: true,
        test: {
          name: 'budgets',
          include: ['tests/budgets/*.bench.ts'],
          globalSetup: 'tests/support/chromium.ts',
          sequence: { groupOrder: 2 },
          testTimeout: 600_000,
        },
      },
    ],
  },
})

/**
 * The service worker that keeps the page's files on the device. It answers for those files alone, never for another path
 * of the same host, and a newer one takes over only when the app tells it to.
 */
function keptOnDevice() {
  return VitePWA({
    injectRegister: false,
    registerType: 'prompt',
    manifest: false,
    workbox: {
      globPatterns: ['**/*.{js,css,html,wasm,svg,png,webmanifest}'],
      // Never needed without a network: the guide to a download, a helper of a file system that isn't used, and the
      // features that only work online.
      globIgnores: ['images/guide_install_android.png', 'assets/sqlite3-opfs-async-proxy-*.js', 'assets/online-*.js'],
      maximumFileSizeToCacheInBytes: 20_000_000,
      // The start page opens whatever question follows its address.
      ignoreURLParametersMatching: [/./],
      navigateFallback: null,
      clientsClaim: true,
      // It would delete the files of another copy below this address too. Those of a former release go without it.
      cleanupOutdatedCaches: false,
      inlineWorkboxRuntime: true,
    },
  })
}
