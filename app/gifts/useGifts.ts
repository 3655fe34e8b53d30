import { ref, shallowRef } from 'vue'
import { friendlyError } from '#core/errors/friendly-error.ts'
import { shortText } from '#core/errors/short-text.ts'
import type { GiftCatalogItem, GiftSendResult } from '#core/records/gifts.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { fetchCatalog } from './api.ts'
import { payGift } from './pay.ts'
import { useWallet } from './wallet.ts'

interface Sending {
  receiverSecureId?: string
  itemId?: number
  /** The id of the sender's own chat message about this gift. */
  clientId?: string
}
/** Empty where only the wallet tells that the gift was paid. */
type SentGift = Partial<GiftSendResult>
/** The coins don't suffice. Another gift, or more coins, can still go. */
export interface ShortBalance {
  ok: false
  recoverable: true
  reason: 'insufficient_balance'
}

/** Gifts to choose from and the one being sent. Every caller has its own copy; the wallet is the same for all. */
export function useGifts() {
  const { wallet, loadWallet } = useWallet()
  const toast = useToast()
  const catalog = shallowRef<GiftCatalogItem[]>([])
  const catalogLoading = ref(true)
  const selectedItem = shallowRef<GiftCatalogItem | null>(null)
  const giftMessage = ref('')
  const showGiftSheet = ref(false)
  const sending = ref(false)

  async function loadCatalog() {
    catalogLoading.value = true
    catalog.value = await fetchCatalog().catch(() => [])
    catalogLoading.value = false
  }

  async function sendGift({
    receiverSecureId,
    itemId,
    clientId,
  }: Sending = {}): Promise<SentGift | ShortBalance | undefined> {
    const item = selectedItem.value
    const item_id = itemId ?? item?.id
    if (!receiverSecureId || item_id === undefined || sending.value) return
    sending.value = true
    const message = giftMessage.value.trim()
    const payment = await payGift(
      {
        receiver_profile_secure_id: receiverSecureId,
        item_id,
        ...(message && { message }),
        ...(clientId && { client_id: clientId }),
      },
      // Whatever it costs, it is more than nothing.
      item?.price_cents || 1,
    )
    sending.value = false
    if (payment.outcome === 'short of money')
      return { ok: false, recoverable: true, reason: 'insufficient_balance' }
    if ('error' in payment) {
      const fallback = 'Failed to send gift'
      toast.show(shortText(friendlyError(payment.error, fallback), fallback), 'error')
    }
    if (payment.outcome !== 'paid') return

    const detail = { priceCents: item?.price_cents || 500 }
    window.dispatchEvent(new CustomEvent('lu:gift-sent', { detail }))
    void useHaptics().impact('medium')
    toast.show(`${payment.reply?.item_emoji || item?.emoji || '🎁'} sent!`, 'success')
    // Somebody may have closed the sheet meanwhile and opened it for another gift.
    if (selectedItem.value === item) {
      selectedItem.value = null
      giftMessage.value = ''
      showGiftSheet.value = false
    }
    return payment.reply ?? {}
  }

  return {
    catalog,
    catalogLoading,
    wallet,
    selectedItem,
    giftMessage,
    showGiftSheet,
    sending,
    loadCatalog,
    loadWallet,
    sendGift,
  }
}
