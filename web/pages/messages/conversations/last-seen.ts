/*
 * Tells how long ago the open conversation's partner was active. The composable fetches the time
 * whenever an offline partner comes up, and the clock keeps the text current.
 */
import { computed, shallowRef, watch } from 'vue'
import { fetchPresence } from '#core/chat/api.ts'
import { useClock } from '#ui/useClock.ts'
import { state } from '../state.ts'

const MINUTE = 60_000

/** "Active 5m ago"; nothing where nobody knows. */
export function formatPartnerLastSeen(time: string | null | undefined, now = Date.now()): string | undefined {
  // A missing time becomes an empty string, which parses to NaN and so gives no text.
  const at = Date.parse(time ?? '')
  if (Number.isNaN(at)) return
  // Each unit is rounded down: 90 minutes read "1h ago", 47 hours "yesterday". A time slightly
  // ahead gives negative minutes and reads "just now".
  const minutes = Math.floor((now - at) / MINUTE)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)
  if (minutes < 1) return 'Active just now'
  if (minutes < 60) return `Active ${minutes}m ago`
  if (hours < 24) return `Active ${hours}h ago`
  if (days === 1) return 'Active yesterday'
  if (days < 7) return `Active ${days}d ago`
  return `Active ${new Date(at).toLocaleDateString('en-US', { month: 'short', day: 'numeric' })}`
}

/** When the partner of the open conversation was last here, as long as they are away. */
export function usePartnerLastSeen() {
  const now = useClock()
  const lastSeen = shallowRef<string | null>()
  watch(
    () => {
      const { other_user_id, status } = state.selectedConversation ?? {}
      return status === 'offline' ? other_user_id : undefined
    },
    async (userId, _, onCleanup) => {
      // A reply for a partner who is no longer the watched one is dropped.
      let isSame = true
      onCleanup(() => {
        isSame = false
      })
      lastSeen.value = null
      const presence = userId && (await fetchPresence(userId).catch(() => null))
      if (isSame && presence) lastSeen.value = presence.last_seen
    },
    { immediate: true },
  )
  // The ticking clock may lag behind a time just fetched, so the later of the two counts.
  return computed(() => formatPartnerLastSeen(lastSeen.value, Math.max(now.value, Date.now())))
}
