import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export default defineConfig({
  base: './',
  plugins: [vue()],
  resolve: {
    alias: { '@': folder('src'), '@practice': folder('practice'), '@tests': folder('tests') },
  },
  optimizeDeps: { entries: ['index.html'], exclude: ['@sqlite.org/sqlite-wasm'] },
  worker: { format: 'es' },
  build: { target: 'es2022', manifest: true },
  test: {
    projects: [
      { extends: true, test: { name: 'unit', include: ['{src,practice}/**/*.test.ts'] } },
      {
        extends: true,
        test: {
          name: 'roads',
          include: ['tests/**/*.road.ts'],
          benchmark: { include: ['tests/**/*.bench.ts'] },
          globalSetup: 'tests/support/chromium.ts',
          // Roads mostly wait: for the page, and for the app's own timers.
          sequence: { concurrent: true },
          testTimeout: 60_000,
        },
      },
    ],
  },
})
