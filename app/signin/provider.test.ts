/*
 * Checks how a sign-in by another provider leaves and comes back: the state and verifier kept
 * meanwhile, the words for a pause, the iPhone's window and Apple's dialog. The native calls are
 * mocked, so a test sets what they bring, while the reading and checking of a return runs as in
 * the app. The tests meet in localStorage, which is emptied before each one. A return is accepted
 * only with a state made in the same test, and it uses that state up.
 */
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import { askApple } from '../native/web-auth.ts'
import { signInWithAppleNative } from './provider-apple.ts'
import { pauseFrom } from './provider-error.ts'
import {
  checkPkceEcho,
  consumeOAuthState,
  createOAuthState,
  createPkcePair,
  keepVerifier,
} from './provider-handoff.ts'
import { signInWithSession } from './provider-session.ts'

/**
 * Vitest moves `vi.mock` above the imports, and its factory runs while they load. A plain constant
 * would have no value by then, so this one is hoisted too.
 */
const session = vi.hoisted(() => ({ start: vi.fn() }))
vi.mock('../native/web-auth.ts', () => ({ startWebAuthSession: session.start, askApple: vi.fn() }))

beforeEach(() => {
  localStorage.clear()
  // The clock stands still from here on: a state grows older only when a test moves the time.
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

describe('the state that a sign-in leaves with', () => {
  it('is good for one look, within ten minutes', () => {
    const state = createOAuthState()
    expect(state).toMatch(/^[0-9a-f]{32}$/)
    expect(consumeOAuthState(state)).toBe(true)
    expect(consumeOAuthState(state)).toBe(false)

    // Ten minutes to the millisecond, 600,000, are still in time; one more is too late.
    const [atLast, tooLate] = [600_000, 600_001].map(ms => {
      const slow = createOAuthState()
      vi.advanceTimersByTime(ms)
      return consumeOAuthState(slow)
    })
    expect([atLast, tooLate]).toEqual([true, false])
    // The state that came too late has left the storage too, not only the one that was used.
    expect(localStorage).toHaveLength(0)
  })

  // Nothing, one character too few, and the right length with other content. If a wrong state used
  // up the kept one, any stray return would spoil the sign-in under way.
  it.each(['', undefined, 'f'.repeat(31), 'f'.repeat(32)])('outlives a wrong one: %j', wrong => {
    const state = createOAuthState()
    expect(consumeOAuthState(wrong)).toBe(false)
    expect(consumeOAuthState(state)).toBe(true)
  })
})

test('the challenge that comes back must belong to the kept verifier; none says nothing', async () => {
  const { verifier, challenge } = await createPkcePair()
  // A SHA-256 digest has 32 bytes, which make 43 characters of base64url without padding. For a
  // verifier, 43 is the least that PKCE allows.
  expect([verifier.length, challenge.length]).toEqual([43, 43])
  // Keeps the verifier anew for each check, because a check uses it up.
  const echo = (received?: string) => {
    keepVerifier(verifier)
    return checkPkceEcho(received)
  }
  expect([await echo(challenge), await echo(), await echo(verifier)]).toEqual([true, true, false])
  // Nothing is kept after the last echo, so even the right challenge is refused.
  expect(await checkPkceEcho(challenge)).toBe(false)
  // The example of RFC 7636.
  keepVerifier('dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk')
  expect(await checkPkceEcho('E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM')).toBe(true)
})

// A string is told as it stands unless it is too long, as 161 characters are. A remaining time of
// 0 becomes null, like one that wasn't given.
test.each([
  ['Slow down', 'Slow down', null],
  ['x'.repeat(161), 'Too many attempts. Please wait a moment and try again.', null],
  [{ message: 'Wait', remaining_time: 40 }, 'Wait', 40],
  [{ remaining_time: 0 }, 'Too many attempts. Please wait a moment and try again.', null],
  [undefined, 'Too many attempts. Please wait a moment and try again.', null],
])('a pause for %j', (detail, message, retryAfterSeconds) =>
  expect(pauseFrom(detail)).toMatchObject({ message, pause: { rateLimited: true, retryAfterSeconds } }),
)

describe('an iPhone’s window for the provider', () => {
  const failed = (step: string) => `Sign in failed (${step}). Please try again.`
  const signIn = (leaving = new AbortController().signal) => signInWithSession('', leaving)
  // The rows follow the order of the checks: address, error, state, challenge, then token or
  // pending id. A row that must get past the state carries STATE. Of the reasons, known keys are
  // put into words, short unknown ones are shown as they are, and one of 121 characters gives way
  // to the name of the step.
  it.each([
    ['https://elsewhere.example/', failed('parse')],
    ['lumora://oauth-error?message=access_denied', 'You declined the sign-in request.'],
    ['lumora://oauth-error?message=email_conflict', 'An account with this email already exists.'],
    ['lumora://oauth-error?message=Sorry', 'Sorry'],
    [`lumora://oauth-error?message=${'x'.repeat(121)}`, failed('server')],
    ['lumora://oauth-error', failed('server')],
    ['lumora://oauth-callback?token=t&state=other', failed('state')],
    ['lumora://oauth-callback?token=t&code_challenge=other&state=STATE', failed('pkce')],
    ['lumora://oauth-callback?state=STATE', failed('token')],
    ['lumora://oauth-mfa?state=STATE', failed('mfa')],
  ])('refuses %s', async (address, message) => {
    // The state is made here and not in the table, since the storage is emptied after the table is
    // built. The row with `state=other` has a kept state as well, so it fails by the mismatch
    // alone.
    session.start.mockResolvedValue(address.replace('STATE', createOAuthState()))
    await expect(signIn()).rejects.toThrow(message)
  })

  it('brings the tokens, or the id under which a code is asked for', async () => {
    // The bare `#` at the end must not get into the state, which comes last in the query.
    const returns = (query: string) =>
      session.start.mockResolvedValue(`lumora://${query}&state=${createOAuthState()}#`)
    returns('oauth-callback?token=t&refresh_token=r')
    expect(await signIn()).toEqual({ access_token: 't', refresh_token: 'r' })
    returns('oauth-mfa?pending_id=p&email=a%40b.c')
    expect(await signIn()).toEqual({ mfa_required: true, pending_id: 'p', email: 'a@b.c' })
  })

  it('may be closed without a word, but not fail so', async () => {
    session.start.mockRejectedValue({ code: 'USER_CANCELLED' })
    expect(await signIn()).toBeUndefined()
    // There is no code here, so the message is told, cut from 61 characters to 60.
    session.start.mockRejectedValue({ message: 'x'.repeat(61) })
    await expect(signIn()).rejects.toThrow(failed(`session: ${'x'.repeat(60)}`))
  })

  it('leaves the next sign-in alone when it ends late', async () => {
    const state = createOAuthState()
    session.start.mockResolvedValue('lumora://oauth-callback?token=t&state=earlier')
    // The sign-in has ended before the window answers, so the address isn't read at all. Reading
    // it would throw over the foreign state instead of giving undefined.
    expect(await signIn(AbortSignal.abort())).toBeUndefined()
    expect(consumeOAuthState(state)).toBe(true)
  })
})

describe('Apple’s dialog', () => {
  const signIn = () => signInWithAppleNative(new AbortController().signal)
  const answer = (status: number, body: string) =>
    vi.stubGlobal('fetch', vi.fn().mockResolvedValue(new Response(body, { status })))
  beforeEach(() => {
    vi.stubGlobal('AuthUtils', { getAPI: () => 'http://api.test' })
    vi.mocked(askApple).mockResolvedValue({ identityToken: 'i', givenName: 'Ana', familyName: 'Lopes' })
  })

  it('sends who Apple says it is', async () => {
    answer(200, '{"access_token":"t"}')
    expect(await signIn()).toEqual({ access_token: 't' })
    const [address, { body }] = vi.mocked(fetch).mock.calls[0] as [string, { body: string }]
    expect(address).toBe('http://api.test/api/auth/oauth/apple/native')
    expect(JSON.parse(body)).toEqual({ identity_token: 'i', full_name: 'Ana Lopes' })
  })

  // For 503 the status is enough, whatever the body is. Otherwise the backend's own words are told
  // unless they are too long, as 101 characters are. A 200 without a token, even with a body of
  // `null`, is a failure like the others.
  it.each([
    [503, '<html>', "Apple Sign In isn't available yet."],
    [429, '{"detail":{"error":"rate_limited","message":"Wait"}}', 'Wait'],
    [400, '{"detail":"This account is closed."}', 'This account is closed.'],
    [400, `{"detail":"${'x'.repeat(101)}"}`, 'Apple Sign In failed. Please try again.'],
    [200, '{}', 'Apple Sign In failed. Please try again.'],
    [502, '<html>', 'Apple Sign In failed. Please try again.'],
    [200, 'null', 'Apple Sign In failed. Please try again.'],
  ])('tells what the backend refuses: %i %s', async (status, body, message) => {
    answer(status, body)
    await expect(signIn()).rejects.toThrow(message)
  })

  // The code or the message alone is enough to tell that the dialog was closed; the result is then
  // undefined and no error.
  it.each([{ code: '1001' }, { message: 'The dialog was dismissed' }])('may be closed: %j', async closed => {
    vi.mocked(askApple).mockRejectedValue(closed)
    expect(await signIn()).toBeUndefined()
  })
})
