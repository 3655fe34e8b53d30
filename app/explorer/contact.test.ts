/*
 * Checks where a call or message from the explorer leads: to the chat, a gift, a match first, or
 * the feature gate. Contact and deck state is shared by the tests, so each starts by ending the
 * session and clearing the router mock. `gate` stubs the API and reloads the gates, and must
 * finish before a contact is attempted. The later tests hold replies back to see what happens when
 * the user has moved on to somebody else meanwhile.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import { useCallIntent } from '../calls/useCallIntent.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { useContact } from './useContact.ts'
import { useDeckGifts } from './useDeckGifts.ts'
import { useExplorerDeck } from './useExplorerDeck.ts'

/**
 * `vi.mock` is moved above the imports, so the mock its factory uses must be hoisted as well.
 */
const push = vi.hoisted(() => vi.fn())
vi.mock('../boot/router.ts', () => ({ router: { push, currentRoute: { value: { name: 'explorer' } } } }))

const contact = useContact()
const { gateSheet, profileSheetUser } = useExplorerDeck()
const gate = async (can_message: boolean) => {
  // Every GET gets this one reply, so it carries the gates and the reason for a gift at once.
  const get = async () => ({ gates: { can_message }, requirements: {}, reason: 'gift_required' })
  vi.stubGlobal('ApiUtils', { get })
  vi.stubGlobal('GlobalSocketManager', { socket: { connected: true } })
  await useFeatureGates().refresh(true)
}

beforeEach(() => {
  tellSessionEnded()
  push.mockReset()
})

const closed = { allow_direct_call: false, allow_direct_message: false }
it.each<[string, 'startCall' | 'openMessage', DiscoveryUserCard, 'chat' | 'gift' | 'match']>([
  ['call to somebody who says nothing', 'startCall', {}, 'chat'],
  ['call to somebody who wants a gift', 'startCall', { ...closed, call_gift_min_cents: 500 }, 'gift'],
  ['call to somebody who takes none', 'startCall', closed, 'match'],
  ['message to somebody who takes no calls', 'openMessage', { allow_direct_call: false }, 'chat'],
  ['message to somebody who wants a match', 'openMessage', { ...closed, call_gift_min_cents: 500 }, 'match'],
])('a %s goes its way, unless the gate is closed', async (_, act, fields, way) => {
  const user = { profile_secure_id: 'ana', ...fields }
  // Compared with `===`: the very object handed in must arrive.
  const outcome = () => ({
    chat: push.mock.calls.length > 0,
    gift: contact.callGiftCallee.value === user,
    match: contact.matchFirstUser.value === user,
  })
  const nothing = { chat: false, gift: false, match: false }

  await gate(false)
  profileSheetUser.value = user
  contact[act](user)
  // A closed gate stops the chat and the gift, but the way through a match opens regardless of it.
  expect(outcome()).toEqual({ ...nothing, match: way === 'match' })
  expect(gateSheet.value).toEqual(way === 'match' ? null : { feature: 'message', resumeAction: 'message' })
  expect(profileSheetUser.value).not.toBeNull()

  await gate(true)
  contact[act](user)
  await flushPromises()
  expect(outcome()).toEqual({ ...nothing, [way]: true })
  // Only what asks for a match lies over the profile; the rest takes its place.
  expect(profileSheetUser.value === null).toBe(way !== 'match')
  const isCall = act === 'startCall' && way === 'chat'
  // Only a call that reaches the chat leaves an intent behind; a gift, a match or a message leaves
  // none.
  expect(useCallIntent().takeCallIntent('ana')).toBe(isCall ? 'video' : undefined)
})

it('whoever has gone on to somebody else calls nobody', async () => {
  await gate(true)
  let answer = (_: unknown) => {}
  vi.stubGlobal('ApiUtils', { get: () => new Promise(resolve => (answer = resolve)) })
  const [ben, cleo] = ['ben', 'cleo'].map(profile_secure_id => ({
    profile_secure_id,
    call_gift_min_cents: 500,
  }))
  profileSheetUser.value = ben!
  contact.startCall(ben!)
  // Ben's answer is still out when Cleo's profile opens; it must neither navigate nor close hers.
  profileSheetUser.value = cleo!
  answer({ reason: 'ok' })
  await flushPromises()
  expect([push.mock.calls, profileSheetUser.value]).toEqual([[], cleo])
})

it('a gift on its way to one person holds up none to the next, and closes no sheet of theirs', async () => {
  const rose = { id: 1, name: 'Rose', emoji: '🌹', price_cents: 100 }
  const answers: ((reply: object) => void)[] = []
  vi.stubGlobal('ApiUtils', {
    get: async (path: string) => (path.includes('catalog') ? [rose] : { balance_cents: 1000 }),
    post: () => new Promise(resolve => answers.push(resolve)),
  })
  const { openGiftSheet, sendDeckGift, selectedItem, showGiftSheet, sending } = useDeckGifts()
  for (const profile_secure_id of ['ben', 'cleo']) {
    await openGiftSheet({ profile_secure_id })
    // Matters in the second round, when Ben's gift is still unanswered.
    expect(sending.value).toBe(false)
    selectedItem.value = rose as typeof selectedItem.value
    // Not awaited, because the reply comes only from `answers` below; waiting here would never
    // end.
    if (profile_secure_id === 'ben') void sendDeckGift()
    await flushPromises()
  }
  expect(answers).toHaveLength(1)
  answers[0]!({ gift_transaction_id: 1 })
  await flushPromises()
  // Ben's reply came late, and Cleo's sheet stays open with the rose chosen.
  expect([showGiftSheet.value, selectedItem.value?.id]).toEqual([true, 1])
})
