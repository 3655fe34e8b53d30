import type { ProfileInteraction } from '#core/records/people.ts'
import { segment } from '#core/text/segment.ts'
import { directPost, directRequest } from '#web/http/direct.ts'

/** Whether somebody may be called now. */
export const fetchPreflight = (profileSecureId: string) =>
  directRequest(`/api/calls/preflight/${segment(profileSecureId)}`)

export const sendLike = (profileSecureId: string) =>
  directPost('/api/search/interaction', {
    target_profile_secure_id: profileSecureId,
    interaction_type: 'like',
  } satisfies ProfileInteraction)
