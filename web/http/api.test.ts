/*
 * Tests the HTTP client against a fake backend: where the token goes, how refusals become errors,
 * what ends by timeout, what waits while offline, and which refusals end a session. Each test
 * hands `openPage` a function that answers requests, then works with the client and the record of
 * what was asked. Several tests compare the whole of a storage area, so a key left behind fails
 * them just as a missing one does.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { answer, later, openPage, tokenOf } from '#web/session/test-page.ts'

const elsewhere = 'Session expired - logged in elsewhere'
/**
 * Cuts off the seven characters of `Bearer `; a request without the header gives undefined.
 */
const bearer = (init: RequestInit) => new Headers(init.headers).get('Authorization')?.slice(7)
const fine = () => answer({ fine: true })

/** A backend that takes one access token only, and hands out the next one for refresh token `r1`. */
const strict = (good: string, next?: string) => (path: string, init: RequestInit) => {
  if (path === '/api/auth/refresh')
    return next ? answer({ access_token: next, refresh_token: 'r2' }) : answer({}, 401)
  return [good, next].includes(bearer(init)) ? fine() : answer({ detail: 'Token has expired' }, 401)
}

afterEach(() => {
  // Done here so that a test which fails halfway doesn't leave fake timers to the next one.
  vi.useRealTimers()
})

test('the token goes to the backend and to the own origin only', async () => {
  const { api, signIn, sent } = await openPage(fine)
  signIn('t')
  await api.get('/api/profile/me')
  await api.get('https://site.test/components/footer')
  await api.get('https://photos.test/1')
  await api.upload('/api/photos', new FormData())
  const tokenTo = (path: string) => sent(path)[0]!.headers.get('Authorization')
  expect(tokenTo('/api/profile/me')).toBe('Bearer t')
  expect(tokenTo('/components/footer')).toBe('Bearer t')
  expect(tokenTo('/1')).toBeNull()
  expect(sent('/api/profile/me')[0]!.headers.get('Content-Type')).toBe('application/json')
  // For a form the browser must write this header itself, because it contains the boundary between
  // the parts.
  expect(sent('/api/photos')[0]!.headers.has('Content-Type')).toBe(false)
})

test('an empty base keeps addresses relative', async () => {
  const { api } = await openPage((_, __, address) => answer({ address }))
  // An empty base is a valid setting, unlike a missing one, and must not be replaced by the local
  // address.
  window.AppConfig!.API_BASE_URL = ''
  expect(await api.get('/api/x')).toEqual({ address: '/api/x' })
})

// Each row gives the body, then the expected message and the expected detail. A detail of 101
// characters is too long to show, so `message` takes its place, yet the error still carries the
// full detail. A list is likewise kept but never shown.
test.each([
  ['a detail', { detail: 'Too late' }, 'Too late', 'Too late'],
  ['a detail too long', { detail: 'x'.repeat(101), message: 'Sorry' }, 'Sorry', 'x'.repeat(101)],
  ['a list', { detail: [{ msg: 'Hidden' }] }, 'Request failed', [{ msg: 'Hidden' }]],
  ['no JSON', '<html>', 'Request failed', 'Request failed'],
])('a refusal with %s becomes an error', async (_, body, message, detail) => {
  const { api } = await openPage(() => answer(body, 500))
  const error = await api.post('/api/x', {}).catch(e => e)
  expect(error).toMatchObject({ message, status: 500, detail, rawDetail: detail })
})

test('a call without an answer ends, even where the abort is ignored', async () => {
  // This promise never settles and takes no notice of an abort signal, so the client's own timer
  // has to end the call.
  const { api } = await openPage(() => new Promise(() => {}))
  vi.useFakeTimers()
  // A limit given as text must not keep the call from ending: it is over by 10,500 ms, the sum of
  // both advances.
  const plain = api.get('/api/x', { timeoutMs: '5' as never }).catch(e => e)
  const upload = api.upload('/api/x', new FormData(), { timeoutMs: 2000 }).catch(e => e)
  // Past the upload's own limit of 2000 ms.
  await vi.advanceTimersByTimeAsync(2500)
  expect(await upload).toMatchObject({
    isTimeout: true,
    message: 'Upload timed out. Check your connection.',
  })
  await vi.advanceTimersByTimeAsync(8000)
  expect(await plain).toMatchObject({
    isTimeout: true,
    message: 'Request timed out. Check your connection.',
  })
  // Neither call may leave a timer running after it has ended.
  expect(vi.getTimerCount()).toBe(0)
})

