import type { NotificationItem, NotificationList } from '#core/records/notifications.ts'
import { segment } from '#core/text/segment.ts'
import { directRequest } from '#web/http/direct.ts'

/** Without a configured backend, the page's own origin is asked. */
const ask = (path: string, init?: RequestInit) => directRequest(path, init, 'keep')

/** As many as the page shows. */
const LIMIT = 50

export async function fetchNotifications(): Promise<Partial<NotificationList>> {
  const reply = await ask(`/api/notifications?limit=${LIMIT}&offset=0`)
  if (!reply.ok) throw new Error(`The backend answered ${reply.status}`)
  return reply.json()
}

/** What is being written outlives the page. */
const mark = (path: string) => ask(path, { method: 'PATCH', keepalive: true })
export const sendAllRead = () => mark('/api/notifications/read-all')
export const sendRead = (id: NotificationItem['id']) => mark(`/api/notifications/${segment(id)}/read`)
