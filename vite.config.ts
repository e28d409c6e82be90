import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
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
          setupFiles: 'tests/support/unstubGlobals.ts',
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
