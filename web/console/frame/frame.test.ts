/*
 * Tests the console's address base, its helpers on `window`, and the step-up that asks for
 * password and code before a sensitive action. `openConsole` opens a signed-in page whose backend
 * answers from `replies`; `openStepUp` adds a sample action, `ban`, and `prove`, which passes both
 * halves of the proof. `replies` is read at each request, so a test can change an answer midway.
 * `said` collects the messages shown and is cleared before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { answer, later, openPage, tokenOf } from '#web/session/test-page.ts'
import { baseOf } from './state.ts'

// A lower-case suffix with a digit is kept as part of the base, while a capital letter or a longer
// word falls back to `/admin`.
test.each([
  ['/admin/users/', '/admin'],
  ['/admin-ops2/x/', '/admin-ops2'],
  ['/admin-Ops/', '/admin'],
  ['/administration/', '/admin'],
  ['/admin', '/admin'],
])('the console at %s lies at %s', (path, base) => {
  expect(baseOf(path)).toBe(base)
})

/** What the backend answers, by the end of the address. */
let replies: Record<string, () => Response | Promise<Response>>
const said = vi.fn()

async function openConsole() {
  const page = await openPage(path => {
    // The first key that the path ends with wins; an address that isn't listed is answered with
    // 404.
    const [, reply] = Object.entries(replies).find(([end]) => path.endsWith(end)) ?? []
    return reply?.() ?? answer({}, 404)
  }, '/admin/')
  window.ToastUtils = { show: (text: string) => said(text) } as never
  page.signIn(tokenOf(107))
  // These modules write to `window` as they load, so they are imported only once the page has been
  // opened.
  for (const name of ['auth', 'mfa', 'utils'] as const) await import(`./admin-${name}.ts`)
  return { ...page, utils: window.AdminUtils! }
}
beforeEach(() => {
  replies = {}
  said.mockClear()
})

/**
 * Negative seconds give a time in the future.
 */
const ago = (seconds: number) => new Date(Date.now() - seconds * 1000).toISOString()
const [HOUR, DAY] = [3600, 86_400]
test('times are told in the largest unit, and as a date after a month', async () => {
  const { utils } = await openConsole()
  // Units are rounded down: 47 hours are 1 day, and 1.5 hours are 1 hour. A time one day ahead
  // reads as just now.
  expect(
    [59, 60, 1.5 * HOUR, 47 * HOUR, 29 * DAY, -DAY].map(seconds => utils.relativeTime(ago(seconds))),
  ).toEqual(['just now', '1 minute ago', '1 hour ago', '1 day ago', '29 days ago', 'just now'])
  // 30 days is the limit that `relativeTime` passes on, the first age that is told as a date.
  const old = ago(30 * DAY)
  expect(utils.relativeTime(old)).toBe(new Date(old).toLocaleDateString())
  for (const nothing of [null, '', 'soon'])
    expect([utils.relativeTime(nothing), utils.formatDate(nothing)]).toEqual(['—', '—'])
})

test('a refusal brings its words and its status; done without a word is done', async () => {
  const { utils } = await openConsole()
  replies = {
    '/a': () => answer({ detail: { error: 'x', message: 'Somebody was quicker.' } }, 409),
    '/b': () => answer('<html>', 502),
    '/c': () => new Response(null, { status: 204 }),
    '/d': () => answer({ names: ['\u202EneB'] }),
  }
  await expect(utils.adminFetch('/a')).rejects.toMatchObject({
    message: 'Somebody was quicker.',
    status: 409,
    detail: { error: 'x' },
  })
  // The error itself is caught as a value here, so that the absence of a property can be checked
  // as well.
  const broken = await utils.adminFetch('/b').catch(error => error)
  expect(broken).toMatchObject({ message: 'Error 502', status: 502 })
  // The body had no `detail`, so the property isn't set at all, not even to `undefined`.
  expect(broken).not.toHaveProperty('detail')
  // The empty body of a 204 is read as `{}`, where `JSON.parse` would throw.
  expect(await utils.adminFetch('/c')).toEqual({})
  // Nobody's name turns around what stands after it.
  expect(await utils.adminFetch('/d')).toEqual({ names: ['neB'] })
})

