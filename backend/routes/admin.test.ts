/*
 * Checks who gets into the console and how long a proof lasts, then follows a report and an
 * authenticator through their routes. The first test walks over the real route list, so a new
 * console route is covered as soon as join finds it. The later ones share olgaAtWork, whose prove
 * goes through password and code and whose suspend serves as the action that needs a proof.
 */
import { expect, test } from 'vitest'
import { join } from '../files.ts'
import type { FieldType, Route } from '../kit.ts'
import { codeAt, LETTERS } from '../service/authenticator.ts'
import { newBackend } from '../testing.ts'

/**
 * One acceptable value for each field type, so that a refusal in the test below comes from the
 * administrator check and not from a badly formed body.
 */
const anything: Record<FieldType, unknown> = {
  text: 'x',
  number: 1,
  flag: true,
  list: [],
  record: {},
  any: 'x',
  file: '',
}

test('whoever isn’t an administrator is refused at every address of the console', async () => {
  const { ask, tokenOf } = await newBackend()
  const ana = await tokenOf('ana')
  const routes = (await join<Route>('routes')).filter(({ path }) => path.startsWith('/api/admin/'))
  // Guards against a filter that matches nothing, with which the loop would pass without asking.
  expect(routes.length).toBeGreaterThan(10)
  for (const { method, path, fields } of routes) {
    // Optional fields are filled in too: 'number?' loses its question mark and gets 1.
    const body = Object.fromEntries(
      Object.entries(fields).map(([name, type]) => [name, anything[type.replace('?', '') as FieldType]]),
    )
    // Each parameter becomes 101, so '/api/admin/users/:id/ban' is asked as
    // '/api/admin/users/101/ban'.
    const reply = await ask(method, path.replace(/:\w+/g, '101'), method === 'GET' ? undefined : body, {
      as: ana,
    })
    // Method and path are compared along with the status, so a failure names the route.
    expect([method, path, reply.status]).toEqual([method, path, 403])
  }
})

async function olgaAtWork() {
  const { ask, tokenOf } = await newBackend()
  const olga = await tokenOf('olga')
  const prove = async () => {
    const { mfa_token } = (
      await ask('POST', '/api/admin/mfa/verify-password', { password: 'lumora-demo' }, { as: olga })
    ).body
    // Written with a space, the code is accepted as well.
    const code = { mfa_token, totp_code: '123 456' }
    return (await ask('POST', '/api/admin/mfa/verify-totp', code, { as: olga })).body.mfa_session_token
  }
  // Called without a proof, it sends an empty header, which is the refused case.
  const suspend = (proof = '') =>
    ask(
      'POST',
      '/api/admin/users/102/suspend',
      { reason: 'Spam', duration_hours: 24 },
      { as: olga, headers: { 'x-mfa-session': proof } },
    )
  return { ask, tokenOf, olga, prove, suspend }
}

test('a suspension needs a fresh proof, ends the session, and lasts its time', async () => {
  const { ask, tokenOf, prove, suspend } = await olgaAtWork()
  const ben = await tokenOf('ben')
  const signIn = () =>
    ask(
      'POST',
      '/api/auth/login',
      { email: 'ben@lumora.example', password: 'lumora-demo', fingerprint: 'f' },
      { headers: { 'x-device-fingerprint': 'f', 'x-platform': 'desktop' } },
    )
  expect((await suspend()).status).toBe(403)
  const proof = await prove()
  // Ends the proof just given, without waiting for it to run out.
  await ask('POST', '/local/end-step-ups', {})
  expect((await suspend(proof)).status).toBe(403)
  expect((await ask('GET', '/api/profile/me', undefined, { as: ben })).status).toBe(200)
  expect((await suspend(await prove())).status).toBe(200)
  // The same token worked two steps earlier: the suspension ended the session.
  expect((await ask('GET', '/api/profile/me', undefined, { as: ben })).status).toBe(401)
  expect((await signIn()).body.detail).toEqual({ error: 'account_suspended' })
  // Moves the backend's clock by exactly the suspension's 24 hours, after which signing in works
  // again.
  await ask('POST', '/local/clock', { ahead_ms: 24 * 3600_000 })
  expect((await signIn()).status).toBe(200)
})

