/*
 * Checks which screen a tap on a push opens, and which line announces a push. Many types appear
 * both with and without their id, since a missing one must lead to a broader screen and not to a
 * broken address.
 */
import { expect, test } from 'vitest'
import { noticeOf, type PushPayload, pushTargetRoute } from './payload.ts'

const inbox = (tab: string) => ({ name: 'inbox', query: { tab } })
/**
 * The slash shows the encoding: left as it is, it would split the id into two path segments.
 */
const [profile_secure_id, resource_id] = ['p/1', '7']

test.each<[PushPayload | undefined, unknown]>([
  [undefined, undefined],
  [
    { type: 'new_message', resource_id, profile_secure_id },
    { path: '/chat/7/p%2F1', query: { existing: '1' } },
  ],
  [{ type: 'new_message', resource_id }, inbox('messages')],
  [{ type: 'new_match', profile_secure_id }, '/explorer/p%2F1'],
  [{ type: 'match_like' }, '/explorer'],
  [{ type: 'user_liked_you', profile_secure_id }, '/explorer/p%2F1'],
  [{ type: 'user_liked_you' }, '/notifications'],
  [{ type: 'party_invitation', resource_id }, '/party/7'],
  [{ type: 'party_invitation' }, '/parties'],
  [{ type: 'date_cancelled' }, inbox('dates')],
  [
    { type: 'game_invite', invite_id: '42' },
    { path: '/games', query: { invite: '42' } },
  ],
  [
    { type: 'quickmatch_available', game: 'chess' },
    { name: 'game-lobby', params: { gameId: 'chess' }, query: { autosearch: '1' } },
  ],
  [{ type: 'quickmatch_available' }, '/games'],
  [{ type: 'trust_change' }, '/trust-center'],
  // Another screen would hide the call.
  [{ type: 'incoming_call' }, undefined],
  [{ type: 'missed_call' }, '/home'],
  [{ type: 'news' }, '/notifications'],
])('a tap on the push %o leads to %o', (payload, target) => expect(pushTargetRoute(payload)).toEqual(target))

test('the line about a push is its title and its text, at most 100 characters', () => {
  // A missing title leaves no stray colon, and an empty line means that no toast is shown.
  expect([noticeOf({ title: 'Ben', body: 'Hi' }), noticeOf({ body: 'Hi' }), noticeOf({})]).toEqual([
    'Ben: Hi',
    'Hi',
    '',
  ])
  expect(noticeOf({ title: 'x'.repeat(100) })).toBe('x'.repeat(100))
  // 97 characters and three dots make 100 again.
  expect(noticeOf({ title: 'x'.repeat(101) })).toBe(`${'x'.repeat(97)}...`)
})
