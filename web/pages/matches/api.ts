/*
 * Requests for the two lists of the matches page and for liking somebody.
 */
import type { ProfileInteraction } from '#core/records/people.ts'
import { directPost, directRequest } from '#web/http/direct.ts'

export const fetchMutualMatches = () => directRequest('/api/search/mutual-matches')
export const fetchLikesReceived = () => directRequest('/api/search/likes-received')
/**
 * `satisfies` checks the body against the record type without widening it.
 */
export const sendLike = (target_profile_secure_id: string) =>
  directPost('/api/search/interaction', {
    target_profile_secure_id,
    interaction_type: 'like',
  } satisfies ProfileInteraction)
