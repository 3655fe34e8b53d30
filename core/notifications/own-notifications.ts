import { unclearOr } from '../errors/unclear.ts'
import { reading } from '../page/reading.ts'
import { service } from '../page/service.ts'
import type { NotificationItem } from '../records/notifications.ts'
import * as api from './api.ts'

/** What happened while the person looked elsewhere: the latest notices, up to `limit`, and how many are unread of all. */
export function ownNotifications(limit: number, ask: api.Ask = service) {
  const notices = reading(() => api.fetchNotifications(ask, limit))
  const unread = reading(() => api.countUnread(ask))

  /** They show as read at once, whatever becomes of the request: nobody waits for it. */
  async function mark(
    isMeant: (item: NotificationItem) => boolean,
    send: () => Promise<unknown>,
    onFailure: (error: unknown) => void = () => {},
  ) {
    notices.change(now =>
      now.map(item => (isMeant(item) ? { ...item, is_read: true, unread_count: 0 } : item)),
    )
    await send().catch(onFailure)
    // What was read meanwhile didn't know of it.
    for (const one of [notices, unread]) one.expire()
  }

  return {
    notices,
    unread,
    markRead({ id, is_read }: NotificationItem) {
      if (!is_read) unread.become(Math.max(0, (unread.value.value ?? 0) - 1))
      return mark(
        item => item.id === id,
        () => api.sendRead(ask, id),
      )
    },
    markAllRead() {
      unread.become(0)
      return mark(
        () => true,
        () => api.sendAllRead(ask),
        // Otherwise they would be unread again without a word.
        error =>
          window.ToastUtils?.show(
            unclearOr(error, 'Could not mark them as read. Please try again.'),
            'error',
          ),
      )
    },
    /** One has come just now. What is alike is grouped: it may come again, with a higher count of its own. */
    arrive(item: NotificationItem) {
      const earlier = notices.value.value?.find(({ id }) => id === item.id)
      if (!earlier || earlier.is_read) unread.become((unread.value.value ?? 0) + 1)
      notices.change(now => [item, ...now.filter(({ id }) => id !== item.id)])
      // Nobody can tell whether an answer on its way knows of it.
      unread.expire()
    },
  }
}
