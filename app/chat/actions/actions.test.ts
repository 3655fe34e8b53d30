/*
 * Runs the actions of a chat against stubbed answers of `get` and `post`: calls, later messages,
 * invitations, gifts, challenges and safety advice. The composables live in an effect scope made
 * afresh for each test, and where messages matter they share a real thread, so the tests can see
 * cards appear, merge and vanish. Toasts are collected in `said`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import type { GameCatalogEntry } from '#core/globals/games.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { useSending } from '../sending/useSending.ts'
import { useThread } from '../thread/useThread.ts'
import { useChallenge } from './useChallenge.ts'
import { useChatCalls } from './useChatCalls.ts'
import { useChatGifts } from './useChatGifts.ts'
import { useDateInvitation } from './useDateInvitation.ts'
import { useRisk } from './useRisk.ts'
import { useSendLater } from './useSendLater.ts'

/**
 * Read when `useCall` runs, not when the lifted mock is set up, so a plain constant is early
 * enough.
 */
const initiateCall = vi.fn()
vi.mock('../../calls/useCall.ts', () => ({
  useCall: () => ({ initiateCall }),
}))
const push = vi.fn()
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRouter: () => ({ push }) }))

const get = vi.fn<(path: string) => Promise<unknown>>()
const post = vi.fn<(path: string, body: Record<string, unknown>) => Promise<unknown>>()
const refusal = (status: number, message: string) => Object.assign(new Error(message), { status })
const said: string[] = []

let scope: ReturnType<typeof effectScope>
const inChat = <T>(make: () => T) => scope.run(make)!
beforeEach(() => {
  scope = effectScope()
  localStorage.clear()
  localStorage.setItem('jwt', `x.${btoa(JSON.stringify({ uid: 1 }))}.x`)
  said.length = 0
  // A reset, not just a clear: the answers that a test sets would otherwise last into the next
  // one.
  get.mockReset().mockResolvedValue(null)
  post.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
})
afterEach(() => {
  scope.stop()
  tellSessionEnded()
  vi.useRealTimers()
})
const threadWith = (...messages: ChatMessage[]) => {
  const thread = useThread({ otherUserId: '2', profileSecureId: 'b', isAtEnd: () => true })
  for (const message of messages) thread.put(message)
  return thread
}

const ben = { name: 'Ben', avatar: '', online: true, inCall: false, lastSeen: null, userId: 2, secureId: 'b' }
// The two known reasons hold a call back. An unknown one doesn't, though `can_call` is false, and
// neither does an answer without a verdict.
it.each([
  ['match_required', false, 'the gate'],
  ['not_accepting', false, "Ben isn't accepting calls right now."],
  ['something_new', false, 'a call'],
  [null, true, 'a call'],
  ['no answer', undefined, 'a call'],
])('a call after the check has said "%s" leads to %s', async (reason, can_call, outcome) => {
  initiateCall.mockReset()
  get.mockResolvedValue({ can_call, reason, has_liked: false, is_match: false })
  const calls = inChat(() => useChatCalls(ben))
  await calls.askPreflight()
  calls.call('audio')
  const seen = [
    calls.isMatchGateOpen.value && 'the gate',
    ...said,
    initiateCall.mock.calls.length && 'a call',
  ]
  expect(seen.filter(Boolean)).toEqual([outcome])
})

it('presets tomorrow at nine as it is here, and sends later what stood there', async () => {
  // Local time, with months counted from 0: 5 March, 22:30. The earliest choice is six minutes
  // later, the latest 30 days later, on 4 April.
  vi.useFakeTimers({ now: new Date(2025, 2, 5, 22, 30) })
  const field = ref('  See you :) ')
  const later = inChat(() => useSendLater('2', field))
  expect(later.open()).toBe(true)
  expect([later.time.value, later.range.value]).toEqual([
    '2025-03-06T09:00',
    { min: '2025-03-05T22:36', max: '2025-04-04T22:30' },
  ])
  const content = 'See you :)'
  // Nine o'clock here goes out as a UTC instant, so the expected text is worked out in the zone of
  // the machine.
  const scheduled_at = new Date(2025, 2, 6, 9).toISOString()
  get.mockResolvedValue([{ scheduled_message_id: 9, content, scheduled_at }])
  await later.schedule()
  await vi.advanceTimersByTimeAsync(0)
  expect(post.mock.lastCall![1]).toEqual({ recipient_id: 2, content, message_type: 'text', scheduled_at })
  expect([field.value, later.scheduled.value]).toEqual([
    '',
    [{ scheduled_message_id: 9, content, scheduled_at }],
  ])
  expect(later.open()).toBe(false)
  expect(said.at(-1)).toBe('Type a message first')
})

