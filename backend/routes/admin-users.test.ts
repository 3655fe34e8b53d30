/*
 * Tests the console's work on people: searching, suspending, giving rights and marking honey pots.
 * Each test begins with atWork, which makes a new backend, signs an administrator in and returns
 * an admin helper that sends the proof along with each call. Since every test has its own backend,
 * what one does to Ben doesn't reach the next.
 */
import { expect, test } from 'vitest'
import type { AdminUser } from '#core/records/admin-users.ts'
import { newBackend } from '../testing.ts'

/** Somebody at the console, with a fresh proof of who they are. */
async function atWork(nickname: string) {
  const { ask, tokenOf } = await newBackend()
  const as = await tokenOf(nickname)
  // Takes the token as a parameter so that a test can also get a proof for somebody else, as the
  // rights test does for Ben.
  const prove = async (as: string) => {
    const { mfa_token } = (
      await ask('POST', '/api/admin/mfa/verify-password', { password: 'lumora-demo' }, { as })
    ).body
    const code = { mfa_token, totp_code: '123456' }
    const { body } = await ask('POST', '/api/admin/mfa/verify-totp', code, { as })
    return { as, headers: { 'x-mfa-session': body.mfa_session_token } }
  }
  const proof = await prove(as)
  const admin = (method: string, path: string, body?: unknown) =>
    ask(method, `/api/admin/${path}`, body, proof)
  return { ask, tokenOf, prove, admin }
}

test('people are found by name, address or id, and flagged for what waits to be looked at', async () => {
  const { admin } = await atWork('olga')
  const find = async (search: string) =>
    (await admin('GET', `users?${new URLSearchParams({ search })}`)).body.users.map(
      ({ nickname }: AdminUser) => nickname,
    )
  // Part of an address is enough, and case doesn't matter.
  expect(await find('BEN@lumora')).toEqual(['Ben'])
  expect(await find('102')).toEqual(['Ben'])
  // A blank search finds nobody rather than everybody.
  expect(await find(' ')).toEqual([])
  const { users, total_count } = (await admin('GET', 'users/flagged?page=2&page_size=20')).body
  // With more than 20 in total, page 2 can't be empty; otherwise the loop below could pass without
  // checking anybody.
  expect(total_count).toBeGreaterThan(20)
  for (const user of users) expect(user.pending_reports + user.flagged_messages).toBeGreaterThan(0)
})

test('a lifted suspension leaves none behind, and the log says who did what', async () => {
  const { admin } = await atWork('olga')
  // The longer suspension comes first on purpose: the 24 hours that follow must not shorten the
  // 720, which is why the end is still more than 700 hours away below.
  for (const duration_hours of [720, 24])
    await admin('POST', 'users/102/suspend', { reason: 'Spam', duration_hours })
  const detail = (await admin('GET', 'users/102')).body
  expect(detail).toMatchObject({ standing: 'suspended', is_permanently_banned: false })
  expect(Date.parse(detail.suspended_until) - Date.now()).toBeGreaterThan(700 * 3600_000)
  const path = `users/by-secure-id/${detail.profile_secure_id}`
  await admin('POST', `${path}/unsuspend`, { reason: 'A mistake' })
  expect((await admin('GET', `${path}/moderation-history`)).body.user.standing).toBe('active')
  // One lift ended both suspensions, so a second finds nothing to lift.
  expect((await admin('POST', `${path}/unsuspend`, { reason: 'Again' })).status).toBe(409)
  expect((await admin('GET', 'users/by-secure-id/nobody/moderation-history')).status).toBe(404)

  const entry = { admin_nickname: 'Olga', target_nickname: 'Ben' }
  const log = async (query = '') => (await admin('GET', `audit-log?page=1&page_size=3${query}`)).body
  // Newest first: the lift, then the 24 hours, then the 720.
  expect((await log()).entries).toMatchObject([
    { ...entry, action: 'unsuspend_user', details: { reason: 'A mistake' } },
    { ...entry, action: 'suspend_user', details: { duration_hours: 24 } },
    { ...entry, action: 'suspend_user', details: { duration_hours: 720 } },
  ])
  // The first ten characters of an ISO time are its date. Ending the range 40 days ago leaves out
  // the suspensions made just now, so only Farah's older one is found.
  const day = new Date(Date.now() - 40 * 24 * 3600_000).toISOString().slice(0, 10)
  const earlier = await log(`&action=suspend_user&date_to=${day}T23:59:59.999Z`)
  expect(earlier).toMatchObject({ total_count: 1, entries: [{ target_nickname: 'Farah' }] })
})

test('only the first administrator gives rights and takes them away', async () => {
  const { ask, tokenOf, prove, admin } = await atWork('edda')
  const ben = await tokenOf('ben')
  // Used as a probe of Ben's rights: 200 while he is an administrator, 403 once he isn't.
  const stats = async () => (await ask('GET', '/api/admin/stats', undefined, { as: ben })).status
  expect((await admin('POST', 'users/102/grant-admin', {})).status).toBe(200)
  expect((await admin('POST', 'users/102/grant-admin', {})).status).toBe(409)
  expect(await stats()).toBe(200)
  const bensProof = await prove(ben)
  // Ben is an administrator with a fresh proof at this point, so these refusals come from his not
  // being the first one.
  expect((await ask('POST', '/api/admin/users/101/grant-admin', {}, bensProof)).status).toBe(403)
  expect((await ask('POST', '/api/admin/users/1/revoke-admin', {}, bensProof)).status).toBe(403)
  await admin('POST', 'users/102/revoke-admin', {})
  expect(await stats()).toBe(403)
  // Even the one who may revoke rights can't take them from user 1.
  expect((await admin('POST', 'users/1/revoke-admin', {})).status).toBe(409)
  const admins: AdminUser[] = (await admin('GET', 'admins')).body
  expect(admins.map(({ nickname }) => nickname)).toEqual(['Edda', 'Olga'])
  // Whoever is kept out looks after nobody.
  const { users } = (await admin('GET', 'users?search=sasha')).body
  expect((await admin('POST', `users/${users[0].user_id}/grant-admin`, {})).status).toBe(409)
})

test('honey pots are marked, listed and unmarked', async () => {
  const { admin } = await atWork('olga')
  const names = async () =>
    (await admin('GET', 'honey-pots')).body.items.map(({ nickname }: AdminUser) => nickname)
  await admin('POST', 'users/102/honey-pot?enable=true')
  // Whoever was marked last comes first in the list.
  expect((await names())[0]).toBe('Ben')
  await admin('POST', 'users/102/honey-pot?enable=false')
  expect(await names()).not.toContain('Ben')
  expect((await admin('POST', 'users/102/honey-pot?enable=maybe')).status).toBe(422)
})
