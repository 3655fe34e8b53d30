import { defineConfig } from '@playwright/test'
import { chromiumPath } from './build/install.mjs'

export default defineConfig({
  testDir: 'e2e',
  testMatch: '**/*.e2e.ts',
  outputDir: process.env.OUT ? `${process.env.OUT}/test-results` : 'test-results',
  fullyParallel: true,
  workers: process.env.CI ? 5 : 2,
  timeout: 90_000,
  expect: { timeout: process.env.CI ? 10_000 : 5000 },
  forbidOnly: !!process.env.CI,
  // A busy machine may hit a time limit once; what fails twice is a fault.
  retries: process.env.CI ? 1 : 0,
  reporter: [['dot'], ['./e2e/kit/summary.ts']],
  use: {
    browserName: 'chromium',
    viewport: { width: 390, height: 844 },
    // Recording takes a third of the machine.
    trace: process.env.CI ? 'on-first-retry' : 'retain-on-failure',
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
