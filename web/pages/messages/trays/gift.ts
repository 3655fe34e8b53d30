/*
 * Pays for a gift picked in the tray and keeps the thread in step with the payment. A placeholder
 * goes into the thread first, and its `client_id` travels with the payment. The outcome then
 * decides: unpaid drops the placeholder, paid with a reply turns it into the sent message, and
 * paid without one drops it and reads the thread again. `gifts` is shared by the whole page, so a
 * payment under way holds back gifts in other conversations too.
 */
import { shallowReactive } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import { dollars } from '#core/gifts/money.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { useToast } from '#ui/useToast.ts'
import { catalog } from '#web/gifts/catalog.ts'
import { payGift } from '#web/gifts/pay.ts'
import { purse } from '#web/gifts/purse.ts'
import { beginSending, dropSending, endSending } from '../composer/outgoing.ts'
import { isOpen, state } from '../state.ts'
import { loadMessages } from '../timeline/load.ts'
import { endTray } from './trays.ts'

export const gifts = shallowReactive({
  giftWalletBalance: null as string | null,
  /** Only one gift is paid for at a time. */
  sendingGiftItemId: null as number | null,
})

/** At every opening: prices change. What was read before shows until then. */
export function loadGifts() {
  // The page hears of the balance by itself.
  void purse.read()
  void catalog.read()
}

function playGiftSendSound({ price_cents }: GiftCatalogItem) {
  const sounds = window.SoundUtils
  void sounds?.playGiftSound(sounds.getGiftSoundTierForAmount(price_cents))
}

export async function sendGiftFromTray(item: GiftCatalogItem) {
  const to = state.selectedConversation
  if (!to || gifts.sendingGiftItemId !== null) return
  // Set before the first `await`, so that a second press finds it and returns without paying
  // again.
  gifts.sendingGiftItemId = item.id
  playGiftSendSound(item)
  const { emoji: item_emoji, name: item_name, price_cents } = item
  const gift_data = {
    gift_id: null,
    status: 'pending',
    item_emoji,
    item_name,
    amount_cents: price_cents,
    note: null,
  }
  const message = beginSending(to, { content: `${item_emoji} ${item_name}`, message_type: 'gift', gift_data })
  const receiver_profile_secure_id = to.other_profile_secure_id
  const { client_id } = message
  const payment = await payGift({ receiver_profile_secure_id, item_id: item.id, client_id }, price_cents)
  gifts.sendingGiftItemId = null

  if (payment.outcome !== 'paid') {
    dropSending(message)
    // Whatever was told, this shows whether it was paid.
    void purse.read()
    return useToast().show(failureText(payment.error, 'Could not send gift. Please try again.'), 'error')
  }
  window.ProfileCache?.clearCache()
  // Another conversation may have been opened during the payment, and its tray must stay as it is.
  if (isOpen(to.other_user_id)) endTray('gift')
  const { reply } = payment
  useToast().show(`🌸 ${reply?.item_emoji ?? item_emoji} ${reply?.item_name ?? item_name} sent!`, 'success')
  if (!reply) {
    // Only the wallet tells that it was paid: the thread has the rest.
    dropSending(message)
    // Does nothing if another conversation is open by now.
    return loadMessages(to.other_user_id)
  }
  const { gift_transaction_id, amount_cents, sender_balance_cents } = reply
  // A balance of 0 has to show as well, hence the check of the type: 1234 becomes '$12.34'.
  if (typeof sender_balance_cents === 'number') gifts.giftWalletBalance = dollars(sender_balance_cents)
  const sent = { ...reply, gift_id: gift_transaction_id, status: 'accepted', amount_cents, note: null }
  endSending(to, message, { gift_data: sent })
}
