/*
 * Holds the state of the picker and acts on what is chosen in it. An emoji goes into the draft and
 * to the front of the recent ones, which are read from localStorage when the module loads and
 * stored again after each choice. A GIF or a sticker is sent at once, and the picker closes.
 */
import { nextTick, shallowReactive } from 'vue'
import { chatKeys } from '#core/storage/chat.ts'
import { changeDraft, draftFor, messageInput } from '../composer/drafts.ts'
import { triggerHaptic } from '../composer/haptic.ts'
import { state } from '../state.ts'
import { sendGifMessage, sendStickerMessage } from './send.ts'

const MOST_RECENT = 24

export type Tab = 'emojis' | 'gifs' | 'stickers'

/** Stays as it was while the picker is closed. */
export const picker = shallowReactive({
  showEmojiPickerPopover: false,
  emojiPickerActiveTab: 'emojis' as Tab,
  emojiPickerSearch: '',
  selectedStickerPackId: 'love',
  recentEmojis: storedRecent(),
})
export const closeEmojiPicker = () => {
  picker.showEmojiPickerPopover = false
}

/**
 * Runs while the picker's state is made, so MOST_RECENT has to stand above that: otherwise the
 * catch would swallow the error and the list would start empty.
 */
function storedRecent(): string[] {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(chatKeys.siteRecentEmoji) ?? '[]')
    return Array.isArray(stored) ? stored.slice(0, MOST_RECENT) : []
  } catch {
    return []
  }
}

function addToRecentEmoji(emoji: string) {
  // The emoji is taken out before it is put in front, so it never stands there twice.
  picker.recentEmojis = [emoji, ...picker.recentEmojis.filter(other => other !== emoji)].slice(0, MOST_RECENT)
  try {
    localStorage.setItem(chatKeys.siteRecentEmoji, JSON.stringify(picker.recentEmojis))
  } catch {
    // They last as long as the page.
  }
}

/** Puts an emoji where the caret stands, or in place of what is selected. The picker stays open for the next one. */
export async function insertEmoji(emoji: string) {
  const { selectedConversation } = state
  const { messageText } = draftFor(selectedConversation)
  const field = messageInput.value
  // Read before the draft changes, as new text can move the caret. Without a field, the emoji goes
  // to the end.
  const start = field?.selectionStart ?? messageText.length
  const end = field?.selectionEnd ?? start
  changeDraft(selectedConversation, {
    messageText: messageText.slice(0, start) + emoji + messageText.slice(end),
  })
  addToRecentEmoji(emoji)
  triggerHaptic('light')
  // Vue puts the new text into the field only with its next update, and the caret has to be set
  // after that.
  await nextTick()
  field?.focus()
  // Both lengths and caret positions count UTF-16 units: 😀 has two, so a caret at 5 goes to 7.
  field?.setSelectionRange(start + emoji.length, start + emoji.length)
}

function send(run: (content: string) => unknown, content: string) {
  triggerHaptic('light')
  void run(content)
  closeEmojiPicker()
}
export const insertGif = ({ url }: { url: string }) => send(sendGifMessage, url)
export const insertSticker = (sticker: string) => send(sendStickerMessage, sticker)
