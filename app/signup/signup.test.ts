/*
 * Tests the logic behind signing up without mounting a screen: the form's obstacles, registration,
 * mail codes, phone numbers, the site's address and the countdown. The backend is a stubbed
 * `fetch`, so the real request and error code runs up to that point. localStorage is shared by the
 * tests and emptied before each, because sessions, birthdays and confirmed addresses are judged by
 * what it holds.
 */
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useCountdown } from '#ui/useCountdown.ts'
import { confirmEmail, sendEmailCode } from './email-codes.ts'
import { type Country, countries, digitsFrom, formatNumber } from './phone-number.ts'
import { register, welcome } from './register.ts'
import { obstacle } from './registration-form.ts'
import { siteAddress } from './site-address.ts'

/**
 * Builds a new `Response` for each call, since a body can be read only once. Without a body it
 * passes null: status 204 permits nothing else, and `json()` then rejects, which is how the tests
 * imitate an unreadable answer.
 */
const answer = (status: number, body?: unknown) =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response(body === undefined ? null : JSON.stringify(body), { status })),
  )
beforeEach(() => {
  localStorage.clear()
  // There is no `API_CONFIG_ERROR` here, so requests are let through.
  vi.stubGlobal('AppConfig', { API_BASE_URL: 'http://api.test' })
})
// Keeps the countdown's fake clock from reaching another test, even when that one fails halfway.
afterEach(() => vi.useRealTimers())

describe('what keeps a registration from being sent', () => {
  // Passes unchanged on the fixed date below, which is this person's 18th birthday. Born one day
  // later, on the 15th, they would still be 17.
  const whole = {
    fullName: 'Lea',
    email: 'lea@mail.example',
    birthday: { year: 2009, month: 3, day: 14 } as { year: number | ''; month: number; day: number },
    password: 'Str0ng-one',
    confirmPassword: 'Str0ng-one',
    acceptsTerms: true,
  }
  // The first row proves that `whole` itself has no fault. The second has two and expects only the
  // name's text, which pins the order. The password rows no longer match their confirmation
  // either, yet the broken rule is named first.
  it.each([
    [{}, ''],
    [{ fullName: 'L', email: '' }, 'Enter your name to continue'],
    [{ email: 'lea@mail.example ' }, 'Enter a valid email address'],
    [{ birthday: { year: '' as const, month: 3, day: 14 } }, 'Select your date of birth'],
    [{ birthday: { year: 2009, month: 3, day: 15 } }, 'You must be at least 18 to join'],
    [{ password: 'str0ngone' }, 'Password still needs: uppercase letter, special character'],
    [{ password: 'Str0ng-ooone' }, 'Password can’t repeat a character 3+ times in a row'],
    [{ confirmPassword: 'Str0ng-on' }, 'Confirm password must match'],
    [{ acceptsTerms: false }, 'Check the box to agree to the Terms of Service'],
  ])('%j', (change, text) =>
    expect(obstacle({ ...whole, ...change }, new Date('2027-03-14T00:00'))).toBe(text),
  )
})

