/*
 * Turns one notification into a button for the list: a dot, an avatar, the title with an optional
 * count, the text and the age. The caller passes in what a click does, so nothing here marks as
 * read or navigates.
 */
import type { NotificationItem } from '#core/records/notifications.ts'
import { formatRelativeTime } from '#ui/time.ts'
import { element, icon } from '#web/frame/dom.ts'
import { avatarAddress } from '#web/person/avatar-address.ts'

const icons: Record<string, string> = {
  date_invitation: 'calendar_month',
  invitation_accepted: 'event_available',
  invitation_rejected: 'event_busy',
  date_cancelled: 'cancel',
  user_liked_you: 'favorite',
  mutual_match: 'favorite',
  new_message: 'chat',
}
/** How long ago that was, in words; the date alone after a week. */
export const timeAgo = (time?: string | null) => formatRelativeTime(time, { dateOptions: {} })

/**
 * Only null or undefined falls through to the next field; an empty `type` is kept.
 */
export const typeOf = (item: NotificationItem) => item.type ?? item.notification_type ?? ''

/**
 * A usable photo wins, then the nickname's first character, then an icon for the type. Spreading
 * the nickname keeps an emoji from being cut in half. `Object.hasOwn` makes a type such as
 * `constructor` end at the general icon. An `avatar_url` that yields no address leaves the circle
 * empty.
 */
function avatarOf(item: NotificationItem): HTMLElement {
  const circle = element('span', 'notif-item-avatar')
  const { avatar_url, nickname } = item.actor ?? {}
  const address = avatarAddress(avatar_url)
  if (address) circle.style.backgroundImage = `url("${address}")`
  else if (!avatar_url)
    circle.append(
      nickname
        ? [...nickname][0]!.toUpperCase()
        : icon(
            (Object.hasOwn(icons, typeOf(item)) && icons[typeOf(item)]) || 'notifications',
            'notif-type-icon',
          ),
    )
  circle.ariaHidden = 'true'
  return circle
}

/** The pill of a notification that stands for several. */
function countOf({ is_read, unread_count }: NotificationItem): HTMLElement | '' {
  // A missing or non-numeric count becomes 0 and gets no pill. An unread 150 shows `99+`, with
  // `150 new` as its title.
  const count = Number(unread_count) || 0
  if (is_read || count <= 1) return ''
  const pill = element('span', 'notif-item-count', count > 99 ? '99+' : String(count))
  pill.title = `${count} new`
  return pill
}

export function notificationRow(item: NotificationItem, follow: () => void): HTMLElement {
  const title = element('span', 'notif-item-title', element('span', '', item.title ?? ''), countOf(item))
  const text = item.body ? element('span', 'notif-item-text', item.body) : ''
  const row = element(
    'button',
    `notif-item${item.is_read ? '' : ' notif-unread'}`,
    element('span', `notif-item-dot${item.is_read ? ' notif-read' : ''}`),
    avatarOf(item),
    element(
      'span',
      'notif-item-body',
      title,
      text,
      element('span', 'notif-item-time', timeAgo(item.created_date)),
    ),
  )
  row.type = 'button'
  // Reached by the arrow keys, as the items of a menu are.
  row.tabIndex = -1
  // Lets the list give the focus back to the same notification after its rows are rebuilt.
  row.dataset.notifId = String(item.id)
  row.addEventListener('click', follow)
  return row
}