test('a proof ends with the session that it was given to', async () => {
  const { ask, tokenOf, prove } = await olgaAtWork()
  const headers = { 'x-mfa-session': await prove() }
  // A second token for Olga belongs to another session than the one that earned the proof, so the
  // proof is refused although the person is the same.
  const as = await tokenOf('olga')
  const words = { reason: 'Spam', duration_hours: 24 }
  expect((await ask('POST', '/api/admin/users/102/suspend', words, { as, headers })).status).toBe(403)
})

test('both queues work on the same reports', async () => {
  const { ask, tokenOf, olga } = await olgaAtWork()
  const ana = await tokenOf('ana')
  const words = {
    report_type: 'Scam',
    description: 'Wants money',
    evidence_urls: null,
    reported_user_id: 102,
  }
  const { report_id } = (await ask('POST', '/api/trust/report', words, { as: ana })).body
  const first = async (query: string) =>
    (await ask('GET', `/api/admin/reports?${query}`, undefined, { as: olga })).body.reports[0]
  // Taking the first row relies on the newest report leading the list.
  expect(await first('status=pending')).toMatchObject({ report_id, reporter_nickname: 'Ana' })
  const review = { outcome: 'dismissed', admin_note: null }
  await ask('POST', `/api/admin/reports/${report_id}/review`, review, { as: olga })
  // Decided through the review route, the report leaves the pending rows of the older list.
  expect((await first('status=pending')).report_id).not.toBe(report_id)
  expect(await first('status=dismissed')).toMatchObject({ report_id, reviewed_by: 'Olga' })
})

test('an authenticator is set up once, by the code that it shows', async () => {
  const { ask, olga } = await olgaAtWork()
  const mfa = (method: string, path: string, body?: object) =>
    ask(method, `/api/admin/mfa/${path}`, body, { as: olga })
  const { otpauth_uri } = (await mfa('GET', 'setup')).body
  const secret = new URL(otpauth_uri).searchParams.get('secret')!
  // Decodes base32 by hand: each letter stands for its place in LETTERS as five bits, so place 1
  // becomes '00001'. The joined bits are then cut into groups of eight, and a rest shorter than
  // that is dropped.
  const bits = [...secret].map(letter => LETTERS.indexOf(letter).toString(2).padStart(5, '0')).join('')
  const bytes = Buffer.from(bits.match(/.{8}/g)!.map(byte => Number.parseInt(byte, 2)))
  const right = codeAt(bytes, Date.now())
  expect((await mfa('POST', 'confirm-setup', { code: '000000' })).status).toBe(400)
  // A wrong code leaves the authenticator off, and the offered secret can still be confirmed.
  expect((await mfa('GET', 'status')).body).toEqual({ mfa_enabled: false })
  expect((await mfa('POST', 'confirm-setup', { code: right })).body).toEqual({ success: true })
  expect((await mfa('GET', 'status')).body).toEqual({ mfa_enabled: true })
  // A stolen session alone puts no other one in its place.
  expect((await mfa('GET', 'setup')).status).toBe(409)
  const { mfa_token } = (await mfa('POST', 'verify-password', { password: 'lumora-demo' })).body
  // Confirming doesn't use the code up: the same one passes the proof right after.
  expect((await mfa('POST', 'verify-totp', { mfa_token, totp_code: right })).status).toBe(200)
})

test('codes are those of any authenticator', () => {
  // The secret and moments are known test values for time-based codes (RFC 6238), cut to their
  // last six digits. The moments are in seconds and codeAt takes milliseconds, hence the factor.
  const secret = Buffer.from('12345678901234567890')
  expect([59, 1111111109, 20000000000].map(seconds => codeAt(secret, seconds * 1000))).toEqual([
    '287082',
    '081804',
    '353130',
  ])
})
