import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

export default defineConfig({
  plugins: [vue()],
  define: { __API_ORIGIN__: '""' },
  test: {
    include: ['{app,web,core,backend,build}/**/*.test.ts'],
    environment: 'happy-dom',
    setupFiles: ['build/no-network.ts'],
    restoreMocks: true,
    unstubGlobals: true,
  },
})
