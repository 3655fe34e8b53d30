import { service } from '#core/page/service.ts'
import type { PublicProfile } from '#core/records/people.ts'
import { segment } from '#core/text/segment.ts'

export const fetchPublicProfile = (profileSecureId: string) =>
  service.get<PublicProfile>(`/api/profile/public/${segment(profileSecureId)}`)

/** Notices about messages that wait to be read. */
export const fetchUnreadCount = () =>
  service.get<{ count?: number } | null>('/api/notifications/unread-count?resource_type=message')
