import { computed, reactive, watch } from 'vue'
import { conversations, unreadCount } from '#core/chat/own-conversations.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { listen } from '#core/realtime/listen.ts'
import { received } from '../dates/own-dates.ts'
import { useGames } from '../games/useGames.ts'
import { isReading } from '../inbox/is-reading.ts'
import { useLiveSessions } from '../live/useLiveSessions.ts'
import { useSocket } from '../realtime/useSocket.ts'

// The counts live as long as the session, not as long as the tab bar: that one goes whenever a keyboard opens, and
// nobody could tell it afterwards how many messages wait.

let isTold = false
const none = { messages: 0, joinRequests: 0 }
const counts = reactive({ ...none })
atSessionEnd(() => {
  Object.assign(counts, none)
  isTold = false
})

// The backend tells how many messages wait only when that changes. Until then, the list of conversations knows it.
watch(
  conversations.readAt,
  () => {
    if (!isTold) counts.messages = unreadCount()
  },
  { flush: 'sync' },
)
const challenges = useGames().received
const counted = [conversations, received, challenges]
// The badges are always in sight.
for (const one of counted) one.follow()
const invitations = computed(
  () => received.value.value?.filter(({ status }) => status === 'Pending').length ?? 0,
)
const gameInvites = computed(
  () => challenges.value.value?.filter(({ status }) => status === 'pending').length ?? 0,
)

/** Asks the backend for what it can tell; the rest comes with the events. */
export function recount() {
  for (const one of counted) void one.refresh()
  void useLiveSessions().fetchActiveSessionsCount()
}

const fewerRequests = () => {
  counts.joinRequests = Math.max(0, counts.joinRequests - 1)
}
listen(useSocket(), {
  connect() {
    // Whatever came before is missing: the list, which is read anew, knows better.
    isTold = false
    // Nobody can tell how many are left: they are counted from now on.
    counts.joinRequests = 0
    void useLiveSessions().fetchActiveSessionsCount()
  },
  unread_count(event) {
    if (typeof event?.unread_count !== 'number') return
    counts.messages = event.unread_count
    isTold = true
  },
  new_message(message) {
    if (message?.is_echo !== true && !isReading(message?.sender_id)) counts.messages++
  },
  party_join_request_received() {
    counts.joinRequests++
  },
  party_join_request_approved: fewerRequests,
  party_join_request_declined: fewerRequests,
})

/** What waits in the inbox, by its halves. */
export const inboxCounts = computed(() => ({ messages: counts.messages, dates: invitations.value }))
/** Numbers of the badges, by tab. */
export const badges = computed<Record<string, number>>(() => ({
  inbox: counts.messages + invitations.value,
  games: gameInvites.value,
  parties: counts.joinRequests,
}))
