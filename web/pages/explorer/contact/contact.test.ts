/*
 * Tests the ways from a profile to its chat or call, including a call that has to be paid for with
 * a gift. `begin` stubs the window globals and answers requests by their path, while the variables
 * above it let a test change the gate, the preflight reason, the connection or the gift's answer
 * midway. Fake timers let a test stop between the payment and the page change that follows it.
 * Most paid cases open a profile, call `openCall`, let the pending promises settle, and then send
 * the gift.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { closeProfileModal, openProfileModal } from '../person/profile.ts'
import { cardOf } from '../search/card.ts'
import { state } from '../state.ts'
import { type Asked, openPage } from '../test-page.ts'
import { goToCall, goToMessage, isOpenContact, openCall } from './contact.ts'
import {
  closeGiftCall,
  eligibleCallTiers,
  giftCall,
  giftTierLabel,
  resetGiftCall,
  sendGiftAndCall,
} from './gift-call.ts'
import { purse, resetPurse } from './purse.ts'

/**
 * The first price text is deliberately unlike what the page shows: `purse` formats `price_cents`
 * itself, so 500 must come out as "$5.00" and not "5 coins".
 */
const catalog = [
  { id: 4, name: 'Chocolate', emoji: '🍫', price_cents: 500, price_formatted: '5 coins' },
  { id: 9, name: 'Crown', emoji: '👑', price_cents: 1000 },
]
const navigateTo = vi.fn()
const openGate = vi.fn()
/**
 * The stubs read these when they are called, not when they are set up, so an assignment in the
 * middle of a test takes effect at once.
 */
let mayWrite: boolean
let reason: string | null
let isConnected: boolean
let gift: (asked: Asked) => unknown

function begin() {
  mayWrite = isConnected = true
  reason = 'gift_required'
  gift = () => ({ sender_balance_cents: 40 })
  // Purse and dialog are module state that outlives a test; a balance or an open dialog left over
  // would falsify the next one.
  resetPurse()
  resetGiftCall()
  vi.stubGlobal('NavigationUtils', { navigateTo: navigateTo.mockReset() })
  vi.stubGlobal('GateModal', { open: openGate.mockReset() })
  vi.stubGlobal('FeatureGates', { canDo: () => mayWrite })
  vi.stubGlobal('GlobalSocketManager', { getSocket: () => (isConnected ? { connected: true } : null) })
  vi.spyOn(console, 'error').mockReturnValue()
  // Whatever is not catalogue, wallet or preflight falls through to `gift`. The preflight allows
  // the call exactly when `reason` is null.
  return openPage(asked =>
    asked.path.endsWith('catalog')
      ? catalog
      : asked.path.endsWith('wallet')
        ? { balance_cents: 300 }
        : asked.path.includes('preflight')
          ? { can_call: !reason, reason }
          : gift(asked),
  )
}
let its: ReturnType<typeof begin>
beforeEach(() => {
  vi.useFakeTimers()
  its = begin()
  return () => vi.useRealTimers()
})
const person = (more = {}) => cardOf({ profile_secure_id: 'ben', allow_direct_call: true, ...more })
const went = () => navigateTo.mock.calls.at(-1)

it('leads to the chat, the call, or what is missing for them', () => {
  goToMessage(person())
  expect(went()).toEqual(['messages', { with: 'ben' }])
  goToCall(person(), 'audio')
  expect(went()).toEqual(['messages', { with: 'ben', call: 'audio' }])
  goToCall(cardOf({ profile_secure_id: 'ben' }))
  expect(its.toasts).toEqual(['Match first before placing a direct call'])

  mayWrite = false
  // With the gate shut as well, a person who takes no direct messages still gets their profile
  // opened, not the gate: `goToMessage` looks at the profile first.
  const shy = person({ allow_direct_message: false })
  goToMessage(shy)
  expect([state.selectedProfile, openGate.mock.calls.length, isOpenContact(shy)]).toEqual([shy, 0, false])
  goToMessage(person())
  expect(openGate).toHaveBeenCalledWith({ feature: 'message', resumeAction: 'message' })
  // Still the two visits from the start of the test: neither the profile nor the gate led to
  // another page.
  expect(navigateTo).toHaveBeenCalledTimes(2)
})

