import { shallowReactive } from 'vue'
import type { BlockedUser } from '#core/records/blocks.ts'
import { useToast } from '#ui/useToast.ts'
import { fetchBlocked, removeBlock } from './api.ts'

/** Whom the person has blocked. Blocking itself happens where people meet. */
export const blocked = shallowReactive({
  blockedUsersCount: 0,
  blockedUsers: [] as readonly BlockedUser[],
  /** The list has been read. Until then, an empty one says nothing. */
  isKnown: false,
  showBlockedModal: false,
  blockedLoading: false,
  /** Whose block is being lifted. */
  unblocking: null as string | null,
})

/** Nothing when the backend refuses. */
async function read(): Promise<BlockedUser[] | undefined> {
  const reply = await fetchBlocked()
  if (!reply.ok) return
  const list: unknown = await reply.json()
  return Array.isArray(list) ? list : []
}

export async function loadBlockedCount() {
  try {
    const list = await read()
    if (list) blocked.blockedUsersCount = list.length
  } catch (error) {
    console.warn('Failed to count blocked users:', error)
  }
}

const hold = (list: readonly BlockedUser[]) =>
  Object.assign(blocked, { blockedUsers: list, blockedUsersCount: list.length, isKnown: true })

export async function showBlockedUsers() {
  blocked.showBlockedModal = true
  // It was closed and opened again: the list is on its way.
  if (blocked.blockedLoading) return
  blocked.blockedLoading = true
  try {
    const list = await read()
    if (list) hold(list)
  } catch {
    useToast().show('Failed to load blocked users', 'error')
  } finally {
    blocked.blockedLoading = false
  }
}

export async function unblockUser(profileSecureId: string) {
  if (blocked.unblocking) return
  const { show } = useToast()
  blocked.unblocking = profileSecureId
  try {
    const reply = await removeBlock(profileSecureId)
    if (!reply.ok) return show('Failed to unblock user', 'error')
    hold(blocked.blockedUsers.filter(({ profile_secure_id }) => profile_secure_id !== profileSecureId))
    show('User unblocked', 'success')
  } catch {
    show('Network error. Please try again.', 'error')
  } finally {
    blocked.unblocking = null
  }
}
