import { computed, ref, type WritableComputedRef } from 'vue'
import { atSessionEnd } from '../page/session-end.ts'
import { userIdOf } from '../session/claims.ts'
import { PARTY_ANNOUNCEMENT } from '../storage/parties.ts'
import { sessionKeys } from '../storage/session.ts'

/** By the party's id. */
const texts = new Map<number, WritableComputedRef<string>>()
atSessionEnd(() => texts.clear())

/**
 * What a host has written to a party's guests and not sent yet. It belongs to no screen, and waits on the device for
 * whoever wrote it.
 */
export function announcementFor(party: number): WritableComputedRef<string> {
  const known = texts.get(party)
  if (known) return known
  const key = `${PARTY_ANNOUNCEMENT}${userIdOf(localStorage.getItem(sessionKeys.accessToken))}:${party}`
  const typed = ref(localStorage.getItem(key) ?? '')
  const text = computed({
    get: () => typed.value,
    set(words) {
      typed.value = words
      try {
        if (words) localStorage.setItem(key, words)
        else localStorage.removeItem(key)
      } catch {
        // Without storage it lasts as long as the app, or the page, is open.
      }
    },
  })
  texts.set(party, text)
  return text
}
