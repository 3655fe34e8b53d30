import { type BrowserContext, test as base, type Page } from '@playwright/test'
import { beginAs } from '#build/begin-as.ts'
import { type OwnBackend, startBackend } from '#build/own-backend.ts'

export { expect } from '@playwright/test'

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

/** Every worker has a backend of its own; every test starts with its state fresh and with host names of its own. */
export const test = base.extend<
  { local: Local; wholeSplash: boolean; cookieBar: boolean },
  { backend: OwnBackend }
>({
  // The app's launch splash goes as soon as a screen stands behind it, unless a test wants to see all of it.
  wholeSplash: [false, { option: true }],
  // Visitors have answered about cookies, unless a test wants to be asked.
  cookieBar: [false, { option: true }],
  context: async ({ context, wholeSplash, cookieBar }, use) => {
    if (!cookieBar)
      await context.addInitScript(() => {
        if (location.hostname.startsWith('site')) localStorage.setItem('lu_consent_version', '1.0')
      })
    if (!wholeSplash)
      await context.addInitScript(() => {
        const exit = () => window.dispatchEvent(new CustomEvent('lu:pre-launch-exit'))
        window.addEventListener('lu:splash-overlay-painted', () => setTimeout(exit))
      })
    await use(context)
  },
  backend: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the needed fixtures from the pattern
    async ({}, use) => {
      const backend = await startBackend()
      await use(backend)
      backend.stop()
    },
    { scope: 'worker' },
  ],
  local: async ({ backend }, use) => {
    await backend.ask('POST', '/local/reset')
    const n = ++count
    const at = (tree: string) => `http://${tree}-${n}.localhost:${backend.port}`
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
        await beginAs(context, tokens)
        return tokens
      },
    })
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
