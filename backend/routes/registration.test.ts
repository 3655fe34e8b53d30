// @vitest-environment node
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

/**
 * These values pass registration unchanged, so a test for a refusal has to alter just the one
 * field it is about.
 */
const lea = {
  nickname: 'Lea Sommer',
  email: 'lea@mail.example',
  password: 'Str0ng-one',
  birthday: '1994-05-17',
  tos_accepted: true,
}

test('a new account signs in and confirms its address once', async () => {
  const { ask } = await newBackend()
  const reply = await ask('POST', '/api/auth/register', lea)
  const as = reply.body.access_token
  const me = async () => (await ask('GET', '/api/profile/me', undefined, { as })).body
  expect(await me()).toMatchObject({ nick_name: 'Lea', email_verified: false, reputation_score: 20 })

  const verify = (code: string) => ask('POST', '/api/auth/verify-email', { email: lea.email, code })
  // Registering has already counted one code for this address, and one per 60 seconds is the
  // limit, so asking again at once gets 429.
  expect((await ask('POST', '/api/auth/send-verification', { email: lea.email })).status).toBe(429)
  expect((await verify('000000')).status).toBe(400)
  expect((await verify('123456')).status).toBe(200)
  // The first success deleted the stored expiry, so the same code now counts as too old.
  expect((await verify('123456')).status).toBe(400)
  expect(await me()).toMatchObject({ email_verified: true, reputation_score: 25 })
})

test('a phone code is good for the number that it went to, once', async () => {
  const { ask } = await newBackend()
  const as = (await ask('POST', '/api/auth/register', lea)).body.access_token
  const verify = async (phone: string) =>
    (await ask('POST', '/api/auth/verify-phone-otp', { country: 'DE', phone, code: '123456' }, { as })).status
  await ask('POST', '/api/auth/send-phone-otp', { country: 'DE', phone: '1701234567' }, { as })
  // The calls run from left to right. The wrong number goes first to show that a failed try
  // doesn't use up the code for the right one.
  expect([await verify('99123456'), await verify('1701234567'), await verify('1701234567')]).toEqual([
    400, 200, 400,
  ])
})

test.each([
  [{ email: 'ana@lumora.example' }, 409, 'This address already has an account.'],
  [{ email: 'lea' }, 422, [{ msg: 'This address looks unfinished.' }]],
  [{ birthday: '2020-01-01' }, 400, { reason: 'underage' }],
  [{ password: 'Str000ng-one' }, 422, { error: 'password_validation', messages: [expect.any(String)] }],
])('refuses %j', async (change, status, detail) => {
  const { ask } = await newBackend()
  const reply = await ask('POST', '/api/auth/register', { ...lea, ...change })
  expect(reply.status).toBe(status)
  // Some details are plain strings, which toMatchObject doesn't take as the received value, so
  // both sides are wrapped in an object.
  expect({ detail: reply.body.detail }).toMatchObject({ detail })
})
