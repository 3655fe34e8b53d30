import { reactive, ref, shallowRef } from 'vue'
import type { BlockedUser } from '#core/records/blocks.ts'
import { useToast } from '#ui/useToast.ts'
import { loadConversations } from '../inbox/conversations.ts'
import { readBlocked, unblock as takeBack } from '../person/blocks.ts'
import { sameSession } from '../session/same-session.ts'

/** Whom the signed-in person has blocked, read anew each time that somebody looks. */
export function useBlockedUsers() {
  const people = shallowRef<BlockedUser[]>([])
  const isLoading = ref(false)
  /** The last reading: an empty list then says nothing. */
  const hasFailed = ref(false)
  /** Secure ids of those whose block is being taken back. */
  const leaving = reactive(new Set<string>())
  const { show } = useToast()
  // Whoever is led to the sign-in hears the reason there.
  const isSame = sameSession()

  async function load() {
    isLoading.value = true
    try {
      people.value = await readBlocked()
      hasFailed.value = false
    } catch {
      hasFailed.value = true
      if (isSame()) show('Failed to load blocked users', 'error')
    } finally {
      isLoading.value = false
    }
  }

  async function unblock({ profile_secure_id: id, nickname }: BlockedUser) {
    if (leaving.has(id)) return
    leaving.add(id)
    try {
      await takeBack(id)
      people.value = people.value.filter(other => other.profile_secure_id !== id)
      show(`${nickname || 'User'} unblocked`, 'success')
      // Their conversation comes back.
      void loadConversations()
    } catch {
      if (isSame()) show('Failed to unblock user', 'error')
    } finally {
      leaving.delete(id)
    }
  }

  return { people, isLoading, hasFailed, leaving, load, unblock }
}
