import { LATER, type service } from '../page/service.ts'
import type { NotificationItem, NotificationList } from '../records/notifications.ts'
import { segment } from '../text/segment.ts'

/** The way to ask: the site's header has its own. */
export type Ask = Pick<typeof service, 'get' | 'patch'>

const notices = '/api/notifications'

/** All of them, or those about messages only. */
export async function countUnread({ get }: Pick<Ask, 'get'>, about?: 'message') {
  const query = about ? `?resource_type=${about}` : ''
  return (await get<{ count?: number } | null>(`${notices}/unread-count${query}`))?.count ?? 0
}
export const fetchNotifications = async ({ get }: Ask, limit: number) =>
  (await get<Partial<NotificationList> | null>(`${notices}?limit=${limit}&offset=0`))?.notifications ?? []

// What is being written outlives a page.
const mark = ({ patch }: Ask, path: string) =>
  patch(`${notices}/${path}`, undefined, { ...LATER, keepalive: true })
export const sendRead = (ask: Ask, id: NotificationItem['id']) => mark(ask, `${segment(id)}/read`)
export const sendAllRead = (ask: Ask) => mark(ask, 'read-all')
