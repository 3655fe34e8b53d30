import { LATER } from '#core/page/service.ts'
import type { NotificationItem, NotificationList } from '#core/records/notifications.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

export const countUnread = async () =>
  (await api.get<{ count?: number }>('/api/notifications/unread-count')).count ?? 0
export const fetchNotifications = (limit: number, offset: number) =>
  api.get<Partial<NotificationList> | null>(`/api/notifications?limit=${limit}&offset=${offset}`)
export const sendRead = (id: NotificationItem['id']) => api.patch(`/api/notifications/${segment(id)}/read`, undefined, LATER)
export const sendAllRead = () => api.patch('/api/notifications/read-all', undefined, LATER)

export type QuickAction = 'decline' | 'game_decline'
/** Refuses an invitation without a screen. The token speaks for the person: nobody has to be signed in. */
export const takeQuickAction = (action: QuickAction, invitation_id: number, action_token: string) =>
  api.post('/api/notifications/quick-action', { action, invitation_id, action_token }, LATER)
