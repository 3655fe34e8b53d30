import { openGift } from '#core/gifts/api.ts'
import type { ChatGiftEntry, ChatMessage } from '#core/records/chat.ts'
import { suggest } from '../composer/drafts.ts'
import { state } from '../state.ts'
import { changeMessage, findMessage } from '../timeline/messages.ts'

const opening = new Set<string>()

async function open(id: ChatMessage['id'], giftId: number | string) {
  if (opening.has(String(giftId))) return
  opening.add(String(giftId))
  try {
    const opened_at = (await openGift(giftId, { now: true }))?.opened_at
    const { gift_data, gifts } = findMessage(id) ?? {}
    const opened = (one: ChatGiftEntry) => ({ ...one, opened: true, opened_at })
    changeMessage(id, {
      gift_data: gift_data && opened(gift_data),
      gifts: gifts?.length === 1 ? gifts.map(opened) : gifts,
    })
  } catch (error) {
    // It stays closed, and is opened with the next press.
    console.warn('[messages] The gift cannot be opened:', error)
  }
  opening.delete(String(giftId))
}

/**
 * Opens a gift that somebody got, and shows it in full. That waits for no answer: a late one would burst into whatever
 * is done by then.
 */
export function revealGift({ id }: Pick<ChatMessage, 'id'>, gift: ChatGiftEntry) {
  const giftId = gift.gift_id ?? gift.gift_transaction_id
  const partner = state.selectedConversation
  if (!partner) return
  const isReplay = !!gift.opened_at
  if (!isReplay && giftId) void open(id, giftId)

  const overlay = window.GiftRevealOverlay
  const { other_profile_secure_id: receiverSecureId, other_user_name: receiverName } = partner
  overlay?.show({
    giftData: gift,
    senderName: receiverName || 'Someone',
    isReplay,
    onSendBack() {
      overlay.hide()
      void window.GiftingUtils?.openGiftModal({ receiverSecureId, receiverName })
    },
    onThanks() {
      overlay.hide()
      suggest(partner, `Thank you for the ${gift.item_emoji ?? ''} ${gift.item_name || 'gift'}! 💕`)
    },
  })
}
