import { resolve } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { OUT } from '../build/out.ts'

export default defineConfig({
  root: 'app',
  base: './',
  publicDir: '../generated/public',
  plugins: [vue(), tailwindcss()],
  define: {
    // The origin that a phone build talks to; see checkApiOrigin for what is refused.
    __API_ORIGIN__: JSON.stringify(process.env.API_ORIGIN ?? ''),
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
