/*
 * Covers the sign on a person's card, the news that changes it, and the two lists behind
 * useMatches. The presence tests work on plain arrays. The others mount a small component around
 * useMatches and answer its requests with mocks, holding some answers back so that a change
 * overtakes a list already asked for. Each starts with 'm' as a mutual match and 'a' and 'b' as
 * likes.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { withPresence } from '#core/discovery/presence.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { MatchListEntry, UserStatusChange } from '#core/records/discovery.ts'
import { becomeMatch, countFlower, likes, matches, mutual } from './own-matches.ts'
import { presenceSign } from './presence.ts'
import { useMatches } from './useMatches.ts'

/**
 * A user_id of 0 stands for no number, so such a person is found by another id.
 */
const person = (id: string, more: Partial<MatchListEntry> = {}): MatchListEntry => ({
  user_id: 0,
  profile_secure_id: id,
  photos: [],
  ...more,
})

// A call outranks everything, and online: true outranks idle. online_status hides status, which is
// why idle with status online reads 'Recently active'.
test.each<[Partial<MatchListEntry>, string | undefined]>([
  [{ online_status: 'in_call', online: true }, 'In a call'],
  [{ online_status: 'online', inCall: true }, 'In a call'],
  [{ status: 'online' }, 'Online now'],
  [{ online: true, online_status: 'idle' }, 'Online now'],
  [{ online_status: 'idle', status: 'online' }, 'Recently active'],
  [{ online_status: 'offline' }, undefined],
])('%j shows %s', (user, label) => expect(presenceSign(person('a', user))?.label).toBe(label))

test('presence reaches the person by any id, and ends a call', () => {
  let list = [
    person('a', { user_id: 1, inCall: true }),
    person('b', { other_user_id: 2 }),
    person('c'),
    person('d', { user_id: 1 }),
  ]
  const tell = (news: Partial<UserStatusChange>) => {
    list = list.map(withPresence(news as UserStatusChange))
  }
  const signs = () => list.map(user => presenceSign(user)?.label)
  tell({ user_id: 1, online: true })
  tell({ user_id: 2, status: 'idle' })
  tell({ profile_secure_id: 'c', online: true, last_seen: 'now' })
  // News for number 1 reaches both 'a' and 'd', and 'a' would still read 'In a call' if it had
  // left inCall set.
  expect(signs()).toEqual(['Online now', 'Recently active', 'Online now', 'Online now'])
  expect(list[2]!.last_active).toBe('now')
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
  tellSessionEnded()
  localStorage.clear()
  vi.stubGlobal('ApiUtils', { get: get.mockReset(), post: post.mockReset().mockResolvedValue({}) })
  get.mockImplementation(async (path: string) =>
    path.includes('mutual') ? [person('m')] : [person('a'), person('b')],
  )
  // Inside a component, the watch that useMatches sets up ends with the unmount after each test.
  screen = mount({
    setup: () => {
      its = useMatches()
    },
    template: '<i />',
  })
  await flushPromises()
})
afterEach(() => screen.unmount())
/**
 * One string for each list, mutual first: ['m', 'ab'] at the start.
 */
const ids = () => matches.map(list => list.value.value?.map(user => user.profile_secure_id).join(''))

test('a list that fails takes nothing away; what is no list is empty', async () => {
  // The failing list keeps its 'm' and gets an error. The other receives an object instead of an
  // array, which the API module turns into an empty list without an error.
  get.mockImplementation(async (path: string) => {
    if (path.includes('mutual')) throw new Error('no')
    return { users: [person('a')] }
  })
  await Promise.all(matches.map(list => list.read()))
  expect([!!mutual.error.value, !!likes.error.value, ids()]).toEqual([true, false, ['m', '']])
})

test('a like back moves the person once the backend has it, also past a list that is older', async () => {
  // A refused like must leave 'a' among the likes, so that it can be answered again below.
  post.mockRejectedValueOnce(Object.assign(new Error('no'), { status: 403 }))
  its.likeBack(likes.value.value![0]!)
  await flushPromises()
  expect(ids()).toEqual(['m', 'ab'])

  // Keeps the request for the mutual list open until the test calls answer, after the like has
  // gone through.
  let answer = (_: unknown) => {}
  get.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  void mutual.read()
  its.likeBack(likes.value.value![0]!)
  await flushPromises()
  // This list was asked for before the like and lacks 'a', yet 'a' has to stay in front of 'm'.
  answer([person('m')])
  await flushPromises()
  expect(ids()).toEqual(['am', 'b'])
  expect(post.mock.calls.at(-1)![1]).toEqual({ target_profile_secure_id: 'a', interaction_type: 'like' })
})

test('a flower counts once, also where the list that is on its way knows of it', async () => {
  let answer = (_: unknown) => {}
  get.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  void mutual.read()
  countFlower('m')
  // The late list already counts the flower that countFlower added meanwhile, so the sum must be 1
  // and not 2.
  answer([person('m', { gifts_received_count: 1 })])
  await flushPromises()
  expect(mutual.value.value![0]!.gifts_received_count).toBe(1)
  // An id that is in neither list moves nobody.
  becomeMatch('nobody')
  expect(ids()).toEqual(['m', 'ab'])
})
