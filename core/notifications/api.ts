import { LATER, service } from '../page/service.ts'
import type { NotificationItem, NotificationList } from '../records/notifications.ts'
import { segment } from '../text/segment.ts'

const notices = '/api/notifications'

export const countUnread = async () =>
  (await service.get<{ count?: number } | null>(`${notices}/unread-count`))?.count ?? 0
export const fetchNotifications = async (limit: number) =>
  (await service.get<Partial<NotificationList> | null>(`${notices}?limit=${limit}&offset=0`))
    ?.notifications ?? []

// What is being written outlives a page.
const mark = (path: string) => service.patch(`${notices}/${path}`, undefined, { ...LATER, keepalive: true })
export const sendRead = (id: NotificationItem['id']) => mark(`${segment(id)}/read`)
export const sendAllRead = () => mark('read-all')
