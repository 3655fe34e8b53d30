import { watch } from 'vue'
import { ownNotifications } from '#core/notifications/own-notifications.ts'
import type { NotificationItem } from '#core/records/notifications.ts'
import { within } from '#core/time/within.ts'
import { element } from '#web/frame/dom.ts'
import { ownWay } from './api.ts'
import { byId } from './elements.ts'
import { goTo } from './go.ts'
import { notificationRow } from './notification-row.ts'
import { closeOtherPanels, layPanel } from './panels.ts'
import { header } from './state.ts'

/** So many of the latest have room. */
const SHOWN = 10
/** Milliseconds that a page change waits for a read mark: the next page counts anew. */
const MARK_WAIT = 1000

const { notices, unread, markRead, markAllRead, arrive } = ownNotifications(SHOWN, ownWay)

export { arrive, markAllRead }
export const loadNotifications = notices.read

export const rows = () => [...(byId('notif-list')?.querySelectorAll<HTMLElement>('.notif-item') ?? [])]
const hide = (id: string, hidden: boolean) => byId(id)?.classList.toggle('hidden', hidden)

export const updateBadge = (count: number) => hide('notification-badge', !(count > 0))
// The bell is always in sight.
unread.follow()
const showCount = () => updateBadge(unread.value.value ?? 0)
watch(unread.value, showCount, { flush: 'sync' })
/** A page that is swapped in brings a bell that has yet to hear of what is known. */
export const fetchUnreadCount = async () => (await unread.read()) && showCount()

let leave: (() => void) | undefined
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
  leave?.()
  leave = open ? notices.follow() : undefined
}
export const closeNotifications = () => show(false)

export function openNotifications() {
  if (!byId('notification-dropdown')) return
  closeOtherPanels('notifications')
  show(true)
  void loadNotifications()
  void fetchUnreadCount()
  draw()
}

const outline = () =>
  [1, 2, 3].map(() => element('span', 'notif-outline')).concat(element('span', 'sr-only', 'Loading'))

/** What is known; rows in outline until then, or what went wrong. */
function draw() {
  const known = notices.value.value
  const hasFailed = !!notices.error.value
  hide('notif-loading', !!known && !hasFailed)
  byId('notif-loading')?.replaceChildren(
    ...(hasFailed ? [element('p', '', 'Failed to load notifications')] : outline()),
  )
  hide('notif-empty', !known || known.length > 0)
  const before = rows()
  const focused = before.find(row => row === document.activeElement)?.dataset.notifId
  for (const row of before) row.remove()
  byId('notif-list')?.append(...(known ?? []).map(createRow))
  if (focused)
    rows()
      .find(({ dataset }) => dataset.notifId === focused)
      ?.focus()
}
watch([notices.value, notices.error], draw, { flush: 'sync' })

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
  if (!item.is_read) await within(MARK_WAIT, markRead(item))
  openSubject(item)
}
