/*
 * Runs the games' data, the catalog and the avatar colours against faked globals. `get` answers
 * from `replies`, which a test fills before a request gets that far and swaps to make the next one
 * fail or differ. Most cases are about answers that are incomplete, late or lost.
 */
import { beforeEach, expect, it, test, vi } from 'vitest'
import type { GamesCatalogModule } from '#core/globals/games.ts'
import { avatarGradient } from './avatar-gradient.ts'
import { useGames } from './useGames.ts'
import { useGamesCatalog } from './useGamesCatalog.ts'

/** What the backend answers, by the end of the address; all else fails. */
let replies: Record<string, unknown>
/**
 * Matching the end of the address also pins the query: 'limit=8&scope=weekly' is found only if
 * `fetchLeaderboard()` asks for eight rows of the week. With `replies` empty, each lookup fails.
 */
const get = vi.fn(async (path: string) => {
  const found = Object.entries(replies).find(([end]) => path.endsWith(end))
  if (!found) throw new Error('500')
  return found[1]
})
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // `mockClear` forgets the calls but keeps the lookup, so a test can check that nothing was
  // asked.
  vi.stubGlobal('ApiUtils', { get: get.mockClear() })
})

test('a row of the leaderboard is complete, whatever the backend left out', async () => {
  const { leaderboard, fetchLeaderboard } = useGames()
  const row = { rank: 1, user_id: 7, name: 'Ben' }
  // The first row lacks all optional fields. The second has an empty avatar, which must become
  // null, and an `is_me` of 1, which must become true.
  replies = { 'limit=8&scope=weekly': { leaderboard: [row, { ...row, avatar: '', score: 0, is_me: 1 }] } }
  await fetchLeaderboard()
  const complete = { ...row, avatar: null, score: 0, played: 0, change: 0, profile_secure_id: null }
  expect(leaderboard.value).toEqual([
    { ...complete, is_me: false },
    { ...complete, is_me: true },
  ])
  replies = {}
  await fetchLeaderboard()
  expect(leaderboard.value).toEqual([])
})

it('changes the lists of challenges together or not at all, and only its caller’s', async () => {
  const games = useGames()
  const invites = [
    { id: 1, status: 'pending' },
    { id: 2, status: 'accepted' },
  ]
  replies = { '/invites/pending': { invites }, '/invites/sent': {} }
  await games.fetchInvites()
  // The sent challenges now fail, so the empty list that does arrive mustn't replace the two that
  // are shown.
  replies = { '/invites/pending': { invites: [] } }
  await games.fetchInvites()
  expect([games.pendingInvites.value, games.loadingInvites.value]).toEqual([invites, false])
  expect(useGames().pendingInvites.value).toEqual([])
})

it('shows what was asked for last, and tells a failure from an empty list', async () => {
  const { leaderboard, loadingLeaderboard, leaderboardFailed, fetchLeaderboard } = useGames()
  let answer = (_: object) => {}
  // Holds back the all-time answer until the weekly one is in; its row for Ben must then be
  // dropped.
  get.mockReturnValueOnce(new Promise(done => (answer = done)))
  const slow = fetchLeaderboard(8, 'all-time')
  replies = { 'scope=weekly': {} }
  await fetchLeaderboard()
  answer({ leaderboard: [{ rank: 1, user_id: 7, name: 'Ben' }] })
  await slow
  expect([leaderboard.value, loadingLeaderboard.value, leaderboardFailed.value]).toEqual([[], false, false])
  replies = {}
  await fetchLeaderboard()
  // The list is as empty as after the weekly answer without rows; only the flag tells the two
  // apart.
  expect([leaderboard.value, leaderboardFailed.value]).toEqual([[], true])
})

it('asks for no record between the person and nobody', async () => {
  const { fetchHeadToHead } = useGames()
  const none = { your_wins: 0, their_wins: 0, ties: 0, games: 0, streak: 0 }
  expect(await fetchHeadToHead()).toEqual(none)
  expect(get).not.toHaveBeenCalled()
  replies = { '/head-to-head/7': { your_wins: 3, ties: null } }
  expect(await fetchHeadToHead(7)).toEqual({ ...none, your_wins: 3 })
})

it('finds the match of a challenge whose acceptance wasn’t answered', async () => {
  const { acceptInvite } = useGames()
  const post = vi.fn().mockRejectedValue({ isTimeout: true })
  vi.stubGlobal('ApiUtils', { get, post })
  // The test changes this object later, and `replies` holds the same one, so the next answer
  // changes with it.
  const invite = { id: 1, status: 'accepted', game_id: 'lines', match_id: '9' }
  replies = { '/invites/pending': { invites: [invite] } }
  expect(await acceptInvite(1)).toEqual({ match_id: '9', game: 'lines' })
  invite.status = 'pending'
  // Still pending means that the acceptance didn't arrive: the caller gets the time-out itself.
  await expect(acceptInvite(1)).rejects.toEqual({ isTimeout: true })
  post.mockRejectedValue({ status: 404 })
  invite.status = 'accepted'
  // A 404 is an answer, so it's passed on although the list says 'accepted'.
  await expect(acceptInvite(1)).rejects.toEqual({ status: 404 })
})

test.each([
  ['A', '#60a5fa'],
  ['a', '#60a5fa'],
  ['Z', '#34d399'],
  ['', '#ec1380'],
  [undefined, '#ec1380'],
])('the colour of %j', (name, from) => expect(avatarGradient(name)).toContain(`135deg, ${from},`))

it('finds a catalog that was loaded later', () => {
  // The functions are taken before the catalog exists, so they must look for it at each call.
  const { label, emoji, duel } = useGamesCatalog()
  expect([label('snake'), emoji('snake'), duel()]).toEqual(['snake', '🎮', []])
  const snake = { name: 'Snake Arena', emoji: '🐍' }
  const catalog = { label: () => 'Arena', get: () => snake } as unknown as GamesCatalogModule
  vi.stubGlobal('GamesCatalog', catalog)
  // The label comes from the catalog's `label`, not from the name 'Snake Arena'. `duel` must cope
  // with a catalog that has just `label` and `get`.
  expect([label('snake'), emoji('snake'), duel()]).toEqual(['Arena', '🐍', []])
})
