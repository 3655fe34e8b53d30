import { existsSync } from 'node:fs'
import { type Browser, chromium } from '@playwright/test'
import { chromiumPath, installChromium } from './install.mjs'
import { OUT } from './out.ts'
import { type OwnBackend, startBackend } from './own-backend.ts'

/** Does something with the built system in a browser. Backend and browser end with it, also when it fails. */
export async function inBrowser(work: (browser: Browser, backend: OwnBackend) => Promise<void>) {
  if (!existsSync(`${OUT}/app/index.html`)) throw new Error(`Nothing is built in ${OUT}: npm run build`)
  installChromium()
  const backend = await startBackend()
  try {
    const browser = await chromium.launch({
      executablePath: chromiumPath(),
      args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
    })
    await work(browser, backend).finally(() => browser.close())
  } finally {
    backend.stop()
  }
}