test('a token that has run out is renewed; who is no administrator any more has to go', async () => {
  const { utils, sent } = await openConsole()
  const fresh = tokenOf(107, 900, 'new')
  // The first request for the list is refused and later ones succeed, so a good result shows that
  // it was sent again after the renewal.
  let times = 0
  replies = {
    '/list': () => (times++ ? answer({ ok: 1 }) : answer({ detail: 'Token has expired' }, 401)),
    '/refresh': () => answer({ access_token: fresh, refresh_token: 'r2' }),
    '/gone': () => answer({}, 403),
  }
  expect(await utils.adminFetch('/list')).toEqual({ ok: 1 })
  expect(sent('/list').at(-1)!.headers.get('Authorization')).toBe(`Bearer ${fresh}`)
  // A caller's own `Authorization` header is sent as given and not replaced by the stored token.
  await utils.adminFetch('/list', { headers: { Authorization: 'Bearer own' } })
  expect(sent('/list').at(-1)!.headers.get('Authorization')).toBe('Bearer own')
  // The profile still says administrator, so the 403 concerns this request alone and reaches the
  // caller as an error with its status.
  replies['/profile/me'] = () => answer({ is_admin: true })
  await expect(utils.adminFetch('/gone')).rejects.toMatchObject({ status: 403 })
  // The same 403 now ends the visit: the fresh profile denies the role, so the page goes to the
  // login.
  replies['/profile/me'] = () => answer({ is_admin: false })
  await expect(utils.adminFetch('/gone')).rejects.toThrow('Unauthorized')
  expect(location.pathname).toBe('/auth/login/')
})

test('signing out leaves no way back: not by the cookie, not by the proof', async () => {
  const { utils } = await openConsole()
  window.AdminMFA!.setSessionToken('proof')
  utils.logout()
  expect(location.pathname).toBe('/auth/login/')
  expect(localStorage.getItem('jwt')).toBeNull()
  // Signing out takes the token away but leaves this mark behind.
  expect(localStorage.getItem('lu_signed_out')).toBeTruthy()
  expect(window.AdminMFA!.getSessionToken()).toBeNull()
})

/**
 * Gives the console with the step-up loaded, good answers for both halves, and an action to
 * protect.
 */
async function openStepUp() {
  const page = await openConsole()
  const { sendSensitive, stepUp, ...steps } = await import('./step-up.ts')
  // Hands itself over as `again`, so that the step-up can run it once more after the proof.
  // Without a reply it says nothing, so each `banned` stands for one action that went through.
  const ban = vi.fn(async () => {
    const reply = await sendSensitive('/ban', { body: { reason: 'x' }, failed: 'Failed to ban', again: ban })
    if (reply) said('banned')
  })
  replies['/verify-password'] = () => answer({ mfa_token: 'half' })
  replies['/verify-totp'] = () => answer({ mfa_session_token: 'proof' })
  replies['/ban'] = () => answer({})
  // The order matters: the password's answer carries the `mfa_token` that goes with the code.
  const prove = async () => {
    await steps.mfaSubmitPassword()
    await steps.mfaSubmitTotp()
  }
  return { ...page, ...steps, stepUp, ban, prove }
}

