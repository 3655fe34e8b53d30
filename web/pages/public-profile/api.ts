import type { PublicProfile } from '#core/records/people.ts'
import { segment } from '#core/text/segment.ts'

export const fetchProfile = (profileSecureId: string) =>
  window.ApiUtils!.get<PublicProfile>(`/api/profile/public/${segment(profileSecureId)}`)
