/*
 * Drives the two match lists and the actions on their entries with scripted replies. Each test
 * fills `replies`, loads both lists, and compares the ids shown and the open tab. Lists and tab
 * live in modules and outlast a test, so they are reset before each one.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { likes, matches } from '#core/discovery/own-matches.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { MatchListEntry } from '#core/records/discovery.ts'
import { scriptOutbox } from '#web/outbox/scripted-outbox.ts'
import { messageUser, sendGift, tierDotClass } from './actions.ts'
import { activeTab, likeBack } from './matches.ts'

const toasts: string[] = []
/** A status for a refusal, else what the service replies with. */
let replies: Record<string, unknown>

beforeEach(() => {
  // Emptied in place, because the constant array is the one that the stub pushes to.
  toasts.length = 0
  tellSessionEnded()
  // Takes back any chosen tab, so that the page again derives it from the lists.
  activeTab.value = undefined as never
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  vi.stubGlobal('ApiUtils', {
    async get(address: string) {
      // The last part of the address is the key: `/api/search/likes-received` looks up
      // `likes-received`.
      const reply = replies[address.split('/').at(-1)!]
      if (typeof reply === 'number') throw { status: reply }
      return reply
    },
  })
  scriptOutbox(() => replies.interaction)
})
const load = () => Promise.all(matches.map(list => list.read()))
const list = (...ids: string[]) => ids.map(id => ({ profile_secure_id: id, nickname: id.toUpperCase() }))
/**
 * A list that failed to load shows as `undefined`, an empty one as ''.
 */
const seen = () => [
  ...matches.map(one => one.value.value?.map(entry => entry.profile_secure_id).join('')),
  activeTab.value,
]

// The likes open only if the mutual list is empty and somebody is among the likes; a failed likes
// list leaves the mutual tab open.
it.each([
  [list('a'), list('x', 'y'), ['a', 'xy', 'mutual']],
  [[], list('x'), ['', 'x', 'likes']],
  [list('a'), 500, ['a', undefined, 'mutual']],
])('opens where there is somebody: %#', async (mutual, likes, expected) => {
  replies = { 'mutual-matches': mutual, 'likes-received': likes }
  await load()
  expect(seen()).toEqual(expected)
})

// Any accepted like moves x to the front of the mutual ones, 'a' becoming 'xa', but only the
// status `match` brings the toast and changes the tab. A refusal leaves both lists alone.
it.each([
  [{ status: 'match' }, ['xa', 'y', 'mutual'], ["It's a match with X!"]],
  [{ status: 'liked' }, ['xa', 'y', 'likes'], []],
  [403, ['a', 'xy', 'likes'], []],
])('likes back: %#', async (interaction, expected, said) => {
  replies = { 'mutual-matches': list('a'), 'likes-received': list('x', 'y'), interaction }
  await load()
  activeTab.value = 'likes'
  const [entry] = likes.value.value!
  // Two presses at once must count as one; otherwise the match would be announced twice.
  await Promise.all([likeBack(entry!), likeBack(entry!)])
  expect([seen(), toasts]).toEqual([expected, said])
})

it('writes and gives to somebody', () => {
  const navigateTo = vi.fn()
  vi.stubGlobal('NavigationUtils', { navigateTo })
  const entry = { profile_secure_id: 'a' } as MatchListEntry
  messageUser(entry)
  messageUser({} as MatchListEntry)
  expect(navigateTo.mock.calls).toEqual([
    ['messages', { with: 'a' }],
    ['messages', {}],
  ])
  // No `GiftingUtils` is stubbed, so the toast takes the place of the shop.
  sendGift(entry)
  expect(toasts).toEqual(['Gift shop loading...'])
  expect([undefined, 'at_risk', 'toString'].map(tierDotClass)).toEqual([
    'bg-slate-400',
    'bg-red-500',
    'bg-slate-400',
  ])
})
