import { readonly, ref, shallowReadonly, shallowRef, watch } from 'vue'
import type { NotificationItem, NotificationList } from '#core/records/notifications.ts'
import { segment } from '#core/text/segment.ts'
import { setAppBadge } from '../native/app-badge.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { sameSession } from '../session/same-session.ts'
import { useApi } from '../session/useApi.ts'
import { useSound } from '../settings/useSound.ts'
import { celebrateLike, celebrateMatch } from './celebrate.ts'

const api = useApi()

const unreadCount = ref(0)
/** One page, the newest first, and what has arrived since. Replaced as a whole, never changed in place. */
const notifications = shallowRef<NotificationItem[]>([])
const loading = ref(true)
const total = ref(0)
/** Until a list was read, what arrives is only counted: a list of the news alone would look like all there is. */
let isListRead = false

watch(unreadCount, setAppBadge, { flush: 'sync' })

/** Counts the loads: only the answer to the latest one is taken. */
let loads = 0
window.addEventListener('lu:logout', () => {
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
    const { count } = await api.get<{ count?: number }>('/api/notifications/unread-count')
    if (!isSame()) return
    if (known !== changes) return fetchUnreadCount()
    taken++
    unreadCount.value = count ?? 0
  } catch {
    // The last known count stays.
  }
}

async function loadNotifications(limit = 20, offset = 0): Promise<void> {
  const asking = ++loads
  const known = changes
  loading.value = true
  const path = `/api/notifications?limit=${limit}&offset=${offset}`
  const page = await api.get<Partial<NotificationList>>(path).catch(() => null)
  if (asking !== loads) return
  if (page && known !== changes) return loadNotifications(limit, offset)
  notifications.value = page?.notifications ?? []
  if (page) {
    isListRead = true
    total.value = page.total ?? 0
    taken++
    unreadCount.value = page.unread_count ?? 0
  }
  loading.value = false
}

const asRead = (item: NotificationItem) => (item.is_read ? item : { ...item, is_read: true })

/**
 * Shows as read at once what `isMeant`, and tells the backend. That can take long, without a network for instance: what
 * was read from it meanwhile didn't know of it.
 */
async function mark(path: string, isMeant: (item: NotificationItem) => boolean) {
  const show = () => {
    notifications.value = notifications.value.map(item => (isMeant(item) ? asRead(item) : item))
  }
  show()
  const before = taken
  const isSame = sameSession()
  try {
    await api.patch(`/api/notifications/${path}`)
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
  await mark(`${segment(id)}/read`, item => item.id === id)
}

async function markAllRead(): Promise<void> {
  const listed = new Set(notifications.value.map(item => item.id))
  unreadCount.value = 0
  changes++
  await mark('read-all', item => listed.has(item.id))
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

function onNotification(item: NotificationItem) {
  changes++
  unreadCount.value++
  if (isListRead) {
    notifications.value = [item, ...notifications.value]
    total.value++
  }
  void playSoundOf(item.type || item.notification_type || '')
}

const handlers = {
  notification: onNotification,
  mutual_match: celebrateMatch,
  user_liked_you: celebrateLike,
}
const { on, off } = useSocket()
/** Screens that want the news. Each is handled once, however many there are. */
let holders = 0

function startListening() {
  if (!holders++) for (const [event, handler] of Object.entries(handlers)) on(event, handler)
}
function stopListening() {
  if (holders && !--holders) for (const [event, handler] of Object.entries(handlers)) off(event, handler)
}

/** Takes the number off the app's icon; the next change of the count brings it back. */
const clearBadge = () => setAppBadge(0)

/** What happened while the person looked elsewhere. Nothing here ever rejects. */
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
