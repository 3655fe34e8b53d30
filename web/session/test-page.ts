import { vi } from 'vitest'

const encode = (value: unknown) => btoa(JSON.stringify(value)).replace(/\+/g, '-').replace(/\//g, '_')

/** An access token of that person; `seconds` until it expires. */
export const tokenOf = (uid: number, seconds = 900, mark = '') =>
  `h.${encode({ uid, exp: Math.floor(Date.now() / 1000) + seconds, mark })}.s`

export const answer = (body: unknown, status = 200) =>
  new Response(typeof body === 'string' ? body : JSON.stringify(body), { status })

/** What a page has put on the window, which goes on after it here. */
const listeners: (() => void)[] = []
function forgetLastPage() {
  for (const remove of listeners.splice(0)) remove()
  const add = window.addEventListener.bind(window)
  vi.spyOn(window, 'addEventListener').mockImplementation((...given: Parameters<typeof add>) => {
    add(...given)
    listeners.push(() => window.removeEventListener(...given))
  })
}

type Backend = (path: string, init: RequestInit, address: string) => Response | Promise<Response>

/** A page fresh from loading, with the session's modules and a backend that the test plays. */
export async function openPage(backend: Backend, path = '/explorer/') {
  vi.resetModules()
  forgetLastPage()
  localStorage.clear()
  sessionStorage.clear()
  const place = Object.assign(new URL(path, 'https://site.test'), {
    replace(address: string) {
      place.href = new URL(address, place).href
    },
    reload: vi.fn(),
  })
  vi.stubGlobal('location', place)
  const fetch = vi.fn(async (address: string, init: RequestInit = {}) =>
    backend(new URL(address, location.href).pathname, init, address),
  )
  vi.stubGlobal('fetch', fetch)
  window.AppConfig = { API_BASE_URL: 'https://api.test', getDeviceFingerprint: () => 'f1' } as never
  const toLogin = vi.fn()
  const warn = vi.fn()
  window.NavigationUtils = { redirectToLogin: toLogin } as never
  window.ToastUtils = { showOnce: warn } as never
  await import('./auth.ts')
  await import('#web/http/api.ts')
  await import('./profile-cache.ts')
  return {
    auth: window.AuthUtils!,
    api: window.ApiUtils!,
    profiles: window.ProfileCache!,
    toLogin,
    warn,
    /** Paths asked so far, in order. */
    asked: () => fetch.mock.calls.map(([address]) => new URL(address, location.href).pathname),
    /** Options of every request to that path. */
    sent: (wanted: string) =>
      fetch.mock.calls
        .filter(([address]) => new URL(address, location.href).pathname === wanted)
        .map(([, init]) => ({ ...init, headers: new Headers(init?.headers) })),
    signIn(token: string, refresh = 'r1') {
      localStorage.setItem('jwt', token)
      localStorage.setItem('refresh_token', refresh)
    },
  }
}

/** A reply that the test sends when it wants. */
export function later() {
  let send!: (reply: Response) => void
  const reply = new Promise<Response>(resolve => {
    send = resolve
  })
  return { reply, send }
}
