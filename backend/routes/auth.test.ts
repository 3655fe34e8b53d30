// @vitest-environment node
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

/**
 * Two origins with one device: a session cookie is good only for the origin that signed in.
 */
const APP = { origin: 'http://localhost:5173' }
const SITE = { origin: 'http://localhost:8080' }
/**
 * Has to carry the same fingerprint as the login body below, or signing in is refused with 422.
 */
const device = { 'x-device-fingerprint': 'f00d', 'x-platform': 'mobile' }
const login = (email: string, password = 'lumora-demo') => ({ email, password, fingerprint: 'f00d' })

test('the cookie brings a session back, for the page that signed in and until it signs out', async () => {
  const { ask } = await newBackend()
  const signedIn = await ask('POST', '/api/auth/login', login('ana@lumora.example'), {
    headers: { ...device, ...APP },
  })
  const cookie = signedIn.headers.get('set-cookie')!
  expect(cookie).toContain('HttpOnly')
  // A browser sends back only name and value, so the attributes after the first semicolon are cut
  // off.
  const kept = { cookie: cookie.split(';')[0]! }

  const restore = (page: object) =>
    ask('POST', '/api/auth/restore-session', undefined, { headers: { ...kept, ...page } })
  const restored = await restore(APP)
  expect(restored.body.user_id).toBe(101)
  expect((await ask('GET', '/api/profile/me', undefined, { as: restored.body.access_token })).status).toBe(
    200,
  )
  // Same cookie, other page: refused. The cookie itself is still valid, since only the logout
  // below ends it.
  expect((await restore(SITE)).status).toBe(401)

  await ask('POST', '/api/auth/logout', undefined, { headers: { ...kept, ...APP } })
  expect((await restore(APP)).status).toBe(401)
})

test('wrong passwords are refused, then made to wait; the wait ends', async () => {
  const { ask } = await newBackend()
  const attempt = (password?: string) =>
    ask('POST', '/api/auth/login', login('ana@lumora.example', password), { headers: device })
  // Five failures are allowed, each with the plain refusal.
  for (let i = 0; i < 5; i++)
    expect((await attempt('wrong')).body.detail).toEqual({ error: 'invalid_credentials' })
  // Uses the right password, since an undefined argument falls back to the default in login, and
  // must wait all the same.
  const limited = await attempt()
  expect(limited.status).toBe(429)
  expect(limited.body.detail).toMatchObject({ error: 'rate_limited', remaining_time: 60 })
  // Moving the clock by the whole 60 seconds ends the wait.
  await ask('POST', '/local/clock', { ahead_ms: 60_000 })
  expect((await attempt()).status).toBe(200)
})

test('a captcha token serves one request', async () => {
  const { ask } = await newBackend()
  const attempt = () =>
    ask(
      'POST',
      '/api/auth/login',
      { ...login('ana@lumora.example'), turnstile_token: 't1' },
      { headers: device },
    )
  expect((await attempt()).status).toBe(200)
  // Password and device are as good as before, so the refusal can only come from the token being
  // used twice.
  const again = await attempt()
  expect(again.status).toBe(400)
  expect(again.body.detail).toContain('security token')
})

test('a second factor needs the right code from the device that asked', async () => {
  const { ask } = await newBackend()
  const { body } = await ask('POST', '/api/auth/login', login('otto@lumora.example'), { headers: device })
  expect(body).toMatchObject({ mfa_required: true })
  // No token is handed out until the code has been checked.
  expect(body.access_token).toBeUndefined()
  const verify = (code: string, fingerprint = 'f00d') =>
    ask('POST', '/api/auth/mfa/verify', { pending_id: body.pending_id, code, fingerprint })
  // The order matters: the wrong device and the wrong code leave the pending sign-in usable, so
  // the right code still works after them. Success uses it up, and the same code then counts as
  // expired.
  expect((await verify('123456', 'beef')).body.detail.error).toBe('fingerprint_mismatch')
  expect((await verify('000000')).body.detail.error).toBe('invalid_code')
  expect((await verify('123456')).body.user_id).toBe(106)
  expect((await verify('123456')).body.detail.error).toBe('expired_code')
})

test('a reset link sets a new password once, and only a good one', async () => {
  const { ask } = await newBackend()
  await ask('POST', '/api/auth/forgot-password', { email: 'Ana@lumora.example' })
  // Asks for the same address in another case, so both requests count against one limit.
  expect((await ask('POST', '/api/auth/forgot-password', { email: 'ana@lumora.example' })).status).toBe(429)
  const reset = (new_password: string) =>
    ask('POST', '/api/auth/reset-password', {
      token: '123456',
      new_password,
      confirm_password: new_password,
    })
  // The refused password breaks four rules at once and doesn't use up the token, which the next
  // call still spends.
  expect((await reset('short')).body.detail.messages).toHaveLength(4)
  expect((await reset('Lantern-72')).status).toBe(200)
  // A good password this time, so the refusal is about the spent token.
  expect((await reset('Lantern-73')).body.detail.error).toBe('invalid_token')
  const signedIn = await ask('POST', '/api/auth/login', login('ana@lumora.example', 'Lantern-72'), {
    headers: device,
  })
  expect(signedIn.status).toBe(200)
})
