import { computed, shallowReactive } from 'vue'
import type { Payment } from '#core/gifts/purse.ts'
import type {
  GiftCatalogItem,
  GiftRecipient,
  GiftSendRequest,
  GiftSendResult,
  InventoryItem,
} from '#core/records/gifts.ts'
import { useToast } from '#ui/useToast.ts'
import { giveKept, payGift } from '#web/gifts/pay.ts'
import { catalog, expirePaid, keptGifts, matches } from '../own-gifts.ts'
import { sayRefused } from '../refused.ts'

const initial = () => ({
  /** A gift of the catalog is being sent. */
  showSendModal: false,
  sendingItem: null as GiftCatalogItem | null,
  /** One that the person has bought before. */
  showSendInventoryModal: false,
  selectedInventoryItem: null as InventoryItem | null,

  // Of either.
  selectedMatch: null as GiftRecipient | null,
  recipientMessage: '',
  sendingGift: false,
})
export const sending = shallowReactive(initial())

/** What is being sent as the shop has it now: its price may have changed since it was chosen. */
export const offered = computed(
  () => catalog.value.value?.find(({ id }) => id === sending.sendingItem?.id) ?? sending.sendingItem,
)

/** For tests. */
export const resetSending = () => Object.assign(sending, initial())

/** Counts the times that somebody began to choose: an answer closes only the dialog that it belongs to. */
let choices = 0

function begin(more: Partial<typeof sending>) {
  choices++
  // What is still on its way to somebody else holds up nobody.
  Object.assign(sending, { selectedMatch: null, recipientMessage: '', sendingGift: false, ...more })
  void matches.refresh()
}
export const openSendGiftModal = (item: GiftCatalogItem) => begin({ sendingItem: item, showSendModal: true })
export const openSendFromInventoryModal = (gift: InventoryItem) =>
  begin({ selectedInventoryItem: gift, showSendInventoryModal: true })

interface Gift {
  item_id: number
  item_emoji: string
  item_name: string
}

/** Sends a gift to whoever is chosen. */
async function send(gift: Gift, pay: (request: GiftSendRequest) => Promise<Payment<GiftSendResult>>) {
  const match = sending.selectedMatch
  if (!match || sending.sendingGift) return
  sending.sendingGift = true
  const choice = choices
  const message = sending.recipientMessage.trim()
  const payment = await pay({
    receiver_profile_secure_id: match.profile_secure_id,
    item_id: gift.item_id,
    ...(message && { message }),
  })
  if (payment.outcome === 'paid') {
    // Only the wallet may tell that it was paid.
    const { item_emoji, item_name } = { ...gift, ...payment.reply }
    if (choice === choices) Object.assign(sending, { showSendModal: false, showSendInventoryModal: false })
    useToast().show(`🌸 ${item_emoji} ${item_name} sent to ${match.nick_name}!`, 'success')
    expirePaid()
  } else sayRefused(payment.error, 'Failed to send gift')
  if (choice === choices) sending.sendingGift = false
}

/** Out of the wallet. */
export async function sendGiftDirect() {
  const item = offered.value
  if (!item) return
  const { id, emoji, name, price_cents } = item
  await send({ item_id: id, item_emoji: emoji, item_name: name }, request => payGift(request, price_cents))
}

/** Out of the inventory, which costs nothing. */
export async function sendFromInventory() {
  const item = sending.selectedInventoryItem
  if (!item) return
  await send(item, request => giveKept(request, keptGifts))
}
