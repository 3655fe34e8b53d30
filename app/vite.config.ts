import { resolve } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { moduleEntries } from '../build/entries.ts'
import { OUT } from '../build/out.ts'
import { settings } from '../build/settings.ts'

export default defineConfig({
  root: 'app',
  base: './',
  publicDir: '../generated/public',
  plugins: [vue(), tailwindcss()],
  define: {
    ...settings,
    __SHARED_SCRIPTS__: JSON.stringify(moduleEntries().map(entry => `/${entry.js}.js`)),
  },
  build: {
    outDir: resolve(OUT, 'app'),
    emptyOutDir: true,
    target: 'es2022',
    sourcemap: true,
    reportCompressedSize: false,
    chunkSizeWarningLimit: 700,
  },
  server: { port: 5173, strictPort: true },
})
