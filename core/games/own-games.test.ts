// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { tellSessionEnded } from '../page/session-end.ts'
import { boards, declineInvite, received } from './own-games.ts'

/** What the service has, by the end of its address, and what becomes of the next change. */
let has: Record<string, unknown>
let change: () => unknown
beforeEach(() => {
  tellSessionEnded()
  has = { '/pending': { invites: [{ id: 1 }, { id: 2 }] } }
  vi.stubGlobal('ApiUtils', {
    // Looked up at each call, so a test can swap a list midway; an address that isn't in `has`
    // gives undefined.
    get: async (path: string) => Object.entries(has).find(([end]) => path.endsWith(end))?.[1],
    post: async () => change(),
  })
})
const listed = () => received.value.value?.map(({ id }) => id)

test('a declined challenge is gone, though the answer got lost; one that was refused stays', async () => {
  await received.read()
  change = () => {
    // An error with a status 500 is a refusal here: it reaches the caller and the row stays.
    throw { status: 500 }
  }
  await expect(declineInvite(1)).rejects.toEqual({ status: 500 })
  expect(listed()).toEqual([1, 2])
  change = () => {
    has['/pending'] = { invites: [{ id: 2 }] }
    // A failed fetch leaves open whether the change arrived. The list decides: it lacks 1 by now,
    // so the decline counts as done and nothing is thrown.
    throw new TypeError('Failed to fetch')
  }
  await declineInvite('1')
  expect(listed()).toEqual([2])
})

test('a row of a board is complete, whatever the service left out', async () => {
  const row = { rank: 1, user_id: 7, name: 'Ben' }
  // The second row has values to convert: the empty avatar becomes null and `is_me` 1 becomes
  // true, while a score of 0 stays. The first one lacks these fields and gets the defaults.
  has['scope=weekly'] = { leaderboard: [row, { ...row, avatar: '', score: 0, is_me: 1 }] }
  await boards.weekly.read()
  const complete = { ...row, avatar: null, score: 0, played: 0, change: 0, profile_secure_id: null }
  expect(boards.weekly.value.value).toEqual([
    { ...complete, is_me: false },
    { ...complete, is_me: true },
  ])
})
