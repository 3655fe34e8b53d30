/*
 * Runs the profile cache on a page whose backend is the function given to openPage, so each test
 * scripts the replies by path or by order. The tests then compare the profile with the requests
 * listed by asked, the calls of toLogin and what is left in storage. Replies from later stay open
 * until send, which lets a test change the session while a question is under way. Fake timers move
 * the clock across the limits for kept profiles, remembered failures and slow answers.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { answer, later, openPage, tokenOf } from './test-page.ts'

const ana = { user_id: 1, nick_name: 'ana', onboarding_completed: true, is_admin: true }
const refused = () => answer({ detail: 'Not authenticated' }, 401)

// Without this, a test would inherit the stopped clock of the one before.
afterEach(() => {
  vi.useRealTimers()
})

test('everybody shares one profile for five minutes', async () => {
  const { profiles, signIn, asked } = await openPage(() => answer(ana))
  vi.useFakeTimers()
  signIn(tokenOf(1))
  const [one, other] = await Promise.all([profiles.getProfile(), profiles.getProfile()])
  expect(one).toEqual(ana)
  // Identity, not mere equality: the second call found `_fetchPromise` pending and returned it
  // instead of asking again.
  expect(other).toBe(one)
  expect(localStorage.getItem('onboarding_completed')).toBe('1')
  vi.advanceTimersByTime(299_000)
  expect(await profiles.getProfile()).toBe(one)
  expect(asked()).toHaveLength(1)
  // The age is now exactly 300,000 ms. The cache is valid only below CACHE_TTL, so this last
  // second makes the next call ask.
  vi.advanceTimersByTime(1000)
  await profiles.getProfile()
  expect(asked()).toHaveLength(2)
})

test('an answer that was asked for before a change is asked for again', async () => {
  const { reply, send } = later()
  const replies = [reply, answer({ ...ana, mfa_enabled: true })]
  const { profiles, signIn } = await openPage(() => replies.shift()!)
  signIn(tokenOf(1))
  const asked = profiles.getProfile()
  await Promise.resolve()
  // This raises the count of changes that fetchProfile noted when it asked. The held answer no
  // longer matches it, so the first call goes through getProfile again and takes the second reply.
  // There is no third one: the last getProfile has to be served from the cache.
  profiles.clearCache()
  send(answer({ ...ana, mfa_enabled: false }))
  expect([await asked, await profiles.getProfile()]).toMatchObject([
    { mfa_enabled: true },
    { mfa_enabled: true },
  ])
})

test('a refusal is remembered where nobody is sent to sign in', async () => {
  const { profiles, signIn, asked, toLogin } = await openPage(refused)
  signIn(tokenOf(1), '')
  expect(await profiles.getProfile({ skipAuthRedirect: true })).toBeNull()
  // The failure is less than NEGATIVE_CACHE_TTL old, so this call gets null before any request or
  // redirect, although it would allow one.
  expect(await profiles.getProfile()).toBeNull()
  // Without a refresh token, the cookie is asked before the session ends.
  const attempt = ['/api/profile/me', '/api/auth/restore-session']
  expect(asked()).toEqual(attempt)
  expect(toLogin).not.toHaveBeenCalled()
  // A forced call skips the remembered failure, asks both addresses again and, without
  // skipAuthRedirect, leads to the sign-in.
  await profiles.getProfile({ forceRefresh: true })
  expect(asked()).toEqual([...attempt, ...attempt])
  expect(toLogin).toHaveBeenCalledOnce()
})

test('a refused session ends once, with everything that was the person’s', async () => {
  const { profiles, signIn, toLogin, warn } = await openPage(() =>
    answer({ detail: 'Session expired - logged in elsewhere' }, 401),
  )
  signIn(tokenOf(1))
  localStorage.setItem('lu_header_avatar', 'a')
  sessionStorage.setItem('draftToken', 'd')
  await profiles.getProfile()
  // The notice and the wanted place outlive the session because leaveRefused tells endSession to
  // spare them and writes them afterwards.
  expect(Object.keys({ ...localStorage, ...sessionStorage })).toEqual(['lu_session_end', 'lu_wanted_place'])
  expect(warn).toHaveBeenCalledOnce()
  signIn(tokenOf(1))
  // `_redirecting` is still set from the first refusal, so `_handleAuthFailure` returns before it
  // could warn or redirect again.
  await profiles.getProfile({ forceRefresh: true })
  expect(warn).toHaveBeenCalledOnce()
  expect(toLogin).toHaveBeenCalledOnce()
})

test('an expired token that nothing renews leads to the sign-in once, without a warning', async () => {
  const { profiles, signIn, toLogin, warn, asked } = await openPage(refused)
  signIn(tokenOf(1, -5))
  expect(await profiles.ensureAuthenticated()).toBeNull()
  // Each is asked once: ensureAuthenticated marks the restore as attempted, so getProfile doesn't
  // start another round after the refusal.
  expect(asked()).toEqual(['/api/auth/refresh', '/api/auth/restore-session'])
  expect(toLogin).toHaveBeenCalledOnce()
  expect(warn).not.toHaveBeenCalled()
})

test.each([
  ['no network', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['a backend that is down', () => answer('down', 503)],
])('%s ends no session, and all is well once it is back', async (_, failure) => {
  let isUp = false
  const { profiles, signIn, toLogin } = await openPage(path => {
    if (!isUp) return failure()
    return path.endsWith('refresh') ? answer({ access_token: tokenOf(1) }) : answer(ana)
  })
  vi.useFakeTimers()
  for (const level of ['error', 'warn'] as const) vi.spyOn(console, level).mockReturnValue()
  const stored = tokenOf(1, -5)
  signIn(stored)
  expect(await profiles.ensureAuthenticated()).toBeNull()
  // An unanswered renewal leaves the session undecided, so both tokens must stay for a later
  // attempt.
  expect({ ...localStorage }).toEqual({ jwt: stored, refresh_token: 'r1' })
  expect(toLogin).not.toHaveBeenCalled()
  isUp = true
  // Exactly NEGATIVE_CACHE_TTL: the failure stops counting at 30,000 ms. The undecided outcome has
  // also reset `_sessionRestoreAttempted`, without which restoreOnce would refuse to try again.
  vi.advanceTimersByTime(30_000)
  expect(await profiles.getProfile()).toEqual(ana)
})

test.each([
  ['no network', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['an answer that gets stuck', () => new Response(new ReadableStream())],
])('%s: whoever tries again is not answered out of that failure', async (_, failure) => {
  // `pop` takes from the end: the failure comes first, the profile second.
  const replies = [() => answer(ana), failure]
  const { profiles, signIn } = await openPage(() => replies.pop()!())
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockReturnValue()
  signIn(tokenOf(1))
  const first = profiles.ensureAuthenticated()
  // The stuck answer has its status but never a body, so it fails only when jsonWithin reaches its
  // limit of 10 seconds.
  await vi.advanceTimersByTimeAsync(10_000)
  expect([await first, await profiles.getProfile()]).toEqual([null, null])
  // Only ensureAuthenticated clears the remembered failure here; the plain getProfile just before
  // it still got null.
  expect(await profiles.ensureAuthenticated()).toEqual(ana)
})

test('a page that stays open renews its session every time it expires', async () => {
  const { profiles, signIn, toLogin } = await openPage(path =>
    path.endsWith('refresh') ? answer({ access_token: tokenOf(1) }) : answer(ana),
  )
  vi.useFakeTimers()
  signIn(tokenOf(1))
  expect(await profiles.ensureAuthenticated()).toEqual(ana)
  // The second round is the telling one: getProfile must have reset `_sessionRestoreAttempted`
  // after the first renewal, or restoreOnce would answer false.
  for (let hour = 0; hour < 2; hour++) {
    vi.advanceTimersByTime(3_600_000)
    expect(await profiles.getProfile()).toEqual(ana)
  }
  expect(toLogin).not.toHaveBeenCalled()
})

test('a second question waits for the restore that runs', async () => {
  const { reply, send } = later()
  const { profiles, toLogin } = await openPage(path =>
    path.endsWith('restore-session') ? reply : answer(ana),
  )
  // The first call has already set `_sessionRestoreAttempted` when the second arrives. That one
  // gets through only because restoreOnce looks at the running attempt first, and both then share
  // one profile request.
  const both = Promise.all([profiles.getProfile(), profiles.getProfile()])
  send(answer({ access_token: tokenOf(1), user_id: 1 }))
  expect(await both).toEqual([ana, ana])
  expect(toLogin).not.toHaveBeenCalled()
})

test('the profile of whoever was signed in before is not kept', async () => {
  const first = later()
  const second = later()
  const replies = [first.reply, second.reply]
  const { profiles, signIn } = await openPage(() => replies.shift()!)
  signIn(tokenOf(1))
  const old = profiles.getProfile()
  signIn(tokenOf(2))
  profiles.clearCache()
  const ben = { user_id: 2, nick_name: 'ben' }
  const fresh = profiles.getProfile()
  first.send(answer(ana))
  // The stored token belongs to user 2 by now, so samePerson fails and the answer is dropped
  // before updateCache.
  expect(await old).toBeNull()
  expect(profiles._cache).toBeNull()
  // The old answer leaves the newer question open for others to join.
  const joined = profiles.getProfile()
  second.send(answer(ben))
  expect([await fresh, await joined]).toEqual([ben, ben])
  // User 1 has completed the onboarding, and the late answer must not record that for user 2.
  expect(localStorage.getItem('onboarding_completed')).toBeNull()
})

test('another tab signs in somebody else: the next question is about them', async () => {
  const ben = { user_id: 2, nick_name: 'ben' }
  const replies = [ana, ben]
  const { profiles, signIn } = await openPage(() => answer(replies.shift()))
  signIn(tokenOf(1))
  expect(await profiles.getProfile()).toEqual(ana)
  signIn(tokenOf(2))
  // Nothing cleared the cache, and the profile is well within its five minutes. It is passed over
  // because `keptFor` holds the token of user 1.
  expect(await profiles.getProfile()).toEqual(ben)
})

test('nobody is at latitude 0', async () => {
  const { profiles } = await openPage(refused)
  // getUserLocation needs both numbers to be truthy, so a 0 discards the longitude of 5 as well.
  profiles.updateCache({ latitude: 0, longitude: 5 } as never)
  expect(await profiles.getUserLocation()).toEqual({ latitude: 40.7128, longitude: -74.006 })
})
