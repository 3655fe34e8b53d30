import type { NotificationItem } from '#core/records/notifications.ts'
import { within } from '#core/time/within.ts'
import { element } from '#web/frame/dom.ts'
import { countUnread, fetchNotifications, sendAllRead, sendRead } from './api.ts'
import { byId } from './elements.ts'
import { goTo } from './go.ts'
import { notificationRow, showRead } from './notification-row.ts'
import { closeOtherPanels, layPanel } from './panels.ts'
import { header } from './state.ts'

const FAILED = 'Failed to load notifications'
/** Milliseconds that a page change waits for a read mark: the next page counts anew. */
const MARK_WAIT = 1000

export const rows = () => [...(byId('notif-list')?.querySelectorAll<HTMLElement>('.notif-item') ?? [])]
const hide = (id: string, hidden: boolean) => byId(id)?.classList.toggle('hidden', hidden)

export const updateBadge = (count: number) => hide('notification-badge', !(count > 0))

export async function fetchUnreadCount() {
  const reply = await countUnread()
  if (reply) updateBadge(reply.count ?? 0)
}

function show(open: boolean) {
  const panel = byId('notification-dropdown')
  if (!panel) return
  panel.classList.toggle('notif-dropdown-open', open)
  panel.setAttribute('aria-hidden', String(!open))
  // At once, so that Tab finds nothing in a panel that is still fading.
  panel.inert = !open
  byId('notifications-btn')?.setAttribute('aria-expanded', String(open))
  header._notifDropdownOpen = open
  layPanel('notifications', open)
}
export const closeNotifications = () => show(false)

export function openNotifications() {
  if (!byId('notification-dropdown')) return
  closeOtherPanels('notifications')
  show(true)
  void loadNotifications()
}

/** Rows in outline while the list is loading, or what went wrong. */
function showWaiting(failure?: string) {
  const waiting = byId('notif-loading')
  waiting?.classList.remove('hidden')
  waiting?.replaceChildren(
    ...(failure
      ? [element('p', '', failure)]
      : [1, 2, 3].map(() => element('span', 'notif-outline')).concat(element('span', 'sr-only', 'Loading'))),
  )
}

let loads = 0
export async function loadNotifications() {
  const list = byId('notif-list')
  if (!list) return
  const mine = ++loads
  showWaiting()
  hide('notif-empty', true)
  for (const row of rows()) row.remove()
  const reply = await fetchNotifications()
  // The panel was opened again meanwhile.
  if (mine !== loads) return
  if (!reply) return showWaiting(FAILED)
  const items = reply.notifications ?? []
  header._notifItems = items
  header._notifLoaded = true
  hide('notif-loading', true)
  // One that arrived meanwhile stands on top already.
  const present = new Set(rows().map(row => row.dataset.notifId))
  list.append(...items.filter(({ id }) => !present.has(String(id))).map(createRow))
  if (items.length) updateBadge(reply.unread_count ?? 0)
  else hide('notif-empty', present.size > 0)
}

export const createRow = (item: NotificationItem) => notificationRow(item, () => void follow(item))

/** The page that a notification is about. */
function openSubject({ resource_type, actor }: NotificationItem) {
  const person = actor?.profile_secure_id
  if (resource_type === 'schedule') goTo('schedule')
  if (resource_type === 'profile') goTo('explorer')
  if (resource_type !== 'message') return
  goTo('messages', person ? { with: person } : undefined, '/messages/')
}

export async function follow(item: NotificationItem) {
  closeNotifications()
  if (!item.is_read) await markRead(item)
  openSubject(item)
}

async function markRead(item: NotificationItem) {
  const marked = sendRead(item.id)?.catch(() => {})
  await within(MARK_WAIT, marked)
  item.is_read = true
  const row = rows().find(({ dataset }) => dataset.notifId === String(item.id))
  if (row) showRead(row)
  void fetchUnreadCount()
}

export async function markAllRead() {
  const shown = rows()
  try {
    if (!(await sendAllRead())) return
  } catch {
    return
  }
  for (const row of shown) showRead(row)
  for (const item of header._notifItems) item.is_read = true
  // One that arrived meanwhile is still unread.
  updateBadge(rows().filter(row => row.matches('.notif-unread')).length)
  // The list was still on its way, with the marks of before.
  if (!shown.length) void loadNotifications()
}

/** Shows a notification that has just arrived. */
export function showArrival(item: NotificationItem) {
  updateBadge(1)
  if (!header._notifDropdownOpen || !header._notifLoaded) return
  hide('notif-empty', true)
  const [first] = rows()
  if (first) first.before(createRow(item))
  else byId('notif-list')?.append(createRow(item))
}
