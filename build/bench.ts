// npm run bench: sizes and times of the first screens on a slowed phone. Prints figures, fails nothing.
import { gzipSync } from 'node:zlib'
import { chromium } from '@playwright/test'
import { beginAs } from './begin-as.ts'
import { benchDeck } from './bench-deck.ts'
import { chromiumPath } from './install.mjs'
import { startBackend } from './own-backend.ts'

/** A middling phone on a weak network: processor 4 times slower, 1.6 Mbit/s, 150 ms. */
const PROFILE = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 94_000 }

const screens = [
  { name: 'app: sign-in', address: 'app/#/login', ready: 'form button[type=submit]', person: undefined },
  { name: 'app: explorer', address: 'app/#/explorer', ready: '#app main, #app [role=main]', person: 'ana' },
  { name: 'site: landing', address: 'site/', ready: 'h1', person: undefined },
  {
    name: 'site: sign-in',
    address: 'site/auth/login/',
    ready: 'form button[type=submit]',
    person: undefined,
  },
]

const backend = await startBackend()
const browser = await chromium.launch({ executablePath: chromiumPath() })
const rows = []
for (const { name, address, ready, person } of screens) {
  const tokens = person ? await backend.ask('POST', '/local/session', { of: person }) : undefined
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  await beginAs(context, tokens)
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', PROFILE)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  // What is fetched after the screen stands doesn't delay it.
  let standing = false
  let scripts = 0
  const sizes: Promise<void>[] = []
  page.on('response', reply => {
    if (!standing && reply.request().resourceType() === 'script')
      sizes.push(
        reply.body().then(
          body => {
            scripts += gzipSync(body).length
          },
          () => {},
        ),
      )
  })
  const [tree, ...rest] = address.split('/')
  const started = Date.now()
  await page.goto(`http://${tree}-bench.localhost:${backend.port}/${rest.join('/')}`, { waitUntil: 'commit' })
  await page
    .locator(ready)
    .first()
    .waitFor({ timeout: 30_000 })
    .catch(() => {})
  const there = Date.now() - started
  standing = true
  const splash = page.locator('#pre-launch')
  await splash.waitFor({ state: 'detached', timeout: 15_000 }).catch(() => {})
  const usable = Date.now() - started
  await page.waitForTimeout(500)
  await Promise.all(sizes)
  const paint = await page.evaluate(
    () =>
      new Promise<number>(resolve => {
        new PerformanceObserver(list => resolve(Math.round(list.getEntries().at(-1)!.startTime))).observe({
          type: 'largest-contentful-paint',
          buffered: true,
        })
        setTimeout(() => resolve(0), 500)
      }),
  )
  rows.push({
    screen: name,
    'scripts, KB compressed': Math.round(scripts / 1024),
    'largest paint, ms': paint,
    'drawn, ms': there,
    'usable with splash, ms': tree === 'app' ? usable : there,
  })
  await context.close()
}
console.table(rows)
console.table(await benchDeck(browser, backend))
await browser.close()
backend.stop()
