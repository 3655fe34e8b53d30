// How a test stays cheap (an app start costs as much as thirty clicks):
// - One start for one story: what somebody does in a row is one test, not a test a sentence.
// - `test.use({ warm: true })` for a file or a group that tries single controls, at `/local/examples/` or `#/dev/…`:
//   its tests share one open page, with empty storage for each. Not with `playPhone`, `page.clock` or two windows.
// - Rules without a screen are unit tests. What nobody sees in a browser needs none.
// - Whether whole pages are accessible is checked by `walk.e2e.ts`, for every address; others check parts that open.
// - Wait for what a person would see (`expect(…).toBeVisible()`, `expect.poll`), never for a time: a busy machine is
//   slower, an idle one quicker than the page. `isConnected` before an event is sent to a page, `atRest` before
//   anything is measured, `newFinger` for everything that is dragged.
import { type BrowserContext, test as base, type Disposable, type Page } from '@playwright/test'
import { ports } from '#backend/ports.ts'
import { beginAs } from '#build/begin-as.ts'
import { type OwnBackend, startBackend } from '#build/own-backend.ts'

export { expect } from '@playwright/test'

const PHONE = { width: 390, height: 844 }

/** Somebody to sign in as. */
interface Somebody {
  nickname: string
  email: string
  password: string
  user_id: number
  profile_secure_id: string
}

/** A request that reached the backend. */
interface Asked<Body> {
  method: string
  path: string
  query?: Record<string, string>
  body: Body
  status: number
  user_id: number | null
}

export interface Local {
  /** Addresses of this test's own app and site. */
  app: string
  site: string
  /** Asks the backend's own controls: `local.post('/local/emit', …)`. */
  get: <T = unknown>(path: string) => Promise<T>
  post: <T = unknown>(path: string, body?: unknown) => Promise<T>
  patch: <T = unknown>(path: string, body?: unknown) => Promise<T>
  person: (nickname: string) => Promise<Somebody>
  /** What was asked at an address so far, oldest first. */
  asked: <Body = unknown>(path: string, method?: string) => Promise<Asked<Body>[]>
  /** Makes every page of this context start signed in as that person; also their tokens. */
  signIn: (context: BrowserContext, nickname: string) => Promise<{ access_token: string }>
}

let count = 0

/** The launch splash goes as soon as a screen stands behind it. */
export const shortenSplash = (context: BrowserContext) =>
  context.addInitScript(() => {
    const exit = () => window.dispatchEvent(new CustomEvent('lu:pre-launch-exit'))
    window.addEventListener('lu:splash-overlay-painted', () => setTimeout(exit))
  })
export const answerCookies = (context: BrowserContext) =>
  context.addInitScript(() => {
    if (/^site|:8080$/.test(location.host)) localStorage.setItem('lu_consent_version', '1.0')
  })

/** Leaves a shared page as a new one would be. */
async function tidy(page: Page) {
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  await page.emulateMedia({ reducedMotion: null, colorScheme: null })
  await page.setViewportSize(PHONE)
  await page.context().clearCookies()
  // A picture: no script is left that could write anything more.
  await page.goto(new URL('/favicon.svg', page.url()).href)
  await page.evaluate(() => {
    localStorage.clear()
    sessionStorage.clear()
  })
}

/** Every worker has a backend of its own; every test starts with its state fresh and with host names of its own. */
export const test = base.extend<
  { local: Local; wholeSplash: boolean; cookieBar: boolean; warm: boolean; threePorts: boolean },
  { backend: OwnBackend; sharedPage: Page }
>({
  // Set for tests of the launch splash itself, which others don't wait for.
  wholeSplash: [false, { option: true }],
  // Visitors have answered about cookies, unless a test wants to be asked.
  cookieBar: [false, { option: true }],
  warm: [false, { option: true }],
  /** App, site and API have addresses of their own, as `npm start` serves them, not one for all. */
  threePorts: [false, { option: true }],
  context: async ({ context, wholeSplash, cookieBar, warm, sharedPage }, use) => {
    if (warm) return use(sharedPage.context())
    if (!cookieBar) await answerCookies(context)
    if (!wholeSplash) await shortenSplash(context)
    await use(context)
  },
  page: async ({ context, warm, sharedPage }, use) => {
    if (!warm) return use(await context.newPage())
    await use(sharedPage)
    await tidy(sharedPage)
  },
  // The known addresses lead to this worker's backend, whoever else uses those ports.
  browser: [
    async ({ playwright, launchOptions, backend }, use) => {
      const rules = Object.values(ports).map(port => `MAP localhost:${port} 127.0.0.1:${backend.port}`)
      const args = [...(launchOptions.args ?? []), `--host-resolver-rules=${rules.join(',')}`]
      const browser = await playwright.chromium.launch({ ...launchOptions, args })
      await use(browser)
      await browser.close()
    },
    { scope: 'worker' },
  ],
  sharedPage: [
    async ({ browser }, use) => {
      const context = await browser.newContext({ viewport: PHONE })
      await answerCookies(context)
      await shortenSplash(context)
      await use(await context.newPage())
      await context.close()
    },
    { scope: 'worker' },
  ],
  backend: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the needed fixtures from the pattern
    async ({}, use) => {
      const backend = await startBackend()
      await use(backend)
      backend.stop()
    },
    { scope: 'worker' },
  ],
  local: async ({ backend, warm, threePorts }, use) => {
    await backend.ask('POST', '/local/reset')
    // A browser keeps compiled scripts by host.
    const name = warm ? 'warm' : ++count
    const at = (tree: 'app' | 'site') =>
      `http://${threePorts ? `localhost:${ports[tree]}` : `${tree}-${name}.localhost:${backend.port}`}`
    const sessions: Disposable[] = []
    const get = <T>(path: string) => backend.ask('GET', path) as Promise<T>
    const post = <T>(path: string, body: unknown = {}) => backend.ask('POST', path, body) as Promise<T>
    await use({
      app: at('app'),
      site: at('site'),
      get,
      post,
      patch: (path, body) => backend.ask('PATCH', path, body) as never,
      person: async nickname =>
        (await get<Somebody[]>('/local/people')).find(person => person.nickname === nickname)!,
      asked: async <Body>(path: string, method?: string) =>
        (await get<Asked<Body>[]>('/local/log')).filter(
          entry => entry.path === path && (!method || entry.method === method),
        ),
      signIn: async (context, nickname) => {
        const tokens = await post<{ access_token: string; refresh_token: string }>('/local/session', {
          of: nickname,
        })
        sessions.push(await beginAs(context, tokens))
        return tokens
      },
    })
    if (warm) for (const session of sessions) await session.dispose()
  },
})

/** Collects what a page reports as wrong: console errors, uncaught errors, failed requests. */
export function troubles(page: Page): string[] {
  const found: string[] = []
  page.on(
    'console',
    message =>
      message.type() === 'error' && found.push(`console: ${message.text()} (${message.location().url})`),
  )
  page.on('pageerror', error => found.push(`error: ${error.message}`))
  page.on('response', reply => reply.status() >= 400 && found.push(`${reply.status()} ${reply.url()}`))
  return found
}
