import { nextTick, onScopeDispose, ref } from 'vue'
import type { ChatMessage } from '#core/records/chat.ts'
import { draftText, replyTarget } from './draft-text.ts'

/** As many 16-bit units as a message may have. */
const LONGEST = 4000
/** Milliseconds after which the picker gives the field its focus back. */
const REFOCUS = 250

/** What is being typed, and the field in which it stands. */
export function useDraft(otherUserId: string, field: () => HTMLTextAreaElement | null | undefined) {
  const text = draftText(otherUserId)
  const replyTo = replyTarget(otherUserId)

  const focus = () => field()?.focus()
  const blur = () => field()?.blur()

  function answer({ id, content, message_type, is_mine = false }: ChatMessage) {
    replyTo.value = { id, content, message_type, is_mine }
    focus()
  }

  // While the picker is open the field has no focus, so the place in the text is kept here.
  const isPickerOpen = ref(false)
  let range: [start: number, end: number] | undefined
  let refocusing: ReturnType<typeof setTimeout> | undefined

  async function togglePicker() {
    if (isPickerOpen.value) {
      isPickerOpen.value = false
      return
    }
    clearTimeout(refocusing)
    const { selectionStart, selectionEnd } = field() ?? {}
    range = [selectionStart ?? text.value.length, selectionEnd ?? selectionStart ?? text.value.length]
    blur()
    await nextTick()
    isPickerOpen.value = true
  }
  /** `isBusy`: something else wants the person's attention then. */
  function onPickerClosed(isBusy: () => boolean) {
    range = undefined
    clearTimeout(refocusing)
    refocusing = setTimeout(() => isBusy() || focus(), REFOCUS)
  }
  onScopeDispose(() => clearTimeout(refocusing))

  async function insertEmoji(emoji: string) {
    const box = field()
    const end = text.value.length
    const [from, to] = (isPickerOpen.value && range) || [box?.selectionStart ?? end, box?.selectionEnd ?? end]
    const changed = text.value.slice(0, from) + emoji + text.value.slice(to)
    if (changed.length > LONGEST) return
    text.value = changed
    const caret = from + emoji.length
    if (isPickerOpen.value) range = [caret, caret]
    await nextTick()
    box?.setSelectionRange(caret, caret)
    if (!isPickerOpen.value) focus()
  }

  /** Puts a text into the field for the person to send. */
  async function suggest(words: string) {
    text.value = words.slice(0, LONGEST)
    await nextTick()
    focus()
  }

  return {
    text,
    replyTo,
    focus,
    blur,
    answer,
    isPickerOpen,
    togglePicker,
    onPickerClosed,
    insertEmoji,
    suggest,
  }
}
export type Draft = ReturnType<typeof useDraft>
