// @vitest-environment node
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

const lea = { email: 'lea@mail.example', password: 'Str0ng-one' }
const phone = { country: 'DE', phone: '1701234567' }

test('a draft becomes an account with the confirmed phone, which its cookie stands for', async () => {
  const { ask } = await newBackend()
  const { draft_token } = (await ask('POST', '/api/auth/draft/start', {})).body
  const at = `/api/auth/draft/${draft_token}`
  // The draft exists but has no email yet, hence 409 and not 404.
  expect((await ask('POST', `${at}/send-phone-otp`, phone)).status).toBe(409)
  const fill = async (data: object) => (await ask('PATCH', at, { step: 1, data })).status
  // Both refusals happen before anything is stored, so the third attempt still fills an empty
  // draft.
  expect(await fill({ ...lea, email: 'ana@lumora.example' })).toBe(409)
  expect(await fill({ ...lea, password: 'weak' })).toBe(422)
  expect(await fill(lea)).toBe(200)

  await ask('POST', `${at}/send-phone-otp`, phone)
  const verify = (code: string) => ask('POST', `${at}/verify-phone-otp`, { ...phone, code })
  // A wrong code does not use up the one that was sent: the right one still works afterwards.
  expect((await verify('000000')).status).toBe(400)
  const done = await verify('123456')
  expect(done.body).toEqual({})
  // Set-Cookie carries attributes after the first semicolon, while a Cookie header takes the name
  // and value alone.
  const headers = { cookie: done.headers.get('set-cookie')!.split(';')[0]! }

  // The checks need no more than the cookie; everything else does.
  expect((await ask('GET', '/api/verify/user-status', undefined, { headers })).status).toBe(200)
  expect((await ask('GET', '/api/profile/me', undefined, { headers })).status).toBe(401)
  // Trades the cookie for an access token, which opens the profile that the cookie alone could
  // not.
  const as = (await ask('POST', '/api/auth/restore-session', {}, { headers })).body.access_token
  expect((await ask('GET', '/api/profile/me', undefined, { as })).body).toMatchObject({
    email: lea.email,
    phone_verified: true,
  })
})
