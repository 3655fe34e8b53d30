import { expect, test, vi } from 'vitest'
import { inCategory } from '#core/notifications/categories.ts'
import type { NotificationItem } from '#core/records/notifications.ts'
import { onTap, state } from './notifications.ts'
import { resolveRoute } from './route.ts'
import { timeAgo } from './time-ago.ts'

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

test('a kind that no filter names shows under all only', () => {
  const items = [notice({ type: 'something_new' }), notice({ type: 'gift_received' })]
  expect(['all', 'gifts', 'dates', 'no filter'].map(filter => inCategory(items, filter).length)).toEqual([
    2, 1, 0, 2,
  ])
})

test('ages are told in whole units', () => {
  const now = Date.parse('2025-03-10T12:00:00Z')
  const ages = [-5, 59, 60, 3599, 3600, 86_400].map(s => timeAgo(new Date(now - s * 1000).toISOString(), now))
  expect(ages).toEqual(['just now', 'just now', '1m ago', '59m ago', '1h ago', '1d ago'])
  expect(timeAgo('2025-03-03T12:00:00Z', now)).toBe(new Date('2025-03-03T12:00:00Z').toLocaleDateString())
})

test('a tap counts once, whatever the backend says; without an answer nothing changes', async () => {
  const ask = vi.fn(async () => new Response('{}', { status: 500 }))
  vi.stubGlobal('fetch', ask)
  state.notifications = [1, 2, 3].map(id => notice({ id, type: 'something_new', unread_count: 2 }))
  state.unreadCount = 1
  const [first, second, third] = state.notifications as [NotificationItem, NotificationItem, NotificationItem]
  await Promise.all([onTap(first), onTap(first), onTap(second)])
  expect([first.is_read, second.unread_count, state.unreadCount]).toEqual([true, 0, 0])
  await onTap(first)
  expect(ask).toHaveBeenCalledTimes(3)
  ask.mockRejectedValue(new TypeError('offline'))
  await onTap(third)
  expect(third.is_read).toBe(false)
})
