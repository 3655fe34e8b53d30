/*
 * Takes in each live message: fills its gaps, settles whether it is this person's own, then puts
 * it into the open conversation or announces it with a toast and a sound. The conversation list is
 * updated last.
 */
import type { ChatMessage } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { sending } from '../composer/outgoing.ts'
import { isOpen, state } from '../state.ts'
import { findMessage, owned, putMessage } from '../timeline/messages.ts'
import { scrollToBottom } from '../timeline/scroll.ts'
import { getSenderName, updateConversationList } from './list.ts'

/** Milliseconds between a gift's arrival and its sound. */
const BEFORE_GIFT = 150

/** Older backends name some fields otherwise. */
interface OlderNames {
  message?: string
  createdAt?: string
  timestamp?: string
}

function readMessage(given: ChatMessage & OlderNames): ChatMessage {
  // A message without a recipient is taken as sent to this person.
  const { sender_id, recipient_id = Number(state.currentUser.id), content, message = '' } = given
  return owned({
    ...given,
    sender_id,
    recipient_id,
    content: content ?? message,
    status: given.status || 'delivered',
    created_at: given.created_at || given.createdAt || given.timestamp || new Date().toISOString(),
  })
}

/** Messages of other conversations that were counted: each may be told twice. */
const counted = new Set<string>()

export function handleNewMessage(given: ChatMessage | null | undefined) {
  if (!given?.sender_id || !state.currentUser.id)
    return console.warn('[messages] A message that cannot be placed:', given)
  const message = readMessage(given)
  const partner = message.is_mine ? message.recipient_id : message.sender_id
  // Must be asked before putMessage, after which the message would be found.
  const isNew = !findMessage(message.id)
  // A held copy ends here; the callback runs the whole handling again with the message as it was
  // given.
  if (message.is_mine && sending.copies.hold(message, () => handleNewMessage(given))) return
  if (message.is_mine && !sending.confirm(message)) return

  if (isOpen(partner)) {
    // A message with the same client_id is already in view, so its arrival is no reason to scroll.
    const isPlaceholder = state.currentMessages.some(
      ({ client_id }) => client_id && client_id === message.client_id,
    )
    putMessage(message)
    if (isNew && !isPlaceholder) scrollToBottom()
    if (isNew && !message.is_mine && !hasAttention()) playSound(message)
  } else if (!message.is_mine) {
    const id = String(message.id)
    // Leaves before the list is updated, or the second telling would count as another unread
    // message.
    if (counted.has(id)) return
    counted.add(id)
    useToast().showOnce(`New message from ${getSenderName(message.sender_id)}`, 'info')
    playSound(message)
  }
  updateConversationList(message)
}

const hasAttention = () => !document.hidden && document.hasFocus()

function playSound({ message_type, gift_data, gifts }: ChatMessage) {
  const sounds = window.SoundUtils
  if (!sounds) return
  if (message_type === 'game_invite') return void sounds.playGameInvite()
  if (message_type !== 'gift') return void sounds.playMessageReceived()
  const cents = gift_data?.amount_cents ?? gifts?.[0]?.amount_cents
  // Without gift_data, the first entry of `gifts` gives the amount.
  setTimeout(() => sounds.playGiftSound(sounds.getGiftSoundTierForAmount(cents)), BEFORE_GIFT)
}