describe('asking for an account', () => {
  const request = { nickname: 'Lea', email: 'a@b.c', password: 'p', birthday: '1994-05-17' }
  const newCaptcha = async () => 'again'
  // An empty 204 still means that the account exists, so `tokens` is an empty object instead of an
  // error. The 429 names no seconds, hence a pause of null.
  it.each([
    [200, { access_token: 't' }, { tokens: { access_token: 't' } }],
    [204, undefined, { tokens: {} }],
    [429, { detail: { error: 'rate_limited' } }, { pause: null }],
  ])('understands %i %j', async (status, body, outcome) => {
    answer(status, body)
    expect(await register(request, newCaptcha)).toEqual(outcome)
  })
  // The backend may put its words in a string, a list of messages, a nested detail or a list of
  // field errors. With no readable body, as for 502, the network text is used.
  it.each([
    [409, { detail: 'Taken.' }, 'Taken.'],
    [422, { detail: { error: 'password_validation', messages: ['One.', 'Two.'] } }, 'One. • Two.'],
    [400, { detail: { reason: 'underage', detail: 'Too young.' } }, 'Too young.'],
    [422, { detail: [{ loc: ['email'], msg: 'Unfinished.' }] }, 'Unfinished.'],
    [500, {}, 'Registration failed. Please try again.'],
    [502, undefined, 'Network error. Please try again.'],
  ])('refuses %i %j', async (status, body, text) => {
    answer(status, body)
    await expect(register(request, newCaptcha)).rejects.toThrow(text)
  })
  it('finds the account whose answer got lost, if the password fits', async () => {
    const lost = { ...request, email: 'lost@b.c' }
    const taken = () => new Response('{"detail":"Taken."}', { status: 409 })
    // Eight replies for five calls: the first call uses one, the lost answer. The second gets 409
    // and a failed login, the third 409 only, as its captcha fails before the login. The fourth
    // gets 409 and an unverified address, the fifth 409 and a token. They are functions because a
    // rejected promise made up front would count as unhandled.
    const replies = [
      () => Promise.reject(new TypeError('Failed to fetch')),
      taken,
      () => new Response('{"detail":{"error":"invalid_credentials"}}', { status: 401 }),
      taken,
      taken,
      () => new Response('{"detail":{"error":"email_not_verified"}}', { status: 403 }),
      taken,
      () => new Response('{"access_token":"t"}'),
    ]
    const fetch = vi.fn(async (_address: string, _init: RequestInit) => replies.shift()!())
    vi.stubGlobal('fetch', fetch)
    await expect(register(lost, newCaptcha)).rejects.toThrow('Network error. Please try again.')
    await expect(register(lost, newCaptcha)).rejects.toThrow('Taken.')
    const noCaptcha = () => Promise.reject(new Error('No captcha'))
    await expect(register(lost, noCaptcha)).rejects.toThrow('No captcha')
    // The password fits but the address is unconfirmed: the account is the person's own, only
    // without tokens yet.
    expect(await register(lost, newCaptcha)).toEqual({ tokens: {} })
    expect(await register(lost, newCaptcha)).toEqual({ tokens: { access_token: 't' } })
    // The last request is the login, carrying the new captcha token.
    const [address, { body }] = fetch.mock.lastCall!
    expect(address).toContain('/api/auth/login')
    expect(JSON.parse(String(body))).toMatchObject({
      email: 'lost@b.c',
      password: 'p',
      turnstile_token: 'again',
    })
  })
  it('sends a password nowhere when the backend is unknown', async () => {
    // Would succeed if asked, and makes `fetch` a mock whose calls can be checked.
    answer(200, {})
    vi.stubGlobal('AppConfig', { API_BASE_URL: '', API_CONFIG_ERROR: 'No sound address' })
    await expect(register(request, newCaptcha)).rejects.toThrow('No sound address')
    expect(fetch).not.toHaveBeenCalled()
  })

  it('leaves nothing of an earlier person, with or without a session for the new one', () => {
    // Only the middle part carries data. `exp` counts seconds, and 4e9 lies in the year 2096, so
    // the token has not run out.
    const tokenOf = (uid: number) => `h.${btoa(JSON.stringify({ uid, exp: 4e9 }))}.s`
    const told = vi.fn()
    window.addEventListener('lu:login-success', told)
    for (const tokens of [{}, { access_token: tokenOf(2) }]) {
      // Neither set of tokens below brings a refresh token, so this one would survive if `welcome`
      // did not end the old session first.
      localStorage.setItem('refresh_token', 'theirs')
      localStorage.setItem('onboarding_completed', '1')
      localStorage.setItem('edu_dismissed', '["safety_primer"]')
      welcome(tokens, '1994-05-17')
      // Compares the whole storage, so any key left behind fails the test.
      expect({ ...localStorage }).toEqual({
        reg_birthday: '1994-05-17',
        ...(tokens.access_token && { jwt: tokens.access_token }),
      })
    }
    // Once per round: `welcome` sends the event itself when there is no access token, otherwise
    // `startSession` does.
    expect(told).toHaveBeenCalledTimes(2)
  })
})

