import { computed, reactive, ref, shallowRef, watch } from 'vue'
import type { GiftWallet } from '#core/records/gifts.ts'
import { useToast } from '#ui/useToast.ts'
import { readBalance, wasPaid } from '../gifts/was-paid.ts'
import { useHaptics } from '../native/haptics.ts'
import { friendlyError, isInsufficientBalanceError, useApi } from '../session/useApi.ts'
import { type Catalog, entriesOf, type GiftEntry, samples } from './gift-entries.ts'
import { useCall } from './useCall.ts'

const readWallet = () => useApi().get<GiftWallet>('/api/gifts/wallet')

/** Gifts sent during a call. `onSent` celebrates one. */
export function useCallGifts(onSent: (gift: GiftEntry) => void) {
  const { callState, peerSecureId } = useCall()
  const toast = useToast()

  const isOpen = ref(false)
  const loading = ref(false)
  const sending = ref(false)
  const entries = shallowRef<GiftEntry[]>([])
  const selected = shallowRef<GiftEntry>()
  const balance = ref(0)
  /** Counts the calls: an answer that comes after the end of its call changes nothing. */
  let calls = 0
  let loads = 0

  watch(callState, state => {
    if (state !== 'idle') return
    calls++
    loads++
    isOpen.value = loading.value = sending.value = false
    entries.value = []
    selected.value = undefined
  })

  const affordable = (gift: GiftEntry | undefined) => !!gift && balance.value >= gift.price_cents
  const shortfall = computed(() => Math.max(0, (selected.value?.price_cents ?? 0) - balance.value))

  async function open() {
    if (!peerSecureId.value) return toast.show('Cannot send gift — peer info unavailable', 'error')
    const load = ++loads
    isOpen.value = loading.value = true
    selected.value = undefined
    try {
      const [catalog, wallet] = await Promise.all([useApi().get<Catalog>('/api/gifts/catalog'), readWallet()])
      if (load !== loads) return
      entries.value = entriesOf(catalog)
      balance.value = wallet.balance_cents ?? 0
      selected.value = entries.value[0]
    } catch {
      if (load !== loads) return
      entries.value = samples
      selected.value = undefined
      toast.show('Could not load gift catalog — please try again', 'error')
    }
    loading.value = false
  }

  async function refreshBalance(call: number) {
    const now = await readBalance(useApi())
    if (call === calls) balance.value = now ?? balance.value
  }

  async function send() {
    const gift = selected.value
    if (!gift || sending.value || !peerSecureId.value) return
    if (!gift.item_id) return toast.show('Gift item not available — please try again', 'error')
    if (!affordable(gift)) return
    // It would be kept and paid for later, perhaps long after the call.
    if (window.ApiUtils?._isOffline)
      return toast.show('You are offline. Please check your connection.', 'error')
    const call = calls
    const before = balance.value
    sending.value = true
    try {
      await useApi().post('/api/gifts/send', {
        receiver_profile_secure_id: peerSecureId.value,
        item_id: gift.item_id,
      })
      if (call !== calls) return
      celebrate(gift)
      void refreshBalance(call)
    } catch (error) {
      if (call === calls) await explain(error, gift, before, call)
    } finally {
      if (call === calls) sending.value = false
    }
  }

  async function explain(error: unknown, gift: GiftEntry, before: number, call: number) {
    if (isInsufficientBalanceError(error)) return await refreshBalance(call)
    const paid = await wasPaid(useApi(), error, before)
    if (call !== calls) return
    if (paid) {
      balance.value = before - gift.price_cents
      return celebrate(gift)
    }
    // Its next opening reads the wallet before anything can be paid twice.
    if (paid === undefined) isOpen.value = false
    toast.show(friendlyError(error, 'Failed to send gift'), 'error')
  }

  function celebrate(gift: GiftEntry) {
    void useHaptics().impact('medium')
    isOpen.value = false
    onSent(gift)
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
    shortfall,
    affordable,
    open,
    send,
    close,
  })
}
export type CallGifts = ReturnType<typeof useCallGifts>
