import { computed, shallowReactive } from 'vue'
import { callGiftTier, callGiftTiers } from '#core/calls/gift-tiers.ts'
import { failureText } from '#core/errors/unclear.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { canCallNow } from '#web/calls/can-call.ts'
import { payGift } from '#web/gifts/pay.ts'
import { state } from '../state.ts'
import { type CallType, toMessages } from './hand-over.ts'
import { loadGiftCatalogAndWallet, purse, takePayment } from './purse.ts'

/** Milliseconds in which the good news can be read before the page changes. */
const NEWS = 600

const initial = () => ({
  showGiftCallModal: false,
  pendingCallType: 'video' as CallType,
  /** Cents. */
  selectedCallTier: null as number | null,
})
/** Somebody asks for a gift before they take calls. */
export const giftCall = shallowReactive(initial())

/** For tests. */
export const resetGiftCall = () => void Object.assign(giftCall, initial())

/** Those that the open person lets through. */
export const eligibleCallTiers = computed(() =>
  callGiftTiers.filter(({ cents }) => cents >= (state.selectedProfile?.call_gift_min_cents ?? 0)),
)

/** "👑 $10". */
export function giftTierLabel(cents: number): string {
  const emoji = callGiftTier(cents)?.emoji
  return `${emoji ? `${emoji} ` : ''}$${Math.round(cents / 100)}`
}

/** Stands for the call that the dialog is open for. */
let wanted = {}

export function openGiftCall(minimum: number, type: CallType) {
  wanted = {}
  Object.assign(giftCall, { pendingCallType: type, selectedCallTier: minimum, showGiftCallModal: true })
  void loadGiftCatalogAndWallet()
}
export function closeGiftCall() {
  wanted = {}
  giftCall.showGiftCallModal = false
}

let handOver: ReturnType<typeof setTimeout> | undefined
/** Whoever leaves the page meanwhile stays where they went. */
export const stopHandOver = () => clearTimeout(handOver)

const giftOf = (cents: number) => purse.giftCatalog.find(({ price_cents }) => price_cents === cents)

/** By whom they are for. */
const giving = underWay<string>()
export const isGiving = () => giving.has(state.selectedProfile?.profile_secure_id)

export async function sendGiftAndCall() {
  // As it was at the press: the profile may be closed, or another one open, before the gift has arrived.
  const { profile_secure_id: person, nickname } = state.selectedProfile ?? {}
  const { selectedCallTier: cents, pendingCallType: type } = giftCall
  if (person && cents && canCallNow())
    await giving.run(person, () => giveAndCall(person, nickname, cents, type))
}
async function giveAndCall(person: string, nickname: string | undefined, cents: number, type: CallType) {
  const mine = wanted
  const { show } = useToast()
  if (!giftOf(cents)) await loadGiftCatalogAndWallet()
  const gift = giftOf(cents)
  if (!gift) return show('Gift item not found. Please try again.', 'error')
  const payment = await payGift({ receiver_profile_secure_id: person, item_id: gift.id }, cents)
  if (payment.outcome !== 'paid') {
    const failure = navigator.onLine ? 'Failed to send gift' : 'Network error. Please try again.'
    return show(failureText(payment.error, failure), 'error')
  }
  takePayment(cents, payment.reply)
  // Nobody is called who was given up meanwhile.
  if (mine !== wanted) return show(`Gift sent! You can call ${nickname || 'them'} now.`, 'success')
  closeGiftCall()
  show('Gift sent! Connecting call...', 'success')
  // The gift itself is the permission to call.
  handOver = setTimeout(() => toMessages(person, type), NEWS)
}
