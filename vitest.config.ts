import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { settings } from './build/settings.ts'

export default defineConfig({
  plugins: [vue()],
  define: { ...settings, __SHARED_SCRIPTS__: '[]', __UNBUILT_GAMES__: '[]' },
  test: {
    // A fresh page for every file costs a tenth this way.
    pool: 'vmThreads',
    setupFiles: ['build/no-network.ts', 'build/locks.ts'],
    restoreMocks: true,
    testTimeout: 20_000,
    unstubGlobals: true,
    projects: [
      {
        extends: true,
        test: { name: 'pages', include: ['{app,web,ui}/**/*.test.ts'], environment: 'happy-dom' },
      },
      // A page around every file would cost more than the tests themselves.
      {
        extends: true,
        test: { name: 'plain', include: ['{core,backend,build}/**/*.test.ts'], environment: 'node' },
      },
    ],
  },
})
