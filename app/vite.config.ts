import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'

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
    outDir: '../dist/app',
    emptyOutDir: true,
    target: 'es2022',
    sourcemap: true,
    reportCompressedSize: false,
    chunkSizeWarningLimit: 700,
  },
  server: { port: 5173, strictPort: true },
})
