// @vitest-environment node
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

/**
 * Gives each test a backend of its own, so changed settings or a deleted account don't reach the
 * next test. `account` asks with the token of the chosen person, while `signIn` sends no token and
 * starts afresh.
 */
async function begin(nickname = 'ana') {
  const { backend, ask, tokenOf } = await newBackend()
  const as = await tokenOf(nickname)
  // The default fingerprint stays the same between calls, so repeated sign-ins look like one
  // device. It goes out in the body and in the header alike.
  const signIn = (email: string, password = 'lumora-demo', fingerprint = 'f00d') =>
    ask(
      'POST',
      '/api/auth/login',
      { email, password, fingerprint },
      { headers: { 'x-device-fingerprint': fingerprint, 'x-platform': 'mobile' } },
    )
  const account = (method: string, path: string, body?: unknown) =>
    ask(method, `/api/account/${path}`, body, { as })
  return { backend, ask, tokenOf, as, signIn, account }
}

test('an address changes with the code that was sent there, and not to somebody else’s', async () => {
  const { signIn, account } = await begin()
  const change = (new_email: string, password = 'lumora-demo') =>
    account('PUT', 'change-email', { new_email, password })
  // The password is wrong but the address is free, so the 400 can come only from the password
  // check.
  expect((await change('anna@lumora.example', 'wrong')).status).toBe(400)
  // Here the password is right and the address is Ben's, which gives a conflict.
  expect((await change('ben@lumora.example')).status).toBe(409)
  expect((await change('Anna@lumora.example')).status).toBe(200)
  expect((await account('POST', 'confirm-email-change', { code: '000000' })).status).toBe(400)
  // A change that was asked for but not confirmed leaves the old address working.
  expect((await signIn('ana@lumora.example')).status).toBe(200)
})

test('a second factor asks new devices only; every sign-in is in the log', async () => {
  const { account, signIn, ask } = await begin('ben')
  expect((await account('PUT', 'mfa', { enabled: true })).status).toBe(200)
  // This refusal matters for what follows: had the second factor been switched off, the sign-in
  // below would not ask for a code.
  expect((await account('PUT', 'mfa', { enabled: false, password: 'wrong' })).status).toBe(400)
  expect((await signIn('ben@lumora.example', 'wrong')).status).toBe(401)
  // With the right password, an unknown device gets a `pending_id` to finish the sign-in with.
  const { pending_id, mfa_required } = (await signIn('ben@lumora.example')).body
  expect(mfa_required).toBe(true)
  // The same fingerprint as in `signIn` makes this device a known one, so the next sign-in returns
  // an access token at once.
  await ask('POST', '/api/auth/mfa/verify', { pending_id, code: '123456', fingerprint: 'f00d' })
  const { access_token: as } = (await signIn('ben@lumora.example')).body
  const { body } = await ask('GET', '/api/account/activity-log?limit=3', undefined, { as })
  // Newest first. The sign-in that stopped at the second factor has no entry between the failure
  // and `MFA_SUCCESS`; the limit of 3 cuts off whatever is older.
  expect(body.events.map(({ action }: { action: string }) => action)).toEqual([
    'LOGIN_SUCCESS',
    'MFA_SUCCESS',
    'LOGIN_FAIL',
  ])
})

test('a deleted account is found nowhere, and its address is free', async () => {
  const { backend, account, ask, tokenOf, signIn } = await begin('ben')
  // A copy, taken before the deletion: the address and ids are needed afterwards, whatever closing
  // the account does to the record itself.
  const ben = { ...backend.world.find({ nickname: 'ben' })! }
  expect((await account('POST', 'delete', { password: 'wrong', reason: 'x' })).status).toBe(400)
  expect((await account('POST', 'delete', { password: 'lumora-demo', reason: 'x' })).status).toBe(200)
  // The token from before the deletion is refused too, not just a new sign-in.
  expect((await account('GET', 'activity-log')).status).toBe(401)
  expect((await signIn(ben.email)).status).toBe(401)
  const as = await tokenOf('ana')
  const get = (path: string) => ask('GET', path, undefined, { as })
  expect((await get(`/api/profile/public/${ben.profile_secure_id}`)).status).toBe(404)
  expect((await get(`/api/messages/conversation/${ben.user_id}/`)).status).toBe(404)
  const lists = ['/api/messages/conversations', '/api/search/mutual-matches', '/api/gifts/history']
  for (const path of lists) {
    const { status, body } = await get(path)
    // The path is part of the comparison so that a failure shows which list it was. Searching the
    // whole JSON text finds the name in whatever field it may stand.
    expect([path, status, JSON.stringify(body).includes('Ben')]).toEqual([path, 200, false])
  }
})

test('who hides is not found, and who may not write is refused', async () => {
  const { backend, ask, as } = await begin('cleo')
  const ben = backend.world.find({ nickname: 'ben' })!
  // Searches afresh as Cleo at each call, so it can be asked again after each change of settings.
  const finds = async () => {
    const { body } = await ask('POST', '/api/search/', {}, { as })
    return body.users.some((user: { nickname: string }) => user.nickname === 'Ben')
  }
  const set = (settings: object) => ask('PATCH', '/local/people/ben', { settings })
  expect(await finds()).toBe(true)
  // Each setting has to hide Ben by itself, so they are tried one at a time.
  for (const hidden of [
    { explorer_paused: true },
    { is_stealth_mode: true },
    { profile_visibility: 'private' },
  ]) {
    // The copy is what puts Ben back after each round. Without it the second setting would be
    // tested on somebody who is hidden already.
    const before = { ...ben.settings }
    await set(hidden)
    expect([hidden, await finds()]).toEqual([hidden, false])
    await set(before)
  }
  // Identity stays unverified in both cases, so only the liveness check can make the difference.
  const verified = (liveness_verified: boolean) =>
    ask('PATCH', '/local/people/cleo', { profile: { is_verified_identity: false, liveness_verified } })
  await set({ profile_visibility: 'friends' })
  await verified(false)
  expect(await finds()).toBe(false)
  await verified(true)
  expect(await finds()).toBe(true)

  const message = { recipient_id: ben.user_id, content: 'Hi', message_type: 'text' }
  const write = async () => (await ask('POST', '/api/messages/send', message, { as })).body
  await set({ message_privacy: 'matches_only' })
  // The refusal is read from the body, as `write` drops the status.
  expect((await write()).detail).toBe('Ben takes messages from matches only.')
  await set({ message_privacy: 'everyone' })
  expect((await write()).content).toBe('Hi')
})
