// npm run look -- ADDRESS... [--as NAME] [--wait MS] [--height PX]: screenshots in shots/, phone and desktop size, light and dark.
// An address beginning with `app` is a route of the app (`app/#/login`), `site/explorer/` a page of the site.
import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { chromium } from '@playwright/test'
import { beginAs } from './begin-as.ts'
import { chromiumPath } from './install.mjs'
import { startBackend } from './own-backend.ts'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string' },
    wait: { type: 'string', default: '700' },
    full: { type: 'boolean' },
    // The app's screens scroll by themselves: a tall phone shows all of one.
    height: { type: 'string', default: '844' },
    out: { type: 'string', default: 'shots' },
  },
})
if (!positionals.length) {
  console.log('npm run look -- app/#/login site/ [--as ana] [--wait 700] [--full] [--height 2400]')
  process.exit()
}

const sizes = { phone: { width: 390, height: Number(values.height) }, desk: { width: 1440, height: 900 } }
const backend = await startBackend()
const browser = await chromium.launch({
  executablePath: chromiumPath(),
  args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
})
mkdirSync(values.out, { recursive: true })
const tokens = values.as ? await backend.ask('POST', '/local/session', { of: values.as }) : undefined

for (const address of positionals) {
  const [tree, ...rest] = address.split('/')
  for (const [size, viewport] of Object.entries(sizes))
    for (const theme of ['light', 'dark']) {
      if (tree === 'app' && size === 'desk') continue
      const context = await browser.newContext({ viewport, deviceScaleFactor: 2 })
      await beginAs(context, tokens)
      await context.addInitScript(theme => {
        localStorage.setItem('theme', theme)
        localStorage.setItem('lu_consent_version', '1.0')
      }, theme)
      const page = await context.newPage()
      page.on('pageerror', error => console.log(`${address}: ${error.message}`))
      page.on(
        'console',
        message => message.type() === 'error' && console.log(`${address}: ${message.text()}`),
      )
      await page.goto(`http://${tree}-look.localhost:${backend.port}/${rest.join('/')}`)
      if (tree === 'app')
        await page
          .locator('#pre-launch')
          .waitFor({ state: 'detached', timeout: 15_000 })
          .catch(() => {})
      await page.waitForTimeout(Number(values.wait))
      const name = `${address.replace(/[^a-z0-9]+/gi, '-').replace(/^-|-$/g, '')}-${size}-${theme}.png`
      await page.screenshot({ path: `${values.out}/${name}`, fullPage: values.full })
      console.log(`${values.out}/${name}`)
      await context.close()
    }
}
await browser.close()
backend.stop()
