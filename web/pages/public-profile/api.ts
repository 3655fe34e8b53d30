/*
 * Asks the service for somebody's public profile, with the id as one path segment.
 */
import { service } from '#core/page/service.ts'
import type { PublicProfile } from '#core/records/people.ts'
import { segment } from '#core/text/segment.ts'

export const fetchProfile = (profileSecureId: string) =>
  service.get<PublicProfile>(`/api/profile/public/${segment(profileSecureId)}`)
