/*
 * Follows a gift from three sides: the queue that shows it to the room, the host's earnings, and
 * the sender who waits for an answer. Events come from a scripted socket and time is faked, so
 * each display or wait can be checked up to its last millisecond. For the sender it matters
 * whether an error is a clear refusal or leaves open what became of the money.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { isUnclear } from '#core/errors/unclear.ts'
import { sendGift } from '#core/live/send-gift.ts'
import type { LiveGiftEvent } from '#core/records/live.ts'
import { scriptedConnection } from '../../realtime/scripted-connection.ts'
import { landingOf } from './landing.ts'
import { useEarnings } from './useEarnings.ts'
import { useLandings } from './useLandings.ts'

const { connection, arrive, heard } = scriptedConnection()
connection.connected = true
let scope: EffectScope
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('GlobalSocketManager', { socket: connection })
  scope = effectScope()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('shows gifts one after the other, the largest at once, and counts those that repeat', () => {
  const { current, land } = scope.run(useLandings)!
  const give = (sender: string, item: string, tier: string) =>
    land(landingOf({ sender_nickname: sender, item_key: item, item_tier: tier } as LiveGiftEvent, 'full'))
  const shown = () =>
    current.value && `${current.value.sender.nickname} ${current.value.gift.key} ${current.value.combo}`

  for (let n = 0; n < 3; n++) give('Ben', 'cake', 'banner')
  // Waits behind Ben's: it is the same cake, but another sender makes it a gift of its own, with a
  // combo of 1.
  give('Eve', 'cake', 'banner')
  give('Eve', 'rose', 'float')
  vi.advanceTimersByTime(4999)
  expect(shown()).toBe('Ben cake 3')
  vi.advanceTimersByTime(1)
  expect(shown()).toBe('Eve cake 1')
  // What is pushed aside doesn't come back, nor does its end cut the other one short.
  vi.advanceTimersByTime(1000)
  // Rank 2 beats the banner's 1, so it takes over after one second of Eve's cake. That cake had
  // four seconds left, which end within the crown's six.
  give('Ben', 'crown', 'takeover')
  vi.advanceTimersByTime(5999)
  expect(shown()).toBe('Ben crown 1')
  vi.advanceTimersByTime(1)
  expect(shown()).toBe('Eve rose 1')
  // No such tier: looked up in a Map, even this name finds nothing and gets rank 0 and 5 seconds,
  // after the rose's 4.
  give('Ben', 'thing', 'constructor')
  vi.advanceTimersByTime(4000)
  expect(shown()).toBe('Ben thing 1')
  vi.advanceTimersByTime(5000)
  expect(shown()).toBeNull()
})

it('tells the host of each gift for six seconds, and floats what it was worth', () => {
  const { total, latest, amounts } = scope.run(() => useEarnings(7))!
  const earn = (gift: object) => arrive('live:host_gift_receive', { session_id: 7, ...gift })
  expect(total.value).toBeNull()
  earn({ session_earned_total: 250, earned_cents: 250, item_name: 'Coffee' })
  vi.advanceTimersByTime(5000)
  // Starts the six seconds anew, of which the first gift had used five. Worth 0 cents, it floats
  // no amount, and that of the first was gone after two seconds.
  earn({ session_earned_total: 250, earned_cents: 0, item_name: 'Smile' } as never)
  expect([total.value, amounts.value]).toEqual([250, []])
  vi.advanceTimersByTime(5999)
  expect(latest.value?.item_name).toBe('Smile')
  vi.advanceTimersByTime(1)
  expect(latest.value).toBeNull()
})

const gift = { session_id: 7, item_id: 2, tip_coins: 10, client_id: 'mine' }
/**
 * Turns a rejection into a value to compare, and handles it from the start, before an event or a
 * timer can cause it.
 */
const outcome = (sending: Promise<unknown>) => sending.catch(error => error)

it('takes the answer that is about this gift', async () => {
  const sending = sendGift(connection, gift)
  arrive('live:gift_error', { client_id: 'another', message: 'No' })
  arrive('live:gift_error', { session_id: 8, message: 'No' })
  arrive('live:gift_sent_ack', { client_id: 'mine', new_balance_cents: 5 })
  expect(await sending).toMatchObject({ new_balance_cents: 5 })
  expect(heard).toEqual([])
})

// A refusal counts without a client_id, and even without any content. Where the reason is a known
// one, detail gets a fixed text while message keeps the server's words.
it.each([
  [
    { reason: 'insufficient_balance', message: 'You need more coins.' },
    'Insufficient balance',
    'You need more coins.',
  ],
  [{ session_id: 7, message: 'Gifts are off.' }, 'Gifts are off.', 'Gifts are off.'],
  [undefined, undefined, undefined],
])('a refusal of %j is none of the network', async (refusal, detail, message) => {
  const sending = outcome(sendGift(connection, gift))
  arrive('live:gift_error', refusal)
  const error = await sending
  expect([isUnclear(error), error]).toEqual([false, { status: 400, detail, message }])
})

it.each([
  ['no answer in time', () => vi.advanceTimersByTime(10_000)],
  ['a lost connection', () => arrive('disconnect', 'transport close')],
])('%s says nothing about the money', async (_name, happen) => {
  const sending = outcome(sendGift(connection, gift))
  happen()
  expect(isUnclear(await sending)).toBe(true)
  expect(heard).toEqual([])
})

it('takes no nameless answer while one to an earlier gift may still come', async () => {
  const earlier = outcome(sendGift(connection, gift))
  vi.advanceTimersByTime(10_000)
  expect(isUnclear(await earlier)).toBe(true)
  const next = outcome(sendGift(connection, { ...gift, client_id: 'next' }))
  // Without a client_id this may belong to the earlier gift, which ran out of time but could still
  // be answered. The next one leaves it alone and ends unclear after its own 10 seconds.
  arrive('live:gift_sent_ack', { new_balance_cents: 5 })
  vi.advanceTimersByTime(10_000)
  expect(isUnclear(await next)).toBe(true)
})
