/*
 * Configures the Vite build and the Vitest run together, so tests go through the same Vue and
 * Quasar plugins and the same `@` alias as the built program.
 */
import { fileURLToPath } from 'node:url'
import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { codeSplitting } from './scripts/codeSplitting.ts'

/**
 * `defineConfig` comes from `vitest/config` because Vite's own type lacks the `test` key. `@/a.ts`
 * resolves to `app/a.ts` beside this config, whatever the working directory. A single
 * `expect.poll` gives up after 10 s, inside the 30 s test limit, so its own assertion error can
 * surface first.
 */
export default defineConfig({
  // The built program works below any address, and from the phone's own files.
  base: './',
  plugins: [
    vue({ template: { transformAssetUrls } }),
    quasar({ sassVariables: fileURLToPath(new URL('./app/styles/quasar-variables.sass', import.meta.url)) }),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('./app', import.meta.url)) } },
  publicDir: 'assets/public',
  build: {
    target: ['chrome109', 'safari16.4'],
    chunkSizeWarningLimit: 800,
    license: { fileName: 'licenses.json' },
    rolldownOptions: { output: { codeSplitting }, checks: { bundlerTimings: false } },
  },
  test: {
    include: ['app/**/*.test.ts', 'ar/**/*.test.ts', 'platform/**/*.test.ts', 'scripts/**/*.test.ts'],
    environment: 'happy-dom',
    setupFiles: ['tests/setup.ts'],
    // A busy machine may be late.
    testTimeout: 30_000,
    hookTimeout: 30_000,
    expect: { poll: { timeout: 10_000 } },
  },
})