test('what decides about people waits for a proof, runs once after it, and needs none the next time', async () => {
  const { sent, stepUp, ban, prove } = await openStepUp()
  await ban()
  expect(stepUp.mfaModal).toBe(true)
  // The dialog opens before the action is sent, not after a refusal.
  expect(sent('/ban')).toHaveLength(0)
  await prove()
  // One request only, carrying the new proof in its own header.
  expect(sent('/ban').map(({ headers }) => headers.get('X-MFA-Session'))).toEqual(['proof'])
  expect(window.AdminMFA!.getSessionToken()).toBe('proof')
  // The proof is still held, so this second run opens no dialog.
  await ban()
  expect(stepUp.mfaModal).toBe(false)
  expect(said.mock.calls).toEqual([['banned'], ['banned']])
})

test('a proof that has run out is asked for again; a refusal right after one means the action', async () => {
  window.AdminMFA?.setSessionToken('old')
  const { stepUp, ban, prove } = await openStepUp()
  stepUp.mfaSessionToken = 'old'
  // The ban is refused both times; what differs is the age of the proof it was sent with.
  replies['/ban'] = () => answer({ detail: 'Not this one.' }, 403)
  await ban()
  // With an old proof the refusal is put down to the proof: it is forgotten, the dialog opens, and
  // no message is shown yet.
  expect([stepUp.mfaModal, window.AdminMFA!.getSessionToken()]).toEqual([true, null])
  expect(said).not.toHaveBeenCalled()
  await prove()
  expect(stepUp.mfaModal).toBe(false)
  // Right after a fresh proof the same refusal is taken as the backend's word on the action, so it
  // is told and the dialog doesn't open again.
  expect(said).toHaveBeenCalledExactlyOnceWith('Not this one.')
})

test('closing the dialog leaves the action undone, even when the code was already on its way', async () => {
  const { sent, stepUp, ban, mfaSubmitPassword, mfaSubmitTotp, closeMfa } = await openStepUp()
  await ban()
  await mfaSubmitPassword()
  // `send` releases the answer to the code, so the dialog can be closed while that request is
  // open.
  const { reply, send } = later()
  replies['/verify-totp'] = () => reply
  const code = mfaSubmitTotp()
  closeMfa()
  // The proof arrives after the closing, and must not set off the ban that was waiting for it.
  send(answer({ mfa_session_token: 'proof' }))
  await code
  expect(sent('/ban')).toHaveLength(0)
  expect(stepUp.mfaModal).toBe(false)
})

// Only the status decides the words, as the bodies are empty. A server error isn't blamed on the
// password.
test.each([
  [400, 'Invalid password'],
  [429, 'Too many attempts. Please wait a moment and try again.'],
  [503, 'Network error'],
])('a password answered with %i', async (status, text) => {
  const { stepUp, ban, mfaSubmitPassword } = await openStepUp()
  await ban()
  stepUp.mfaPassword = 'typed'
  replies['/verify-password'] = () => answer({}, status)
  await mfaSubmitPassword()
  // The dialog stays at its first step with the typed password kept and saving ended, so another
  // try is possible.
  expect(stepUp).toMatchObject({ mfaError: text, mfaStep: 1, mfaPassword: 'typed', mfaSaving: false })
})

// 100 characters are still shown and 101 give way to the caller's text. A lost answer isn't told
// as a failure, since the ban may have taken effect.
test.each([
  ['short words', answer({ detail: 'x'.repeat(100) }, 409), 'x'.repeat(100)],
  ['long words', answer({ detail: 'x'.repeat(101) }, 409), 'Failed to ban'],
  ['no words', answer({}, 409), 'Error 409'],
  ['a lost answer', null, 'No answer yet, so it may have gone through. Check before you try again.'],
])('an action refused with %s', async (_, reply, text) => {
  const { stepUp, ban } = await openStepUp()
  // With a proof set beforehand, the action is sent at once and its refusal is what gets told.
  stepUp.mfaSessionToken = 'proof'
  // `null` in the table stands for a connection that broke: the request rejects instead of
  // answering.
  replies['/ban'] = () => reply ?? Promise.reject(new TypeError('Failed to fetch'))
  await ban()
  expect(said).toHaveBeenCalledExactlyOnceWith(text)
})