it('invites to a place that is still to be found, in one card, or says what is missing for that', async () => {
  const openGate = vi.fn()
  // Each call stands for coming into the chat anew, with a thread and a form of its own.
  const enter = () =>
    inChat(() => {
      const thread = threadWith()
      const options = {
        otherUserId: '2',
        profileSecureId: 'b',
        onGate: () => true,
        onWrite() {},
        onSent() {},
      }
      return { thread, form: useDateInvitation(ben, thread, useSending({ ...options, thread }), openGate) }
    })
  const { thread, form } = enter()
  post.mockResolvedValue({ invitation_id: 5 })
  form.open()
  form.wish.time = '2025-06-02T19:30'
  await form.send()
  // No place was chosen, so name and address both go out as TBD.
  expect(post.mock.lastCall![1]).toEqual({
    receiver_profile_secure_id: 'b',
    proposed_datetimes: ['2025-06-02T19:30'],
    locations: [{ name: 'TBD', address: 'TBD' }],
    from_chat: true,
  })
  const [card] = thread.messages.value
  // The service's copy brings an id but no `client_id`, and must still replace the card rather
  // than stand beside it.
  thread.put({ ...card!, id: 8, client_id: undefined })
  expect(thread.messages.value.map(({ id }) => id)).toEqual([8])

  form.open()
  form.wish.time = '2025-06-03T19:30'
  // This refusal names the gate to open; the form stays open with what was chosen.
  const rawDetail = { error: 'feature_gate_blocked', gate: 'schedule_date' }
  post.mockRejectedValue({ status: 403, rawDetail })
  await form.send()
  expect(openGate).toHaveBeenCalledWith({ feature: 'schedule_date' })
  expect([form.isOpen.value, form.wish.time]).toEqual([true, '2025-06-03T19:30'])
  // Back from the gate, they go on where they were.
  const again = enter().form
  expect([again.isOpen.value, again.wish.time]).toEqual([true, '2025-06-03T19:30'])
})

it('pays for one gift however often its button is pressed, and shows nothing of one that was refused', async () => {
  const { thread, gifts } = inChat(() => {
    const thread = threadWith()
    const options = { otherUserId: '2', profileSecureId: 'b', onGate: () => true, onWrite() {}, onSent() {} }
    return {
      thread,
      gifts: useChatGifts({ partner: ben, thread, sending: useSending({ ...options, thread }) }),
    }
  })
  gifts.selectedItem.value = { id: 3, emoji: '☕', name: 'Coffee', price_cents: 300 } as GiftCatalogItem
  let answer = (_: unknown) => {}
  // The answer is held back, so that the second press comes while the first is still under way.
  // `new Promise` runs its function at once, which puts the real resolver into `answer`.
  post.mockReturnValue(new Promise(resolve => (answer = resolve)))
  const sending = gifts.send()
  void gifts.send()
  expect(thread.messages.value).toHaveLength(1)
  answer({ gift_transaction_id: 9 })
  await sending
  expect([post.mock.calls.length, thread.messages.value]).toEqual([
    1,
    [expect.objectContaining({ content: '☕ Coffee', status: 'sent' })],
  ])
  // A refusal with a status takes its card away again, leaving the one from before.
  post.mockRejectedValue(refusal(402, 'Not enough money'))
  gifts.selectedItem.value = { id: 3, emoji: '☕', name: 'Coffee', price_cents: 300 } as GiftCatalogItem
  await gifts.send()
  expect(thread.messages.value).toHaveLength(1)

  // The answer gets lost, but not the service's own copy: it is there for whoever looks before they try again.
  post.mockImplementation(async (_, { client_id }) => {
    // The copy takes over the `client_id` that was posted, which ties it to the card shown
    // already.
    thread.put({ ...thread.messages.value.at(-1)!, id: 12, client_id: String(client_id) })
    // No status here: nobody knows whether the gift was paid, so the card may not vanish like a
    // refused one.
    throw new TypeError('Failed to fetch')
  })
  gifts.selectedItem.value = { id: 4, emoji: '🌹', name: 'Rose', price_cents: 200 } as GiftCatalogItem
  await gifts.send()
  expect(thread.messages.value.at(-1)).toMatchObject({ id: 12, content: '🌹 Rose' })
})

