/*
 * Checks three discovery helpers on small hand-made objects: which ids presence is asked for, how
 * news of somebody's presence is written into cards, and how contact settings become one word. The
 * cards carry just the fields that their case needs.
 */
import { expect, test } from 'vitest'
import type { DiscoveryUserCard } from '../records/discovery.ts'
import { contactOpenness } from './contact.ts'
import { newDeck } from './deck.ts'
import { applyPresence, idsInView } from './presence.ts'

test('presence is asked for the opened person and ten cards, each once', () => {
  const deck = newDeck()
  deck.queue = [...'abbcdefghijklm'].map(profile_secure_id => ({ profile_secure_id }))
  deck.queue[4] = {}
  deck.position = 1
  // The ten cards from position 1 are b, b, c, the blank one, e, f, g, h, i and j. The opened e
  // comes first, so its own card adds nothing, and neither do the second b and the card without an
  // id.
  expect(idsInView(deck, { profile_secure_id: 'e' }).join('')).toBe('ebcfghij')
})

test('presence reaches every copy of the person and nobody else', () => {
  const ana = (): DiscoveryUserCard => ({ profile_secure_id: 'ana', last_active: 'before' })
  const [card, sheet, other]: DiscoveryUserCard[] = [ana(), ana(), { profile_secure_id: 'ben' }]
  const copies = [card, null, sheet, other, {}]
  applyPresence(copies, { profile_secure_id: 'ana', online: true })
  const there = { online: true, online_status: 'online', status: 'online', last_active: 'before' }
  expect([card, sheet]).toMatchObject([there, there])
  applyPresence(copies, { profile_secure_id: 'ana', status: 'idle', last_seen: 'now' })
  expect(card).toMatchObject({ online: false, online_status: 'idle', last_active: 'now' })
  // News without an id must change nothing: its missing id would otherwise equal that of the empty
  // card.
  applyPresence(copies, { online: true })
  expect([other, copies[4]]).toEqual([{ profile_secure_id: 'ben' }, {}])
})

test.each([
  [{}, 'open_to_all'],
  [{ allow_direct_message: false }, 'calls_open'],
  [{ allow_direct_call: false }, 'messages_open'],
  [{ allow_direct_call: false, allow_direct_message: false, call_gift_min_cents: 0 }, 'match_first'],
  [{ allow_direct_call: false, allow_direct_message: false, call_gift_min_cents: 500 }, 'gift_to_call'],
])('%o is %s', (user, openness) => {
  expect(contactOpenness(user)).toBe(openness)
})
