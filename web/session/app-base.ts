/*
 * Gives a page's application its session. On mounting, the stored access token is held against the
 * clock, and its claims become `user` while it lasts. `apiCall` reads the token from storage again
 * for each request, and a 401 clears storage and state together before the browser goes to the
 * root page.
 */
import { readClaims } from '#core/page/token-clock.ts'
import type { AccessTokenClaims } from '#core/records/auth.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { LOCAL_API } from '../http/api-base.ts'

interface PageData {
  API: string
  user: AccessTokenClaims | null
  authenticated: boolean
  loading: boolean
  error: unknown
}
/**
 * The `this` of the methods below, which work only on an object holding both the data and the
 * methods.
 */
interface Page extends PageData {
  initializeAuth(): Promise<void>
  isTokenValid(token: string): boolean
  decodeToken(token: string): AccessTokenClaims | null
  handleAuthError(): void
}

const methods = {
  async initializeAuth(this: Page) {
    const token = localStorage.getItem(sessionKeys.accessToken)
    if (!token || !this.isTokenValid(token)) return
    this.authenticated = true
    this.user = this.decodeToken(token)
  },
  isTokenValid(this: Page, token: string): boolean {
    // `exp` counts seconds, `Date.now()` milliseconds. An unreadable token or one without `exp`
    // gives NaN, which is never greater, so it counts as invalid.
    return Number(this.decodeToken(token)?.exp) > Date.now() / 1000
  },
  decodeToken: (token: string) => readClaims(token),
  navigateTo(page: string) {
    location.assign(`/${page}`)
  },
  async apiCall(this: Page, endpoint: string, options: RequestInit = {}): Promise<unknown> {
    const token = localStorage.getItem(sessionKeys.accessToken)
    const headers = {
      'Content-Type': 'application/json',
      ...(token && { Authorization: `Bearer ${token}` }),
    }
    // `options` come last and win: a caller's own `headers` replace the whole set, the token's
    // included.
    const reply = await fetch(this.API + endpoint, { headers, ...options })
    if (reply.ok) return reply.json()
    // Leaving the page doesn't stop this function, so the caller still gets the error, with the
    // reply's text as its message.
    if (reply.status === 401) this.handleAuthError()
    throw new Error(await reply.text())
  },
  handleAuthError(this: Page) {
    localStorage.removeItem(sessionKeys.accessToken)
    this.authenticated = false
    this.user = null
    location.assign(`${location.origin}/`)
  },
  showToast(message: string, type = 'info') {
    console.log(`${type.toUpperCase()}: ${message}`)
  },
}

/** Options that a page's application can mix in: a signed-in flag, requests with the token, navigation. */
export const AppBase = {
  // A function, so that each application gets a state of its own.
  data: (): PageData => ({ API: LOCAL_API, user: null, authenticated: false, loading: false, error: null }),
  methods,
  async mounted(this: Page) {
    await this.initializeAuth()
  },
}
