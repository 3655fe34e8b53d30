// npm run bench: sizes and times of the first screens on a slowed phone, the deck and a long chat there, and what becomes
// of messages when the app ends while it sends them. Prints figures, fails nothing.
import { gzipSync } from 'node:zlib'
import type { Browser, Page } from '@playwright/test'
import { beginAs } from './begin-as.ts'
import { benchKills, benchThread } from './bench-chat.ts'
import { benchDeck, TOP_CARD } from './bench-deck.ts'
import { inBrowser } from './in-browser.ts'
import type { OwnBackend } from './own-backend.ts'

/** A middling phone on a weak network: processor 4 times slower, 1.6 Mbit/s, 150 ms. */
const PROFILE = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 94_000 }
/** Each figure is the median of so many starts. */
const RUNS = 5

interface Screen {
  name: string
  address: string
  /** Stands there once the screen can be used. */
  ready: string
  person?: string
}
const screens: Screen[] = [
  { name: 'app: sign-in', address: 'app/#/login', ready: 'form button[type=submit]' },
  { name: 'app: explorer', address: 'app/#/explorer', ready: TOP_CARD, person: 'ana' },
  { name: 'site: landing', address: 'site/', ready: '#app-header' },
  { name: 'site: sign-in', address: 'site/auth/login/', ready: 'form button[type=submit]' },
  { name: 'site: messages', address: 'site/messages/', ready: 'main li a', person: 'ana' },
]

/** What a page does until its screen can be used: what comes later delays nobody. */
async function start(browser: Browser, backend: OwnBackend, { address, ready, person }: Screen) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  await beginAs(context, person ? await backend.ask('POST', '/local/session', { of: person }) : undefined)
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', PROFILE)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })

  const replies: Promise<number>[] = []
  page.on('response', reply => {
    const isScript = reply.request().resourceType() === 'script'
    const size = isScript ? reply.body().then(body => gzipSync(body).length) : Promise.resolve(0)
    replies.push(size.catch(() => 0))
  })
  const [tree, ...rest] = address.split('/')
  const started = Date.now()
  await page.goto(`http://${tree}-bench.localhost:${backend.port}/${rest.join('/')}`, { waitUntil: 'commit' })
  await page.locator(ready).first().waitFor()
  const drawn = Date.now() - started
  const until = replies.slice()
  await page.locator('#pre-launch').waitFor({ state: 'detached' })
  const usable = Date.now() - started
  const scripts = (await Promise.all(until)).reduce((sum, size) => sum + size, 0)
  // The last picture may still be on its way.
  await page.waitForTimeout(500)
  const [paint, blocked] = [await lastPaint(page), await blockedTime(page, drawn)]
  await context.close()
  return {
    'scripts, KB compressed': scripts / 1024,
    requests: until.length,
    'largest paint, ms': paint,
    'blocked, ms': blocked,
    'can be used, ms': drawn,
    'with splash, ms': usable,
  }
}

/** What the browser has noted so far of such things. */
const noted = (page: Page, type: string) =>
  page.evaluate(
    type =>
      new Promise<{ startTime: number; duration: number }[]>(resolve => {
        new PerformanceObserver(list => resolve(list.getEntries().map(entry => entry.toJSON()))).observe({
          type,
          buffered: true,
        })
        setTimeout(() => resolve([]), 500)
      }),
    type,
  )
const lastPaint = async (page: Page) => (await noted(page, 'largest-contentful-paint')).at(-1)?.startTime ?? 0
/** For how long taps would have waited: what each task took beyond 50 ms. */
const blockedTime = async (page: Page, until: number) =>
  (await noted(page, 'longtask'))
    .filter(({ startTime }) => startTime < until)
    .reduce((sum, { duration }) => sum + duration - 50, 0)

const median = (values: number[]) => Math.round(values.sort((a, b) => a - b)[values.length >> 1]!)

await inBrowser(async (browser, backend) => {
  const rows: Record<string, string | number>[] = []
  for (const screen of screens) {
    const runs: Awaited<ReturnType<typeof start>>[] = []
    for (let run = 0; run < RUNS; run++) runs.push(await start(browser, backend, screen))
    const names = Object.keys(runs[0]!) as (keyof (typeof runs)[number])[]
    const figures = names.map(name => [name, median(runs.map(run => run[name]))])
    rows.push({ screen: screen.name, ...Object.fromEntries(figures) })
  }
  console.table(rows)
  console.table(await benchDeck(browser, backend))
  console.table(await benchThread(browser, backend))
  console.table(await benchKills(browser, backend))
})
