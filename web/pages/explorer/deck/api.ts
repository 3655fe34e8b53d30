/*
 * Reports what somebody did with a person, marked as coming from the Explorer, and fetches mutual
 * matches and received likes. `satisfies` has the compiler check the body against
 * `ProfileInteraction`.
 */
import type { ProfileInteraction } from '#core/records/people.ts'
import { directPost, directRequest } from '#web/http/direct.ts'

export const sendInteraction = (
  target_profile_secure_id: string,
  interaction_type: ProfileInteraction['interaction_type'],
) =>
  directPost('/api/search/interaction', {
    target_profile_secure_id,
    interaction_type,
    source: 'Explorer',
  } satisfies ProfileInteraction)

export const fetchMutualMatches = () => directRequest('/api/search/mutual-matches')
export const fetchLikesReceived = () => directRequest('/api/search/likes-received')