test.each(['get', 'post', 'delete'] as const)(
  'an answer that gets stuck behind its head is none: %s',
  async method => {
    // Status and headers arrive at once, but the body never yields or closes. The time limit
    // therefore has to cover reading the body, not just the wait for the reply.
    const { api } = await openPage(() => new Response(new ReadableStream()))
    vi.useFakeTimers()
    const call = api[method]('/api/x').catch(e => e)
    await vi.advanceTimersByTimeAsync(60_000)
    expect(await call).toMatchObject({ isTimeout: true })
  },
)

test('a refusal or a refresh that gets stuck behind its head holds nobody up', async () => {
  // The request with a token gets a refusal whose body hangs; one without, as the refresh is, gets
  // a good reply whose body hangs. Both waits need an end.
  const { api, signIn } = await openPage((_, init) =>
    bearer(init) ? new Response(new ReadableStream(), { status: 401 }) : new Response(new ReadableStream()),
  )
  signIn(tokenOf(1))
  vi.useFakeTimers()
  const call = api.post('/api/x').catch(e => e)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await call).toMatchObject({ isTimeout: true })
})

test('writes made offline are sent in order, reads fail at once, uploads are tried', async () => {
  const { api, asked, signIn } = await openPage(fine)
  signIn(tokenOf(1))
  api.setOffline(true)
  await expect(api.get('/api/x')).rejects.toMatchObject({ isOffline: true })
  // With `now` a write is refused at once instead of being kept for later.
  await expect(api.post('/api/pay', {}, { now: true })).rejects.toMatchObject({ isOffline: true })
  await api.upload('/api/photo', new FormData())
  const writes = [api.post('/api/1', {}), api.put('/api/2', {}), api.delete('/api/3')]
  // The three writes have been called but not sent; only the upload went out.
  expect(asked()).toEqual(['/api/photo'])
  api.setOffline(false)
  expect(await Promise.all(writes)).toEqual([{ fine: true }, { fine: true }, { fine: true }])
  // The refresh comes before the kept writes, which follow in the order they were made. Its reply
  // holds no token here, and the writes go out all the same.
  expect(asked()).toEqual(['/api/photo', '/api/auth/refresh', '/api/1', '/api/2', '/api/3'])
  // The queue is empty by now, so going online again must send nothing twice.
  api.setOffline(false)
  expect(asked()).toHaveLength(5)
})

test('nobody sends what somebody else wrote offline', async () => {
  const { api, asked, signIn } = await openPage(fine)
  signIn(tokenOf(1))
  api.setOffline(true)
  const left = api.post('/api/message', {}).catch(e => e.message)
  // The end of the session rejects a waiting write right away, without a return to the network.
  tellSessionEnded()
  expect(await left).toBe('Authentication required')

  const kept = api.post('/api/message', {}).catch(e => e.message)
  // Here no end is announced: the person simply changes while the write waits, and the difference
  // must be noticed when the queue is sent.
  signIn(tokenOf(2))
  api.setOffline(false)
  expect(await kept).toBe('Authentication required')
  // The refresh went out, but neither message did.
  expect(asked()).toEqual(['/api/auth/refresh'])
})

test('refusals at the same time share one refresh', async () => {
  const [old, fresh] = [tokenOf(1, -5), tokenOf(1)]
  // `-` matches neither token, so both calls are refused at first and only the refreshed token
  // gets them through.
  const { api, auth, asked, signIn } = await openPage(strict('-', fresh))
  signIn(old)
  expect(await Promise.all([api.get('/api/1'), api.post('/api/2', {})])).toEqual([
    { fine: true },
    { fine: true },
  ])
  expect(asked().filter(path => path.endsWith('refresh'))).toHaveLength(1)
  // The refresh token has been replaced along with the access token: `r1` is gone.
  expect({ ...localStorage }).toEqual({ jwt: fresh, refresh_token: 'r2' })
  expect(auth.authed).toBe(true)
})

