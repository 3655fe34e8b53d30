/*
 * Runs the look-up of a person, the lifting of a suspension and the honey-pot switch against a
 * played backend, and checks the shared `record` and `honeyPots` afterwards. `playBackend` answers
 * by method and path and keeps what was sent in `asked` and what was told to the administrator in
 * `said`. `record` lives as long as the module, so `clearUser` runs before each test. The last
 * test needs no backend and checks the words and classes for trust.
 */
import { beforeEach, expect, test } from 'vitest'
import { scoreChangeClass, tierLabel } from '../kit/trust.ts'
import { playBackend } from '../test-backend.ts'
import { honeyPots, loadHoneyPots } from './honey-pots.ts'
import { clearUser, confirmUnsuspend, loadReports, lookupUser, record, toggleHoneypot } from './record.ts'

beforeEach(clearUser)
const historyOf = (id: string) => `GET users/by-secure-id/${id}/moderation-history`
/**
 * Gives a function, so the rejected promise comes into being only when the request is made and no
 * rejection is left unhandled before that.
 */
const refused = (status: number, detail?: unknown) => () =>
  Promise.reject(Object.assign(new Error(`Error ${status}`), { status, detail }))

test('somebody is looked up by their profile id, with all reports about them', async () => {
  const { asked } = playBackend({
    [historyOf('a%2Fb')]: () => ({ id: 9, history: [{ new_score: 3 }] }),
    'GET reports/v2': () => ({ items: [{ report_id: 1 }] }),
  })
  // Nothing has been typed yet, so this call sends nothing: `asked` below holds just the two
  // requests of the second call.
  await lookupUser()
  // The spaces are trimmed, and the slash is escaped as `%2F` in the path but stays plain in the
  // query.
  record.searchSecureId = ' a/b '
  await lookupUser()
  expect(asked.map(({ query }) => query)).toEqual([
    {},
    { reported_secure_id: 'a/b', limit: '50', offset: '0' },
  ])
  expect(record).toMatchObject({
    user: { user_id: 9, profile_secure_id: 'a/b' },
    trustHistory: [{ new_score: 3 }],
    reports: [{ report_id: 1 }],
    lookupLoading: false,
  })
})

// The 404 has fixed words whatever its detail says, the short detail of the 429 is shown as it is,
// and a detail of 101 characters gives way to the general words.
test.each([
  [refused(404, 'Not Found'), 'No user found with that profile secure ID.'],
  [refused(429, 'Slower, please.'), 'Slower, please.'],
  [refused(500, 'x'.repeat(101)), 'Failed to look up user'],
])('a failed look-up %# says why', async (reply, words) => {
  playBackend({ [historyOf('a')]: reply })
  await lookupUser('a')
  expect(record).toMatchObject({ lookupError: words, user: null, lookupLoading: false })
})

test('reports of the person before never stand below the next one', async () => {
  const waiting: Record<string, (reply: object) => void> = {}
  playBackend({
    [historyOf('a')]: () => ({ user: {} }),
    [historyOf('b')]: () => ({ user: {} }),
    'GET reports/v2': ({ query }) =>
      new Promise(resolve => {
        waiting[query.reported_secure_id!] = resolve
      }),
  })
  const first = lookupUser('a')
  // The reports are asked for after the history, so the first look-up must have got that far
  // before the second one starts.
  await expect.poll(() => waiting.a).toBeTruthy()
  const second = lookupUser('b')
  await expect.poll(() => waiting.b).toBeTruthy()
  // The answers come in the wrong order: b's empty list first, then a's report, which must be
  // dropped.
  waiting.b!({ items: [] })
  waiting.a!({ items: [{ report_id: 1 }] })
  await Promise.all([first, second])
  expect(record).toMatchObject({ user: { profile_secure_id: 'b' }, reports: [], lookupLoading: false })
  // That they could not be read doesn't read as "none".
  playBackend({ 'GET reports/v2': refused(500) })
  await loadReports('b')
  expect(record.reportsFailed).toBe(true)
})

test('a suspension is lifted of the one who shows, whatever is typed meanwhile', async () => {
  const { asked, said } = playBackend({
    'POST users/by-secure-id/a/unsuspend': () => ({}),
    [historyOf('a')]: () => ({ user: {} }),
    'GET reports/v2': () => ({}),
  })
  Object.assign(record, {
    user: { user_id: 1, profile_secure_id: 'a' },
    searchSecureId: 'b',
    unsuspendReason: '  ',
    showUnsuspendModal: true,
  })
  // Two presses at once must send a single POST, and the look-up afterwards is for a, though b is
  // typed.
  await Promise.all([confirmUnsuspend(), confirmUnsuspend()])
  expect(asked.map(({ what }) => what)).toEqual([
    'POST users/by-secure-id/a/unsuspend',
    historyOf('a'),
    'GET reports/v2',
  ])
  // A reason of nothing but spaces is replaced by this default.
  expect(asked[0]!.body).toEqual({ reason: 'Manually cleared by admin' })
  expect(record.showUnsuspendModal).toBe(false)
  expect(said).toEqual(['User unsuspended successfully'])
})

test('a honey pot is switched on, and off again', async () => {
  const { asked, said } = playBackend({
    'POST users/7/honey-pot': () => ({}),
    'GET honey-pots': () => [{ user_id: 7 }],
  })
  record.user = { user_id: 7 }
  await toggleHoneypot()
  expect(honeyPots.honeyPotAccounts).toEqual([{ user_id: 7 }])
  // User 7 is among the loaded accounts by now, so the same call sends `false` instead of `true`.
  await toggleHoneypot()
  expect(asked.filter(({ what }) => what.startsWith('POST')).map(({ query }) => query.enable)).toEqual([
    'true',
    'false',
  ])
  // An id of 0 counts as missing.
  record.user = { user_id: 0 }
  await toggleHoneypot()
  expect(said).toEqual([
    'Honey-pot enabled for this user',
    'Honey-pot disabled for this user',
    'User ID not available — cannot toggle honey-pot',
  ])
  playBackend({ 'GET honey-pots': refused(500) })
  await loadHoneyPots()
  expect(honeyPots).toMatchObject({ failed: true, honeyPotsLoading: false })
})

test('trust has its words and colours', () => {
  // `toString` is a name that plain objects inherit; it must come back as an unknown tier's own
  // text, not as a function.
  expect(['at_risk', 'toString', null].map(tierLabel)).toEqual(['At Risk', 'toString', 'Unknown'])
  // Without an old score the change is unclear, 50 to 50 counts as up, and a new score of 0 is a
  // real score, not a missing one.
  const changes = [{ new_score: 5 }, { old_score: 50, new_score: 50 }, { old_score: 1, new_score: 0 }]
  expect(changes.map(scoreChangeClass)).toEqual(['unclear', 'up', 'down'])
})
