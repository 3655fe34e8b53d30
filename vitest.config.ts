import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { settings } from './build/settings.ts'

export default defineConfig({
  plugins: [vue()],
  define: { ...settings, __SHARED_SCRIPTS__: '[]' },
  test: {
    include: ['{app,web,core,backend,build}/**/*.test.ts'],
    environment: 'happy-dom',
    setupFiles: ['build/no-network.ts'],
    restoreMocks: true,
    testTimeout: 20_000,
    unstubGlobals: true,
  },
})