it('pays for a call to whoever it was meant for, though their profile closes meanwhile', async () => {
  openProfileModal(person({ call_gift_min_cents: 1000 }))
  openCall('audio')
  // Moves no time, but lets the preflight answer and the catalogue and wallet load.
  await vi.advanceTimersByTimeAsync(0)
  expect([giftCall.showGiftCallModal, purse.giftCatalog[0]!.price_formatted]).toEqual([true, '$5.00'])
  expect(eligibleCallTiers.value.map(({ cents }) => cents)).toEqual([1000, 2500, 5000])

  const sending = sendGiftAndCall()
  // A second press during the payment: `giving` is keyed by the person, and only one gift may
  // arrive below.
  void sendGiftAndCall()
  closeProfileModal()
  openCall('video')
  await sending
  // The dialog preselects the minimum of 1000 cents, and `giftOf` finds the item with that very
  // price, number 9.
  expect(its.to('/api/gifts/send').map(({ body }) => body)).toMatchObject([
    { receiver_profile_secure_id: 'ben', item_id: 9 },
  ])
  // The balance of 40 comes from the gift's answer, not from 300 − 1000. Nobody has been sent on
  // yet, as the news stays readable for 600 ms first.
  expect([giftCall.showGiftCallModal, purse.walletBalanceCents, navigateTo.mock.calls]).toEqual([
    false,
    40,
    [],
  ])
  await vi.advanceTimersByTimeAsync(600)
  expect(went()).toEqual(['messages', { with: 'ben', call: 'audio' }])
})

it('calls nobody who was given up while the gift was being paid', async () => {
  openProfileModal(person({ call_gift_min_cents: 500, nickname: 'Ben' }))
  openCall()
  await vi.advanceTimersByTimeAsync(0)
  const sending = sendGiftAndCall()
  // Replaces `wanted`, so `giveAndCall` no longer finds the one it started with: the gift counts,
  // but no timer for the call is set.
  closeGiftCall()
  await sending
  await vi.advanceTimersByTimeAsync(5000)
  expect([its.toasts, navigateTo.mock.calls]).toEqual([['Gift sent! You can call Ben now.'], []])
})

// A refusal leaves the dialog open and the 300 cents untouched. In the second case 300 − 500 would
// be −200, which `takePayment` holds at 0.
it.each([
  [() => 400, 'Failed to send gift', true, 300],
  // Without a balance in the answer, the price goes off the last one.
  [() => ({}), 'Gift sent! Connecting call...', false, 0],
])('says what became of the gift: %#', async (answer, text, isOpen, balance) => {
  gift = answer
  openProfileModal(person({ call_gift_min_cents: 500 }))
  openCall()
  await vi.advanceTimersByTimeAsync(0)
  await sendGiftAndCall()
  expect([its.toasts, giftCall.showGiftCallModal, purse.walletBalanceCents]).toEqual([
    [text],
    isOpen,
    balance,
  ])
})

// The profile still names a minimum of 500 cents, but the preflight gives no reason against the
// call, so `openCall` goes straight to the messages page.
it('whoever has paid for a call that never came about pays no second time', async () => {
  reason = null
  openProfileModal(person({ call_gift_min_cents: 500 }))
  await openCall('audio')
  expect([giftCall.showGiftCallModal, went()]).toEqual([false, ['messages', { with: 'ben', call: 'audio' }]])
})

// The connection is looked at twice: before the dialog opens and again at the press that pays.
// Each check leaves one line, and no gift request goes out.
it('asks for a gift, and takes it, only when the call can follow', async () => {
  isConnected = false
  openProfileModal(person({ call_gift_min_cents: 500 }))
  await openCall()
  expect(giftCall.showGiftCallModal).toBe(false)
  isConnected = true
  await openCall()
  await vi.advanceTimersByTimeAsync(0)
  isConnected = false
  await sendGiftAndCall()
  expect([its.toasts, its.to('/api/gifts/send')]).toEqual([Array(2).fill('Not connected. Please wait…'), []])
})

it('without a network, no gift is sent', async () => {
  openProfileModal(person({ call_gift_min_cents: 500 }))
  openCall()
  await vi.advanceTimersByTimeAsync(0)
  const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  await sendGiftAndCall()
  // Restored before the assertion, so that a failing one doesn't leave the next test offline.
  network.mockRestore()
  expect([its.toasts, its.to('/api/gifts/send')]).toEqual([['Network error. Please try again.'], []])
})

// 1500 matches no tier with an emoji and gets the bare amount; 1250 cents are 12.5 dollars,
// rounded up to 13.
it('names gifts by what they cost', () =>
  expect([500, 1500, 1250].map(giftTierLabel)).toEqual(['✨ $5', '$15', '$13']))