// The first two texts are final, so no refresh is tried and the person is told why. The third
// leads to a refresh. The fourth has the final words inside a record, which doesn't count as that
// verdict.
test.each([
  [elsewhere, false, 'You have been logged out because you logged in from another device.'],
  ['Session expired', false, 'Your session expired. Please sign in again.'],
  ['Token has expired', true, undefined],
  [{ error: 'Session expired' }, true, undefined],
])('refused with %j: refresh %s, warning %s', async (detail, refreshes, warning) => {
  const { api, auth, asked, signIn, toLogin, warn } = await openPage(() => answer({ detail }, 401))
  signIn(tokenOf(1))
  auth.authed = true
  localStorage.setItem('userNickname', 'ana')
  // The draft's token has to outlive the sign-out, while `other` stands for everything that must
  // go.
  sessionStorage.setItem('draftToken', 'd')
  sessionStorage.setItem('other', 'o')
  await expect(api.get('/api/x')).rejects.toThrow('Authentication required')
  // Both ways are tried in this order, and the session ends only after both are refused.
  const renewal = ['/api/auth/refresh', '/api/auth/restore-session']
  expect(asked()).toEqual(refreshes ? ['/api/x', ...renewal] : ['/api/x'])
  expect(warn.mock.calls).toEqual(warning ? [[warning, 'warning', 5000]] : [])
  expect(toLogin).toHaveBeenCalledOnce()
  expect(localStorage.length).toBe(0)
  // The page is left: what there is to say goes along.
  expect({ ...sessionStorage }).toEqual({
    draftToken: 'd',
    lu_wanted_place: '{"path":"/explorer/","owner":1}',
    ...(warning && { lu_session_end: warning }),
  })
  expect(auth.authed).toBe(false)

  // The sign-in page is on its way: further refusals ask and change nothing.
  signIn(tokenOf(1))
  await expect(api.get('/api/y')).rejects.toThrow('Authentication required')
  expect(asked().at(-1)).toBe('/api/y')
  expect(localStorage.getItem('jwt')).not.toBeNull()
})

test('back from the sign-in page, a page that was kept leads there again', async () => {
  const { api, profiles, signIn, toLogin } = await openPage(() => answer({ detail: elsewhere }, 401))
  signIn(tokenOf(1))
  await expect(api.get('/api/x')).rejects.toThrow('Authentication required')
  signIn(tokenOf(1))
  // `persisted` marks a page restored from the browser's back/forward cache, with its variables as
  // they were. If `_redirecting` stayed true, the second refusal would no longer lead to the
  // sign-in page.
  window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  expect(profiles._redirecting).toBe(false)
  await expect(api.get('/api/x')).rejects.toThrow('Authentication required')
  expect(toLogin).toHaveBeenCalledTimes(2)
})

