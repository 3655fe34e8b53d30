import { computed, reactive } from 'vue'
import { type CategoryName, inCategory } from '#core/notifications/categories.ts'
import type { NotificationItem } from '#core/records/notifications.ts'
import { within } from '#core/time/within.ts'
import { useToast } from '#ui/useToast.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { storedToken } from '#web/session/tokens.ts'
import { fetchNotifications, sendAllRead, sendRead } from './api.ts'
import { resolveRoute } from './route.ts'

/** Milliseconds that somebody waits for a read mark. It is written all the same, also after they have gone. */
const MARK_WAIT = 3000

export const state = reactive({
  loading: true,
  /** The list is empty because it could not be loaded. */
  failed: false,
  notifications: [] as NotificationItem[],
  activeFilter: 'all' as CategoryName,
  unreadCount: 0,
})
export const filteredNotifications = computed(() => inCategory(state.notifications, state.activeFilter))

export async function loadNotifications() {
  state.loading = true
  state.failed = false
  try {
    const { notifications, unread_count } = await fetchNotifications()
    state.notifications = notifications ?? []
    state.unreadCount = unread_count ?? 0
  } catch (error) {
    state.failed = true
    console.error('Failed to load notifications:', error)
    useToast().show('Failed to load notifications', 'error')
  } finally {
    state.loading = false
  }
}

const tellHeader = () => window.HeaderComponent?._updateBadge(state.unreadCount)

function showRead(item: NotificationItem) {
  item.is_read = true
  item.unread_count = 0
}

/** Whatever the backend answers, they count as read here. */
export async function markAllRead() {
  try {
    await sendAllRead()
    state.notifications.forEach(showRead)
    state.unreadCount = 0
    tellHeader()
  } catch (error) {
    console.error('Failed to mark all read:', error)
  }
}

async function markRead(item: NotificationItem) {
  try {
    await sendRead(item.id)
  } catch {
    return
  }
  // A second tap may have come first.
  if (item.is_read) return
  showRead(item)
  state.unreadCount = Math.max(0, state.unreadCount - 1)
  tellHeader()
}

export async function onTap(item: NotificationItem) {
  if (!item.is_read) await within(MARK_WAIT, markRead(item))
  const address = resolveRoute(item)
  if (address) goTo(address)
}

export function start() {
  if (storedToken()) return loadNotifications()
  location.replace('/')
}
