import { availableParallelism } from 'node:os'
import { defineConfig } from '@playwright/test'
import { chromiumPath } from './build/install.mjs'

export default defineConfig({
  testDir: 'e2e',
  testMatch: '**/*.e2e.ts',
  outputDir: process.env.OUT ? `${process.env.OUT}/test-results` : 'test-results',
  fullyParallel: true,
  // A window takes two cores while it starts.
  workers: Math.max(1, Math.floor(availableParallelism() / 2)),
  timeout: 90_000,
  // Waiting costs nothing where a test passes, and a busy machine needs it.
  expect: { timeout: 10_000 },
  forbidOnly: !!process.env.CI,
  // A busy machine may hit a time limit once; what fails twice is a fault. The summary names both.
  retries: 1,
  reporter: [['dot'], ['./e2e/kit/summary.ts']],
  use: {
    browserName: 'chromium',
    viewport: { width: 390, height: 844 },
    // Recording takes a third of the machine.
    trace: 'on-first-retry',
    launchOptions: {
      executablePath: chromiumPath(),
      args: [
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
        '--autoplay-policy=no-user-gesture-required',
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
      ],
    },
  },
})
