import { computed, watch } from 'vue'
import { ownNotifications } from '#core/notifications/own-notifications.ts'
import { listen } from '#core/realtime/listen.ts'
import { celebrateLike, celebrateMatch } from '../matches/celebration/celebrate.ts'
import { setAppBadge } from '../native/app-badge.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { useSound } from '../settings/useSound.ts'

const own = ownNotifications(20)
const unreadCount = computed(() => own.unread.value.value ?? 0)
// The number on the app's icon is always in sight.
own.unread.follow()
watch(unreadCount, setAppBadge, { flush: 'sync' })

const { playMessageSound, playMatchSound, playNotificationSound } = useSound()
function playSoundOf(kind?: string) {
  switch (kind) {
    case 'message':
    case 'new_message':
      return playMessageSound()
    case 'match':
    case 'mutual_match':
    case 'like':
    case 'party_join_approved':
      return playMatchSound()
    case 'gift_received':
      // The gift itself brings one.
      return
    default:
      return playNotificationSound()
  }
}

listen(useSocket(), {
  notification(arrived) {
    const item = { ...arrived, type: arrived.type || arrived.notification_type }
    own.arrive(item)
    void playSoundOf(item.type)
  },
  mutual_match: celebrateMatch,
  user_liked_you: celebrateLike,
})

/** Takes the number off the app's icon; the next change of the count brings it back. */
const clearBadge = () => setAppBadge(0)

/** What happened while the person looked elsewhere. */
export const useNotifications = () => ({ ...own, unreadCount, clearBadge })
