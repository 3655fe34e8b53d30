/*
 * Opens a test page around the site's real header markup, answers its requests from a table and
 * gives tests a fake socket to send events through. `openWithHeader` puts replies, sounds,
 * connection and token in place before it imports the header, so that the header finds them when
 * it first runs.
 */
import { vi } from 'vitest'
import markup from '#web/public/components/header.html?raw'
import { FakeConnection } from '#web/realtime/fake-connection.ts'
import { answer, openPage } from '#web/session/test-page.ts'

export const byId = (id: string) => document.getElementById(id)!
export const click = (id: string) => byId(id).click()
export const isHidden = (id: string) => byId(id).classList.contains('hidden')
/** Lets everything run that waits for answers which are there already. */
export const settle = async () => {
  // Thirty microtask turns carry chained awaits to their end without a real delay. Work behind a
  // timer is not run by this.
  for (let i = 0; i < 30; i++) await Promise.resolve()
}

export const ana = {
  user_id: 1,
  profile_secure_id: 'a1',
  nick_name: 'Ana',
  reputation_score: 73,
  trust_tier: 'established',
  is_verified_identity: true,
}

type Replies = Record<string, unknown>

/** A page with the site's header in it. Replies by path; a function is asked anew each time. */
export async function openWithHeader(token: string | null, given: Replies = {}, path = '/explorer/') {
  // The test's own replies come last and replace a default with the same path.
  const replies: Replies = {
    '/components/header.html': markup,
    '/api/profile/me': ana,
    '/api/profile/settings/me': {},
    '/api/notifications/unread-count': { count: 0 },
    '/api/schedule/invitations/received/count': { count: 0 },
    ...given,
  }
  document.body.innerHTML = '<div id="app-header-container"></div>'
  const page = await openPage(asked => {
    // Looked up at each request, so a test can change the returned `replies` while the page is
    // open. A path that isn't listed gets a 404.
    const reply = replies[asked]
    return typeof reply === 'function' ? reply() : reply === undefined ? answer({}, 404) : answer(reply)
  }, path)
  window.SoundUtils = {
    playMessageReceived: vi.fn(async () => {}),
    playMatchAlert: vi.fn(async () => {}),
    playNotification: vi.fn(async () => {}),
  } as never
  const navigateTo = vi.fn()
  Object.assign(window.NavigationUtils!, { navigateTo })
  const connection = new FakeConnection()
  window.GlobalSocketManager = { socket: connection } as never
  if (token) page.signIn(token)
  await import('./header.ts')
  await settle()
  // Counts exact paths only: a path with a query string is a different one.
  const count = (wanted: string) => page.asked().filter(asked => asked === wanted).length
  return { ...page, header: window.HeaderComponent!, connection, navigateTo, count, replies }
}
