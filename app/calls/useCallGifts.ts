/*
 * Runs the gift panel of a call: opening it reads the catalog and the purse together, and sending
 * pays for the selected gift. Both wait on answers that may arrive after the call has ended, so
 * two counters tell a current answer from a stale one. When the call state returns to idle, the
 * counters move on and the panel is reset for the next call.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { friendlyError } from '#core/errors/friendly-error.ts'
import { shortfall } from '#core/gifts/money.ts'
import { useToast } from '#ui/useToast.ts'
import { catalog } from '../gifts/catalog.ts'
import { payGift } from '../gifts/pay.ts'
import { purse, useWallet } from '../gifts/wallet.ts'
import { useHaptics } from '../native/haptics.ts'
import { entriesOf, type GiftEntry, samples } from './gift-entries.ts'
import { useCall } from './useCall.ts'

/** Gifts sent during a call. `onSent` celebrates one. */
export function useCallGifts(onSent: (gift: GiftEntry) => void) {
  const { callState, peerSecureId } = useCall()
  const { wallet } = useWallet()
  const toast = useToast()

  const isOpen = ref(false)
  const loading = ref(false)
  const sending = ref(false)
  /** Whether the shop could be read; undefined before. */
  const isKnown = ref<boolean>()
  // Empty until the shop has been read, then its own entries, or the samples if reading failed.
  const entries = computed(() =>
    isKnown.value === undefined ? [] : isKnown.value ? entriesOf(catalog.value.value ?? []) : samples,
  )
  const chosen = shallowRef<GiftEntry>()
  // The choice is looked up by name in the current entries, so it survives a rebuilt list and
  // becomes undefined once its name is gone.
  const selected = computed({
    get: () => entries.value.find(({ name }) => name === chosen.value?.name),
    set: gift => {
      chosen.value = gift
    },
  })
  const balance = computed(() => wallet.value?.balance_cents ?? 0)
  /** Counts the calls: an answer that comes after the end of its call is told in passing. */
  let calls = 0
  // Numbers the openings; the end of a call also raises it, which makes a reading under way stale.
  let loads = 0

  watch(callState, state => {
    if (state !== 'idle') return
    calls++
    loads++
    isOpen.value = loading.value = sending.value = false
    isKnown.value = undefined
    selected.value = undefined
  })

  const missing = (gift: GiftEntry | undefined) => shortfall(gift?.price_cents, balance.value)

  async function open() {
    if (!peerSecureId.value) return toast.show('Cannot send gift — peer info unavailable', 'error')
    const load = ++loads
    isOpen.value = loading.value = true
    selected.value = undefined
    const [isRead, found] = await Promise.all([catalog.read(), purse.value.read()])
    // If the panel opened as load 1 and the call ended meanwhile, loads is 2 and this result is
    // dropped. Otherwise it would change the panel of a later call.
    if (load !== loads) return
    loading.value = false
    // Both readings must succeed, since a gift can't be weighed against an unknown balance.
    isKnown.value = isRead && !!found
    if (isKnown.value) selected.value = entries.value[0]
    else toast.show('Could not load gift catalog — please try again', 'error')
  }

  async function send() {
    const gift = selected.value
    if (!gift || sending.value || !peerSecureId.value) return
    if (!gift.item_id) return toast.show('Gift item not available — please try again', 'error')
    if (missing(gift)) return
    const call = calls
    // Set before the payment is awaited, so a second tap returns early instead of paying twice.
    sending.value = true
    const payment = await payGift(
      { receiver_profile_secure_id: peerSecureId.value, item_id: gift.item_id },
      gift.price_cents,
    )
    const isOver = call !== calls
    // After the end of its call, this payment must leave the flag alone: it may belong to a
    // payment in the next call.
    if (!isOver) sending.value = false
    if (payment.outcome === 'paid') {
      void useHaptics().impact('medium')
      // The celebration belongs to the call in which the gift was sent, so a late success only
      // gets a toast.
      if (isOver) return toast.show(`${gift.emoji} ${gift.name} sent!`, 'success')
      isOpen.value = false
      // Being short of money shows no toast here while the call goes on; other errors do, and
      // after the call this one does too.
      onSent(gift)
    } else if ('error' in payment && (isOver || payment.outcome !== 'short of money'))
      toast.show(friendlyError(payment.error, 'Failed to send gift'), 'error')
  }

  const close = () => {
    isOpen.value = false
  }
  return reactive({
    isOpen,
    loading,
    sending,
    entries,
    selected,
    balance,
    missing,
    open,
    send,
    close,
  })
}
export type CallGifts = ReturnType<typeof useCallGifts>
