/*
 * Sends a gift from the chat and reveals gifts that were received. A sent gift appears in the
 * thread at once as a placeholder, which is later completed from the reply or removed, with
 * client_id linking the two. Opening needs a live connection and loads catalog and wallet side by
 * side. Opening received gifts stamps the entries in the thread, so that the next opening counts
 * as a replay.
 */
import { ref, shallowRef } from 'vue'
import { isStored } from '#core/chat/thread.ts'
import type { ChatGiftEntry, ChatMessage } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { useGifts } from '../../gifts/useGifts.ts'
import { useHaptics } from '../../native/haptics.ts'
import type { ChatSending } from '../sending/useSending.ts'
import type { Thread } from '../thread/useThread.ts'
import type { ChatPartner } from '../usePartner.ts'

interface Options {
  partner: ChatPartner
  thread: Thread
  sending: ChatSending
}

/** Gifts that go out from the chat, and those in it that are opened. */
export function useChatGifts({ partner, thread, sending }: Options) {
  const toast = useToast()
  const { tap, impact } = useHaptics()
  const gifts = useGifts()
  const isLoading = ref(false)
  const reveal = shallowRef<{ gift: ChatGiftEntry; senderName: string; isReplay: boolean } | null>(null)

  function open(): boolean {
    if (!sending.isConnected.value) {
      toast.show('Gifts need a live connection. Try again when you are back online.', 'warning')
      return false
    }
    void tap()
    gifts.showGiftSheet.value = true
    isLoading.value = true
    void Promise.all([gifts.loadCatalog(), gifts.loadWallet()]).then(() => {
      isLoading.value = false
    })
    return true
  }
  async function send() {
    const item = gifts.selectedItem.value
    if (!item || gifts.sending.value) return
    const { emoji, name, price_cents } = item
    // A note of blanks only becomes null, as if none had been written.
    const note = gifts.giftMessage.value.trim() || null
    const gift: ChatGiftEntry = {
      gift_id: null,
      status: 'delivered',
      item_emoji: emoji,
      item_name: name,
      amount_cents: price_cents,
      note,
    }
    const message = sending.placeholder(undefined, { content: `${emoji} ${name}`, type: 'gift' })
    // The temporary id is built from client_id, so it is as distinct as that is and shows that the
    // message has no id from the backend yet.
    message.id = `temp-${message.client_id}`
    const shown = { ...message, gift_data: gift }
    thread.put(shown)
    const result = await gifts.sendGift({
      receiverSecureId: partner.secureId,
      itemId: item.id,
      clientId: message.client_id,
    })
    // A result that has an ok key is not a gift reply and counts as no reply, just like an empty
    // result.
    const reply = result && !('ok' in result) ? result : undefined
    // Looked up anew after the await, since the thread may have replaced or dropped the
    // placeholder meanwhile. client_id is the key because the id can change.
    const now = thread.messages.value.find(({ client_id }) => client_id === message.client_id)
    if (reply?.gift_transaction_id === undefined) {
      // The service knows it by its own copy, which may have come without any answer.
      if (now && !isStored(now)) thread.remove(now)
      // Only the wallet tells that it was paid: the thread has the rest.
      if (reply) void thread.reload()
      return
    }
    // The gift went through, but its message is no longer in the thread, and putting it would
    // bring it back.
    if (!now) return
    // Fields that the reply leaves out keep the values of the chosen item: a reply without
    // item_name still shows the name from the catalog.
    const { gift_transaction_id, item_emoji = emoji, item_name = name, amount_cents = price_cents } = reply
    // The order of the spreads matters: the local draft comes first, then what the thread has
    // learned meanwhile, and the values of the reply win.
    thread.put({
      ...shown,
      status: 'sent',
      content: `${item_emoji} ${item_name}`,
      gift_data: {
        ...gift,
        ...now.gift_data,
        gift_id: gift_transaction_id,
        status: reply.status ?? 'delivered',
        item_emoji,
        item_name,
        amount_cents,
      },
    })
  }

  /** `giftData` is the entry of the message itself. */
  function openGift({ giftData: gift, senderName }: { giftData: ChatGiftEntry; senderName?: string }) {
    // Must be read before opened_at is stamped below, or a first opening would already look like a
    // replay. A replay skips the request to open.
    const isReplay = !!gift.opened_at
    const id = gift.gift_id ?? gift.gift_transaction_id
    if (id && !isReplay) void gifts.openGift(id)
    // The reveal gets a copy made before the stamp, so on a first opening it has no opened_at,
    // while the entry in the message does.
    reveal.value = { gift: { ...gift }, senderName: senderName || partner.name || 'Someone', isReplay }
    gift.opened_at ??= new Date().toISOString()
    void impact('medium')
  }

  async function openGifts({ messageId, ids }: { messageId: ChatMessage['id']; ids: (number | string)[] }) {
    try {
      const opened = await gifts.openGifts(ids)
      if (!opened) return
      for (const gift of thread.find(messageId)?.gifts ?? []) {
        // Ids are compared as text, as they may be numbers or strings. A gift that is not among
        // the opened ones yields undefined and stays untouched.
        const { opened_at } =
          opened.find(one => String(one.gift_transaction_id) === String(gift.gift_transaction_id)) ?? {}
        if (opened_at) Object.assign(gift, { opened: true, opened_at })
      }
      void impact('medium')
    } catch (error) {
      toast.show((error as Error).message || 'Could not open gifts', 'error')
    }
  }

  return { ...gifts, isLoading, reveal, open, send, openGift, openGifts }
}
