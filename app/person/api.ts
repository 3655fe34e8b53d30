import type { BlockedUser, BlockRequest } from '#core/records/blocks.ts'
import type { InteractionReply, LikeState, ProfileInteraction, PublicProfile } from '#core/records/people.ts'
import type { TrustScore } from '#core/records/trust.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

// Ids come from page addresses too: encoded, one stays a single step of the path.

export const fetchPerson = (id: string) => api.get<PublicProfile | null>(`/api/profile/public/${segment(id)}`)
export const fetchTrust = (id: string) => api.get<TrustScore>(`/api/trust/score/${segment(id)}`)
export const fetchLikeState = (id: string) => api.get<LikeState>(`/api/search/like-state/${segment(id)}`)

/** Screens call `decide`, which loses nothing when this fails. */
export const sendInteraction = (interaction: ProfileInteraction) =>
  api.post<InteractionReply | null>('/api/search/interaction', interaction)

// Blocking is meant now, not when the network returns. Screens call `block` and `unblock`, which tell all the others.

export const sendBlock = (request: BlockRequest) => api.post('/api/block', request)
export const sendUnblock = (id: string) => api.del(`/api/block/${segment(id)}`)
export async function fetchBlocked(): Promise<BlockedUser[]> {
  const reply = await api.get<BlockedUser[] | { blocked_users?: BlockedUser[] } | null>('/api/block')
  return (Array.isArray(reply) ? reply : reply?.blocked_users) ?? []
}
