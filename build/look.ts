// npm run look -- ADDRESS... [--as NAME] [--width PX]... [--theme NAME]...: screenshots in shots/, light and dark: the
// app on a phone and on the smallest one with the largest text, the site from a phone to a wide desk.
// An address beginning with `app` is a route of the app (`app/#/login`), `site/explorer/` a page of the site.
import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { beginAs } from './begin-as.ts'
import { calmOf } from './calm.ts'
import { inBrowser } from './in-browser.ts'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string' },
    width: { type: 'string', multiple: true },
    theme: { type: 'string', multiple: true, default: ['light', 'dark'] },
    // The app's screens scroll by themselves: a tall phone shows all of one.
    height: { type: 'string' },
    full: { type: 'boolean' },
    scale: { type: 'string', default: '2' },
    out: { type: 'string', default: 'shots' },
  },
})
if (!positionals.length) {
  console.log(
    'npm run look -- app/#/login site/ [--as ana] [--width 390] [--theme dark] [--full] [--height 2400]',
  )
  process.exit()
}

/** Phones have a clock above and a bar below the page; the smallest one's owner reads the largest text, in px. */
const sizes = {
  app: [
    { width: 390, height: 844, top: 47, bottom: 34, text: 17 },
    { width: 320, height: 568, top: 20, bottom: 0, text: 21 },
  ],
  site: [
    { width: 390, height: 844 },
    { width: 768, height: 1024 },
    { width: 1024, height: 768 },
    { width: 1440, height: 900 },
    { width: 1920, height: 1080 },
  ].map(size => ({ ...size, top: 0, bottom: 0, text: 16 })),
}

await inBrowser(async (browser, backend) => {
  mkdirSync(values.out, { recursive: true })
  const tokens = values.as ? await backend.ask('POST', '/local/session', { of: values.as }) : undefined

  async function shoot(address: string, theme: string) {
    const [tree, ...rest] = address.split('/')
    const context = await browser.newContext({ deviceScaleFactor: Number(values.scale) })
    await beginAs(context, tokens)
    await context.addInitScript(stored => Object.assign(localStorage, stored), {
      theme,
      lu_consent_version: '1.0',
    })
    const page = await context.newPage()
    const devtools = await context.newCDPSession(page)
    page.on('pageerror', error => console.log(`${address}: ${error.message}`))
    page.on('console', message => message.type() === 'error' && console.log(`${address}: ${message.text()}`))
    const calm = calmOf(page)
    for (const { width, height, top, bottom, text } of sizes[tree === 'app' ? 'app' : 'site']) {
      if (values.width && !values.width.includes(String(width))) continue
      await page.setViewportSize({ width, height: Number(values.height ?? height) })
      await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: { top, bottom } })
      if (page.url() === 'about:blank')
        await page.goto(`http://${tree}-look.localhost:${backend.port}/${rest.join('/')}`)
      await page.locator('#pre-launch').waitFor({ state: 'detached' })
      await page.evaluate(
        ([size, all]) => {
          document.documentElement.style.setProperty('--lu-root-size', `${size}px`)
          if (all) for (const image of document.images) image.loading = 'eager'
        },
        [text, values.full] as const,
      )
      await calm()
      const file = `${address.replace(/[^a-z0-9]+/gi, '-').replace(/^-|-$/g, '')}-${width}-${theme}.png`
      await page.screenshot({ path: `${values.out}/${file}`, fullPage: values.full, animations: 'disabled' })
      console.log(`${values.out}/${file}`)
    }
    await context.close()
  }

  const shots = positionals.flatMap(address => values.theme.map(theme => () => shoot(address, theme)))
  const next = async () => {
    for (let shot = shots.shift(); shot; shot = shots.shift()) await shot()
  }
  await Promise.all([next(), next()])
})