// None of these failures says whether the session is still valid, so they must not sign anybody
// out.
test.each([
  ['no network', 'r1', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['a backend that is down', 'r1', () => answer('down', 503)],
  ['too many requests', 'r1', () => answer({ detail: { error: 'rate_limited' } }, 429)],
  ['a cookie that cannot be asked', '', () => answer('down', 503)],
])('a refresh without a verdict ends no session: %s', async (_, refresh, failure) => {
  const { api, profiles, signIn, toLogin } = await openPage(path =>
    path.startsWith('/api/auth/') ? failure() : answer({ detail: 'Token has expired' }, 401),
  )
  for (const level of ['debug', 'error', 'warn'] as const) vi.spyOn(console, level).mockReturnValue()
  signIn(tokenOf(1), refresh)
  const before = { ...localStorage }
  // The caller sees a timeout, as for any lost connection, and not a demand to sign in.
  await expect(api.get('/api/x')).rejects.toMatchObject({
    isTimeout: true,
    message: 'Request timed out. Check your connection.',
  })
  await expect(api.upload('/api/x', new FormData())).rejects.toMatchObject({ isTimeout: true })
  expect(await profiles.getProfile()).toBeNull()
  // Both tokens are still there, so a later call can try the refresh again.
  expect({ ...localStorage }).toEqual(before)
  expect(toLogin).not.toHaveBeenCalled()
})

test('in the app only the draft leaves the tab, and the phone forgets its tokens', async () => {
  const { api, toLogin } = await openPage(fine, '/#/login')
  vi.stubGlobal('__LU_MOBILE_SPA__', true)
  vi.stubGlobal('__luClearNativeTokens', vi.fn())
  sessionStorage.setItem('draftToken', 'd')
  sessionStorage.setItem('other', 'o')
  api._handleAuthFailure()
  // The reverse of the website, where the draft stays and the rest is cleared.
  expect({ ...sessionStorage }).toEqual({ other: 'o' })
  expect(window.__luClearNativeTokens).toHaveBeenCalledOnce()
  expect(toLogin).not.toHaveBeenCalled()
})

test('a sign-in at a provider survives the end of the old session', async () => {
  const { api, signIn, toLogin } = await openPage(() => answer({ detail: elsewhere }, 401))
  signIn(tokenOf(1))
  localStorage.setItem('oauth_state', 's')
  // While this time lies ahead, a sign-in is under way, and clearing the storage would destroy the
  // state it needs on its return.
  localStorage.setItem('oauth_state_expiry', String(Date.now() + 60_000))
  await expect(api.get('/api/x')).rejects.toThrow('Authentication required')
  expect(localStorage.getItem('jwt')).not.toBeNull()
  // Once the time has passed, the same refusal ends the session as usual.
  localStorage.setItem('oauth_state_expiry', String(Date.now() - 1))
  await expect(api.get('/api/x')).rejects.toThrow('Authentication required')
  expect(localStorage.getItem('jwt')).toBeNull()
  // Once in all: the first refusal didn't lead there.
  expect(toLogin).toHaveBeenCalledOnce()
})

test.each([
  ['the same person again', 1, { fine: true }],
  ['somebody else', 2, 'Authentication required'],
])('a late refusal does not end the session that %s has begun', async (_, uid, result) => {
  const { reply, send } = later()
  const [old, fresh] = [tokenOf(1), tokenOf(uid, 900, 'new')]
  // The request with the old token stays open until `send`, so the new session begins while it is
  // under way.
  const { api, signIn, toLogin } = await openPage((_, init) => (bearer(init) === old ? reply : fine()))
  signIn(old)
  const call = api.post('/api/message', {}).catch(e => e.message)
  signIn(fresh, 'r9')
  send(answer({ detail: elsewhere }, 401))
  // For the same person the call is repeated with the new token and succeeds. For somebody else it
  // fails, since the message would otherwise go out in the wrong name.
  expect(await call).toEqual(result)
  // The refusal concerned the old token, so the new pair stays untouched.
  expect({ ...localStorage }).toEqual({ jwt: fresh, refresh_token: 'r9' })
  expect(toLogin).not.toHaveBeenCalled()
})

test.each([
  ['the person’s', 1, true],
  ['somebody else’s', 2, false],
])('without a refresh token, %s cookie is asked', async (_, uid, renewed) => {
  const fresh = tokenOf(uid, 900, 'new')
  const { api, asked } = await openPage(() => answer({ access_token: fresh, refresh_token: 'r2' }))
  const old = tokenOf(1, -5)
  // Stored by hand, so that there is no refresh token and only the cookie is left to ask.
  localStorage.setItem('jwt', old)
  expect(await api.refreshToken()).toBe(renewed)
  expect(asked()).toEqual(['/api/auth/restore-session'])
  // A cookie can belong to another person than the stored token. Its session is then not taken
  // over, and the old token stays.
  expect({ ...localStorage }).toEqual(renewed ? { jwt: fresh, refresh_token: 'r2' } : { jwt: old })
})

test('a refresh that ends after the sign-out signs nobody in', async () => {
  const { reply, send } = later()
  const { api, signIn, asked } = await openPage(() => reply)
  signIn(tokenOf(1))
  const refresh = api.refreshToken()
  // Waits until the request is out, so that the sign-out falls between request and reply.
  await vi.waitFor(() => expect(asked()).toHaveLength(1))
  localStorage.clear()
  send(answer({ access_token: tokenOf(1), refresh_token: 'r2' }))
  expect(await refresh).toBe(false)
  // The tokens in the late reply must not be stored, or the person would be signed in again.
  expect(localStorage.length).toBe(0)
})

test('an upload refused again after the refresh is an ordinary failure', async () => {
  const { api, signIn, toLogin } = await openPage(path =>
    path.endsWith('refresh') ? answer({ access_token: tokenOf(1) }) : answer({ detail: 'No' }, 401),
  )
  signIn(tokenOf(1, -5))
  // The refresh worked, so the second 401 is about this upload and not the session: the caller
  // gets the backend's own message and stays signed in.
  await expect(api.upload('/api/x', new FormData())).rejects.toMatchObject({ status: 401, message: 'No' })
  expect(toLogin).not.toHaveBeenCalled()
})
