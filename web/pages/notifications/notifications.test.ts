/*
 * Checks where each kind of notification leads, how the filters sort them and what a tap changes.
 * The first two tests call plain functions; the last one fills the shared `own` lists through a
 * stubbed ApiUtils and then taps.
 */
import { expect, test, vi } from 'vitest'
import { inCategory } from '#core/notifications/categories.ts'
import type { NotificationItem } from '#core/records/notifications.ts'
import { onTap, own } from './notifications.ts'
import { resolveRoute } from './route.ts'

const notice = (fields: Partial<NotificationItem>): NotificationItem => ({
  id: 1,
  title: '',
  created_date: '',
  is_read: false,
  ...fields,
})
const actor = { nickname: 'Ben', avatar_url: null, profile_secure_id: 'abc' }

test.each([
  [{ type: 'new_message', resource_id: 7, actor }, '/chat/7/abc'],
  [{ type: 'new_message', resource_id: 7 }, '/messages'],
  [{ type: 'party_join_approved', resource_id: 42 }, '/parties?id=42'],
  [{ type: 'party_invitation' }, '/parties'],
  [{ type: 'actor_flagged', actor }, '/profile/abc'],
  [{ type: 'something_new' }, null],
])('%o leads to %s', (fields, address) => expect(resolveRoute(notice(fields))).toBe(address))

// An unknown filter name works like "all", hence the 2 at the end.
test('a kind that no filter names shows under all only', () => {
  const items = [notice({ type: 'something_new' }), notice({ type: 'gift_received' })]
  expect(['all', 'gifts', 'dates', 'no filter'].map(filter => inCategory(items, filter).length)).toEqual([
    2, 1, 0, 2,
  ])
})

test('a tap counts once, whatever the backend says', async () => {
  const patch = vi.fn().mockRejectedValue(new Error('Request failed'))
  const notifications = [1, 2].map(id => notice({ id, type: 'something_new', unread_count: 2 }))
  // The list is recognised by its limit of 50; any other path is answered with the unread count.
  const get = async (path: string) => (path.includes('limit=50') ? { notifications } : { count: 2 })
  vi.stubGlobal('ApiUtils', { get, patch })
  await Promise.all([own.notices.read(), own.unread.read()])
  const tap = () => onTap(own.notices.value.value![0]!, new MouseEvent('click'))
  // Both taps begin before the first request has failed, so the second must find the item already
  // marked.
  await Promise.all([tap(), tap()])
  // From 2 to 1: the item counts once, whatever its own unread_count of 2, and the failed request
  // doesn't turn it back.
  expect([own.notices.value.value![0]!.is_read, own.unread.value.value]).toEqual([true, 1])
  expect(patch.mock.calls.map(([path]) => path)).toEqual(['/api/notifications/1/read'])
})
