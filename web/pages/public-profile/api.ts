import type { PublicProfile } from '#core/records/people.ts'
import type { RoseSendRequest } from '#core/records/roses.ts'
import { segment } from '#core/text/segment.ts'

export const fetchProfile = (profileSecureId: string) =>
  window.ApiUtils!.get<PublicProfile>(`/api/profile/public/${segment(profileSecureId)}`)

/** Now or not at all: nobody pays a day later for what they have given up. */
export const sendRoses = (roses: RoseSendRequest) => window.ApiUtils!.post('/api/roses', roses, { now: true })
