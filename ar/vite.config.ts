import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'

/** A page of its own beside the program, whose pieces it shares none of. */
export default defineConfig({
  root: fileURLToPath(new URL('.', import.meta.url)),
  base: './',
  publicDir: false,
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('../app', import.meta.url)) } },
  build: {
    target: ['chrome109', 'safari16.4'],
    outDir: '../dist/ar',
    // The marker's pattern lies there already.
    emptyOutDir: false,
    chunkSizeWarningLimit: 800,
  },
})
