import { computed, ref, shallowRef } from 'vue'
import { friendlyError } from '#core/errors/friendly-error.ts'
import { shortText } from '#core/errors/short-text.ts'
import { failureText } from '#core/errors/unclear.ts'
import type {
  GiftCatalogItem,
  GiftRecipient,
  GiftSendRequest,
  GiftSendResult,
  InventoryItem,
} from '#core/records/gifts.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { catalog, recipients } from '../own-gifts.ts'
import { giveKept, payGift } from '../pay.ts'
import { asList } from './as-list.ts'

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

/** For gifts whose price nobody knows, in cents. */
const USUAL_PRICE = 500
const FAILED = 'Failed to send gift'

/** The gift being chosen, for whom, and its way to them: out of the wallet or out of the inventory. */
export function useSending() {
  const toast = useToast()
  const { impact } = useHaptics()
  const { list: matches, loading: matchesLoading, failed: matchesFailed } = asList(recipients)
  const selectedMatch = shallowRef<GiftRecipient | null>(null)
  const giftMessage = ref('')
  const sending = ref(false)

  const chosenItem = shallowRef<GiftCatalogItem | null>(null)
  /** As the shop has it now: its price may have changed since it was chosen. */
  const selectedItem = computed({
    get: () => catalog.value.value?.find(({ id }) => id === chosenItem.value?.id) ?? chosenItem.value,
    set: item => {
      chosenItem.value = item
    },
  })
  const showGiftSheet = ref(false)
  const selectedInventoryItem = shallowRef<InventoryItem | null>(null)
  const showInventorySheet = ref(false)

  const loadMatches = recipients.refresh

  /** Counts the times that somebody began to choose: what is still on its way to somebody else holds up nobody. */
  let choices = 0
  function begin(to: GiftRecipient | null = null) {
    choices++
    sending.value = false
    selectedMatch.value = to
    giftMessage.value = ''
    if (!to) void loadMatches()
  }
  function selectItem(item: GiftCatalogItem) {
    selectedItem.value = item
    void impact('light')
    begin()
  }
  function openInventorySheet(item: InventoryItem) {
    selectedInventoryItem.value = item
    showInventorySheet.value = true
    begin()
  }

  function request(receiver: string, item_id: number, clientId?: string): GiftSendRequest {
    const message = giftMessage.value.trim()
    return {
      receiver_profile_secure_id: receiver,
      item_id,
      ...(message && { message }),
      ...(clientId && { client_id: clientId }),
    }
  }
  function celebrate(emoji: string, cents: number | undefined, to: GiftRecipient | null) {
    const detail = { priceCents: cents || USUAL_PRICE }
    window.dispatchEvent(new CustomEvent('lu:gift-sent', { detail }))
    void impact('medium')
    toast.show(to?.nick_name ? `${emoji} sent to ${to.nick_name}!` : `${emoji} sent!`, 'success')
  }

  async function sendGift({
    receiverSecureId,
    itemId,
    clientId,
  }: Sending = {}): Promise<SentGift | ShortBalance | undefined> {
    const [item, match] = [selectedItem.value, selectedMatch.value]
    const receiver = receiverSecureId ?? match?.profile_secure_id
    const item_id = itemId ?? item?.id
    if (!receiver || item_id === undefined || sending.value) return
    sending.value = true
    const choice = choices
    const payment = await payGift(request(receiver, item_id, clientId), item?.price_cents)
    if (choice === choices) sending.value = false
    if (payment.outcome === 'short of money')
      return { ok: false, recoverable: true, reason: 'insufficient_balance' }
    if ('error' in payment) toast.show(shortText(friendlyError(payment.error, FAILED), FAILED), 'error')
    if (payment.outcome !== 'paid') return

    celebrate(payment.reply?.item_emoji || item?.emoji || '🎁', item?.price_cents, match)
    // Somebody may have closed the sheet meanwhile and opened it for another gift.
    if (selectedItem.value?.id === item?.id && selectedMatch.value === match) {
      selectedItem.value = selectedMatch.value = null
      giftMessage.value = ''
      showGiftSheet.value = false
    }
    return payment.reply ?? {}
  }

  async function sendFromInventory({
    clientId,
  }: Pick<Sending, 'clientId'> = {}): Promise<SentGift | undefined> {
    const [item, match] = [selectedInventoryItem.value, selectedMatch.value]
    if (!item || !match || sending.value) return
    sending.value = true
    const choice = choices
    const payment = await giveKept(request(match.profile_secure_id, item.item_id, clientId))
    if (choice === choices) sending.value = false
    if ('error' in payment) toast.show(failureText(payment.error, FAILED), 'error')
    if (payment.outcome !== 'paid') return

    celebrate(payment.reply?.item_emoji || item.item_emoji, item.price_cents, match)
    if (selectedInventoryItem.value === item && selectedMatch.value === match) {
      showInventorySheet.value = false
      selectedInventoryItem.value = selectedMatch.value = null
      giftMessage.value = ''
    }
    return payment.reply ?? {}
  }

  return {
    matches,
    matchesLoading,
    matchesFailed,
    loadMatches,
    selectedMatch,
    giftMessage,
    sending,
    selectedItem,
    selectItem,
    /** Nobody has to choose for whom. */
    chooseFor: (to: GiftRecipient) => begin(to),
    showGiftSheet,
    sendGift,
    selectedInventoryItem,
    openInventorySheet,
    showInventorySheet,
    sendFromInventory,
  }
}
