// npm run look -- ADDRESS... [--as NAME] [--wait MS] [--height PX]: screenshots in shots/, light and dark: the app on a
// phone and on a small one with large text, the site on a phone and a desktop.
// An address beginning with `app` is a route of the app (`app/#/login`), `site/explorer/` a page of the site.
import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { beginAs } from './begin-as.ts'
import { inBrowser } from './in-browser.ts'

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

/** Phones have a clock above and a bar below the page; the smallest one's owner reads large text. */
const phone = { width: 390, height: Number(values.height), top: 47, bottom: 34, text: 'default' }
const sizes = {
  app: { phone, small: { width: 320, height: 568, top: 20, bottom: 0, text: 'large' } },
  site: {
    phone: { ...phone, top: 0, bottom: 0 },
    desk: { width: 1440, height: 900, top: 0, bottom: 0, text: 'default' },
  },
}

await inBrowser(async (browser, backend) => {
  mkdirSync(values.out, { recursive: true })
  const tokens = values.as ? await backend.ask('POST', '/local/session', { of: values.as }) : undefined
  for (const address of positionals) {
    const [tree, ...rest] = address.split('/')
    for (const [name, size] of Object.entries(sizes[tree === 'app' ? 'app' : 'site']))
      for (const theme of ['light', 'dark']) {
        const { width, height, top, bottom, text } = size
        const context = await browser.newContext({ viewport: { width, height }, deviceScaleFactor: 2 })
        await beginAs(context, tokens)
        await context.addInitScript(stored => Object.assign(localStorage, stored), {
          theme,
          textScale: text,
          lu_consent_version: '1.0',
        })
        const page = await context.newPage()
        const devtools = await context.newCDPSession(page)
        await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: { top, bottom } })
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
        const file = `${address.replace(/[^a-z0-9]+/gi, '-').replace(/^-|-$/g, '')}-${name}-${theme}.png`
        await page.screenshot({ path: `${values.out}/${file}`, fullPage: values.full })
        console.log(`${values.out}/${file}`)
        await context.close()
      }
  }
})
