/*
 * Follows a password sign-in from the request to the first screen: what the backend's answers
 * mean, what is stored for the session, and which route comes next. The words for pauses and
 * missing replies, and the check of the wanted path, are tried on their own. Storage is emptied
 * and `AuthUtils` stubbed before each test; groups that need a backend stub its globals
 * themselves.
 */
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import { atSessionEnd } from '#core/page/session-end.ts'
import { returnPath } from '#core/session/return-path.ts'
import { signInWithPassword } from './password.ts'
import { pauseInWords } from './pause-in-words.ts'
import { resolvePostLoginRoute } from './post-login-route.ts'
import { noReply } from './request.ts'
import { startSession } from './start-session.ts'

/** A token as the backend makes them, but for the signature. */
const tokenOf = (uid: number, more = '') => `h.${btoa(JSON.stringify({ uid, more, exp: 4e9 }))}.s`
const kept = (key: string) => localStorage.getItem(key)

beforeEach(() => {
  localStorage.clear()
  vi.stubGlobal('AuthUtils', { getAPI: () => 'http://api.test', setStoredToken: vi.fn(), authed: false })
})
afterEach(() => vi.useRealTimers())

// From an hour on, the time is rounded to whole minutes before it is split: 7169 seconds are
// 119.48 minutes, so 1 hour 59, while 7170 are 119.5 and become 2 hours, never "1 hour 60
// minutes".
test.each([
  [59, '59 seconds'],
  [1, '1 second'],
  [60, '1:00'],
  [91, '1:31'],
  [3600, '1 hour'],
  [5400, '1 hour 30 minutes'],
  [3600 + 3569, '1 hour 59 minutes'],
  [3600 + 3570, '2 hours'],
])('a pause of %i seconds reads "%s"', (seconds, words) => expect(pauseInWords(seconds)).toBe(words))

// Only a path within the app is followed. Browsers read `//` and `/\` at the start as the
// beginning of another host, so a single leading slash isn't proof enough. A list of paths is
// refused as a whole.
test.each([
  ['/games?invite=3', '/games?invite=3'],
  ['//elsewhere.example', '/explorer'],
  ['/\\elsewhere.example', '/explorer'],
  ['https://elsewhere.example', '/explorer'],
  [['/games', '/live'], '/explorer'],
  [undefined, '/explorer'],
])('after a sign-in, "%s" leads to %s', (wanted, path) => expect(returnPath(wanted, '/explorer')).toBe(path))

// Private addresses end at 172.31, so 172.32 gets the general hint. The last host ends in the same
// letters as the service's domain but has no dot before them, so it isn't a part of it. Off the
// phone the address plays no role.
test.each([
  [false, 'http://localhost:8000', 'Network error.'],
  [true, 'http://localhost:8000', 'on the local machine'],
  [true, 'http://172.31.0.2:8000', 'Cannot reach 172.31.0.2:8000. On a cellular'],
  [true, 'http://172.32.0.2:8000', 'Cannot reach API at 172.32.0.2:8000. Is'],
  [true, 'https://api.lumora.example', 'Cannot reach the server.'],
  [true, 'https://notlumora.example', 'Cannot reach API at notlumora.example. Is'],
])('no reply, on a phone: %s, from %s', (onPhone, base, text) =>
  expect(noReply(onPhone, base)).toContain(text),
)

