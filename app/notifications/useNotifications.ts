import { readonly, ref, shallowReadonly, watch } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { listen } from '#core/realtime/listen.ts'
import type { NotificationItem, NotificationList } from '#core/records/notifications.ts'
import { celebrateLike, celebrateMatch } from '../matches/celebration/celebrate.ts'
import { setAppBadge } from '../native/app-badge.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { personal, shallowPersonal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { useSound } from '../settings/useSound.ts'
import { countUnread, fetchNotifications, sendAllRead, sendRead } from './api.ts'

const unreadCount = personal(() => 0)
/** One page, the newest first, and what has arrived since. Replaced as a whole, never changed in place. */
const notifications = shallowPersonal<NotificationItem[]>(() => [])
const loading = ref(true)
const total = personal(() => 0)
/** Until a list was read, what arrives is only counted: a list of the news alone would look like all there is. */
const isListRead = personal(() => false)

watch(unreadCount, setAppBadge, { flush: 'sync' })

/** Counts the loads: only the answer to the latest one is taken. */
let loads = 0
atSessionEnd(() => {
  loads++
  loading.value = false
})

/** Counts what arrives or is read here: an answer that was on its way then may not know of it, and is asked for anew. */
let changes = 0
/** Counts the numbers taken from the backend. */
let taken = 0

async function fetchUnreadCount(): Promise<void> {
  const isSame = sameSession()
  const known = changes
  try {
    const count = await countUnread()
    if (!isSame()) return
    if (known !== changes) return fetchUnreadCount()
    taken++
    unreadCount.value = count
  } catch {
    // The last known count stays.
  }
}

/** Rejects when the list can't be read; it is empty then. */
async function loadNotifications(limit = 20, offset = 0): Promise<void> {
  const asking = ++loads
  const known = changes
  loading.value = true
  let page: Partial<NotificationList> | null
  try {
    page = await fetchNotifications(limit, offset)
  } catch (error) {
    if (asking !== loads) return
    notifications.value = []
    isListRead.value = false
    loading.value = false
    throw error
  }
  if (asking !== loads) return
  if (known !== changes) return loadNotifications(limit, offset)
  notifications.value = page?.notifications ?? []
  isListRead.value = true
  total.value = page?.total ?? 0
  taken++
  unreadCount.value = page?.unread_count ?? 0
  loading.value = false
}

const asRead = (item: NotificationItem) => (item.is_read ? item : { ...item, is_read: true })

/**
 * Shows as read at once what `isMeant`, and tells the backend. That can take long, without a network for instance: what
 * was read from it meanwhile didn't know of it.
 */
async function mark(send: () => Promise<unknown>, isMeant: (item: NotificationItem) => boolean) {
  const show = () => {
    notifications.value = notifications.value.map(item => (isMeant(item) ? asRead(item) : item))
  }
  show()
  const before = taken
  const isSame = sameSession()
  try {
    await send()
  } catch {
    return
  }
  if (taken === before || !isSame()) return
  show()
  await fetchUnreadCount()
}

async function markRead(id: NotificationItem['id']): Promise<void> {
  if (notifications.value.some(item => item.id === id && !item.is_read)) {
    unreadCount.value = Math.max(0, unreadCount.value - 1)
    changes++
  }
  await mark(
    () => sendRead(id),
    item => item.id === id,
  )
}

async function markAllRead(): Promise<void> {
  const listed = new Set(notifications.value.map(item => item.id))
  unreadCount.value = 0
  changes++
  await mark(sendAllRead, item => listed.has(item.id))
}

const { playMessageSound, playMatchSound, playNotificationSound } = useSound()
function playSoundOf(kind: string) {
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

function onNotification(arrived: NotificationItem) {
  const item = { ...arrived, type: arrived.type || arrived.notification_type }
  changes++
  // The backend groups what is alike: the same notice may come again, with a higher count of its own.
  const earlier = notifications.value.find(({ id }) => id === item.id)
  if (!earlier || earlier.is_read) unreadCount.value++
  if (isListRead.value) {
    notifications.value = [item, ...notifications.value.filter(other => other !== earlier)]
    if (!earlier) total.value++
  }
  void playSoundOf(item.type || '')
}

let endListening = () => {}
/** Screens that want the news. Each is handled once, however many there are. */
let holders = 0

function startListening() {
  if (holders++) return
  endListening = listen(useSocket(), {
    notification: onNotification,
    mutual_match: celebrateMatch,
    user_liked_you: celebrateLike,
  })
}
function stopListening() {
  if (holders && !--holders) endListening()
}

/** Takes the number off the app's icon; the next change of the count brings it back. */
const clearBadge = () => setAppBadge(0)

/** What happened while the person looked elsewhere. Only reading the list can fail. */
export const useNotifications = () => ({
  unreadCount: readonly(unreadCount),
  notifications: shallowReadonly(notifications),
  loading: readonly(loading),
  total: readonly(total),
  fetchUnreadCount,
  loadNotifications,
  refresh: () => loadNotifications(),
  markRead,
  markAllRead,
  startListening,
  stopListening,
  clearBadge,
})
