/*
 * Tests the ranking and the privacy choice against a stubbed network whose answers the test
 * releases by hand. Each request is noted in `asked` and leaves a resolver in `replies`, so
 * answers can arrive out of order. The state under test lives in modules, so it is reset before
 * each test.
 */
import { beforeEach, expect, it, test, vi } from 'vitest'
import { changePrivacy, offerPrivacy, privacy, resetPrivacy } from './privacy.ts'
import { capitalised, loadPage, ranking, rankText, resetRanking, turn } from './ranking.ts'

/** Answers in the test's own order: `replies[2]!(body)`. */
const replies: ((body: unknown, status?: number) => void)[] = []
const asked: string[] = []
const said: string[] = []

beforeEach(() => {
  // Emptied in place, because the stubs keep pushing to these same arrays.
  for (const list of [replies, asked, said]) list.length = 0
  resetRanking()
  resetPrivacy()
  vi.stubGlobal('scrollTo', vi.fn())
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.stubGlobal('fetch', (address: string, init: RequestInit = {}) => {
    // Keeps what follows `/api` plus the body, so expectations don't depend on the host.
    asked.push(`${address.replace(/^.*\/api/, '')} ${init.body ?? ''}`.trim())
    return new Promise(resolve => {
      replies.push((body, status = 200) => resolve(new Response(JSON.stringify(body), { status })))
    })
  })
})
/**
 * The timer fires after promise callbacks that are already queued, which lets the code deal with a
 * reply before the test looks.
 */
const settle = () => new Promise(resolve => setTimeout(resolve))
/**
 * With 20 rows to a page, a total of 41 makes three pages.
 */
const pageOf = (rank: number, more = {}) => ({ leaderboard: [{ rank }], total: 41, ...more })
const seen = () => [ranking.entries[0]?.rank, ranking.page, ranking.pages]

it('shows the page that was asked for last, whichever answer comes last', async () => {
  void loadPage(1)
  replies[0]!(pageOf(1, { week_start: '2026-03-02', week_end: '2026-03-08' }))
  await settle()
  expect([...seen(), ranking.week]).toEqual([1, 1, 3, 'Week of Mar 2–Mar 8'])
  turn(1)
  turn(1)
  // There is no fourth page.
  turn(1)
  expect(asked.slice(1)).toEqual(['/roses/leaderboard?page=2&limit=20', '/roses/leaderboard?page=3&limit=20'])
  replies[2]!(pageOf(41))
  await settle()
  // Page 2 answers after page 3 was wanted, so its rows are dropped.
  replies[1]!(pageOf(21))
  await settle()
  expect([...seen(), ranking.week]).toEqual([41, 3, 3, 'Week of Mar 2–Mar 8'])
})

it('goes on from the page that it names after one could not be loaded', async () => {
  void loadPage(1)
  replies[0]!(pageOf(1))
  await settle()
  turn(1)
  replies[1]!({}, 500)
  await settle()
  expect([ranking.list, ranking.page]).toEqual(['failed', 1])
  // The failure set the wanted page back to 1, so one step on asks for page 2 again, not 3.
  turn(1)
  expect(asked.at(-1)).toContain('page=2')
})

test('places and tiers in words', () => {
  expect([1, 2, 3, 4].map(rankText)).toEqual(['1st', '2nd', '3rd', '#4'])
  expect(['trusted', 'at_risk'].map(capitalised)).toEqual(['Trusted', 'At_risk'])
})

it('offers the choice only to people who are signed in', async () => {
  const getProfile = vi.fn(async () => null as object | null)
  vi.stubGlobal('ProfileCache', { getProfile })
  await offerPrivacy()
  expect([privacy.isOffered, getProfile.mock.calls, asked]).toEqual([
    false,
    [[{ skipAuthRedirect: true }]],
    [],
  ])
  getProfile.mockResolvedValue({})
  const offered = offerPrivacy()
  // The settings are requested only once the profile is there; before that, `replies[0]` doesn't
  // exist.
  await settle()
  replies[0]!({ settings: { show_on_leaderboard: true } })
  await offered
  expect(privacy).toEqual({ isOffered: true, isShown: true })
})

it('takes back a choice that could not be saved, unless there is a newer one', async () => {
  void changePrivacy(true)
  void changePrivacy(false)
  replies[0]!({}, 500)
  await settle()
  // The first change failed, but a second had been made since, so the newer choice stands.
  expect(privacy.isShown).toBe(false)
  replies[1]!({})
  await settle()
  void changePrivacy(true)
  expect(privacy.isShown).toBe(true)
  replies[2]!({}, 500)
  await settle()
  // No newer change this time: the choice goes back to false, the last value that was saved.
  expect(privacy.isShown).toBe(false)
  const failed = 'Failed to save preference'
  expect(said).toEqual([failed, 'You are now hidden from the leaderboard', failed])
  expect(asked[0]).toBe('/roses/leaderboard/privacy {"show_on_leaderboard":true}')
})
