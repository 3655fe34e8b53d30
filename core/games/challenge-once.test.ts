/*
 * Checks that a request whose answer timed out is settled by the backend's list. The functions
 * under test get both the failing request and the list passed in, and fake timers decide whether
 * the row appears before or after the second look, 3000 ms after the first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { GameInviteRow } from '../records/games.ts'
import { challengeOnce, takeUpOnce } from './challenge-once.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const late = () => Promise.reject({ isTimeout: true })
/** The backend's list, in which a row shows some time after the app has given up. */
function listWith(row: Partial<GameInviteRow>, ms: number) {
  const rows: GameInviteRow[] = []
  setTimeout(() => rows.push({ id: 7, status: 'pending', ...row }), ms)
  return async () => [...rows]
}
const outcome = async (work: Promise<unknown>) => {
  // Both handlers are attached before the clock moves, so a rejection while the timers run is
  // already handled.
  const end = work.then(
    reply => reply ?? 'sent',
    () => 'unclear',
  )
  await vi.runAllTimersAsync()
  return end
}

// A row that shows after 1500 ms is found by the second look, at 3000; one after 9000 is missed by
// both. The snake row is there in time but belongs to another game.
test.each([
  [1500, 'lines', 'sent'],
  [9000, 'lines', 'unclear'],
  [0, 'snake', 'unclear'],
] as const)('a challenge that shows after %i ms, to %s, is %s', async (ms, game_id, end) => {
  const list = listWith({ game_id, to_profile_secure_id: 'b' }, ms)
  const challenge = { invited_profile_secure_id: 'b', game_name: 'lines' } as const
  expect(await outcome(challengeOnce(challenge, late, list))).toBe(end)
})

test('a challenge that was taken up without an answer leads to its match', async () => {
  const list = listWith({ status: 'accepted', match_id: 'm', game_id: 'lines' }, 1500)
  expect(await outcome(takeUpOnce('7', late, list))).toEqual({ match_id: 'm', game: 'lines' })
})
