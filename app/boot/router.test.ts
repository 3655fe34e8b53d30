/*
 * Sends the app's one router to an address with given entries in localStorage and checks where the
 * navigation ends. Redirects and guards are the real ones; the screens are emptied, and the window
 * globals that read a profile or renew a session are stubbed. The router and its history live on
 * from test to test, so the setup clears both storages and moves to a neutral address first.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { router } from './router.ts'

// A table row without a built screen gets undefined as its component, and the types don't show it.
// The loop below has already run by then, but it replaces existing screens only, so a gap still
// shows.
it('has a screen for every route', () => {
  const empty = router.getRoutes().filter(({ name, components }) => name && !components?.default)
  expect(empty.map(({ name }) => name)).toEqual([])
})

// Where a navigation ends is the question here, not what the screens draw.
for (const route of router.getRoutes())
  if (route.components?.default) route.components.default = { render: () => null }

const token = (claims: object) => `x.${btoa(JSON.stringify(claims))}.x`
/**
 * A token's end counts in whole seconds, Date.now() in milliseconds: at 1,700,000,000,500 ms, 60
 * gives 1,700,000,060.
 */
const inSeconds = (n: number) => Math.floor(Date.now() / 1000) + n
const session = { jwt: token({ exp: inSeconds(60) }) }
const onboarded = { ...session, onboarding_completed: '1' }
const member = { ...onboarded, edu_dismissed: '["safety_primer"]' }

const getProfile = vi.fn()
beforeEach(async () => {
  localStorage.clear()
  sessionStorage.clear()
  getProfile.mockReset().mockResolvedValue({ onboarding_completed: false })
  vi.stubGlobal('ProfileCache', { getProfile, isCacheValid: () => false })
  // vue-router drops a push to the address already open without asking the guards. Leaving the
  // last test's address makes the next push a real navigation.
  await router.replace('/terms')
})

/**
 * Fills the storage before the push, because the guard reads it on the way. Keys from an earlier
 * call in the same test stay.
 */
async function open(address: string, stored: Record<string, string>) {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value)
  await router.push(address)
  return router.currentRoute.value.fullPath
}

// In the return address only the # is escaped: bare, it would end the query, while / and ? may
// stand in a value. The old profile address keeps ?from=push although its redirect returns a path
// alone, since vue-router carries the query over.
it.each<[what: string, stored: Record<string, string>, address: string, lands: string]>([
  ['the very first start', {}, '/', '/welcome'],
  [
    'a later start',
    { lu_launched_before: '1' },
    '/games?invite=7#top',
    '/login?return=/games?invite=7%23top',
  ],
  ['a token that has run out', { jwt: token({ exp: inSeconds(-1) }) }, '/explorer', '/welcome'],
  ['a token without an end', { jwt: token({ uid: 1 }) }, '/explorer', '/welcome'],
  ['signed in, the sign-in', member, '/login', '/explorer'],
  ['signed in, a check of the account', member, '/verify/liveness', '/verify/liveness'],
  ['signed in, a new password', member, '/reset-password?token=t', '/reset-password?token=t'],
  ['not onboarded', session, '/games', '/onboarding'],
  ['not onboarded, a step before the app', session, '/allow-location', '/allow-location'],
  [
    'with new terms to accept, whatever comes',
    { ...member, lu_terms_needed: '1' },
    '/inbox',
    '/accept-terms',
  ],
  ['onboarded already', member, '/onboarding', '/explorer'],
  ['without the safety primer', { ...onboarded, edu_dismissed: '[]' }, '/profile', '/safety-primer'],
  ['with an unreadable list of tips', { ...onboarded, edu_dismissed: '{' }, '/profile', '/profile'],
  ['an old address of a profile', member, '/discovery/abc123?from=push', '/explorer/abc123?from=push'],
  ['an old name', member, '/spotlight', '/live'],
  ['an unknown address', member, '/no/such/path', '/explorer'],
])('%s', async (_, stored, address, lands) => {
  expect(await open(address, stored)).toBe(lands)
})

it('leads nobody into the first steps whose profile can’t be read, and asks once for a while', async () => {
  // With the setup's answer of false, the same session would end at /onboarding; null leaves the
  // question open.
  getProfile.mockResolvedValue(null)
  expect(await open('/games', session)).toBe('/games')
  expect(await open('/profile', session)).toBe('/profile')
  expect(getProfile).toHaveBeenCalledOnce()
})