describe('signing in with a password', () => {
  const answer = (status: number, body: unknown) =>
    vi.stubGlobal('fetch', vi.fn().mockResolvedValue(new Response(JSON.stringify(body), { status })))
  const attempt = () => signInWithPassword({ email: 'a@b.c', password: 'p', captcha: '' })

  // A second factor and a structured 429 are outcomes, not errors. No time left to wait gives a
  // pause of null.
  it.each([
    [200, { access_token: 't' }, { tokens: { access_token: 't' } }],
    [200, { mfa_required: true, pending_id: 'p1' }, { pendingId: 'p1' }],
    [429, { detail: { error: 'rate_limited', remaining_time: 42 } }, { pause: 42 }],
    [429, { detail: { error: 'rate_limited', remaining_time: 0 } }, { pause: null }],
  ])('understands %i %j', async (status, body, outcome) => {
    answer(status, body)
    expect(await attempt()).toEqual(outcome)
  })

  // Here 429 brings only words, so it is thrown. The first detail has 379 characters, and its
  // beginning must still reach the person.
  it.each([
    [400, { detail: `The security token ${'was refused '.repeat(30)}` }, 'The security token was refused'],
    [400, { detail: {} }, 'Incorrect email or password.'],
    [429, { detail: 'Slow down' }, 'Slow down'],
    [200, {}, 'no access token'],
  ])('refuses %i %j', async (status, body, text) => {
    answer(status, body)
    await expect(attempt()).rejects.toThrow(text)
  })

  it('gives up after 15 seconds without a reply', async () => {
    vi.useFakeTimers()
    // Settles only when its signal is aborted, so nothing but the time limit can end this attempt.
    const never = (_: string, { signal }: RequestInit) =>
      new Promise((_, reject) => signal!.addEventListener('abort', () => reject(new Error('aborted'))))
    vi.stubGlobal('fetch', never)
    // The expectation is attached before the clock moves; otherwise the rejection would come while
    // nobody handles it.
    const failed = expect(attempt()).rejects.toThrow('Server is not responding. Please try again later.')
    await vi.advanceTimersByTimeAsync(15_000)
    await failed
  })
})

describe('a new session', () => {
  it('replaces what another person left behind', () => {
    localStorage.setItem('jwt', tokenOf(1))
    localStorage.setItem('refresh_token', 'theirs')
    localStorage.setItem('onboarding_completed', '1')
    const ended = vi.fn()
    atSessionEnd(ended)
    // The other uid marks another person. This reply has no refresh token, so the old one must go,
    // or the second person's session would hold the first one's.
    startSession({ access_token: tokenOf(2) })
    expect(ended).toHaveBeenCalled()
    expect(kept('jwt')).toBe(tokenOf(2))
    expect(kept('refresh_token')).toBeNull()
    expect(kept('onboarding_completed')).toBeNull()
  })

  it('keeps the refresh token of the same person, and forgets the sign-out', () => {
    localStorage.setItem('jwt', tokenOf(1))
    localStorage.setItem('refresh_token', 'mine')
    localStorage.setItem('lu_signed_out', '1')
    // The token differs but the uid is the same: the person is told by the uid, not by comparing
    // tokens.
    startSession({ access_token: tokenOf(1, 'new') })
    expect(kept('refresh_token')).toBe('mine')
    expect(kept('lu_signed_out')).toBeNull()
  })
})

describe('the first screen after a sign-in', () => {
  const backend = (profile: unknown, tips: unknown) => {
    vi.stubGlobal('ProfileCache', { getProfile: async () => profile })
    vi.stubGlobal('ApiUtils', { get: vi.fn().mockReturnValue(tips), post: async () => ({}) })
  }
  const done = { onboarding_completed: true }
  const primed = Promise.resolve({ tip_keys: ['safety_primer'] })
  // Stands for a request that stays open for good.
  const never = new Promise(() => {})

  // The last column is what storage holds afterwards: null for removed, "1" for finished according
  // to the profile, "earlier" for left alone because there was no profile to go by.
  it.each([
    ['the terms come first', { needs_tos_acceptance: true }, primed, '/accept-terms', null],
    ['then the onboarding, whoever finished theirs here before', {}, primed, '/onboarding', null],
    ['then the safety primer', done, Promise.resolve({}), '/safety-primer', '1'],
    ['then what was wanted', done, primed, '/games', '1'],
    ['a slow list of tips stops nobody', done, never, '/games', '1'],
    ['no profile, no steps', null, primed, '/games', 'earlier'],
  ])('%s', async (_, profile, tips, path, onboarded) => {
    vi.useFakeTimers()
    localStorage.setItem('onboarding_completed', 'earlier')
    backend(profile, tips)
    const chosen = resolvePostLoginRoute('/games')
    // Longer than the wait for the tips may last: with the list that never comes, the route must
    // be settled by now.
    await vi.advanceTimersByTimeAsync(3500)
    expect(await chosen).toBe(path)
    expect(kept('onboarding_completed')).toBe(onboarded)
  })
})
