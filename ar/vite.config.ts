import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'

/** Built separately, so that it doesn't share code chunks with the main program. */
export default defineConfig({
  root: fileURLToPath(new URL('.', import.meta.url)),
  base: './',
  publicDir: false,
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('../app', import.meta.url)) } },
  build: {
    target: ['chrome109', 'safari16.4'],
    outDir: '../dist/ar',
    // The folder already contains the marker's pattern.
    emptyOutDir: false,
    chunkSizeWarningLimit: 800,
    license: { fileName: 'licenses.json' },
  },
})
