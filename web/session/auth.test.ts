/*
 * Exercises the sign-in object on a test page whose backend is a function that the test passes to
 * `openPage`. A test usually puts a session into storage with `signIn`, calls a method of `auth`,
 * and then compares `localStorage`, `authed` and the requests that went out. Replies held back
 * through `later` let somebody else sign in between a request and its answer. Signing out, coming
 * back to a kept page and starting up are tested in the same way, since they share the stored
 * tokens and the sign-out mark.
 */
import { expect, test, vi } from 'vitest'
import { answer, later, openPage, tokenOf } from './test-page.ts'

/**
 * A function rather than one ready reply, as a response body can be read only once.
 */
const refused = () => answer({ detail: 'Not authenticated' }, 401)

test('a token is judged by its claims', async () => {
  const { auth } = await openPage(refused)
  // Tokens carry base64 in its URL form, so the two characters of `btoa` that differ are exchanged
  // here.
  const claims = (value: unknown) => btoa(JSON.stringify(value)).replace(/\+/g, '-').replace(/\//g, '_')
  vi.spyOn(console, 'error').mockReturnValue()
  // The clock stands at 1000.5 seconds, which is rounded down to 1000. An `exp` of 1000 therefore
  // still holds, and 999 has passed.
  vi.useFakeTimers({ now: 1_000_500 })
  expect(auth.isTokenValid(`h.${claims({ exp: 1000 })}.s`)).toBe(true)
  expect(auth.isTokenValid(`h.${claims({ exp: 999 })}.s`)).toBe(false)
  // Without `exp` a token doesn't run out. The name is chosen for its bytes: `ÿ?>` becomes `/z8+`
  // in plain base64 and `_z8-` in the token, so both exchanged characters have to be read back.
  expect(auth.isTokenValid(`h.${claims({ name: 'ÿ?>þ~' })}.s`)).toBe(true)
  // Two parts are turned down by the count alone. The next token has three, but its middle part
  // cannot be decoded, and that is the case that logs an error.
  expect(auth.isTokenValid(`h.${claims({})}`)).toBe(false)
  expect(auth.isTokenValid('h.%.s')).toBe(false)
  // An id of 0 counts as none, so `user_id` is taken, and it comes before `sub`.
  expect(auth.getUserIdFromToken(`h.${claims({ uid: 0, user_id: 5, sub: 7 })}.s`)).toBe(5)
  expect(auth.getUserIdFromToken(`h.${claims({})}.s`)).toBeNull()
  vi.useRealTimers()
})

test('a sign-in takes the place of the earlier session', async () => {
  const token = tokenOf(2)
  const { auth, signIn, sent } = await openPage(() =>
    answer({ access_token: token, user_id: 2, nickname: 'ben' }),
  )
  // Everything from here on belongs to person 1 except the theme, which must outlive the change of
  // person.
  signIn(tokenOf(1), 'refresh of 1')
  localStorage.setItem('userNickname', 'ana')
  localStorage.setItem('lu_signed_out', '1')
  localStorage.setItem('theme', 'dark')
  sessionStorage.setItem('draftToken', 'd')

  expect(await auth.login('ben@lumora.test', 'secret')).toEqual({
    success: true,
    token,
    userId: 2,
    nickname: 'ben',
    email: 'ben@lumora.test',
  })
  // The reply brought no refresh token. The one of person 1 must go all the same, or a later
  // renewal would run on it for person 2.
  expect({ ...localStorage }).toEqual({ jwt: token, theme: 'dark' })
  expect(sessionStorage.length).toBe(0)
  // `login` doesn't set this flag itself; it has to come about through the start of the session.
  expect(auth.authed).toBe(true)
  const [request] = sent('/api/auth/login')
  expect(JSON.parse(String(request!.body))).toEqual({
    email: 'ben@lumora.test',
    password: 'secret',
    fingerprint: 'f1',
  })
  expect(request!.headers.get('X-Device-Fingerprint')).toBe('f1')
})

test('the same person keeps the refresh token when a sign-in brings none', async () => {
  const { auth, signIn } = await openPage(() => answer({ access_token: tokenOf(1), user_id: 1 }))
  // The negative number makes a token that has already run out. It still says whose it is, which
  // is enough to recognise the same person at the sign-in.
  signIn(tokenOf(1, -5))
  await auth.login('ana@lumora.test', 'secret')
  expect(localStorage.getItem('refresh_token')).toBe('r1')
})

// The rows are the ways out of `login` that start no session: no token, a second factor, a body
// that cannot be parsed, and a refusal by status.
test.each([
  ['no token in it', answer({ user_id: 1 }), { error: 'Login failed' }],
  ['a second factor', answer({ mfa_required: true, pending_id: 'p' }), { mfaRequired: true, pendingId: 'p' }],
  ['a page in place of JSON', answer('<html>', 502), { error: 'Network error. Please try again.' }],
  [
    'a refusal',
    answer({ detail: { error: 'account_locked', message: 'Locked until noon' } }, 403),
    { error: 'Locked until noon' },
  ],
])('a sign-in answered with %s leaves everything as it is', async (_, reply, result) => {
  // The table builds its replies once, so a copy is handed out and the body of the original stays
  // unread.
  const { auth, signIn } = await openPage(() => reply.clone())
  vi.spyOn(console, 'error').mockReturnValue()
  signIn(tokenOf(1))
  sessionStorage.setItem('draftToken', 'd')
  // A copy by value; comparing with `localStorage` itself would compare it with its own later
  // state.
  const before = { ...localStorage }
  expect(await auth.login('ana@lumora.test', 'wrong')).toEqual({ success: false, ...result })
  expect({ ...localStorage }).toEqual(before)
  expect(sessionStorage.getItem('draftToken')).toBe('d')
  expect(auth.authed).toBe(false)
})

test('a code that is answered after somebody else has signed in counts no more', async () => {
  const { reply, send } = later()
  const { auth, signIn } = await openPage(() => reply)
  vi.spyOn(console, 'error').mockReturnValue()
  // Not awaited, because the order matters: the call notes that nobody is signed in, then person 2
  // arrives, and only then does the answer come. With `signIn` first, the person would be the same
  // before and after, and the answer would count.
  const verified = auth.verifyMFA('p', '123456')
  signIn(tokenOf(2))
  send(answer({ access_token: tokenOf(1) }))
  expect((await verified).success).toBe(false)
  expect(auth.getUserIdFromToken(auth.getStoredToken())).toBe(2)
})

test('a code without a token in the answer is a wrong code', async () => {
  const { auth } = await openPage(() => answer({}))
  // The status is 200 here, so it is the lack of a token alone that makes the code a wrong one.
  expect(await auth.verifyMFA('p', '123456')).toEqual({
    success: false,
    error: null,
    message: 'Invalid verification code',
  })
})

test('whoever signs out stays signed out', async () => {
  const { auth, signIn, sent, asked } = await openPage(() => answer({ access_token: tokenOf(1) }))
  const token = tokenOf(1)
  signIn(token)
  // Three of these entries go with the person; `sound_muted` stays.
  for (const key of ['userEmail', 'lu_header_avatar', 'onboarding_completed', 'sound_muted'])
    localStorage.setItem(key, '1')
  auth.logout()
  expect({ ...localStorage }).toEqual({ sound_muted: '1', lu_signed_out: '1' })
  expect(location.pathname).toBe('/')
  const [farewell] = sent('/api/auth/logout')
  // The page is left at once, and `keepalive` lets the request outlive it.
  expect(farewell!.keepalive).toBe(true)
  expect(farewell!.headers.get('Authorization')).toBe(`Bearer ${token}`)

  // The backend would hand out a valid token here. The mark left by the sign-out keeps the start
  // from asking, so the list of requests stays as it was.
  await auth.initializeAuth()
  expect(auth.authed).toBe(false)
  expect(asked()).toEqual(['/api/auth/logout'])
})

test('a sign-out is told until the backend has heard of it, by the cookie alone', async () => {
  // Read anew for every reply, so changing it later changes what the backend answers.
  let status = 503
  const { auth, signIn, sent } = await openPage(() => answer({}, status))
  signIn(tokenOf(1))
  auth.logout()
  const told = () => sent('/api/auth/logout').map(({ headers }) => headers.has('Authorization'))
  const comeOnline = async () => {
    // One turn of the timer lets the previous reply be dealt with before the next attempt.
    await new Promise(resolve => setTimeout(resolve))
    window.dispatchEvent(new Event('online'))
  }
  await comeOnline()
  // The first request still carries the token. By the second the token is gone from storage, and
  // the cookie has to do.
  expect(told()).toEqual([true, false])

  // The cookie may be a new one already: a provider's sign-in sets it on its way back.
  localStorage.setItem('lu_provider_began', String(Date.now() + 1000))
  await comeOnline()
  expect(told()).toHaveLength(2)
  localStorage.removeItem('lu_provider_began')

  status = 200
  // The first of these two is answered with 200, which turns the mark into `told`; the second then
  // sends nothing.
  await comeOnline()
  await comeOnline()
  expect(told()).toEqual([true, false, false])
  expect(localStorage.getItem('lu_signed_out')).toBe('told')
})

test('a page that the browser has kept is shown to nobody but its own person', async () => {
  const { auth, signIn } = await openPage(() => answer({}))
  // `persisted` is what tells a page brought back from memory from one freshly loaded, so it is
  // added to a plain event.
  const comeBack = () => window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  signIn(tokenOf(1))
  // This makes person 1 the one whom the page shows. The later `signIn` of person 2 doesn't, much
  // like a sign-in in another tab, so the shown and the stored person differ and the page loads
  // anew.
  auth.setStoredToken(tokenOf(1))
  comeBack()
  expect(location.reload).not.toHaveBeenCalled()
  signIn(tokenOf(2))
  comeBack()
  expect(location.reload).toHaveBeenCalledOnce()
  // Hiding the page sets a style on the root element, which would otherwise stay for the tests
  // after this one.
  document.documentElement.removeAttribute('style')
})

test('an expired session is refreshed, and restored from the cookie where that fails', async () => {
  const fresh = tokenOf(1)
  const { auth, signIn, asked } = await openPage(path =>
    path.endsWith('refresh') ? refused() : answer({ access_token: fresh, refresh_token: 'r2', user_id: 1 }),
  )
  signIn(tokenOf(1, -5))
  // Two starts at the same time must lead to one refresh and one request for the cookie, not two
  // of each.
  await Promise.all([auth.initializeAuth(), auth.initializeAuth()])
  expect(asked()).toEqual(['/api/auth/refresh', '/api/auth/restore-session'])
  expect(auth.authed).toBe(true)
  expect({ ...localStorage }).toEqual({ jwt: fresh, refresh_token: 'r2' })
})

test('the end of a registration takes up a session, but none that somebody has left', async () => {
  const { auth, asked } = await openPage(
    () => answer({ access_token: tokenOf(1) }),
    '/register/security-clearance-review/',
  )
  // Even a sign-out that the backend has confirmed keeps the cookie from being used; only once the
  // mark is gone does the same call succeed.
  localStorage.setItem('lu_signed_out', 'told')
  await auth.initializeAuth()
  expect([auth.authed, asked()]).toEqual([false, []])
  localStorage.removeItem('lu_signed_out')
  await auth.initializeAuth()
  expect(auth.authed).toBe(true)
})

test('sign-in pages restore nothing, yet refresh', async () => {
  const { auth, signIn, asked } = await openPage(refused, '/auth/login/')
  await auth.initializeAuth()
  expect(asked()).toEqual([])
  // With an expired token and a refresh token there is something to renew, so one request goes
  // out. Its refusal leads to no question about the cookie on this page, and the refresh token
  // stays.
  signIn(tokenOf(1, -5))
  await auth.initializeAuth()
  expect(asked()).toEqual(['/api/auth/refresh'])
  expect(localStorage.getItem('refresh_token')).toBe('r1')
})

test('a restored session does not replace one that began meanwhile', async () => {
  const { reply, send } = later()
  const { auth, signIn, asked } = await openPage(() => reply)
  const start = auth.initializeAuth()
  // The request has to be under way before person 2 signs in, or there would be no late answer to
  // drop.
  await vi.waitFor(() => expect(asked()).toHaveLength(1))
  const token = tokenOf(2)
  signIn(token, 'refresh of 2')
  send(answer({ access_token: tokenOf(1), refresh_token: 'refresh of 1' }))
  await start
  // The flag is true because of person 2's stored token, not because of the answer that was
  // dropped.
  expect(auth.authed).toBe(true)
  expect({ ...localStorage }).toEqual({ jwt: token, refresh_token: 'refresh of 2' })
})
