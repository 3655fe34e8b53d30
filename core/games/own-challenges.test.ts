// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ApiUtilsModule } from '../globals/session.ts'
import type { GameInviteRow } from '../records/games.ts'
import { challenge, opensHere, takeUp } from './own-challenges.ts'

let sent: Partial<GameInviteRow>[]
let received: Partial<GameInviteRow>[]
const post = vi.fn()
beforeEach(() => {
  vi.useFakeTimers()
  // Challenges sent from here and the one taken up last are remembered in these two, and would
  // change the outcome of the next test.
  sessionStorage.clear()
  localStorage.clear()
  sent = []
  received = []
  post.mockReset().mockResolvedValue({})
  // Reads `sent` and `received` at each call, so a test can replace them midway; the copy keeps a
  // row that is pushed later out of a list already returned.
  const get = async (path: string) => ({ invites: [...(path.endsWith('/sent') ? sent : received)] })
  vi.stubGlobal('ApiUtils', { get, post } as unknown as ApiUtilsModule)
})
afterEach(() => void vi.useRealTimers())

const ben = { invited_profile_secure_id: 'ben', game_name: 'lines' } as const
const toBen = { id: 7, status: 'pending', to_profile_secure_id: 'ben', game_id: 'lines' } as const
const fromBen = { id: 8, status: 'pending', from_profile_secure_id: 'ben', game_id: 'lines' } as const
const asked = () => post.mock.calls.map(([path]) => path.split('/findme/')[1])
const outcome = async (work: Promise<unknown>) => {
  const end = work.then(
    () => 'sent',
    () => 'unclear',
  )
  await vi.runAllTimersAsync()
  return end
}

// The look before sending finds nothing in any of the cases. After the timeout the list is read at
// once and again 3000 ms later: 1500 is in time for that, 9000 isn't, and a snake row doesn't
// answer for lines.
test.each([
  [1500, 'lines', 'sent'],
  [9000, 'lines', 'unclear'],
  [100, 'snake', 'unclear'],
] as const)(
  'a challenge without an answer that shows after %i ms, to %s, is %s',
  async (ms, game_id, end) => {
    post.mockRejectedValue({ isTimeout: true })
    setTimeout(() => sent.push({ ...toBen, game_id }), ms)
    expect(await outcome(challenge(ben))).toBe(end)
  },
)

// The first call finds its own row and posts nothing. Snake has no open challenge, so it is sent.
// With only Ben's row left, his is accepted and no invite goes out.
test('two have one open challenge a game; who wants the same as the other one plays', async () => {
  sent = [toBen]
  await challenge(ben)
  expect(asked()).toEqual([])
  await challenge({ ...ben, game_name: 'snake' })
  sent = []
  received = [fromBen]
  await challenge(ben)
  expect(asked()).toEqual(['invite', 'invites/8/accept'])
})

// The lower id counts. Mine 7 against theirs 8 stands and waits for them; mine 8 gives way to
// theirs 7, which is accepted although the invite has gone out.
test.each([
  [7, 8, ['invite']],
  [8, 7, ['invite', 'invites/7/accept']],
])(
  'of two challenges that cross, %i and theirs %i, the first one is taken up',
  async (mine, theirs, calls) => {
    // Both rows appear only with the post, so the look before it finds nothing and the one after
    // it notices the crossing.
    post.mockImplementation(async path => {
      if (!path.endsWith('/invite')) return { match_id: 'm' }
      sent = [{ ...toBen, id: mine }]
      received = [{ ...fromBen, id: theirs }]
    })
    const { match_id } = await challenge(ben)
    expect([asked(), match_id]).toEqual([calls, calls.length > 1 ? 'm' : undefined])
  },
)

test('a challenge that was taken up without an answer leads to its match', async () => {
  post.mockRejectedValue({ isTimeout: true })
  received = [{ ...fromBen, status: 'accepted', match_id: 'm' }]
  // The id is a string here and a number in the row; they match because both are compared as
  // strings.
  expect(await takeUp('8')).toEqual({ match_id: 'm', game: 'lines' })
})

test('a match opens where the challenge was sent and where it was taken up; other devices only say so', async () => {
  const opens = async () => {
    const answer = opensHere({ match_id: 'm', game: 'lines', opponent: { nick_name: 'Ben' } })
    await vi.runAllTimersAsync()
    return answer
  }
  expect(await opens()).toBe(false)
  received = [{ ...fromBen, status: 'accepted', match_id: 'm' }]
  // Accepted, but this window hasn't stored the id as taken up yet.
  expect(await opens()).toBe(false)
  await takeUp(8)
  expect(await opens()).toBe(true)
  received = []
  // The list can be a moment behind.
  setTimeout(() => sent.push({ ...toBen, match_id: 'm' }), 1000)
  const showOnce = vi.fn()
  vi.stubGlobal('ToastUtils', { showOnce })
  // The row is found by the second look, but no challenge to Ben is remembered on this device, so
  // the match only gets a message.
  expect(await opens()).toBe(false)
  expect(showOnce.mock.calls).toEqual([['Ben accepted your challenge. It waits under Games.', 'info']])
  sent = []
  // This stores `lines ben` in local storage, by which the same row then counts as sent from here.
  await challenge(ben)
  sent = [{ ...toBen, match_id: 'm' }]
  expect(await opens()).toBe(true)
})
