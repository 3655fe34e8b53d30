/*
 * Checks the shared state of the blocked list and the toasts around it. `fetch` is one mock, and
 * each test queues its answers in the order in which the calls will use them. The state belongs to
 * the module and outlasts a test, so it is put back before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { BlockedUser } from '#core/records/blocks.ts'
import { blocked, loadBlockedCount, showBlockedUsers, unblockUser } from './blocked-users.ts'

const people = ['a', 'b'].map(profile_secure_id => ({ profile_secure_id }) as BlockedUser)
const toasts: string[] = []
const backend = vi.fn()
const json = (body: unknown, status = 200) => new Response(JSON.stringify(body), { status })

beforeEach(() => {
  // Emptied in place, as the tests and the stub share this one array.
  toasts.length = 0
  // The reset also drops queued answers that a test left unused.
  vi.stubGlobal('fetch', backend.mockReset())
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  Object.assign(blocked, { blockedUsers: [], blockedUsersCount: 0, isKnown: false, unblocking: null })
})

test('a list that can’t be read leaves what was known', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  backend.mockResolvedValueOnce(json(people))
  await loadBlockedCount()
  // A failed count only warns: the 2 from before stays, without a toast.
  backend.mockRejectedValueOnce(new TypeError())
  await loadBlockedCount()
  expect([blocked.blockedUsersCount, toasts]).toEqual([2, []])

  backend.mockResolvedValueOnce(json({ detail: 'x' }, 500))
  await showBlockedUsers()
  expect([blocked.isKnown, toasts]).toEqual([false, []])
  backend.mockRejectedValueOnce(new TypeError())
  await showBlockedUsers()
  expect([blocked.isKnown, toasts]).toEqual([false, ['Failed to load blocked users']])
  backend.mockResolvedValueOnce(json({ odd: true }))
  await showBlockedUsers()
  expect([blocked.isKnown, blocked.blockedUsersCount]).toEqual([true, 0])
})

test('one block is lifted at a time, and a refused one stays', async () => {
  backend.mockResolvedValueOnce(json(people))
  await showBlockedUsers()
  backend.mockResolvedValueOnce(json({}, 403))
  await unblockUser('a')
  backend.mockRejectedValueOnce(new TypeError())
  await unblockUser('a')
  expect(blocked.blockedUsersCount).toBe(2)
  // Forgets the calls so far, so that the count below is of the next two alone.
  backend.mockClear().mockResolvedValue(json({}))
  // The first call notes its id before it waits, so the second returns at once: one request, and
  // "b" stays.
  await Promise.all([unblockUser('a'), unblockUser('b')])
  expect([blocked.blockedUsers, blocked.blockedUsersCount, backend.mock.calls.length]).toEqual([
    [people[1]],
    1,
    1,
  ])
  expect(toasts).toEqual(['Failed to unblock user', 'Network error. Please try again.', 'User unblocked'])
})
