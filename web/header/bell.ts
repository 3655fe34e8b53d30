/*
 * Joins the bell in the header to its panel of notifications, for mouse and keyboard.
 * `setupNotifications` can run at each start of the header: the counts are asked for every time,
 * the handlers are added once for each bell.
 */
import { stepTo } from '#core/page/step-to.ts'
import { byId } from './elements.ts'
import { leadOn, onClick } from './go.ts'
import {
  closeNotifications,
  fetchUnreadCount,
  markAllRead,
  openNotifications,
  rows,
} from './notifications.ts'
import { onPressKey, registerPanel } from './panels.ts'
import { countMessages, listenForNotifications } from './realtime.ts'
import { isSignedIn } from './session.ts'
import { header } from './state.ts'

const switchOver = () => (header._notifDropdownOpen ? closeNotifications() : openNotifications())

/** The arrow keys go through the panel, since Tab leaves it. */
function onKey(event: KeyboardEvent) {
  const bell = byId('notifications-btn')
  // One handler serves bell and panel; Tab closes only from inside the panel and keeps its usual
  // effect.
  const isInside = event.currentTarget !== bell
  if (!header._notifDropdownOpen) return
  if (event.key === 'Tab' && isInside) return closeNotifications()
  // Gathered at each key press, since the rows can change while the panel is open.
  const controls = [byId('notif-mark-all-read'), ...rows(), byId('notif-all')].filter(control => !!control)
  const next = stepTo(event.key, controls)
  if (!next) return
  event.preventDefault()
  next.focus()
}

export function setupNotifications() {
  const bell = byId('notifications-btn')
  if (!bell || !isSignedIn()) return
  void fetchUnreadCount()
  void countMessages()
  registerPanel('notifications', closeNotifications)
  listenForNotifications()
  // False for a bell that is wired already; going on would add the key handlers twice.
  if (!onClick(bell, switchOver)) return
  closeNotifications()
  onPressKey(bell, switchOver)
  bell.addEventListener('keydown', onKey)
  byId('notification-dropdown')?.addEventListener('keydown', onKey)
  onClick(byId('notif-mark-all-read'), markAllRead)
  const all = byId('notif-all')
  if (all) leadOn([all], closeNotifications)
}
