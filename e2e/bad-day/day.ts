import type { Browser, BrowserContext, Page } from '@playwright/test'
import { expect, type Local, shortenSplash } from '../kit/fixtures.ts'
import { start } from '../kit/page-state.ts'

/** After so long the app no longer waits for an answer, in milliseconds. */
const TOO_LATE = 10_500

type Request = [method: 'POST' | 'PUT', path: string]

export interface Step {
  /** What the backend is asked for it, once a time: the day's faults befall this request. */
  asks: Request
  /**
   * Somebody does one thing, and goes on as people do until it is done. What sends the request goes through `befall`:
   * afterwards the app may be another window, at its start.
   */
  live: (who: Phone, befall: (deed: () => Promise<unknown>) => Promise<void>) => Promise<void>
  /** In the evening, all is well again and both have started their app anew: what must hold. */
  holds: () => Promise<void>
}
/** A new day: what happened in the last one is forgotten. */
export type NewStep = (day: Day) => Step

export interface Day {
  local: Local
  ana: Phone
  ben: Phone
  /** The same for the same seed. */
  random: Random
}

/** One person's phone: the app on it comes and goes, what it keeps stays. */
export class Phone {
  page!: Page
  private constructor(
    readonly owner: string,
    readonly context: BrowserContext,
    private readonly local: Local,
  ) {}

  static async of(owner: string, browser: Browser, local: Local) {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
    await shortenSplash(context)
    await context.addInitScript(() => sessionStorage.setItem('explorer_location_asked', '1'))
    await context.clock.install()
    await local.signIn(context, owner)
    const phone = new Phone(owner, context, local)
    await phone.startAnew()
    return phone
  }

  /** The app ends without a word, and is opened again. */
  async startAnew() {
    await this.page?.close()
    this.page = await this.context.newPage()
    const match = this.page.getByRole('dialog', { name: "It's a Match!" })
    await this.page.addLocatorHandler(match, () => this.page.keyboard.press('Escape'))
    await start(this.page, this.local)
  }

  /** Goes to a screen. One that is open already is opened anew. */
  async open(address: string) {
    await this.page.goto('about:blank')
    await start(this.page, this.local, address)
  }

  button = (name: string | RegExp) => this.page.getByRole('button', { name, exact: true })

  /** Tries again whenever that can be done, as people do, until it is over. */
  async insist(attempt: () => Promise<unknown>, isOver: () => Promise<boolean>) {
    this.page.setDefaultTimeout(1000)
    await expect(async () => {
      if (!(await isOver())) await attempt().catch(() => {})
      expect(await isOver()).toBe(true)
    }).toPass({ timeout: 60_000 })
    this.page.setDefaultTimeout(0)
  }
}

const isFor =
  ([method, path]: Request) =>
  (request: { method: () => string; url: () => string }) =>
    request.method() === method && new URL(request.url()).pathname === path

type Fault = (local: Local, phone: Phone, asked: Request, deed: () => Promise<unknown>) => Promise<void>

/** What a bad day brings. */
export const faults = {
  /** The backend has done it, but its answer gets lost. */
  async lost(_, { page }, asked, deed) {
    const place = (url: URL) => url.pathname === asked[1]
    await page.route(place, async route => {
      if (!isFor(asked)(route.request())) return route.fallback()
      // Node knows no names of our own.
      await route.fetch({
        url: route
          .request()
          .url()
          .replace(/\/\/[^:]+/, '//127.0.0.1'),
      })
      await page.unroute(place)
      await route.abort()
    })
    const isLost = page.waitForEvent('requestfailed', isFor(asked))
    await deed()
    await isLost
  },
  /** The backend takes it when the app no longer waits. */
  async late(local, { page }, asked, deed) {
    await local.post('/local/reply', { method: asked[0], path: asked[1], delay_ms: 1500 })
    const isAsked = page.waitForRequest(isFor(asked))
    await deed()
    await isAsked
    await page.clock.fastForward(TOO_LATE)
  },
  async refused(local, { page }, asked, deed) {
    await local.post('/local/reply', { method: asked[0], path: asked[1], status: 500 })
    const isRefused = page.waitForResponse(reply => isFor(asked)(reply.request()))
    await deed()
    await isRefused
  },
  async cut(_, { context }, __, deed) {
    await context.setOffline(true)
    await deed()
    await context.setOffline(false)
  },
  async killed(_, phone, __, deed) {
    await deed()
    await phone.startAnew()
  },
  async 'killed without a network'(_, phone, __, deed) {
    await phone.context.setOffline(true)
    await deed()
    await phone.page.close()
    await phone.context.setOffline(false)
    await phone.startAnew()
  },
} satisfies Record<string, Fault>

/** Numbers that look like chance, but are the same for the same seed (mulberry32). */
export class Random {
  constructor(private state: number) {}
  /** From 0 to below `end`. */
  below(end: number) {
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return Math.floor((((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32) * end)
  }
  oneOf = <Thing>(things: readonly Thing[]) => things[this.below(things.length)]!
  shuffled<Thing>(things: readonly Thing[]) {
    const left = [...things]
    return things.map(() => left.splice(this.below(left.length), 1)[0]!)
  }
}
