import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { MatchListEntry, UserStatusChange } from '#core/records/discovery.ts'
import { presenceSign, tellPresence } from './presence.ts'
import { useMatches } from './useMatches.ts'

const person = (id: string, more: Partial<MatchListEntry> = {}): MatchListEntry => ({
  user_id: 0,
  profile_secure_id: id,
  photos: [],
  ...more,
})

test.each<[Partial<MatchListEntry>, string | undefined]>([
  [{ online_status: 'in_call', online: true }, 'In a call'],
  [{ online_status: 'online', inCall: true }, 'In a call'],
  [{ status: 'online' }, 'Online now'],
  [{ online: true, online_status: 'idle' }, 'Online now'],
  [{ online_status: 'idle', status: 'online' }, 'Recently active'],
  [{ online_status: 'offline' }, undefined],
])('%j shows %s', (user, label) => expect(presenceSign(person('a', user))?.label).toBe(label))

test('presence reaches the person by any id, in both lists, and ends a call', () => {
  const lists = [
    [person('a', { user_id: 1, inCall: true }), person('b', { other_user_id: 2 })],
    [person('c'), person('a', { user_id: 1 })],
  ]
  const tell = (news: Partial<UserStatusChange>) => tellPresence(lists, news as UserStatusChange)
  const signs = () => lists.flat().map(user => presenceSign(user)?.label)
  tell({ user_id: 1, online: true })
  tell({ user_id: 2, status: 'idle' })
  tell({ profile_secure_id: 'c', online: true, last_seen: 'now' })
  expect(signs()).toEqual(['Online now', 'Recently active', 'Online now', 'Online now'])
  expect(lists[1]![0]!.last_active).toBe('now')
  // Somebody without a number isn't everybody without one.
  tell({ user_id: 0, online: false })
  expect(signs()).toHaveLength(4)
  expect(signs()[2]).toBe('Online now')
})

const get = vi.fn()
const post = vi.fn()
let screen: VueWrapper
let its: ReturnType<typeof useMatches>
beforeEach(async () => {
  localStorage.clear()
  vi.stubGlobal('ApiUtils', { get: get.mockReset(), post: post.mockReset().mockResolvedValue({}) })
  get.mockImplementation(async (path: string) =>
    path.includes('mutual') ? [person('m')] : [person('a'), person('b')],
  )
  screen = mount({
    setup: () => {
      its = useMatches()
    },
    template: '<i />',
  })
  await flushPromises()
})
afterEach(() => screen.unmount())
const ids = () => [its.mutual.value, its.likes.value].map(list => list.map(user => user.profile_secure_id))

test('one failed list keeps both as they were; what is no list is empty', async () => {
  get.mockImplementation(async (path: string) => {
    if (path.includes('mutual')) throw new Error('no')
    return []
  })
  await its.load()
  expect([its.hasFailed.value, its.isLoading.value, ids()]).toEqual([true, false, [['m'], ['a', 'b']]])
  get.mockResolvedValue({ users: [person('a')] })
  await its.load()
  expect([its.hasFailed.value, ids()]).toEqual([false, [[], []]])
})

test('a like back moves the person once the backend has it, also past a list that is older', async () => {
  post.mockRejectedValueOnce(Object.assign(new Error('no'), { status: 403 }))
  await its.likeBack(its.likes.value[0]!)
  expect(ids()).toEqual([['m'], ['a', 'b']])

  let answer = (_: unknown) => {}
  get.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  void its.load()
  get.mockImplementation(async (path: string) =>
    path.includes('mutual') ? [person('a'), person('m')] : [person('b')],
  )
  await its.likeBack(its.likes.value[0]!)
  await flushPromises()
  answer([person('m')])
  await flushPromises()
  expect(ids()).toEqual([['a', 'm'], ['b']])
  expect(post.mock.calls.at(-1)![1]).toEqual({ target_profile_secure_id: 'a', interaction_type: 'like' })
})