const invite = { id: 4, sender_id: 2, recipient_id: 1, content: '', message_type: 'game_invite' } as const
it('takes a challenge up, unless it is gone', async () => {
  const reload = vi.fn()
  const { thread, challenge } = inChat(() => {
    // Message 4 carries a readable invite with the number 7; message 5 has a `file_url` that isn't
    // JSON, so accepting it posts nothing.
    const thread = threadWith({ ...invite, file_url: '{"invite_id":7}' }, { ...invite, id: 5, file_url: 'x' })
    return { thread, challenge: useChallenge(ben, thread, reload) }
  })
  await challenge.accept(thread.find(5)!)
  expect(post).not.toHaveBeenCalled()
  post.mockRejectedValue(refusal(404, 'Gone'))
  await challenge.accept(thread.find(4)!)
  // A 404 means that the invite is gone: the card expires and isn't left marked as accepted.
  expect(thread.find(4)).toMatchObject({ game_invite_status: 'expired', _gameAccepted: false })
  post.mockResolvedValue({ match_id: 'm', game: 'snake' })
  await challenge.accept(thread.find(4)!)
  expect(push.mock.lastCall![0]).toMatchObject({ params: { gameId: 'snake' }, query: { match: 'm' } })
  // The card shows what became of it, also when it was answered elsewhere.
  expect(reload).toHaveBeenCalledTimes(1)
  // The event speaks of invites, not messages: 7 is the invite in message 4 and reloads, 8 belongs
  // to no card and doesn't.
  for (const id of [7, 8]) window.dispatchEvent(new CustomEvent('games:invite-cancelled', { detail: { id } }))
  expect(reload).toHaveBeenCalledTimes(2)

  const snake = { id: 'snake', label: 'Snake' } as GameCatalogEntry
  for (const length of [100, 101]) {
    // 51 pairs make 102 characters, cut to 100 and 101. A message of 100 is shown as it stands,
    // the longer one gives way to the general text.
    post.mockRejectedValue(refusal(409, 'a '.repeat(51).slice(0, length)))
    await challenge.challenge(snake)
  }
  expect(said.slice(-2)).toEqual(['a '.repeat(50), 'Could not send the challenge'])
})

it('shows grave advice even to whoever has closed it before', async () => {
  const risk = inChat(() => useRisk('2'))
  get.mockResolvedValue({ risk_level: 'elevated', banner_text: 'Careful' })
  await risk.load()
  expect(risk.risk.value).toMatchObject({ text: 'Careful', title: 'Stay Safe' })
  risk.dismissRisk()
  risk.dismissStrip()
  // The new instance stands for a later visit: what was closed stays closed.
  const again = inChat(() => useRisk('2'))
  await again.load()
  expect([again.risk.value, again.hasSafetyStrip.value]).toEqual([null, false])
  get.mockResolvedValue({ risk_level: 'high', banner_text: 'Stop', show_persistent: true })
  await again.load()
  expect(again.risk.value).toMatchObject({ text: 'Stop', isPersistent: true })
  // A failed check leaves the last advice standing, so a fault of the service can't hide a
  // warning.
  get.mockRejectedValue(refusal(500, ''))
  await again.load()
  expect(again.risk.value).toMatchObject({ text: 'Stop' })
})
