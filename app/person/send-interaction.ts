import type { InteractionReply, ProfileInteraction } from '#core/records/people.ts'
import { useApi } from '../session/useApi.ts'

/** Likes somebody, or passes on them. */
export const sendInteraction = (
  target_profile_secure_id: string,
  interaction_type: ProfileInteraction['interaction_type'],
) =>
  useApi().post<InteractionReply | null>('/api/search/interaction', {
    target_profile_secure_id,
    interaction_type,
  } satisfies ProfileInteraction)
