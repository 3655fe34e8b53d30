import { service } from '#core/page/service.ts'

/** Notices about messages that wait to be read. */
export const fetchUnreadCount = () =>
  service.get<{ count?: number } | null>('/api/notifications/unread-count?resource_type=message')