// vue-router ranks a fixed word above a parameter, whatever the order of the routes. Otherwise
// bulk-message could pass for the id in a profile's address.
it('opens the screen with a word of its own before one with a parameter', async () => {
  await open('/explorer/bulk-message', member)
  expect(router.currentRoute.value.name).toBe('bulk-message')
  await open('/games/result/lobby', member)
  expect(router.currentRoute.value.name).toBe('game-result')
})

it.each<[what: string, renewed: boolean, unanswered: boolean, lands: string]>([
  ['is renewed', true, false, '/games'],
  ['cannot be renewed without a network', false, true, '/games'],
  ['is refused', false, false, '/login?return=/games'],
])('a session whose token has run out and that %s', async (_, renewed, unanswered, lands) => {
  vi.stubGlobal('AuthUtils', { _unansweredAt: 0 })
  vi.stubGlobal('ApiUtils', {
    async refreshToken() {
      // refreshToken gives false in both failing rows. Only this time tells a silent backend from
      // a refusal, which leads to the sign-in.
      if (unanswered) window.AuthUtils!._unansweredAt = Date.now()
      return renewed
    },
  })
  const old = { ...member, jwt: token({ exp: inSeconds(-1) }), refresh_token: 'x', lu_launched_before: '1' }
  expect(await open('/games', old)).toBe(lands)
})

it('does not wait at every step for a backend that has just failed to answer', async () => {
  vi.stubGlobal('AuthUtils', { _unansweredAt: Date.now() })
  vi.stubGlobal('ApiUtils', { refreshToken: () => new Promise(() => {}) })
  const old = { ...member, jwt: token({ exp: inSeconds(-1) }), refresh_token: 'x' }
  const began = performance.now()
  expect(await open('/games', old)).toBe('/games')
  expect(performance.now() - began).toBeLessThan(3000)
})

it('takes one step back for two taps while the session is renewed', async () => {
  for (const address of ['/games', '/settings', '/notifications']) await open(address, member)
  localStorage.setItem('jwt', token({ exp: inSeconds(-1) }))
  let answer = (_: boolean) => {}
  const refreshToken = vi.fn(() => new Promise<boolean>(resolve => (answer = resolve)))
  vi.stubGlobal('AuthUtils', { _unansweredAt: 0 })
  vi.stubGlobal('ApiUtils', { refreshToken })
  router.back()
  await vi.waitFor(() => expect(refreshToken).toHaveBeenCalled())
  // The browser already stands at /settings while the router still shows /notifications, so this
  // tap is dropped. A second step would end at /games.
  router.back()
  await new Promise(resolve => setTimeout(resolve, 50))
  answer(true)
  await vi.waitFor(() => expect(router.currentRoute.value.path).not.toBe('/notifications'))
  expect(router.currentRoute.value.path).toBe('/settings')
})

it('throws away only a token that cannot be read', async () => {
  await open('/explorer', { jwt: 'no token' })
  expect(localStorage.getItem('jwt')).toBeNull()
  const old = token({ exp: inSeconds(-1) })
  // This one has run out but can still be read, so it stays stored.
  await open('/games', { jwt: old })
  expect(localStorage.getItem('jwt')).toBe(old)
})

it('keeps people out of the administrators’ screen once their profile says that they are none', async () => {
  // The setup's cache is not valid, so nothing speaks against this member yet.
  expect(await open('/security-dashboard', member)).toBe('/security-dashboard')
  await router.replace('/terms')
  vi.stubGlobal('ProfileCache', { isCacheValid: () => true, _cache: { is_admin: false } })
  expect(await open('/security-dashboard', member)).toBe('/explorer')
})

it('opens screens soon while the renewal of the session hangs', async () => {
  vi.stubGlobal('AuthUtils', { _unansweredAt: 0 })
  vi.stubGlobal('ApiUtils', { refreshToken: () => new Promise(() => {}) })
  const old = { ...member, jwt: token({ exp: inSeconds(-1) }), refresh_token: 'x' }
  const began = performance.now()
  for (const address of ['/games', '/profile', '/live']) expect(await open(address, old)).toBe(address)
  // Three steps share 1900 ms, about 633 each, so they can't each wait long for the renewal.
  expect(performance.now() - began).toBeLessThan(1900)
})
