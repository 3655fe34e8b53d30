import { ref, shallowRef } from 'vue'
import type { BlockedUser } from '#core/records/blocks.ts'
import { useHaptics } from '../native/haptics.ts'
import { readBlocked, unblock as takeBack } from '../person/blocks.ts'
import { loadConversations } from './conversations.ts'

/** Whom the signed-in person has blocked. */
export function useBlockedList() {
  const blocked = shallowRef<BlockedUser[]>([])
  const isLoading = ref(false)
  /** The last reading: an empty list then says nothing. */
  const hasFailed = ref(false)

  async function load() {
    if (isLoading.value) return
    isLoading.value = true
    try {
      blocked.value = await readBlocked()
      hasFailed.value = false
    } catch {
      // What was read before stays.
      hasFailed.value = true
    } finally {
      isLoading.value = false
    }
  }

  async function unblock(person: BlockedUser) {
    void useHaptics().tap()
    try {
      await takeBack(person.profile_secure_id)
    } catch {
      return
    }
    blocked.value = blocked.value.filter(other => other !== person)
    // Their conversation comes back.
    void loadConversations()
  }

  return { blocked, isLoading, hasFailed, load, unblock }
}
