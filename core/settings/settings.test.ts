/*
 * Feeds `settingsIn` one record, wrapped and bare, and expects the same cleaned settings from
 * both.
 */
import { expect, test } from 'vitest'
import { settingsIn } from './from-reply.ts'

test('a reply, wrapped or bare, tells only what it has, each of its own kind', () => {
  const record = {
    id: 3,
    notify_likes: 0,
    notify_gifts: null,
    ringtone_volume: '0.5',
    profile_visibility: '',
    quiet_hours_start: null,
    quiet_hours_end: '',
    discovery_call_policy: 'nobody',
    stranger: 1,
  }
  // Null or empty values drop out, except for quiet hours, where both become null.
  const told = {
    id: 3,
    notify_likes: false,
    ringtone_volume: 0.5,
    quiet_hours_start: null,
    quiet_hours_end: null,
    explorer_call_policy: 'nobody',
  }
  expect([settingsIn({ settings: record }), settingsIn(record)]).toEqual([told, told])
  // With both names present, explorer_call_policy wins over discovery_call_policy.
  expect([settingsIn(null), settingsIn({ explorer_call_policy: 'everyone', ...record })]).toEqual([
    {},
    { ...told, explorer_call_policy: 'everyone' },
  ])
})