describe('a code by mail', () => {
  it('is right whatever the answer looks like', async () => {
    answer(204)
    await confirmEmail('a@b.c', '123456')
    expect(fetch).toHaveBeenCalledWith(
      expect.stringContaining('/api/auth/verify-email'),
      expect.objectContaining({ credentials: 'same-origin' }),
    )
  })
  // Nobody is signed in here, so the profile is not consulted and the refusal stands. An unknown
  // error code falls back to the general text; a reply without a body counts as a network fault.
  it.each([
    [400, { detail: { error: 'odd_code' } }, 'Invalid verification code.'],
    [400, { detail: 'Too old.' }, 'Too old.'],
    [502, undefined, 'Network error. Please try again.'],
  ])('can be refused: %i %j', async (status, body, text) => {
    answer(status, body)
    await expect(confirmEmail('a@b.c', '1')).rejects.toThrow(text)
  })
  it('has done its work where only the answer to an earlier try got lost', async () => {
    // Any value will do, since `confirmEmail` only looks whether a token is there before it asks
    // for the profile.
    localStorage.setItem('jwt', 'x')
    const getProfile = async () => ({ email: 'a@b.c', email_verified: true })
    vi.stubGlobal('ProfileCache', { getProfile, clearCache() {} })
    answer(400, { detail: 'Too old.' })
    // The refusal is overruled because the profile already holds this address as verified,
    // whatever its capitals. For another address it stands.
    await confirmEmail('A@b.c', '123456')
    await expect(confirmEmail('other@b.c', '123456')).rejects.toThrow('Too old.')
  })
  // A 429 is no failure here: the code sent shortly before still holds, which the result true
  // says.
  it.each([
    [200, undefined, false],
    [429, { detail: {} }, true],
  ])('is sent: %i', async (status, body, isRecent) => {
    answer(status, body)
    expect(await sendEmailCode('a@b.c')).toBe(isRecent)
  })
  // A detail of 101 characters is too long to be shown, so the general text replaces it.
  it.each([
    [500, { detail: 'x'.repeat(101) }, 'Could not send a new code. Please try again.'],
    [400, { detail: 'Unknown address' }, 'Unknown address'],
  ])('cannot be sent: %i', async (status, body, text) => {
    answer(status, body)
    await expect(sendEmailCode('a@b.c')).rejects.toThrow(text)
  })
})

const country = (code: string) => countries.find(one => one.code === code) as Country
// Eleven US digits are cut to ten, but a leading 1 goes first when ten digits follow it. The
// invisible direction marks around the UK number are stripped before the dial code is looked for,
// then the 0 in brackets is dropped. Other countries keep up to 15 digits: the last row types 16.
test.each([
  ['US', '555123', '555123', '(555) 123'],
  ['US', '(555) 123-45678', '5551234567', '(555) 123-4567'],
  ['CA', '+1 555 123 4567', '5551234567', '(555) 123-4567'],
  ['US', '123', '123', '123'],
  ['US', '1 555 123 4567', '5551234567', '(555) 123-4567'],
  ['UK', '\u202a+44 (0)7911 123456\u202c', '7911123456', '7911123456'],
  ['UK', '7700 900123 4567 89', '770090012345678', '770090012345678'],
])('%s number %s', (code, typed, digits, text) => {
  expect(digitsFrom(typed, country(code))).toBe(digits)
  expect(formatNumber(digits, country(code).dial)).toBe(text)
})

// A leading `api.` is dropped, the local port 8000 becomes 8080, and without a base the path stays
// relative.
test.each([
  ['https://api.lumora.example', 'https://lumora.example/terms'],
  ['http://localhost:8000', 'http://localhost:8080/terms'],
  ['https://lumora.example', 'https://lumora.example/terms'],
  ['', '/terms'],
])('the site beside %s', (base, address) => expect(siteAddress('/terms', base)).toBe(address))

test('a countdown keeps to the clock, starts anew and ends with its screen', () => {
  vi.useFakeTimers()
  // Stands in for a component, so that stopping it can play the screen's end.
  const scope = effectScope()
  const { left, start } = scope.run(useCountdown)!
  start(60)
  vi.advanceTimersByTime(1000)
  expect(left.value).toBe(59)
  // The clock jumps without running timers, as on a sleeping phone. After 1 + 50 + 1 seconds, 60
  // has become 8, where counting ticks would give 58.
  vi.setSystemTime(Date.now() + 50_000)
  vi.advanceTimersByTime(1000)
  expect(left.value).toBe(8)
  start(2)
  // A clock set back by a day must not prolong the countdown: it still reaches 0 and leaves no
  // timer.
  vi.setSystemTime(Date.now() - 86_400_000)
  vi.advanceTimersByTime(3000)
  expect(left.value).toBe(0)
  expect(vi.getTimerCount()).toBe(0)
  start(5)
  scope.stop()
  // Starting after the end must not leave a timer that nobody would stop.
  start(5)
  expect(vi.getTimerCount()).toBe(0)
})
