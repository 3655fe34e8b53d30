import { beforeEach, expect, it, vi } from 'vitest'
import type { MatchListEntry } from '#core/records/discovery.ts'
import { scriptOutbox } from '#web/outbox/scripted-outbox.ts'
import { messageUser, sendGift, tierDotClass } from './actions.ts'
import { likeBack, load, matches, resetMatches } from './matches.ts'

const toasts: string[] = []
/** A status for a refusal, an error for a lost connection, else JSON. */
let replies: Record<string, unknown>

beforeEach(() => {
  toasts.length = 0
  resetMatches()
  localStorage.setItem('jwt', 'token')
  vi.spyOn(console, 'error').mockReturnValue()
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  vi.stubGlobal('fetch', async (address: string) => {
    const reply = replies[address.split('/').at(-1)!]
    if (reply instanceof Error) throw reply
    return typeof reply === 'number' ? new Response('{}', { status: reply }) : Response.json(reply)
  })
  scriptOutbox(() => replies.interaction)
})
const list = (...ids: string[]) => ids.map(id => ({ profile_secure_id: id, nickname: id.toUpperCase() }))
const ids = (entries: readonly MatchListEntry[]) => entries.map(entry => entry.profile_secure_id).join('')
const seen = () => [ids(matches.mutualMatches), ids(matches.likesReceived), matches.activeTab, matches.error]

it.each([
  [list('a'), list('x', 'y'), ['a', 'xy', 'mutual', false]],
  [[], list('x'), ['', 'x', 'likes', false]],
  [list('a'), 500, ['a', '', 'mutual', false]],
  [null, list('x'), ['', 'x', 'likes', false]],
  [500, 500, ['', '', 'mutual', true]],
  [list('a'), new Error('offline'), ['', '', 'mutual', true]],
])('opens where there is somebody: %#', async (mutual, likes, expected) => {
  replies = { 'mutual-matches': mutual, 'likes-received': likes }
  await load()
  expect([...seen(), matches.loading]).toEqual([...expected, false])
})

it.each([
  [{ status: 'match' }, ['xa', 'y', 'mutual', false], ["It's a match with X!"]],
  [{ status: 'liked' }, ['xa', 'y', 'likes', false], []],
  [403, ['a', 'xy', 'likes', false], []],
])('likes back: %#', async (interaction, expected, said) => {
  replies = { 'mutual-matches': list('a'), 'likes-received': list('x', 'y'), interaction }
  await load()
  matches.activeTab = 'likes'
  const [entry] = matches.likesReceived
  await Promise.all([likeBack(entry!), likeBack(entry!)])
  expect([seen(), [...new Set(toasts)]]).toEqual([expected, said])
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
  sendGift(entry)
  expect(toasts).toEqual(['Gift shop loading...'])
  vi.stubGlobal('GiftingUtils', { openGiftModal: ({ onSuccess }: { onSuccess: () => void }) => onSuccess() })
  sendGift(entry)
  expect(entry.gifts_received_count).toBe(1)
  expect([undefined, 'at_risk', 'toString'].map(tierDotClass)).toEqual([
    'bg-slate-400',
    'bg-red-500',
    'bg-slate-400',
  ])
})
