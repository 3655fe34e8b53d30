import { ref, shallowRef } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { GiftCatalogItem, GiftSendRequest, GiftSendResult, GiftWallet } from '#core/records/gifts.ts'
import type { useToast } from '#ui/useToast.ts'
import type { useHaptics } from '../native/haptics.ts'
import { friendlyError, isInsufficientBalanceError, type useApi } from '../session/useApi.ts'
import { readCatalog } from './read-catalog.ts'
import { wasPaid } from './was-paid.ts'

interface Services {
  api: ReturnType<typeof useApi>
  haptics: Pick<ReturnType<typeof useHaptics>, 'impact'>
  toast: Pick<ReturnType<typeof useToast>, 'show'>
}
interface Sending {
  receiverSecureId?: string
  itemId?: number
  /** The id of the sender's own chat message about this gift. */
  clientId?: string
}
/** The coins don't suffice. Another gift, or more coins, can still go. */
export interface ShortBalance {
  ok: false
  recoverable: true
  reason: 'insufficient_balance'
}

/** Gifts and the coins that pay for them. Every caller has its own copy. */
export function useGifts({ api, haptics, toast }: Services) {
  const catalog = shallowRef<GiftCatalogItem[]>([])
  const catalogLoading = ref(true)
  const wallet = shallowRef<GiftWallet | null>(null)
  const selectedItem = shallowRef<GiftCatalogItem | null>(null)
  const giftMessage = ref('')
  const showGiftSheet = ref(false)
  const sending = ref(false)

  async function loadCatalog() {
    catalogLoading.value = true
    catalog.value = await readCatalog(api)
    catalogLoading.value = false
  }
  async function loadWallet() {
    wallet.value = await api.get<GiftWallet>('/api/gifts/wallet').catch(() => null)
  }

  async function sendGift({
    receiverSecureId,
    itemId,
    clientId,
  }: Sending = {}): Promise<GiftSendResult | ShortBalance | undefined> {
    const item = selectedItem.value
    const item_id = itemId ?? item?.id
    if (!receiverSecureId || item_id === undefined || sending.value) return
    sending.value = true
    const before = wallet.value?.balance_cents
    const message = giftMessage.value.trim()
    const gift: GiftSendRequest = {
      receiver_profile_secure_id: receiverSecureId,
      item_id,
      ...(message && { message }),
      ...(clientId && { client_id: clientId }),
    }
    try {
      const sent = await api.post<GiftSendResult>('/api/gifts/send', gift).catch(async error => {
        const paid = await wasPaid(api, error, before)
        // The next opening reads the wallet before anything can be paid twice.
        if (paid === undefined) showGiftSheet.value = false
        if (!paid) throw error
        return undefined
      })
      const detail = { priceCents: item?.price_cents || 500 }
      window.dispatchEvent(new CustomEvent('lu:gift-sent', { detail }))
      void haptics.impact('medium')
      toast.show(`${sent?.item_emoji || item?.emoji || '🎁'} sent!`, 'success')
      // Somebody may have closed the sheet meanwhile and opened it for another gift.
      if (selectedItem.value === item) {
        selectedItem.value = null
        giftMessage.value = ''
        showGiftSheet.value = false
      }
      await loadWallet()
      return sent
    } catch (error) {
      if (isInsufficientBalanceError(error)) {
        await loadWallet()
        return { ok: false, recoverable: true, reason: 'insufficient_balance' }
      }
      const fallback = 'Failed to send gift'
      toast.show(shortText(friendlyError(error, fallback), fallback), 'error')
    } finally {
      sending.value = false
    }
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
