import { computed, type Ref, ref, shallowRef, type WritableComputedRef } from 'vue'
import type { ReplyPreview } from '#core/records/chat.ts'
import { chatKeys } from '#core/storage/chat.ts'
import { shallowPersonal } from '../../session/personal.ts'
import { whoIsHere } from '../../session/who-is-here.ts'

/** By the other person's id. */
const texts = shallowPersonal(() => new Map<string, WritableComputedRef<string>>())

/**
 * What is being typed to somebody. It belongs to no screen: whoever leaves the chat finds it there again, also what an
 * answer has put back or taken away since. It waits on the device, too.
 */
export function draftText(otherUserId: string): WritableComputedRef<string> {
  const known = texts.value.get(otherUserId)
  if (known) return known
  const writer = whoIsHere()
  const key = `${chatKeys.draft}${writer}:${otherUserId}`
  const typed = ref(localStorage.getItem(key) ?? '')
  const text = computed({
    get: () => typed.value,
    set(words) {
      // Whoever has signed out has taken everything with them.
      if (whoIsHere() !== writer) return
      typed.value = words
      try {
        if (words) localStorage.setItem(key, words)
        else localStorage.removeItem(key)
      } catch {
        // It lasts as long as the app runs.
      }
    },
  })
  texts.value.set(otherUserId, text)
  return text
}

const targets = shallowPersonal(() => new Map<string, Ref<ReplyPreview | null>>())
/** The message that is being answered. It waits with the text, which may say little without it. */
export function replyTarget(otherUserId: string): Ref<ReplyPreview | null> {
  const target = targets.value.get(otherUserId) ?? shallowRef(null)
  targets.value.set(otherUserId, target)
  return target
}
