import { computed, nextTick, onMounted, onScopeDispose, watch } from 'vue'
import { state } from '../state.ts'
import { changeDraft, draftFor, messageInput } from './drafts.ts'
import { applyEmoticonConversion, type EmoticonConversion, moveKept } from './emoticons.ts'
import { triggerHaptic } from './haptic.ts'
import { sendMessage } from './send.ts'
import { handleTyping } from './typing.ts'

/** Milliseconds for which Backspace brings an emoticon back. */
const UNDO = 2500

/** What happens in the composer's field. */
export function useWriting(field: () => HTMLTextAreaElement | null) {
  const text = computed(() => draftFor(state.selectedConversation).messageText)
  let lastEmoticonConversion: EmoticonConversion | null = null

  function onMessageInput({ isComposing }: InputEvent) {
    const box = field()!
    const typed = box.value
    const kept = moveKept(draftFor(state.selectedConversation).keptEmoticons, text.value, typed)
    // Words that an input method is still making must be left to it.
    const { text: converted, lastConversion } = isComposing
      ? { text: typed, lastConversion: null }
      : applyEmoticonConversion(typed, kept)
    changeDraft(state.selectedConversation, {
      messageText: converted,
      keptEmoticons: moveKept(kept, typed, converted),
    })
    lastEmoticonConversion = lastConversion
    if (lastConversion) {
      triggerHaptic('light')
      const caret = applyEmoticonConversion(typed.slice(0, box.selectionStart), kept).text.length
      void putCaret(box, caret)
    }
    handleTyping()
  }

  /** The field is filled anew, which moves it to the end. */
  async function putCaret(box: HTMLTextAreaElement, place: number) {
    await nextTick()
    box.setSelectionRange(place, place)
  }

  function onMessageKeydown(event: KeyboardEvent) {
    const { key, shiftKey, isComposing, keyCode } = event
    // Safari ends the composing before it tells of the key that ended it.
    if (key === 'Enter' && !shiftKey && !isComposing && keyCode !== 229) {
      event.preventDefault()
      void sendMessage()
    }
    if (key === 'Backspace' && bringBack()) event.preventDefault()
  }

  /** Puts the emoticon back that has just become an emoji. */
  function bringBack(): boolean {
    const { original = '', emoji = '', composedAt = 0 } = lastEmoticonConversion ?? {}
    const box = field()!
    const isAtEnd = box.selectionStart === box.value.length
    if (!emoji || !isAtEnd || Date.now() - composedAt >= UNDO || !text.value.endsWith(emoji)) return false
    const before = text.value.slice(0, -emoji.length)
    const { keptEmoticons } = draftFor(state.selectedConversation)
    changeDraft(state.selectedConversation, {
      messageText: before + original,
      keptEmoticons: [...keptEmoticons, { original, at: before.length }],
    })
    lastEmoticonConversion = null
    return true
  }

  /** The field is as high as its text, up to what its style allows. */
  function resize() {
    const box = field()
    if (!box) return
    box.style.height = 'auto'
    box.style.height = `${box.scrollHeight}px`
  }
  watch(text, resize, { flush: 'post' })
  onMounted(() => {
    messageInput.value = field()
    resize()
  })
  onScopeDispose(() => {
    messageInput.value = null
  })

  return { text, onMessageInput, onMessageKeydown }
}
