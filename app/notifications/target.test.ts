/*
 * Runs a table of partial notices through targetOf and checks where each one leads. Screens are
 * resolved by the app's own router, so a route name or parameter that has changed there shows up
 * here as well.
 */
import { expect, it } from 'vitest'
import type { NotificationItem } from '#core/records/notifications.ts'
import { router } from '../boot/router.ts'
import { targetOf } from './target.ts'

const actor = { nickname: 'Ben', avatar_url: '/b.jpg', profile_secure_id: 'b1' }
/**
 * With no second argument the key resource_id is still there but undefined, which targetOf treats
 * like a missing id.
 */
const about = (resource_type: NotificationItem['resource_type'], resource_id?: number) => ({
  resource_type,
  resource_id,
})

it.each<[string, Partial<NotificationItem>, string | undefined]>([
  ['new_message', { actor, resource_id: 102 }, '/chat/102/b1?existing=1&name=Ben&avatar=/b.jpg'],
  ['new_message', { actor, ...about('message') }, '/messages'],
  ['new_message', { actor }, undefined],
  ['mutual_match', { actor, ...about('profile') }, 'b1'],
  ['user_liked_you', about('profile'), '/explorer'],
  ['gift_received', { actor }, '/gifts'],
  ['party_join_approved', { resource_id: 42 }, '/party/42'],
  ['party_invitation', about('party', 42), '/party/42'],
  ['party_invitation', about('party'), undefined],
  ['actor_flagged', about('report', 7), '/trust-center'],
  ['date_accepted', {}, '/schedule'],
  ['reminder', about('schedule'), '/schedule'],
  ['news', { actor }, undefined],
])('%s with %j leads to %s', (type, more, place) => {
  const target = targetOf({ id: 1, type, title: '', created_date: '', is_read: false, ...more })
  // A person is compared by the bare profile id, a screen by its full path; null passes through
  // and becomes undefined below.
  const shown = target && ('person' in target ? target.person : router.resolve(target.screen).fullPath)
  expect(shown ?? undefined).toBe(place)
})
